import type { ScreenMode } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';

/** Every screen of the course hall lies on its side. */
export abstract class LandscapeScreen<Data = undefined> extends Screen<Data> {
  override readonly screenMode: ScreenMode = 'horizontal';
}
