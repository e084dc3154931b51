/*
 * Registers the three common panels and types their data. UIRank's type is taken from the class,
 * so the two cannot drift apart.
 */
import type { PlayableKind } from '#protocol/kinds.ts';
import { registerScreens } from '#ui/registry.ts';
import { UICommonMessage, UIPackage, UIRank } from './panels.ts';

declare module '#ui/registry.ts' {
  interface Screens {
    CommonMessage: PlayableKind;
    Package: PlayableKind;
    UIRank: UIRank['data'];
  }
}

registerScreens({ CommonMessage: UICommonMessage, Package: UIPackage, UIRank });
