/*
 * Draws a problem's SGF text as a small still board. The board is filled before it is first
 * rendered and kept until `sgf` changes, so a redraw of the list doesn't read the text again.
 */
import { useMemo } from 'preact/hooks';
import { GoBoard } from '../../board/board.tsx';
import { UIGoBoard } from '../../board/go-board.ts';
import { boardOfLine, readGoLine } from '../../line.ts';
import css from './solve.module.css';

/** A problem's position, without marks, on a board that takes no touches. */
export function ProblemPicture({ sgf }: { sgf: string }) {
  const board = useMemo(() => {
    const still = new UIGoBoard();
    still.showBoard(boardOfLine(readGoLine(sgf)));
    return still;
  }, [sgf]);
  return (
    <span class={css.picture} data-name="img_book">
      <GoBoard board={board} skinStyle="style0" coords={false} />
    </span>
  );
}
