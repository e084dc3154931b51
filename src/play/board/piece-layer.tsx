import type { ComponentChildren } from 'preact';
import type { Point } from '#engine/stage.ts';
import css from './board.module.css';
import type { UIPieceBase } from './piece.ts';
import type { PieceBoard } from './piece-board.ts';
import { squareAround } from './squares.tsx';

interface LayerProps<Kind, P> {
  board: PieceBoard<Kind, P>;
  /** Draws a piece around the origin. While this and the two below stay the same, only changed pieces are redrawn. */
  draw: (kind: Kind) => ComponentChildren;
  /** A piece's `data-piece`, and a grid point's `data-at` or `data-target`. */
  pieceName: (kind: Kind) => string;
  pointName: (point: Point) => string;
  /** The last move and the selection tint their squares, in place of rings. */
  chequered?: boolean;
}

export const translate = ({ x, y }: Point) => `translate(${x} ${y})`;

/** A component of its own, so that a slide redraws this piece alone. */
function PieceView<Kind, P>({
  piece,
  board,
  draw,
  pieceName,
  pointName,
  chequered,
  selected,
}: LayerProps<Kind, P> & { piece: UIPieceBase<Kind>; selected: boolean }) {
  return (
    <>
      {piece.prey && <g transform={translate(board.locate(piece.point))}>{draw(piece.prey.kind)}</g>}
      <g
        transform={translate(board.locate(piece.drawnAt))}
        data-piece={pieceName(piece.kind)}
        data-at={pointName(piece.point)}
        data-selected={selected || undefined}
      >
        <g class={selected || piece.isAnim ? css.lifted : undefined}>
          {selected && !chequered && <circle class={css.selection} r={board.grid.cell * 0.48} />}
          {draw(piece.kind)}
        </g>
      </g>
    </>
  );
}

/** The last move's marks, the pieces and the targets, from the bottom up. */
export function PieceLayer<Kind, P>(props: LayerProps<Kind, P>) {
  const { board, pointName, chequered } = props;
  const { lastMove, selected, targets } = board;
  const { cell } = board.grid;
  const height = (piece: UIPieceBase<Kind>) => Number(piece.isAnim || piece === selected);
  const square = (point: Point) => squareAround(board.locate(point), cell);
  const circle = (point: Point, radius: number) => ({ transform: translate(board.locate(point)), r: cell * radius });

  return (
    <>
      {lastMove && (
        <g
          class={chequered ? css.lastSquares : css.lastMove}
          data-last-move={`${pointName(lastMove.from)}-${pointName(lastMove.to)}`}
        >
          {chequered ? <rect {...square(lastMove.from)} /> : <circle {...circle(lastMove.from, 0.15)} />}
          {chequered ? <rect {...square(lastMove.to)} /> : <circle {...circle(lastMove.to, 0.53)} />}
        </g>
      )}
      {chequered && selected && <rect class={css.selectedSquare} {...square(selected.point)} />}
      {[...board.pieces]
        .sort((a, b) => height(a) - height(b))
        .map((piece) => (
          <PieceView key={piece.id} piece={piece} selected={piece === selected} {...props} />
        ))}
      {targets.map((point) => {
        const name = pointName(point);
        const look = board.pieceAt(point)
          ? { class: css.prey, ...circle(point, 0.48) }
          : { class: css.target, ...circle(point, 0.14) };
        return <circle key={name} data-target={name} {...look} />;
      })}
    </>
  );
}
