import { GAMES } from '#core/games.ts';
import type { PlayableKind } from '#protocol/kinds.ts';
import { BgmType } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';

/** A side screen of a hall. A game's class names the kind, as a field or as a getter over its data. */
export abstract class HallPanel<Data = undefined> extends Screen<Data> {
  protected abstract readonly kind: PlayableKind;

  override bgmType(): BgmType {
    return BgmType[GAMES[this.kind].key];
  }
}
