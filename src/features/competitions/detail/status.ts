import { DVersion } from '#core/config/build.ts';
import { DCache } from '#core/storage/cache.ts';
import { formatSeconds } from '#core/time/time.ts';
import { Countdown, wallTime } from '#core/time/timer.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import type { Owner } from '#engine/owner.ts';
import { settling, telling } from '#net/http/failure.ts';
import { LatestAnswer } from '#net/http/latest-answer.ts';
import { DMatchRule } from '#play/model/rules.ts';
import { DMatchState } from '#protocol/competitions.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { DMatchRule as Rule, Undertaking } from '#protocol/replies/competitions.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { DMatchCnf, zoneOf } from '../api.ts';
import { tellEntryRefusal } from '../entry/fees.ts';
import { DMatch, DMatchStatus } from '../records.ts';
import { hasSignedUp, stateRow } from '../states.ts';

const RECHECKS_AFTER_START = [1000, 3000];
const PARTNER_RECHECK = 3000;

export function showWarning(tip: string): void {
  uicenter.show('UISystemMessage', UILayer.sceneTop, { data: { tip, onlyConfirm: true, okTxt: '确定' } });
}

/** Where the player stands in a competition. The detail screen makes a new one at each showing. */
export class PlayerStatus {
  @observable matchStatus: DMatchStatus | undefined;
  mCnfInfo: Undertaking | undefined;
  /** Whether the partner platform runs this competition is known; until then the button does nothing. */
  isVeKuRequest = false;
  @observable private counting = false;
  /** What the buttons and texts go by. Each change of the player's state may come with another round. */
  @observable rule: Rule;
  /** Signs up. An entry whose answer was lost is found by its status. */
  readonly reqSign = settling((code: string) => DMatch.reqSign(code), {
    refused: tellEntryRefusal,
    readAgain: async () => {
      const ok = await this.setBottomBtn();
      return ok && hasSignedUp(this.matchStatus?.s ?? DMatchState.NONE_STATE) ? { ok, answer: undefined } : { ok };
    },
  });
  private isFirstEnter = true;
  /** The state and the round that the server named last. */
  private known: string | undefined;
  private readonly latest = new LatestAnswer();
  private readonly countdown: Countdown;

  constructor(
    readonly screen: Owner,
    rule: Rule,
  ) {
    this.rule = rule;
    this.countdown = new Countdown(screen, wallTime, 200);
  }

  get isPartnerMatch(): boolean {
    return DUser.vekuMatchCode === this.rule.competitionCode;
  }

  get text(): string {
    if (this.leadsElsewhere) return '查看更多赛事>';
    const text = this.matchStatus?.t ?? '';
    return this.counting ? `${text} ${formatSeconds(this.countdown.secondsLeft, true)}` : text;
  }

  /** Nothing for a disabled button. */
  get look(): 'go' | 'wait' | 'unknown' | undefined {
    if (!this.matchStatus) return 'unknown';
    return this.leadsElsewhere ? 'go' : stateRow(this.matchStatus.s).button;
  }

  /** In a partner edition, a player with nothing to wait for is sent on to other competitions. */
  private get leadsElsewhere(): boolean {
    const { matchStatus: status } = this;
    if (!status || !DVersion.checkIsVeku() || typeof status.st === 'number') return false;
    return ![DMatchState.SIGN, DMatchState.START, DMatchState.AGAINSTING].includes(status.s);
  }

  async reqVekuMatch(): Promise<void> {
    const { type } = this.rule;
    const mayBePartners = type === GameKind.checkers || type === GameKind.cchess;
    const reply = mayBePartners ? await this.screen.own(DMatch.reqCompetitionByZoneType(zoneOf(type))) : undefined;
    this.isVeKuRequest = true;
    if (!reply?.ok || !reply.data) return;
    DUser.vekuMatchCode = reply.data;
    await this.setBottomBtn();
  }

  /** Asks for the status anew. False when nobody has answered. */
  readonly setBottomBtn = async (): Promise<boolean> => {
    const request = telling(DMatchStatus.reqStatus(this.rule.competitionCode));
    const reply = await this.latest.of(this.screen.own(request));
    if (!reply?.ok) return !reply;
    const status = reply.data;
    this.follow(status);
    if (status.s === DMatchState.START) {
      status.st = 0;
      this.screen.clearTimer(this.recheck);
    }
    this.matchStatus = status;
    this.count(status);
    if (this.leadsElsewhere) return true;
    this.warnOnce(status);
    if (this.isFirstEnter) await this.fetchUndertaking(status.s);
    return true;
  };

  /** The partner's sign-up page does not report back. */
  recheckUntilStart(): void {
    this.screen.every(PARTNER_RECHECK, this.recheck);
  }

  openUndertaking(cnf: Undertaking): void {
    uicenter.show('UICompetitionCnf', UILayer.sceneTop, { data: { cnf, code: this.rule.competitionCode } });
  }

  private follow({ s, rotation }: DMatchStatus): void {
    const before = this.known;
    this.known = `${s}:${rotation}`;
    if (before !== undefined && before !== this.known) void this.renewRule();
  }

  private async renewRule(): Promise<void> {
    const reply = await this.screen.own(DMatchRule.req(this.rule.competitionCode));
    if (reply.ok && reply.data) this.rule = reply.data;
  }

  private readonly recheck = () => void this.setBottomBtn();

  private count({ s, st }: DMatchStatus): void {
    const seconds = st ?? 0;
    this.counting = seconds > 0;
    this.countdown.stopTimer();
    if (!this.counting) return;
    // No game begins when the time to pay is up.
    const end = s === DMatchState.PAY_WAIT ? () => (this.counting = false) : () => this.assumeStart();
    this.countdown.start(seconds, () => {
      end();
      for (const delay of RECHECKS_AFTER_START) {
        this.screen.after(delay, () => {
          end();
          this.recheck();
        });
      }
    });
  }

  private assumeStart(): void {
    this.counting = false;
    this.matchStatus = DMatchStatus.from({ ...this.matchStatus, s: DMatchState.START, t: '开始对局' });
  }

  private warnOnce({ rotation, achievement }: DMatchStatus): void {
    const key = `openCompetitionDetailTip${this.rule.competitionCode}${rotation}`;
    if (!rotation || !achievement || DCache.user.item(key)) return;
    DCache.user.setItem(key, 'true');
    showWarning(achievement);
  }

  private async fetchUndertaking(state: DMatchState): Promise<void> {
    this.isFirstEnter = false;
    const reply = await this.screen.own(telling(DMatchCnf.reqDetail(this.rule.competitionCode)));
    // Without it the player could never sign, so the next refresh asks again.
    this.isFirstEnter = !reply.ok;
    this.mCnfInfo = reply.ok ? reply.data : undefined;
    if (this.mCnfInfo?.signed === 0 && stateRow(state).undertaking?.onOpening) this.openUndertaking(this.mCnfInfo);
  }
}
