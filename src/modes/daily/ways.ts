import { Dispatcher, UI_EVENT } from '#core/events.ts';
import { isRefusal, tellFailure } from '#net/http/failure.ts';
import type { GameResult } from '#play/model/result.ts';
import { CGameMgr } from '#play/router.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { DailyKind, DailySolution, QuestionRef } from '#protocol/replies/daily.ts';
import { uiloading } from '#ui/busy-lock.ts';
import { GAME_GROUPS, UILayer } from '#ui/layers.ts';
import type { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { DDaily } from './requests.ts';

const SCREENS = {
  [GameKind.cchess]: { history: 'CChessDailyErr', play: 'CChessDailyGame', result: 'CChessDailyOver' },
  [GameKind.chess]: { history: 'ChessDailyErr', play: 'ChessDailyGame', result: 'ChessDailyOver' },
  [GameKind.gobang]: { history: 'GoBangDailyErr', play: 'GoBangDailyGame', result: 'GoBangDailyOver' },
  [GameKind.checkers]: { history: 'CheckersDailyErr', play: 'CheckersDailyGame', result: 'CheckersDailyOver' },
} as const;

export const PRICE_OFFER = '需使用500金币方能参加练习';
export const SHORTAGE_OFFER = `当前您剩余的练习次数不足 ${PRICE_OFFER}`;

/** A puzzle to try, or with `isOb` somebody's answer to watch. */
export interface DailyPlayData extends DailySolution {
  isOb?: boolean;
  submitAnswerName?: string;
}

export interface DailyResultData {
  /** The play screen, which stays open beneath. */
  dailyGame: { close(): void; rePlay(onRestarted?: () => void): unknown };
  result: GameResult;
}

export function showHistory(kind: DailyKind): void {
  uicenter.show(SCREENS[kind].history, UILayer.sceneTop, { group: GAME_GROUPS[kind], tween: false });
}

export function showPlay(kind: DailyKind, data: DailyPlayData): void {
  uicenter.show(SCREENS[kind].play, UILayer.sceneTop, { data, group: GAME_GROUPS[kind], tween: false });
}

export function showResult(kind: DailyKind, data: DailyResultData): void {
  uicenter.show(SCREENS[kind].result, UILayer.sceneTop, { data, group: GAME_GROUPS[kind] });
}

/** The way from a screen into a try. Each start spends one, so the stage stays locked until the puzzle opens. */
export class TryStarter {
  constructor(
    private readonly from: Screen<unknown>,
    private readonly kind: DailyKind,
  ) {}

  /** When the server has no free try left, `offer` asks whether to buy one. `onGranted` runs before the start. */
  checkAndStart(question: QuestionRef, offer: string, onGranted?: () => void): Promise<void> {
    return this.alone(async () => {
      const reply = await this.from.busy(DDaily.reqDailyFreeNum(question.questionId, this.kind));
      if (reply.ok) return this.answerStart(question, onGranted);
      if (!isRefusal(reply)) return tellFailure(reply);
      const okCall = () => this.alone(() => this.buyAndOpen(question, onGranted));
      uicenter.showSystemTip({ tip: offer, okTxt: '同意', cancelTxt: '取消', okCall });
    });
  }

  startSolved(question: QuestionRef): Promise<void> {
    return this.alone(() => this.answerStart(question));
  }

  /** A game may have begun beneath the offer, which a try would cover. */
  private async alone(work: () => Promise<void>): Promise<void> {
    if (CGameMgr.checkFree()) await this.from.oneAtATime(work, TryStarter);
  }

  private async buyAndOpen(question: QuestionRef, onGranted?: () => void): Promise<void> {
    const { ok } = await this.from.busy(DDaily.reqDailyCoinBuy(question.questionId, this.kind));
    if (!ok) return;
    uicenter.createWaitBox('购买成功');
    await this.answerStart(question, onGranted);
  }

  private async answerStart({ useDate, questionId }: QuestionRef, onGranted?: () => void): Promise<void> {
    onGranted?.();
    const reply = await this.from.busy(uiloading.hearOut(DDaily.reqDailyAnswerStart(useDate, questionId, this.kind)));
    // A hall that has been open for days still shows their puzzles.
    if (isRefusal(reply)) Dispatcher.dispatch(UI_EVENT.REFRESH_DAILY_HALL);
    // A game may have begun meanwhile. The try waits on the server.
    if (reply.ok && CGameMgr.checkFree()) showPlay(this.kind, reply.data);
  }
}
