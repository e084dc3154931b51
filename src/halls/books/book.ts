import type { Id } from '#protocol/endpoints/endpoint.ts';
import { GameKind } from '#protocol/kinds.ts';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';

export const EDITORS = {
  [GameKind.cchess]: { screen: 'CChessBoardHit', group: uiCreateGroup.cnchess },
  [GameKind.chess]: { screen: 'ChessBoardHit', group: uiCreateGroup.chess },
} as const;

export type BookKind = keyof typeof EDITORS;

/** A position on its way to or from an editor. */
export interface EditedBook {
  type: BookKind;
  /** None for a board that was not opened from the library. */
  id: Id | null;
  title: string;
  chessBook: string;
}

export interface SaveOrder extends EditedBook {
  saveCall?: () => void;
  /** Runs after the save in place of reopening the editor. */
  backCall?: (saved: EditedBook) => void;
}

export function openEditor(book: EditedBook): void {
  const { screen, group } = EDITORS[book.type];
  uicenter.show(screen, UILayer.sceneTop, { data: book, group });
}
