import type { uiCreateGroup } from './layers.ts';
import { UILayer } from './layers.ts';
import type { PlainScreen } from './registry.ts';
import { uicenter } from './uicenter.ts';

/** The tap handler of a control that only leads to a page. */
export function opens(screen: PlainScreen, group?: uiCreateGroup): () => void {
  return () => uicenter.show(screen, UILayer.sceneTop, { group });
}
