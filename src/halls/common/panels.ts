/*
 * Completes three shared panels by telling each which game it serves. The kind is a getter, so it
 * is read from the data of the current showing and not fixed at construction.
 */
import { GameKind, type PlayableKind } from '#protocol/kinds.ts';
import { BackpackPanel } from '../backpack/backpack.tsx';
import { MessagesPanel } from '../messages/messages.tsx';
import { placeOfList } from '../ranking/own-place.ts';
import { RankingPanel } from '../ranking/ranking.tsx';

// The panels for halls that need no class of their own: the opener names the game.

export class UICommonMessage extends MessagesPanel<PlayableKind> {
  protected get kind() {
    return this.data;
  }
}

export class UIPackage extends BackpackPanel<PlayableKind> {
  protected get kind() {
    return this.data;
  }

  /**
   * Stays go whatever the opener's game: a backpack opened for sudoku has the kind sudoku and this
   * one go.
   */
  protected override get shopKind() {
    return GameKind.go;
  }
}

export class UIRank extends RankingPanel<{ type: PlayableKind; state?: number }> {
  protected readonly readOwnPlace = placeOfList;
  protected get kind() {
    return this.data.type;
  }

  protected override get ageGroup() {
    return this.data.state;
  }
}
