import type { ComponentChildren } from 'preact';
import { Emitter } from '#engine/emitter.ts';
import { Owner } from '#engine/owner.ts';
import type { GameResult } from '#play/model/result.ts';
import type { PlayableKind } from '#protocol/kinds.ts';

/** The server's books have this mark where a line ended. */
export const withoutLineMarks = (chessBook: string): string => chessBook.replaceAll('↵', '');

/** One game's side of a puzzle: the board, the computer and the verdict. `Puzzle` is the record that poses it. */
export abstract class PuzzleGame<Puzzle> extends Owner {
  readonly events = new Emitter<{ ended: [result: GameResult] }>();
  abstract readonly kind: PlayableKind;
  /** The board's width over its height. */
  abstract readonly boardAspect: number;
  /** The style of the board and its ground; none for the player's own. */
  abstract readonly skinStyle: string | undefined;

  /** Whether the board takes the player's move. Observed. */
  abstract get canMove(): boolean;

  /** The game so far, as the server wants it. */
  abstract get answer(): string;

  /** Begins afresh. The game has been stopped before. */
  abstract start(puzzle: Puzzle): void;

  abstract board(): ComponentChildren;

  /** Lies over the whole screen: a choice of piece or of route. */
  overlay?(): ComponentChildren;

  /** Stands first in the bar: the confirm pad. */
  pad?(): ComponentChildren;

  /** A touch beside the board and the controls. */
  onGroundTouch?(): void;

  /** The colour that the player's head wears. */
  tag?(): ComponentChildren;

  /** After this the board takes no move and no reply lands. The position stays. */
  stop(): void {
    this.release();
  }

  protected end(result: GameResult): void {
    this.events.event('ended', result);
  }
}
