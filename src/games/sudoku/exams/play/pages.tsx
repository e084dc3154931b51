/*
 * Fills in two shared exam pages for sudoku: the notice shown before a graded exam begins and the
 * verdict shown when an exam is over. The base classes obtain their wording through announcement()
 * and verdict(), which build it from this.data. Starting from the notice goes through showExam,
 * which does nothing when CGameMgr.checkFree() is false.
 */
import { type Announcement, UIExamOver, UIExamReady, type Verdict } from '#modes/exams/attempt/pages.tsx';
import { ADOPTED } from '#protocol/exams.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { DSudoExamTimeTips } from '#protocol/replies/sudoku-exams.ts';
import { Animation } from '#ui/anim/animation.tsx';
import { SkeAnimPath } from '#ui/anim/skeletons.tsx';
import css from '../exams.module.css';
import { viewCertificate } from '../graded/certificate.tsx';
import { examRankName } from '../ranks.tsx';
import { EXAM_NAMES, ExamType, showExam } from './opening.ts';

export class UISudoExamTimeTips extends UIExamReady<DSudoExamTimeTips> {
  protected announcement(): Announcement {
    const { rank, time, num } = this.data;
    return {
      game: GameKind.sudoku,
      heading: `${examRankName(rank)}考核即将开始`,
      minutes: time,
      questions: num,
      rule: '各题可以来回切换，数字随填随存。\n考核中途不能离开，时间一到自动交卷。',
    };
  }

  protected startExam(): void {
    // Neither a suite code nor a level rank is passed, because a graded exam is named by its rank
    // alone.
    showExam({ rank: this.data.rank, isReload: false, type: ExamType.graded });
  }
}

export interface DExamOver {
  /** 1 for a pass. */
  result: number;
  type: ExamType;
  rank: number;
}

export class UISudoExamOver extends UIExamOver<DExamOver> {
  protected readonly playScreen = 'SudoExamGame';

  protected verdict(): Verdict {
    const { result, type, rank } = this.data;
    const passed = result === ADOPTED;
    // The animation's name joins type and outcome: a passed mock exam gives 'chenggong1', a failed
    // graded or level exam 'kaoheshibai1'.
    const plaque = `${type === ExamType.mock ? '' : 'kaohe'}${passed ? 'chenggong1' : 'shibai1'}`;
    // Only a graded exam names its rank in the line and gets a certificate callback.
    const isGraded = type === ExamType.graded;
    return {
      passed,
      emblem: (
        <div class={css.burst} data-name="box_animation">
          <Animation of={SkeAnimPath.sudoku_exam_Guang} animations={[passed ? 'guangxiaoliang' : 'guangxiaoan']} loop />
          <Animation of={SkeAnimPath.sudoku_exam_Over} animations={[plaque]} />
        </div>
      ),
      headline: passed ? '恭喜过关' : '再接再厉',
      line: `${isGraded ? `${examRankName(rank)}考核` : EXAM_NAMES[type]}${passed ? '已通过' : '未通过'}`,
      onCertificate: isGraded ? () => viewCertificate(this, rank, () => this.leave()) : undefined,
      certificateAfterFail: true,
    };
  }
}
