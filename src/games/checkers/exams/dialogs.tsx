/*
 * Supplies the pages around a draughts exam attempt: the announcement that leads into play, the
 * result, the purchase of tries and the rules. The classes fill in hooks of shared exam pages with
 * draughts wording, screens and requests, so the common flow stays in the base classes.
 * Certificates are fetched on demand by one function, whose answer tells the result page whether
 * it may close.
 */
import {
  type Announcement,
  Score,
  UIExamOver,
  UIExamReady,
  UIExamRule,
  type Verdict,
} from '#modes/exams/attempt/pages.tsx';
import { showCertificate } from '#modes/exams/certificates/certificate.tsx';
import { type OrderedTries, orderTerms, type TriesTerms, UITriesPay } from '#modes/exams/hall/tries-pay.tsx';
import {
  DCheckersExamineCertificate,
  DCheckersExamineOrderDetail,
  DCheckersExaminePay,
} from '#modes/exams/services/checkers.ts';
import { ADOPTED, type DCCheckersExamEnd } from '#protocol/exams.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { CheckersExamTip } from '#protocol/replies/exams.ts';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import type { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';

/** Answers whether the certificate has opened. */
export async function viewCertificate(from: Screen<unknown>, rank: number): Promise<boolean> {
  const certificateInfo = await from.busy(DCheckersExamineCertificate.reqCheckerskuExamineCertificate(rank));
  // Waits for the certificate page before answering, so a caller that closes itself on true does
  // so afterwards.
  if (certificateInfo) await showCertificate(from, { certificateInfo, gametype: GameKind.checkers });
  return Boolean(certificateInfo);
}

export class UICheckersExamReady extends UIExamReady<CheckersExamTip> {
  protected announcement(): Announcement {
    const { rank, examineTime, rule } = this.data;
    return { game: GameKind.checkers, heading: `国际跳棋${rank}级考核即将开始`, minutes: examineTime, rule };
  }

  protected startExam(): void {
    // `isReload: false` marks a fresh attempt. The hall skips this page for a running exam and
    // passes true itself.
    const data = { rank: this.data.rank, isReload: false };
    uicenter.show('CheckersExamGame', UILayer.sceneTop, { data, group: uiCreateGroup.checkers });
  }
}

export class UICheckersExamOver extends UIExamOver<DCCheckersExamEnd> {
  protected readonly playScreen = 'CheckersExamGame';

  protected verdict(): Verdict {
    const { adopt, rank, score } = this.data;
    const passed = adopt === ADOPTED;
    return {
      passed,
      headline: passed ? '恭喜通过' : '再接再厉',
      line: `国际跳棋${rank}${passed ? '级考核成功' : '级考核失败。'}`,
      detail: <Score value={score} />,
      // `leave` runs only after a true answer; when no certificate comes, the result stays up and
      // the button can be tapped again.
      onCertificate: async () => (await viewCertificate(this, rank)) && this.leave(),
    };
  }
}

export class UICheckersExamPay extends UITriesPay<OrderedTries> {
  protected terms(order: OrderedTries): TriesTerms {
    return {
      ...orderTerms(order),
      request: (channel, count) => DCheckersExaminePay.reqCheckersExaminePay(order.code, channel, count),
      // Asks about the same `order.code` that was paid for. Only `ok` counts, so a successful
      // reply without content still means paid.
      confirm: async () =>
        (await DCheckersExamineOrderDetail.reqCheckersExamineOrderDetail(order.code)).ok ? 'paid' : 'unconfirmed',
    };
  }
}

export class UICheckersExamRule extends UIExamRule {
  protected readonly lines = [
    '1.在线考核由15级、14级、13级三个级别组成，依次进行，不可跳考。',
    '2.考核题目均为实操题，每个级别的考核有两种不同的题目类型。',
    '3.每个级别的考核总分数均为100分，15级、14级考核通过分数均为80分，13级考核通过分数为90分。',
    '4.考核者购买考核次数之后，可以在任意时间段进行考核，如考核失败，需要再次购买考核次数，才能重新开始该级别的考试，如考级成功，7天后可进行下一级别的考核，以此类推',
  ];
}
