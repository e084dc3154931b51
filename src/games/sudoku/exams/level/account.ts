import { observable } from '#engine/observable.ts';
import type { DSudoExamLevelUserInfo } from '#protocol/replies/sudoku-exams.ts';

/** The player's level exam account. The hall shares it with an exam's detail, and both change it in place. */
export class LevelAccount {
  @observable num: number;
  @observable notice: number | undefined;

  constructor(readonly record: DSudoExamLevelUserInfo) {
    this.num = record.num;
    this.notice = record.notice;
  }
}
