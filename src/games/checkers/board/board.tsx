/*
 * Draws a draughts board of either size from the state of a `UICheckersBoard`, which also receives
 * the touches. The surface supplies ground, labels and named squares; jumped pieces, standing
 * pieces and the caller's children are painted over it in that order. The small board has its
 * coordinates on the rim, the large one a number in each dark square.
 */
import type { ComponentChildren } from 'preact';
import { useCallback } from 'preact/hooks';
import { type BoardSkin, CSkinMgr } from '#core/skins.ts';
import { memo } from '#engine/memo.ts';
import type { Point } from '#engine/stage.ts';
import { PieceLayer, translate } from '#play/board/piece-layer.tsx';
import { Squares } from '#play/board/squares.tsx';
import { BoardSurface } from '#play/board/surface.tsx';
import { GameKind } from '#protocol/kinds.ts';
import { CK_PIECE } from '#rules/checkers/model.ts';
import css from './board.module.css';
import { PieceFace } from './piece-face.tsx';
import type { UICheckersBoard } from './play-board.ts';

interface BoardProps {
  board: UICheckersBoard;
  name?: string;
  /** "style0", ...; by default the player's own board and pieces. */
  skinStyle?: string;
  /** A still picture of a position, without the squares' names. */
  still?: boolean;
  /** Drawn over the pieces. */
  children?: ComponentChildren;
}

/** How far beyond the outer squares' centres the small board's coordinates stand, in squares. */
const RIM_OFFSET = 0.7;

/**
 * Reverse lookup of a numeric enum: the value gives back its name, such as "WP".
 */
const pieceName = (piece: CK_PIECE) => CK_PIECE[piece];

const SquareNumbers = memo(({ board }: { board: UICheckersBoard }) => {
  // Half a cell leads from a square's centre to its edges. With cells of 80, a number starts 38
  // left of the centre and has its baseline 31 above it, clear of most of the piece.
  const corner = board.grid.cell / 2;
  return (
    <g class={css.numbers}>
      {board.grid.points
        .filter((point) => board.nameOf(point))
        .map((point) => {
          const { x, y } = board.locate(point);
          const name = board.nameOf(point);
          return (
            <text key={name} x={x - corner + 2} y={y - corner + 9}>
              {name}
            </text>
          );
        })}
    </g>
  );
});

const RimLabels = memo(({ board: { grid, flip }, skin }: { board: UICheckersBoard; skin: BoardSkin }) => {
  // Places are given as drawn, not as board points, so the turn is worked out here: on a turned
  // board of 8 rows, index 0 goes to 7, which puts "8" at the bottom and "a" at the right.
  const labels = (texts: string, place: (index: number) => Point) =>
    [...texts].map((text, index) => (
      <text key={text} {...grid.coordToLocal(place(flip ? grid.rows - 1 - index : index))}>
        {text}
      </text>
    ));
  return (
    <g class={css.rim} fill={skin.text}>
      {labels('87654321', (y) => ({ x: -RIM_OFFSET, y }))}
      {labels('abcdefgh', (x) => ({ x, y: grid.rows - 1 + RIM_OFFSET - 0.03 }))}
    </g>
  );
});

/** Draws a draughts board. Squares carry the names of the move texts: `[data-at="32"]`, `[data-at="c3"]`. */
export function CheckersBoard({ board, name, skinStyle, still, children }: BoardProps) {
  const skin = CSkinMgr.getBoardStyleSkin(GameKind.checkers, skinStyle);
  const pieceSkin = CSkinMgr.getPieceStyleSkin(GameKind.checkers, skinStyle);
  const { is64 } = board;
  // Changes identity only with the skin or the board's size. On the large board the extra class
  // makes room for the square's number.
  const draw = useCallback(
    (piece: CK_PIECE) => (
      <g class={is64 ? undefined : css.besideNumber}>
        <PieceFace piece={piece} skin={pieceSkin} />
      </g>
    ),
    [pieceSkin, is64],
  );
  const nameOf = useCallback((point: Point) => board.nameOf(point), [board]);
  // The surface asks about places as drawn, so they go through `board.coord` first; on a turned
  // board they differ from the points that `nameOf` takes for pieces.
  const shownName = useCallback((shown: Point) => board.nameOf(board.coord(shown)), [board]);
  return (
    <BoardSurface
      name={name}
      class={board.hidesTargets ? css.noHints : undefined}
      grid={board.grid}
      skin={skin}
      label="国际跳棋棋盘"
      touches={board}
      pointName={shownName}
      ground={<Squares grid={board.grid} skin={skin} />}
      labels={!still && (is64 ? <RimLabels board={board} skin={skin} /> : <SquareNumbers board={board} />)}
    >
      {board.fallen.map(({ id, kind, point }) => (
        <g key={id} class={css.fallen} transform={translate(board.locate(point))}>
          {draw(kind)}
        </g>
      ))}
      <PieceLayer board={board} chequered draw={draw} pieceName={pieceName} pointName={nameOf} />
      {children}
    </BoardSurface>
  );
}
