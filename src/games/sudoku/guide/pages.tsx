/*
 * Draws the pages of the beginners' guide, each with a title, a small four-by-four board, a row of
 * keys and its steps. PAGES holds the texts and a function that poses the board, and draw turns
 * each entry into a node. The boards are real ones showing the same puzzle, so a pose must agree
 * with that puzzle and its solution.
 */
import { Pointer } from 'lucide-preact';
import type { VNode } from 'preact';
import { EGong } from '#protocol/sudoku-kinds.ts';
import { range } from '#rules/range.ts';
import { SudokuColor } from '#rules/sudoku/model.ts';
import { cx } from '#ui/kit/classes.ts';
import { UISudokuBoard } from '../board/board.ts';
import { BoardView } from '../board/board-view.tsx';
import css from './guide.module.css';

/** Its solution is 1234 3412 2143 4321. */
const PUZZLE = '1030040221000301';

interface GuidePage {
  title: string;
  steps: readonly string[];
  /** Brings the board into the state that the page talks about. */
  arrange(board: UISudokuBoard): void;
  /** The key that is being pressed. */
  digit?: number;
}

const PAGES: readonly GuidePage[] = [
  {
    title: '认识数独',
    steps: [
      '黑色数字是题目，把空格全部填满即可完成。',
      '每行、每列、每宫（粗线框）内，数字都不能重复。',
      '四宫填1至4，六宫填1至6，九宫填1至9。',
    ],
    // One digit per cell, row by row, with 0 for an empty cell; here the whole solution is filled
    // in.
    arrange: (board) => board.cancelOptResume('1234341221434321'),
  },
  {
    title: '先选格，再填数',
    steps: [
      '点一个空格，它所在的行、列、宫会亮起。',
      '再点下方的数字键，数字就填进这一格。',
      '再点一次选中的格子，可擦掉所填数字（对战中除外）。',
    ],
    digit: 2,
    arrange(board) {
      // Coordinates are column first: (1, 0) is the second cell of the top row, where the solution
      // 1234 has the 2 played next.
      board.input.selectCell = board.cellAt(1, 0);
      board.showMovedCell(2, 1, 0, SudokuColor.BLUE);
    },
  },
  {
    title: '先选数，再点格',
    steps: [
      '先点一个数字键，它会保持选中。',
      '依次点空格，就能连续填入这个数字。',
      '再点一次这个数字键，即可取消选中。',
    ],
    digit: 4,
    // Puts a 4 in the last cell of the first row, the third of the third and the first of the
    // fourth. With the 4 already given in the second row, that makes all four.
    arrange: (board) => board.cancelOptResume('0004000000404000'),
  },
  {
    title: '笔记与候选',
    steps: [
      '拿不准时切到“笔记”，在空格里记下可能的数字。',
      '往已填的格子再填别的数，它会变成候选格。',
      '再填一次候选中的数字，就确定下来。',
    ],
    arrange(board) {
      // The top row 1030 still lacks 2 and 4, and the third row 2100 lacks 3 and 4, so these notes
      // are what each row leaves open.
      for (const note of [2, 4]) board.cellAt(3, 0)?.setNote(note);
      for (const note of [3, 4]) board.cellAt(3, 2)?.setNote(note);
      // Plays 2 in the third cell of the bottom row, then adds 4 to that same cell, so that it
      // shows two candidates. The digit has to be there first.
      board.showMovedCell(2, 2, 3, SudokuColor.BLUE);
      board.cellAt(2, 3)?.addCandidate(4);
    },
  },
];

/**
 * Each page gets its own board, so one pose cannot leak into another. The size must be set before
 * the puzzle is loaded, and the puzzle before arrange adds to it. Since arrange is called apart
 * from its page, it cannot use this.
 */
function draw({ title, steps, arrange, digit }: GuidePage): VNode {
  const board = new UISudokuBoard();
  board.initBoard(EGong.Four);
  board.startFen(PUZZLE);
  arrange(board);
  return (
    <div class={css.page}>
      <h2>{title}</h2>
      <BoardView class={css.board} board={board} still />
      <div class={css.keys} aria-hidden>
        {range(board.grid.digits).map((place) => (
          <span key={place} class={cx(place + 1 === digit && css.pressed)}>
            {place + 1}
            {place + 1 === digit && <Pointer size={52} />}
          </span>
        ))}
      </div>
      <ol class={css.steps}>
        {steps.map((step) => (
          <li key={step}>{step}</li>
        ))}
      </ol>
    </div>
  );
}

/**
 * Builds new boards and nodes at each call.
 */
export const guidePages = (): VNode[] => PAGES.map(draw);
