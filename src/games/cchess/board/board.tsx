/*
 * Draws a Chinese chess board in layers: the lines and labels as the ground, then the check rings,
 * the pieces, whatever the caller adds, and the flash on top. Position, flip and grid are read
 * from the board object, while the skins come from `CSkinMgr`. Touches go to the board itself
 * unless the caller passes another receiver, as an annotation layer may need.
 */
import type { ComponentChildren } from 'preact';
import { useCallback } from 'preact/hooks';
import { CSkinMgr } from '#core/skins.ts';
import type { Point } from '#engine/stage.ts';
import { FlashView } from '#play/board/flash.tsx';
import { PieceLayer, translate } from '#play/board/piece-layer.tsx';
import { BoardSurface, type BoardTouches } from '#play/board/surface.tsx';
import { GameKind } from '#protocol/kinds.ts';
import { type CChessPIECE, getColorByCChessPiece, getPieceByCChessPiece, PIECE } from '#rules/cchess/model.ts';
import { cchessPoint2PgnPoint } from '#rules/cchess/notation.ts';
import { F_CCPos } from '#rules/cchess/position.ts';
import type { CChessBoardBase } from './base.ts';
import css from './board.module.css';
import { BoardLines, FileLabels } from './lines.tsx';
import { PieceFace } from './piece-face.tsx';
import { cchessColorToFenStr, cchessPieceToFenStr } from './placement.ts';

interface BoardProps<P> {
  board: CChessBoardBase<P>;
  name?: string;
  class?: string;
  /** "style0", ...; by default the player's own board and pieces. */
  skinStyle?: string;
  /** Off where the position is still being set up. */
  showsCheck?: boolean;
  /** Takes the touches in the board's place. */
  touches?: BoardTouches;
  /** Drawn over the pieces. */
  children?: ComponentChildren;
}

function CheckMarks<P>({ board }: { board: CChessBoardBase<P> }) {
  const { fen } = board;
  // Each general is tested in a position where its own side is to move, since `inCheck` is asked
  // of a full position and `fen` lacks the side. A red general is thus tested with "w" after the
  // placement.
  const checked = board.pieces.filter(
    ({ kind }) =>
      getPieceByCChessPiece(kind) === PIECE.KING &&
      new F_CCPos(`${fen} ${cchessColorToFenStr(getColorByCChessPiece(kind))}`).inCheck(),
  );
  return (
    <>
      {checked.map(({ id, point }) => (
        <circle key={id} class={css.check} r="43" transform={translate(board.locate(point))} data-check />
      ))}
    </>
  );
}

/** Draws any Chinese chess board. Points go by their ICCS names: `[data-at="E0"]`. */
export function CChessBoard<P>({
  board,
  touches = board,
  skinStyle,
  showsCheck = true,
  children,
  ...props
}: BoardProps<P>) {
  const { grid } = board;
  const skin = CSkinMgr.getBoardStyleSkin(GameKind.cchess, skinStyle);
  const pieceSkin = CSkinMgr.getPieceStyleSkin(GameKind.cchess, skinStyle);
  const { flip } = board;
  // The function stays the same until the piece skin changes, so a new render alone does not hand
  // the piece layer a new one.
  const draw = useCallback((piece: CChessPIECE) => <PieceFace piece={piece} skin={pieceSkin} />, [pieceSkin]);
  // The surface asks about points as shown, so they are turned into board points before being
  // named. On a turned board the shown corner (0, 0) is I0. The piece layer gets the plain naming
  // function instead.
  const shownName = useCallback((shown: Point) => cchessPoint2PgnPoint(board.coord(shown)), [board]);
  return (
    <BoardSurface
      {...props}
      grid={grid}
      skin={skin}
      label="象棋棋盘"
      touches={touches}
      pointName={shownName}
      ground={
        <>
          <BoardLines grid={grid} skin={skin} />
          {board.hasCoordTags && <FileLabels grid={grid} skin={skin} flip={flip} />}
        </>
      }
    >
      {showsCheck && <CheckMarks board={board} />}
      <PieceLayer board={board} draw={draw} pieceName={cchessPieceToFenStr} pointName={cchessPoint2PgnPoint} />
      {children}
      <FlashView flash={board.flash} grid={grid} />
    </BoardSurface>
  );
}
