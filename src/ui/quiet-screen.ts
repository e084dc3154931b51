import { BgmType } from './layers.ts';
import { Screen } from './screen.ts';

/** A screen on which the music stops. */
export abstract class QuietScreen<Data = undefined> extends Screen<Data> {
  override bgmType(): BgmType {
    return BgmType.no;
  }
}
