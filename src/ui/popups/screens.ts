/*
 * Ties each popup's name to its data type for the compiler and to its class at run time. Importing
 * it is enough to register them. The names are what `uicenter.show` takes, and some differ from
 * the class names.
 */
import { registerScreens } from '../registry.ts';
import { type Effect, type MarqueeData, UIComAct, UIMarquee } from './effects.tsx';
import { type CardReciveData, type DGetItem, UICardRecive, UIGetItem } from './rewards.tsx';
import { type ServiceData, UIService } from './service.tsx';
import { type ShareData, UIShareBottom } from './share.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    UIMarquee: MarqueeData;
    ComAct: readonly Effect[];
    GetItem: DGetItem;
    CardRecive: CardReciveData;
    UIService: ServiceData;
    ShareBottom: ShareData;
  }
}

registerScreens({
  UIMarquee,
  ComAct: UIComAct,
  GetItem: UIGetItem,
  CardRecive: UICardRecive,
  UIService,
  ShareBottom: UIShareBottom,
});
