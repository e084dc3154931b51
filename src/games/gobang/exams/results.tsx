/*
 * Provides the pages around an exam: the announcement before it starts and the result after it.
 * The ready page passes rank and examType on to the exam screen, and both result pages build their
 * verdict through verdictOf, then add their own way of showing the score.
 */
import { Eye, EyeOff } from 'lucide-preact';
import { observable } from '#engine/observable.ts';
import { type Announcement, Score, UIExamOver, UIExamReady, type Verdict } from '#modes/exams/attempt/pages.tsx';
import { ADOPTED, type DCGoBangExamEnd, type GobangExamKind, gobangGroupWord } from '#protocol/exams.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { GobangExamTip } from '#protocol/replies/exams.ts';
import { Button } from '#ui/kit/button.tsx';
import { Text } from '#ui/kit/layout.tsx';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { group, viewCertificate } from './errands.ts';

export interface GobangReadyData extends GobangExamTip {
  examType: GobangExamKind;
}

export class UIGoBangExamReady extends UIExamReady<GobangReadyData> {
  protected announcement(): Announcement {
    const { rank, time, rule, examType } = this.data;
    const heading = `五子棋${gobangGroupWord(rank)}组等级${examType === GameKind.gobang_exam ? '考核' : '模拟考核'}即将开始`;
    return { game: GameKind.gobang, heading, minutes: time, rule };
  }

  protected startExam(): void {
    const { rank, examType } = this.data;
    // A fresh start, so isReload is false; the halls pass true when they resume a running exam.
    uicenter.show('GoBangExamGame', UILayer.sceneTop, { data: { rank, isReload: false, examType }, group });
  }
}

function verdictOf({ adopt, rank }: DCGoBangExamEnd, exam: string): Verdict {
  // The adopt value alone decides the verdict. The score is not compared with a pass mark here.
  const passed = adopt === ADOPTED;
  const line = `${passed ? '你通过了' : '未通过'}${gobangGroupWord(rank)}${exam}`;
  return { passed, line, headline: passed ? '太棒啦！' : '很遗憾！' };
}

export class UIGoBangExamOver extends UIExamOver<DCGoBangExamEnd> {
  protected readonly playScreen = 'GoBangExamGame';
  @observable private showsScore = true;

  override onLoadCompleted(): void {
    // Each time the page loads, the score is visible again, even if it was hidden before.
    this.showsScore = true;
  }

  protected verdict(): Verdict {
    const { showsScore, data } = this;
    const detail = (
      <>
        {showsScore && <Score value={data.score} />}
        <Button
          name="btn_eye"
          variant="link"
          small
          icon={showsScore ? Eye : EyeOff}
          onTap={() => (this.showsScore = !showsScore)}
        >
          {showsScore ? '隐藏本次考核分数' : '查看本次考核分数'}
        </Button>
      </>
    );
    // The certificate handler is passed along whatever the verdict; the simulation page below
    // passes none, and its score cannot be hidden.
    return { ...verdictOf(data, '组等级考核'), detail, onCertificate: () => viewCertificate(this, data.rank) };
  }
}

export class UIGoBangSimulationOver extends UIExamOver<DCGoBangExamEnd> {
  protected readonly playScreen = 'GoBangExamGame';

  protected verdict(): Verdict {
    const detail = (
      <Text name="label_score" size="xl" tone="cinnabar" bold>
        本次考核成绩：{this.data.score}分
      </Text>
    );
    return { ...verdictOf(this.data, '组模拟等级考核'), detail };
  }
}
