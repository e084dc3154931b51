import { SOCKET_EVENT } from '#core/events.ts';
import { onAccountChange } from '#core/user.ts';
import { isRecord } from '#core/util/objects.ts';
import { Owner } from '#engine/owner.ts';
import { isSearching } from '#halls/rooms/invitation.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { isMissing } from '#net/http/failure.ts';
import { CSocket } from '#net/socket/socket.ts';
import { jsonFromResp } from '#play/controller.ts';
import { DMatchState } from '#protocol/competitions.ts';
import { FConst, GameOp } from '#protocol/operations.ts';
import type { SystemTipOptions } from '#ui/dialogs/options.ts';
import { uicenter } from '#ui/uicenter.ts';
import { competitionOffer } from './pushes.ts';

/** Screens settle first: the start may lead the player into his game by itself. */
const DELAY_MS = 500;
const RETRY_MS = 3000;

/** Calls the player to a round of his competition that has begun, unless he waits for it where he sees it begin. */
class RoundCalls extends Owner {
  /** What was heard of each of his competitions last. */
  private readonly states = new Map<string, DMatchState>();
  /** The rounds that he is to be told of as soon as he is free. */
  private readonly owed = new Set<string>();
  private question: { code: string; options: SystemTipOptions } | undefined;

  start(): void {
    this.listen(CSocket, FConst.gameEvent.get(GameOp.MATCH_STATUS), (message) => {
      const { competitionCode, state } = jsonFromResp(GameOp.MATCH_STATUS, message) ?? {};
      if (competitionCode && state !== undefined) this.hear(competitionCode, state);
    });
    // A start may have been lost with the line.
    this.listen(CSocket, SOCKET_EVENT.LOGIN_SUCCESS, () => {
      for (const [code, state] of this.states) if (state === DMatchState.UNSTART) this.owe(code);
    });
    this.listen(uicenter.events, 'changed', () => this.owed.size > 0 && this.after(DELAY_MS, this.callNext));
    onAccountChange(() => {
      this.states.clear();
      this.owed.clear();
    });
  }

  private hear(code: string, state: DMatchState): void {
    const before = this.states.get(code) ?? DMatchState.UNSTART;
    this.states.set(code, state);
    if (state !== DMatchState.START) this.withdraw(code);
    // Between two games of one round he knows.
    else if (before === DMatchState.UNSTART && !isThere(code)) this.owe(code);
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
    return uicenter.isEngaged || uicenter.checkShowUI('UISystemMessage') || isSearching();
  }

  private readonly callNext = async (): Promise<void> => {
    const [code] = this.owed;
    if (!code || this.isBusy) return;
    const reply = await this.own(LHttpAPI.reqMatchStatus(code));
    if (isMissing(reply)) this.after(RETRY_MS, this.callNext);
    if (!reply.ok || this.isBusy || !this.owed.delete(code)) return;
    const { s = DMatchState.NONE_STATE } = reply.data ?? {};
    this.states.set(code, s);
    if (s === DMatchState.START && !isThere(code)) {
      const options = competitionOffer(code, () => this.owe(code));
      this.question = { code, options };
      uicenter.showSystemTip(options);
    } else if (this.owed.size > 0) this.after(DELAY_MS, this.callNext);
  };
}

/** On the competition's page, or in the arena of a puzzle competition, which begins by itself. */
function isThere(code: string): boolean {
  if (uicenter.getUI('SudokuGame')?.data === code) return true;
  const top = uicenter.getTopView(true);
  return top?.name === 'CompetitionDetail' && isRecord(top.data) && top.data.competitionCode === code;
}

export const roundCalls = new RoundCalls();
