/*
 * Keeps a running game as its list of plays together with the board they lead to. The constructor
 * replays a given record and `play` adds one move, both through `after`. `play` does not consult
 * `allows`, so a referee asks that first.
 */
import { isPass } from '../sgf/plays.ts';
import { colorToSign, otherColor } from '../stones/model.ts';
import type { FGoBoard } from './board.ts';
import { GoColor } from './model.ts';
import { type GoPlay, playOn, startBoard } from './replay.ts';

/** A game under the full rules, ko included, for whoever referees it. */
export class GoGame {
  board: FGoBoard;
  readonly plays: GoPlay[];

  constructor(
    readonly size: number,
    readonly handicap: number,
    plays: readonly GoPlay[] = [],
    setUp: readonly GoPlay[] = [],
  ) {
    this.plays = [...plays];
    this.board = plays.reduce(after, startBoard({ size, handicap, setUp }));
  }

  get toMove(): GoColor {
    const last = this.plays.at(-1);
    if (last) return otherColor(last.color);
    // A handicap of 1 puts no stones down, so Black still opens; from 2 on White does.
    return this.handicap > 1 ? GoColor.WHITE : GoColor.BLACK;
  }

  /** Whose turn it is, is not looked at. */
  allows(play: GoPlay): boolean {
    if (isPass(play)) return true;
    const { pass, overwrite, suicide, ko } = this.board.analyzeMove(colorToSign(play.color), [play.pt.x, play.pt.y]);
    return !(pass || overwrite || suicide || ko);
  }

  play(play: GoPlay): void {
    this.plays.push(play);
    this.board = after(this.board, play);
  }
}

function after(board: FGoBoard, play: GoPlay): FGoBoard {
  // A pass changes no stones, but it has to end the ko ban.
  return isPass(play) ? board.withoutKo() : playOn(board, [play]);
}
