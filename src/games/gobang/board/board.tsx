/*
 * Draws the gobang board by handing the shared stone board its star points, and laying the opening
 * frame under the stones and the lettered candidates over them. Everything that changes is read
 * from `UIGobangBoard`: its `frame`, `candidates` and `mode`. Nothing here writes back to the
 * board.
 */
import { CSkinMgr } from '#core/skins.ts';
import { memo } from '#engine/memo.ts';
import { StoneBoardView, type StoneLook } from '#play/stones/board.tsx';
import { stoneRadius } from '#play/stones/layers.tsx';
import { pointName } from '#play/stones/position.ts';
import { GoPiece } from '#play/stones/stone-face.tsx';
import { GameKind } from '#protocol/kinds.ts';
import { GobangColor } from '#rules/gobang/model.ts';
import { CENTRE_POINT } from '#rules/gobang/opening.ts';
import css from './board.module.css';
import type { UIGobangBoard } from './gobang-board.ts';

/**
 * Zero-based grid coordinates, like all points here.
 */
const STARS = [{ x: 3, y: 3 }, { x: 11, y: 3 }, CENTRE_POINT, { x: 3, y: 11 }, { x: 11, y: 11 }];
/**
 * A candidate beyond the 26th would get no letter, as `charAt` gives an empty string there.
 */
const LETTERS = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ';

interface GobangBoardProps extends StoneLook {
  board: UIGobangBoard;
}

/**
 * A reach of 0 is still a frame, one cell wide, so the test is for undefined and not for a falsy
 * value. The half cell of margin on each side takes in the outermost points: a reach of 2 gives a
 * side of 5 cells.
 */
function OpeningFrame({ board: { grid, frame } }: GobangBoardProps) {
  if (frame === undefined) return null;
  const { x, y } = grid.coordToLocal(CENTRE_POINT);
  const side = (2 * frame + 1) * grid.cell;
  return (
    <rect class={css.frame} x={x - side / 2} y={y - side / 2} width={side} height={side} rx="8" data-frame={frame} />
  );
}

/**
 * A letter comes from the place in `candidates`, not from the stored index. After one has been
 * taken back the letters close up, and no gap is left.
 */
function Candidates({ board: { grid, candidates }, skinStyle }: GobangBoardProps) {
  const skin = CSkinMgr.getPieceStyleSkin(GameKind.gobang, skinStyle);
  const radius = stoneRadius(grid) - 2;
  return (
    <>
      {candidates.map((point, index) => {
        const { x, y } = grid.coordToLocal(point);
        const name = pointName(point, grid.rows);
        return (
          <g key={name} data-candidate={name}>
            <GoPiece x={x} y={y} radius={radius} color={GobangColor.BLACK} skin={skin} />
            <circle class={css.ring} cx={x} cy={y} r={radius} />
            <text class={css.letter} x={x} y={y} font-size="24">
              {LETTERS.charAt(index)}
            </text>
          </g>
        );
      })}
    </>
  );
}

/**
 * In 'pick' mode a tap chooses a candidate that is already there, so `ghost` is off.
 */
export const GobangBoard = memo(({ board, children, ...look }: GobangBoardProps) => (
  <StoneBoardView
    {...look}
    board={board}
    kind={GameKind.gobang}
    stars={STARS}
    lettersAt="bottom"
    ghost={board.mode !== 'pick'}
    under={<OpeningFrame board={board} />}
  >
    <Candidates board={board} skinStyle={look.skinStyle} />
    {children}
  </StoneBoardView>
));
