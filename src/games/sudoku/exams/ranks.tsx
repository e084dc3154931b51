import type { ComponentChildren } from 'preact';
import { ComSystemFun } from '#core/text/names.ts';
import { LEVEL_LADDER, MOCK_LADDER } from '#protocol/sudoku-exams.ts';
import css from './exams.module.css';

const BELTS = ['pink', 'yellow', 'blue', 'red', 'color'];

/** The name of a mock or graded exam's rank. */
export const examRankName = ComSystemFun.transitionESudoExamRankToStr;

export const { levelRankName } = ComSystemFun;

/** For `data-belt`, which gives an element of the class `belted` its colours. */
const beltOn = (ladder: readonly number[]) => (rank: number) => BELTS[Math.floor(ladder.indexOf(rank) / 3)];
export const examBelt = beltOn(MOCK_LADDER);
export const levelBelt = beltOn(LEVEL_LADDER);

export const stepNumeral = (rank: number) => ComSystemFun.getNumFromCnnum(rank % 10);

/** A medal on a ribbon, in its belt's colour. */
export function Medallion({ belt, children }: { belt: string | undefined; children: ComponentChildren }) {
  return (
    <span class={`${css.belted} ${css.medallion}`} data-belt={belt} aria-hidden>
      <b>{children}</b>
    </span>
  );
}
