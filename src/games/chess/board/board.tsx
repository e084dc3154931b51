/*
 * Draws a chess board in layers: squares and coordinates at the bottom, then the glow under a
 * checked king, the pieces, the caller's children and the flash on top. What is drawn comes from
 * `UIChessBoard`, and touches go back to it unless another taker is given. Points come in two
 * kinds, those of the unturned grid and those shown on screen. `board.coord` turns either into the
 * other, and `board.locate` gives the place on the surface for an unturned point.
 */
import type { ComponentChildren } from 'preact';
import { useCallback, useId } from 'preact/hooks';
import { type BoardSkin, CSkinMgr } from '#core/skins.ts';
import { memo } from '#engine/memo.ts';
import type { Point } from '#engine/stage.ts';
import { FlashView } from '#play/board/flash.tsx';
import { PieceLayer } from '#play/board/piece-layer.tsx';
import { Squares, squareAround } from '#play/board/squares.tsx';
import { BoardSurface, type BoardTouches } from '#play/board/surface.tsx';
import { GameKind } from '#protocol/kinds.ts';
import { FCGame } from '#rules/chess/game.ts';
import { color_of_piece, type Piece, PieceType, type_of_piece } from '#rules/chess/piece.ts';
import { COLUMNS } from '#rules/chess/squares.ts';
import css from './board.module.css';
import type { UIChessBoard } from './chess-board.ts';
import { PieceFace } from './piece-face.tsx';
import { letterOf, SIZE, squareName, transposed } from './placement.ts';

/** From the centres of the outermost squares to the middle of the rim, in squares. */
const TO_RIM = 0.66;

/**
 * Takes an unturned grid point: column 4, row 6 is "e2".
 */
const nameOf = (point: Point) => squareName(transposed(point));

interface BoardProps {
  board: UIChessBoard;
  /** "style0", ...; by default the player's own board and pieces. */
  skinStyle?: string;
  /** Off where the position is still being set up. */
  showsCheck?: boolean;
  /** Takes the touches in the board's place. */
  touches?: BoardTouches;
  /** Drawn over the pieces. */
  children?: ComponentChildren;
}

const Coordinates = memo(({ board, skin }: { board: UIChessBoard; skin: BoardSkin }) => {
  const label = (text: string | number, shown: Point) => (
    <text key={text} {...board.grid.coordToLocal(shown)}>
      {text}
    </text>
  );
  return (
    <g class={css.coordinates} fill={skin.text}>
      {COLUMNS.flatMap((file, index) => {
        // One point on the diagonal serves two labels, its x for the file and its y for the rank.
        // Index 0 gives "a" and 8, at the left and the top; with Black at the bottom it lands at
        // column 7, row 7, so they move to the right and the bottom.
        const { x, y } = board.coord({ x: index, y: index });
        return [label(file, { x, y: SIZE - 1 + TO_RIM - 0.02 }), label(SIZE - index, { x: -TO_RIM, y })];
      })}
    </g>
  );
});

function CheckMarks({ board }: { board: UIChessBoard }) {
  // Gradient ids are shared by the whole document, so each board on a page needs its own.
  const id = useId();
  // The board gives only the placement, and the rest of the FEN is filler. The side to move does
  // not matter, because `inCheck` is asked about the colour of each king.
  const { position } = new FCGame(`${board.fen} w - - 0 1`);
  const checked = board.pieces.filter(
    ({ kind }) => type_of_piece(kind) === PieceType.KING && position.inCheck(color_of_piece(kind)),
  );
  return (
    <>
      <radialGradient id={id} r="0.7">
        <stop offset="0.25" stop-color="#e8280f" />
        <stop offset="1" stop-color="#e8280f" stop-opacity="0.1" />
      </radialGradient>
      {checked.map(({ id: key, point }) => (
        <rect key={key} {...squareAround(board.locate(point), board.grid.cell)} fill={`url(#${id})`} data-check />
      ))}
    </>
  );
}

/** Squares go by their names: `[data-at="e2"]`. A screen adds the `PromotionPanel`. */
export function ChessBoard({ board, touches = board, skinStyle, showsCheck = true, children }: BoardProps) {
  const { grid } = board;
  const skin = CSkinMgr.getBoardStyleSkin(GameKind.chess, skinStyle);
  const pieceSkin = CSkinMgr.getPieceStyleSkin(GameKind.chess, skinStyle);
  const draw = useCallback((piece: Piece) => <PieceFace piece={piece} skin={pieceSkin} />, [pieceSkin]);
  // The surface speaks of shown points, so they are turned back before naming: the top left square
  // of a turned board is h1.
  const shownName = useCallback((shown: Point) => nameOf(board.coord(shown)), [board]);
  return (
    <BoardSurface
      grid={grid}
      skin={skin}
      label="国际象棋棋盘"
      touches={touches}
      pointName={shownName}
      ground={
        <>
          <Squares grid={grid} skin={skin} />
          <Coordinates board={board} skin={skin} />
        </>
      }
    >
      {showsCheck && <CheckMarks board={board} />}
      <PieceLayer chequered board={board} draw={draw} pieceName={letterOf} pointName={nameOf} />
      {children}
      <FlashView flash={board.flash} grid={grid} />
    </BoardSurface>
  );
}
