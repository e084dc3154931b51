// The drawing of an opening by lot, before a draughts match on the small board.

/** How long the drawn opening is shown before play begins. */
export const OPENING_SHOWN_MS = 2000;

/** The numbers drawn for an opening, white's "V" to "XI" and black's "1" to "36". */
export interface DrawnLots {
  x?: string;
  y?: string;
}

/** The opening that they give: its name and its FEN. */
export interface DrawnOpening {
  bookName?: string;
  book?: string;
}

export enum DrawLotsState {
  None = 0,
  Open = 1,
  Over = 2,
}

export interface DrawLotsStatus extends DrawnLots, DrawnOpening {
  status: DrawLotsState;
  /** In seconds. */
  leftTime?: number;
  /** With either of them, the player needs no telling that the drawing is over. */
  result?: number;
  cat?: number;
}
