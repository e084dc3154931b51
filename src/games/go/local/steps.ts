import type { FGoBoard } from '#rules/go/board.ts';
import { GoAction, GoColor, GoMoveType } from '#rules/go/model.ts';
import { playOn } from '#rules/go/replay.ts';
import { isPass } from '#rules/sgf/plays.ts';
import { colorToSign } from '#rules/stones/model.ts';
import type { EngineMove } from './engine.ts';

// A saved game is a list of steps: action, x, y, colour, number, move type, board, influence, and the stones lost.

const MISSING = 'x';
const NO_MOVE = [-1, -1, GoColor.EMPTY, -1, -1];

/** The engine's board text in place of `before`, whose missing stones count as taken. Nothing if it is no board. */
export function readBoard(text: string, before: FGoBoard): FGoBoard | undefined {
  const { width, height } = before;
  if (text.length !== width * height) return undefined;
  const board = before.withoutKo();
  for (const [i, digit] of [...text].entries()) {
    const vertex = [i % width, Math.floor(i / width)] as const;
    const [old, sign] = [before.get(vertex), colorToSign(Number(digit))];
    if (old && !sign) board.setCaptures(-old, (count) => count + 1);
    board.set(vertex, sign);
  }
  return board;
}

/** Our own rules stand in only for a move that came without a board. */
export const boardAfterMove = (before: FGoBoard, move: EngineMove): FGoBoard =>
  readBoard(move.board, before) ?? playOn(before, [move]);

export function writeSteps(start: FGoBoard, moves: readonly EngineMove[]): string {
  let board = start;
  const steps = [[GoAction.START, ...NO_MOVE, board.boardToString(), MISSING, 0, 0]];
  for (const [index, move] of moves.entries()) {
    board = boardAfterMove(board, move);
    const type = isPass(move) ? GoMoveType.PASS : GoMoveType.ACTUAL;
    const { black, white } = board.captures;
    const position = [board.boardToString(), move.influence || MISSING, white, black];
    steps.push([GoAction.PLAY, move.pt.x, move.pt.y, move.color, index + 1, type, ...position]);
  }
  return steps.map((step) => step.join()).join(';');
}

export function readSteps(text: string): EngineMove[] {
  return text.split(';').flatMap((step) => {
    const [action, x, y, color, , , board = MISSING, influence = MISSING] = step.split(',');
    if (Number(action) !== GoAction.PLAY) return [];
    return {
      pt: { x: Number(x), y: Number(y) },
      color: Number(color) === GoColor.WHITE ? GoColor.WHITE : GoColor.BLACK,
      board: board === MISSING ? '' : board,
      influence: influence === MISSING ? '' : influence,
    };
  });
}
