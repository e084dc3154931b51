import { onAccountChange } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { Owner } from '#engine/owner.ts';
import { UICompetitionDetail } from '#features/competitions/detail/detail.tsx';
import { DMatch } from '#features/competitions/records.ts';
import { CsudokuMgr } from '#games/sudoku/match/manager.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { untilAnswered } from '#net/http/failure.ts';
import { CSocket } from '#net/socket/socket.ts';
import { follow } from '#net/socket/told-once.ts';
import { jsonFromResp } from '#play/controller.ts';
import { DMatchState } from '#protocol/competitions.ts';
import { GameState } from '#protocol/game.ts';
import { FConst, GameOp } from '#protocol/operations.ts';
import type { SystemTipOptions } from '#ui/dialogs/options.ts';
import type { ScreenName } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import { competitionOffer } from './pushes.ts';

/** Screens settle first: the start may lead the player into his game by itself. */
const DELAY_MS = 500;
const ASKED_THERE: readonly ScreenName[] = [
  'CompetitionNotice',
  'UICompetitionCnf',
  'CompetitionSelectDifficulty',
  'UICommonWaitBox',
];

/** Calls the player to each round of his competitions that has begun, unless he sees it begin. One call at a time. */
class RoundCalls extends Owner {
  /** The rounds that he has been called to, or knows of by himself. */
  private readonly known = new Set<string>();
  /** The competitions to whose round he is to be called as soon as he is free. */
  private readonly owed = new Set<string>();
  private question: { code: string; options: SystemTipOptions } | undefined;
  /** He has agreed, and the competition's page is on its way. */
  @observable private isLeading = false;

  start(): void {
    this.listen(CSocket, FConst.gameEvent.get(GameOp.MATCH_STATUS), (message) => {
      const { competitionCode, state } = jsonFromResp(GameOp.MATCH_STATUS, message) ?? {};
      if (competitionCode && state !== undefined) void this.hear(competitionCode, state);
    });
    follow(this, [], DMatch.reqMyMatches, (own) => {
      if (own.ok) for (const { competitionCode, status } of own.data) void this.hear(competitionCode, status);
    });
    this.watch(
      () => this.isBusy,
      (busy) => !busy && this.after(DELAY_MS, this.callNext),
      { skipFirst: true },
    );
    onAccountChange(() => {
      this.known.clear();
      this.owed.clear();
    });
  }

  private async hear(code: string, state: DMatchState): Promise<void> {
    if (state !== DMatchState.START) this.withdraw(code);
    if (state !== DMatchState.START && state !== DMatchState.AGAINSTING) return;
    if (await this.findRound(code)) this.owe(code);
  }

  /** The round that has begun there, if he does not know of it. */
  private async findRound(code: string): Promise<string | undefined> {
    const reply = await untilAnswered(this, () => LHttpAPI.reqMatchStatus(code));
    const { s, rotation } = (reply.ok && reply.data) || {};
    const round = `${code} ${rotation}`;
    // Between two games of one round he is not called again.
    if (s === DMatchState.AGAINSTING || (s === DMatchState.START && isThere(code))) this.known.add(round);
    return s === DMatchState.START && !this.known.has(round) ? round : undefined;
  }

  private owe(code: string): void {
    this.owed.add(code);
    this.after(DELAY_MS, this.callNext);
  }

  private withdraw(code: string): void {
    this.owed.delete(code);
    if (this.question?.code === code) uicenter.withdrawSystemTip(this.question.options);
  }

  private get isBusy(): boolean {
    if (this.isLeading || uicenter.isPreloading || uicenter.checkShowUI('UISystemMessage')) return true;
    return !uicenter.takesQuestions || !!competitionPage()?.mayHaveRound;
  }

  private readonly callNext = async (): Promise<void> => {
    const [code] = this.owed;
    if (!code || this.isBusy) return;
    // It may be over by now.
    const round = await this.findRound(code);
    if (this.isBusy || !this.owed.delete(code)) return;
    if (round) this.call(code, round);
    else this.after(DELAY_MS, this.callNext);
  };

  private call(code: string, round: string): void {
    this.known.add(round);
    const offer = competitionOffer(code, () => {
      this.known.delete(round);
      this.owe(code);
    });
    const okCall = async () => {
      this.isLeading = true;
      await offer.okCall?.();
      this.isLeading = false;
    };
    this.question = { code, options: { ...offer, okCall } };
    uicenter.showSystemTip(this.question.options);
  }
}

/** On the competition's page, or in the arena of a puzzle competition, which begins by itself. */
function isThere(code: string): boolean {
  if (uicenter.getUI('SudokuGame')?.data === code && CsudokuMgr.game?.gameStatus !== GameState.Ended) return true;
  return competitionPage()?.data.competitionCode === code;
}

/** The page that the player has before him, also beneath what it asks of him. */
function competitionPage(): UICompetitionDetail | undefined {
  const page = uicenter.open.findLast(({ name, screen }) => !screen.overlay && !ASKED_THERE.includes(name))?.screen;
  return page instanceof UICompetitionDetail ? page : undefined;
}

export const roundCalls = new RoundCalls();
