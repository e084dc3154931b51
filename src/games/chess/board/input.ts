import { samePoint } from '#play/board/grid.ts';
import type { FCGame } from '#rules/chess/game.ts';
import { Piece, type_of_piece } from '#rules/chess/piece.ts';
import { NATIVE_PIECE_NAME } from '#rules/chess/replay.ts';
import { type ChessPoint, transSquareToChessPointByTs } from '#rules/chess/squares.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { UIChessBoard } from './chess-board.ts';
import { squareName } from './placement.ts';

export interface MoveTaker {
  /** A fresh copy of the game on the board. */
  game(): FCGame;
  play(san: string): void;
  /** Where another judge than `game` says where a piece may go. Nothing when it could not be asked. */
  targetsOf?(point: ChessPoint): Promise<ChessPoint[] | undefined>;
}

/** Answers a board's selections with their targets, and turns its moves into SAN. */
export function takeMoves(board: UIChessBoard, { game, play, targetsOf }: MoveTaker): void {
  function showTargets(point: ChessPoint, targets: ChessPoint[] | undefined): void {
    if (!targets || !samePoint(board.selectPos ?? undefined, point)) return;
    board.showCanMoveStep(targets.map((second) => ({ second })));
    if (targetsOf && targets.length === 0 && game().in_check()) uicenter.createWaitBox('您正在被将军，请应将');
  }

  board.onSelectCallBack = (point, selected, isTarget, previous, promotion = Piece.NO_PIECE) => {
    if (isTarget && previous) {
      const squares = { from: squareName(previous), to: squareName(point) };
      const move = game().move({ ...squares, promotion: NATIVE_PIECE_NAME[type_of_piece(promotion)] });
      if (move) play(move.san);
    } else if (selected && targetsOf) {
      void targetsOf(point).then((targets) => showTargets(point, targets));
    } else if (selected) {
      const moves = game().generate_moves({ square: squareName(point) });
      showTargets(
        point,
        moves.map(({ to }) => transSquareToChessPointByTs(to)),
      );
    }
  };
}
