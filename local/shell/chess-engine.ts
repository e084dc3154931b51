/*
 * Runs a chess game for the app through text commands. Each answer is the command's name, a bar
 * and a payload; moves are made on the one current game, and the position after them is written
 * out as text. The computer's move comes from the opponent handed in and is awaited, so the game
 * may be replaced while it thinks.
 */
import type { PrettyMove } from '#rules/chess/constants.ts';
import { materialLead } from '#rules/chess/evaluation.ts';
import { FCGame } from '#rules/chess/game.ts';
import { judge } from '#rules/chess/judge.ts';
import { FEN_DEFAULT } from '#rules/chess/model.ts';
import { decodePgn, encodePgn } from '#rules/chess/native-move.ts';
import { ICColor, Piece, type_of_piece } from '#rules/chess/piece.ts';
import { type ChessAnswer, type ChessQuestion, searchDepth } from '#rules/chess/question.ts';
import { playThrough } from '#rules/chess/record.ts';
import { chessReplayNode, NATIVE_PIECE_NAME } from '#rules/chess/replay.ts';
import { NATIVE_SQUARES, SQUARES, squareToString } from '#rules/chess/squares.ts';
import { readPgnRecord } from '#rules/pgn/parser.ts';
import { withMoves } from '#rules/pgn/writer.ts';

/**
 * Fills a payload field that has no value, and is the default for a square the order leaves out.
 */
const NONE = -1;
const TAGS = '[Event "人机对弈"]';
/**
 * A verdict without a winning colour is a draw. A game still going has no verdict and gets an
 * asterisk in record instead.
 */
const RESULTS = { [ICColor.WHITE]: '1-0', [ICColor.BLACK]: '0-1', [ICColor.COLOR_NONE]: '1/2-1/2' };

/** The fields of all commands. Squares are native numbers. */
interface Order {
  level?: number;
  pgn?: string;
  point?: number;
  from?: number;
  to?: number;
  promotionTo?: Piece;
}

/** Move, rook's move, captured piece, square taken en passant, promotion; and the check flag. */
function fieldsOf(played: PrettyMove | undefined): [fields: string, check: number] {
  // Without a move, as in the answer to start, there is nothing to take apart, and the result is
  // -1;-1;-1;-1;-1 with a check flag of -1.
  const { move, ui, isGeneral } = played ? chessReplayNode(played) : {};
  const rook = ui?.castleMask;
  const fields = [
    move && `${move.from},${move.to}`,
    rook && `${rook.first},${rook.second}`,
    ui?.capturedPiece,
    ui?.epSquare,
    move?.promoteTo,
  ];
  // Only null and undefined become -1, so a field that is 0 keeps its value. The check flag is 1
  // or -1, not 0.
  return [fields.map((field) => field ?? NONE).join(';'), isGeneral ? 1 : NONE];
}

/** The phone's own chess engine, behind the channel "FClocal". An empty payload is a refusal. */
export class ChessEngine {
  private game = new FCGame();
  private level = 1;

  private readonly commands: Record<string, (order: Order) => string | Promise<string>> = {
    start: ({ level = 1, pgn = '' }) => {
      // The level holds until the next start; exitGame leaves it as it is.
      this.level = level;
      this.game = playThrough(readPgnRecord(decodePgn(pgn)).moves);
      return this.record();
    },
    play: ({ from = NONE, to = NONE, promotionTo = Piece.NO_PIECE }) => {
      const promotion = NATIVE_PIECE_NAME[type_of_piece(promotionTo)];
      const move = this.game.move({ from: squareToString(from), to: squareToString(to), promotion });
      return move ? this.record(move) : '';
    },
    aiPlay: async () => {
      // Held on to because start or exitGame may replace the game during the await. The comparison
      // below then drops the late move instead of playing it into the new game.
      const { game } = this;
      const globalSum = materialLead(game.position, ICColor.BLACK);
      const question = { fen: FEN_DEFAULT, moves: game.pgnMoveHistory(), depth: searchDepth(this.level), globalSum };
      const { move } = await this.opponent.ask(question);
      return move && game === this.game && game.move(move) ? this.record(move) : '';
    },
    getCanMoves: ({ point = NONE }) => {
      const moves = this.game.moves({ square: squareToString(point), verbose: true });
      return moves.map(({ to }) => NATIVE_SQUARES[to]).join(',');
    },
    undoMove: () => {
      // Two half-moves go back together, so the same side is to move again. With fewer than two,
      // nothing is undone.
      if (this.game.position.history.length < 2) return '';
      const undo = () => fieldsOf(this.game.undo() ?? undefined).join(';');
      // The order of evaluation counts: the latest move comes first, then the one before it, and
      // the PGN is read once both are gone. Each undone move gives five fields and the check flag.
      return [undo(), undo(), this.pgn].join('$');
    },
    exitGame: () => {
      this.game = new FCGame();
      return '';
    },
  };

  constructor(private readonly opponent: { ask(question: ChessQuestion): Promise<ChessAnswer> }) {}

  async answer(command: string, order: unknown): Promise<string> {
    // Object turns null or undefined into an empty object, so the handlers' defaults apply. An
    // unknown command gives the bare name and bar.
    return `${command}|${(await this.commands[command]?.(Object(order))) ?? ''}`;
  }

  private get pgn(): string {
    return encodePgn(withMoves(TAGS, this.game.pgnMoveHistory()));
  }

  private record(move?: PrettyMove): string {
    const { position } = this.game;
    // A native number is translated by way of the square's name into the index that the position
    // uses.
    const pieceOn = (square: number) => position.at(SQUARES[squareToString(square)] ?? NONE) || Piece.EMPTY;
    const board = Array.from({ length: 64 }, (_, square) => pieceOn(square));
    const [fields, check] = fieldsOf(move);
    const verdict = judge(this.game);
    const result = verdict ? RESULTS[verdict.winner] : '*';
    // The reading side goes by place: 64 pieces parted by commas, the count of half-moves, the
    // five move fields, the PGN, the check flag, the result.
    return [board.join(','), position.history.length, fields, this.pgn, check, result].join(';');
  }
}
