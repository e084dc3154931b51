import type { ComponentChildren } from 'preact';
import { useCallback, useLayoutEffect } from 'preact/hooks';
import { CSkinMgr } from '#core/skins.ts';
import { switches } from '#core/storage/switches.ts';
import { ServerColor } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import { StoneColor, type StonePoint } from '#rules/stones/model.ts';
import { BoardSurface } from '../board/surface.tsx';
import { type ColorTable, localColor } from '../model/colors.ts';
import type { BoardView } from '../screen/face.ts';
import { AimLines, Coordinates, Cursor, type LettersAt, Lines, Position } from './layers.tsx';
import { pointName } from './position.ts';
import type { StoneTable } from './stone-table.ts';

export const STONE_COLORS: ColorTable<StoneColor> = {
  black: StoneColor.BLACK,
  white: StoneColor.WHITE,
  none: StoneColor.EMPTY,
};

export const sideOf = (color: StoneColor) => (color === StoneColor.WHITE ? ServerColor.White : ServerColor.Black);

/** What a screen may choose of any stone board's look. */
export interface StoneLook {
  name?: string;
  class?: string;
  /** "style0", ...; by default the player's own board and stones. */
  skinStyle?: string;
  coords?: boolean;
  /** Off, there are no move numbers whatever the player's setting; 'always' shows them in spite of it. */
  numbers?: boolean | 'always';
  /** Off, the cursor has no stone. */
  ghost?: boolean;
  /** Drawn between the lines and the stones. */
  under?: ComponentChildren;
  /** Drawn over the stones. */
  children?: ComponentChildren;
}

interface StoneBoardProps extends StoneLook {
  board: StoneTable;
  kind: GameKind.go | GameKind.gobang;
  stars: readonly StonePoint[];
  lettersAt: LettersAt;
  /** Drawn between the stones and their numbers. */
  underNumbers?: ComponentChildren;
}

export function StoneBoardView({ board, kind, skinStyle, coords = true, numbers = true, ...props }: StoneBoardProps) {
  const { grid } = board;
  const skin = CSkinMgr.getBoardStyleSkin(kind, skinStyle);
  const stoneSkin = CSkinMgr.getPieceStyleSkin(kind, skinStyle);
  const nameOf = useCallback((point: StonePoint) => pointName(point, grid.rows), [grid]);
  return (
    <BoardSurface
      name={props.name}
      class={props.class}
      grid={grid}
      skin={skin}
      label={kind === GameKind.go ? '围棋棋盘' : '五子棋棋盘'}
      touches={board}
      pointName={nameOf}
      ground={
        <>
          <Lines grid={grid} skin={skin} stars={props.stars} />
          {coords && <Coordinates grid={grid} skin={skin} lettersAt={props.lettersAt} />}
        </>
      }
    >
      <AimLines board={board} />
      {props.under}
      <Position board={board} skin={stoneSkin} numbers={numbers === 'always' || (numbers && switches.go.showHand)}>
        {props.underNumbers}
      </Position>
      {props.children}
      <Cursor board={board} skin={stoneSkin} ghost={props.ghost ?? true} />
    </BoardSurface>
  );
}

/** Keeps a board on the line that the game screen shows, and open while the player may move. */
export function useBoardView(board: StoneTable, { line, canMove }: BoardView): void {
  useLayoutEffect(() => board.showLine(line), [board, line]);
  useLayoutEffect(() => {
    if (!canMove) return board.awaitPlay();
    // The board opens again on the same position when the server has refused something.
    board.hideOnePiece();
    board.startPlay(localColor(STONE_COLORS, line.turn));
  }, [board, canMove, line.turn]);
}
