/*
 * Draws the go board by giving the shared stone board what is particular to go: star points,
 * lettering, a watermark and the squares of a territory estimate. The state lives in the
 * `UIGoBoard` passed in, which `Influence` reads for its squares. `GoLineBoard` joins that board
 * to a game's view: a move is tested on the board, encoded as a command and then handed to
 * `view.play`.
 */
import { useMemo } from 'preact/hooks';
import { CSkinMgr } from '#core/skins.ts';
import { memo } from '#engine/memo.ts';
import type { BoardView } from '#play/screen/face.ts';
import { StoneBoardView, type StoneLook, useBoardView } from '#play/stones/board.tsx';
import { pointName } from '#play/stones/position.ts';
import { colorName, materialOf } from '#play/stones/stone-face.tsx';
import { GameKind } from '#protocol/kinds.ts';
import { encodeGoMove } from '#rules/go/gtp.ts';
import { starPoints } from '#rules/go/handicap.ts';
import { GoColor } from '#rules/go/model.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { UIGoBoard } from './go-board.ts';

interface GoBoardProps extends StoneLook {
  board: UIGoBoard;
  /** Brush lettering, faint under the stones. */
  watermark?: string;
}

/**
 * Draws one small square on each owned point, and none while the board has no estimate.
 */
function Influence({ board, skinStyle }: Pick<GoBoardProps, 'board' | 'skinStyle'>) {
  const { grid, influence } = board;
  const skin = CSkinMgr.getPieceStyleSkin(GameKind.go, skinStyle);
  // Grows slower than the cells: a cell of 40 gives a side of 16, a cell of 20 a side of 12.
  const side = 8 + grid.cell * 0.2;
  const owned = influence?.points.filter(({ color }) => color !== GoColor.EMPTY) ?? [];
  return (
    <g stroke-width="0.8">
      {owned.map(({ pt, color }) => {
        const { x, y } = grid.coordToLocal(pt);
        const { face, edge } = materialOf(skin, color);
        const name = pointName(pt, grid.rows);
        const square = { x: x - side / 2, y: y - side / 2, width: side, height: side, rx: side / 7 };
        // Points without an owner are filtered out above, so whatever is not black here takes the
        // white face.
        const fill = face[color === GoColor.BLACK ? 1 : 0];
        return <rect key={name} {...square} fill={fill} stroke={edge} data-area={name} data-owner={colorName(color)} />;
      })}
    </g>
  );
}

export const GoBoard = memo(({ board, watermark, children, ...look }: GoBoardProps) => {
  // Worked out again only when the number of lines changes, not at every redraw.
  const stars = useMemo(() => starPoints(board.lineCnt), [board.lineCnt]);
  const middle = board.grid.width / 2;
  const mark = watermark && (
    <text x={middle} y={middle} font-size="200" opacity="0.08" style={{ fontFamily: 'var(--font-brush)' }}>
      {watermark}
    </text>
  );
  // `board` and the props after it follow the spread, so a caller's look cannot replace them.
  return (
    <StoneBoardView
      under={mark}
      {...look}
      board={board}
      kind={GameKind.go}
      stars={stars}
      lettersAt="top"
      underNumbers={<Influence board={board} skinStyle={look.skinStyle} />}
    >
      {children}
    </StoneBoardView>
  );
});

/** The board of a game screen: it follows the view's line and hands the player's moves to the view. */
export function GoLineBoard({ view, ...props }: GoBoardProps & { view: BoardView }) {
  const { board } = props;
  useBoardView(board, view);
  // Set again at each render, so that a tap reaches the view of the latest render.
  board.playCall = (x, y, color) => {
    // The answer of `view.play` goes back to the board, as does the false below for an illegal
    // point; false means the stone was refused.
    if (board.canMove({ pt: { x, y }, color })) return view.play(encodeGoMove(color, { x, y }, board.lineCnt));
    uicenter.createWaitBox('当前位置无法落子！');
    return false;
  };
  return <GoBoard {...props} />;
}
