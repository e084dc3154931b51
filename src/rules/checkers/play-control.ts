import { readPgnRecord } from '../pgn/parser.ts';
import { writeRecord } from '../pgn/writer.ts';
import { FCKGame } from './game.ts';
import {
  BLANK_TAGS,
  type CheckersResultText,
  CK_COLOR,
  type ck_move,
  DEFAULT_POSITION,
  DEFAULT_POSITION64,
} from './model.ts';

/** Where a record begins, and under which rules it goes on. */
export interface RecordStart {
  readonly fen: string;
  readonly is64: boolean;
  /** The first mover may decline a capture or break it off. */
  readonly isExam: boolean;
}

/** A game of draughts together with its record. */
export class FCheckersPlayControl {
  readonly start: RecordStart;
  readonly game: FCKGame;
  readonly moveHistory: ck_move[] = [];

  /** Throws on a FEN that is no position. A move that cannot be played is left out. */
  constructor(
    { is64 = false, isExam = false, fen = is64 ? DEFAULT_POSITION64 : DEFAULT_POSITION }: Partial<RecordStart> = {},
    moves: readonly string[] = [],
  ) {
    this.start = { fen, is64, isExam };
    this.game = FCKGame.start(this.start);
    this.game.setIsExam(isExam);
    for (const text of moves) this.addMove(text);
  }

  /** Reads a PDN record and plays it to its end. Throws on malformed text. */
  static startData(text: string, rules: Partial<Omit<RecordStart, 'fen'>> = {}): FCheckersPlayControl {
    const { fen, moves } = readPgnRecord(text.replace(/[^ -\uffff]|↵/g, ' '));
    const { start, game } = new FCheckersPlayControl({ ...rules, fen: fen || undefined });
    const opens = (color: CK_COLOR) => game.getCKMoves(color).some(({ cmd }) => cmd === moves[0]);
    // Some stored records name black and still begin with a move of white's.
    const whiteOpens = opens(CK_COLOR.WHITE) && !opens(CK_COLOR.BLACK);
    return new FCheckersPlayControl(whiteOpens ? { ...start, fen: withTurn(start.fen, CK_COLOR.WHITE) } : start, moves);
  }

  get moves(): string[] {
    return this.moveHistory.map(({ cmd }) => cmd);
  }

  getMoves(): ck_move[] {
    return this.game.getCKMoves();
  }

  /** None, and no change, for a text that is not on offer. Records may abbreviate an only move, so any text plays it. */
  addMove(text: string): ck_move | undefined {
    const offered = this.getMoves();
    const move = offered.length === 1 ? offered[0] : offered.findLast(({ cmd }) => cmd === text);
    if (!move) return undefined;
    this.game.do_move(move.ckmove);
    this.moveHistory.push(move);
    return move;
  }

  /** Takes the last move back. */
  undoMove(): void {
    const move = this.moveHistory.pop();
    if (move) this.game.undo_move(move.ckmove);
  }

  /** A side that has no move in the start position is not judged. */
  checkover(): CheckersResultText | undefined {
    if (this.moveHistory.length === 0 || this.getMoves().length > 0) return this.game.check_over();
    return this.game.playerColor === CK_COLOR.WHITE ? '0-1' : '1-0';
  }

  getPgnStr(): string {
    const tags = BLANK_TAGS.map((tag) => `[${tag} "${tag === 'Event' ? 'Checkers' : ''}"]`);
    return writeRecord([...tags, `[FEN "${this.start.fen}"]`], this.moves);
  }
}

/** The same pieces, with that side to move. */
export function withTurn(fen: string, color: CK_COLOR): string {
  return fen.replace(/^[^:]*/, color === CK_COLOR.WHITE ? 'W' : 'B');
}
