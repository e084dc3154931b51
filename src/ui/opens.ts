import { UILayer } from './layers.ts';
import type { PlainScreen } from './registry.ts';
import { uicenter } from './uicenter.ts';

/** The tap handler of a control that only leads to a page. */
export function opensPage(screen: PlainScreen): () => void {
  return () => uicenter.show(screen, UILayer.sceneTop);
}
