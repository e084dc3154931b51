import { untracked } from '@preact/signals';
import { useMemo } from 'preact/hooks';
import { UISudokuBoard } from '../board/board.ts';
import { BoardView } from '../board/board-view.tsx';
import css from './game.module.css';

interface AnswerBoardProps {
  isWin: boolean;
  puzzle: string;
  /** The whole grid, givens included. */
  answer: string;
  /** The first two cells that repeat a digit. */
  marksClash: boolean;
}

function boardOf({ puzzle, answer, marksClash }: AnswerBoardProps): UISudokuBoard {
  const board = new UISudokuBoard();
  board.initGameBoard();
  board.startFen(puzzle);
  board.cancelOptResume(answer);
  if (marksClash) board.showError(answer);
  return board;
}

/** The picture of a result: the verdict over the grid as it stood at the end. */
export function AnswerBoard(props: AnswerBoardProps) {
  const board = useMemo(() => untracked(() => boardOf(props)), [props.puzzle, props.answer, props.marksClash]);
  return (
    <div class={css.answer}>
      <h2>{props.isWin ? '挑战成功' : '挑战失败'}</h2>
      <BoardView board={board} still />
    </div>
  );
}
