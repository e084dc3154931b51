import type { AiSettings } from '#play/kind-manager.ts';
import { handicapBoard } from '#rules/go/handicap.ts';
import { GoAction, GoColor, GoMoveType } from '#rules/go/model.ts';
import { playOn } from '#rules/go/replay.ts';
import { isPass } from '#rules/sgf/plays.ts';
import type { EngineMove } from './engine.ts';

// A saved game is a list of steps: action, x, y, colour, number, move type, board, influence, and the stones lost.

const MISSING = 'x';
const NO_MOVE = [-1, -1, GoColor.EMPTY, -1, -1];

export function writeSteps({ boardsize, handicap }: AiSettings, moves: readonly EngineMove[]): string {
  let board = handicapBoard(boardsize, handicap);
  const steps = [[GoAction.START, ...NO_MOVE, board.boardToString(), MISSING, 0, 0]];
  for (const [index, move] of moves.entries()) {
    board = playOn(board, [move]);
    const type = isPass(move) ? GoMoveType.PASS : GoMoveType.ACTUAL;
    const { black, white } = board.captures;
    const position = [board.boardToString(), move.influence || MISSING, white, black];
    steps.push([GoAction.PLAY, move.pt.x, move.pt.y, move.color, index + 1, type, ...position]);
  }
  return steps.map((step) => step.join()).join(';');
}

export function readSteps(text: string): EngineMove[] {
  return text.split(';').flatMap((step) => {
    const [action, x, y, color, , , , influence = MISSING] = step.split(',');
    if (Number(action) !== GoAction.PLAY) return [];
    return {
      pt: { x: Number(x), y: Number(y) },
      color: Number(color) === GoColor.WHITE ? GoColor.WHITE : GoColor.BLACK,
      influence: influence === MISSING ? '' : influence,
    };
  });
}
