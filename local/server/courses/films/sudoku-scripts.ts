import type { Lesson } from '../../lessons/lessons.ts';

/** The films of the paid sudoku courses. The sudoku hall's own lessons will not do: its list tells everyone their addresses. */
export const SUDOKU_SCRIPTS: readonly Lesson[] = [
  {
    id: 4,
    title: '行列排除法',
    detail: '宫里看不出来时，改问一个数字在这一行能去哪里。',
    givens: '0200300000102030',
    steps: [
      { caption: ['第一行的3', '该放在哪一格？'], shaded: [0, 1, 2, 3] },
      { caption: ['第二格已有数字', '还剩三个空格'], shaded: [0, 2, 3] },
      { caption: ['第一列已有3', '第一格排除'], shaded: [0, 4, 8, 12] },
      { caption: ['第三列也有3', '第三格排除'], shaded: [2, 6, 10, 14] },
      { caption: ['这一行只剩一格', '3就在这里'], shaded: [3], writes: { cell: 3, digit: 3 } },
    ],
  },
  {
    id: 5,
    title: '区块排除法',
    detail: '一个数字只能落在宫里的同一行，就能排除这一行的其余格子。',
    givens: '0000340000102004',
    steps: [
      { caption: ['右上宫的1', '该放在哪一格？'], shaded: [2, 3, 6, 7] },
      { caption: ['左上宫的1', '必在这两格之一'], shaded: [0, 1] },
      { caption: ['两格都在第一行', '这一行别处都排除'], shaded: [0, 1, 2, 3] },
      { caption: ['第三列已有1', '这一列也排除'], shaded: [0, 1, 2, 3, 6, 10, 14] },
      { caption: ['宫里只剩一格', '1就在这里'], shaded: [7], writes: { cell: 7, digit: 1 } },
    ],
  },
];
