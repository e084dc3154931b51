/*
 * Keeps one entry per player and edition, from signing up to admission. Signing stores the entry,
 * with a payment order if the plan has a fee, and `review` then compares it with what the plan
 * asks for. If nothing is missing, the player gets a number and the `admitted` hook fires;
 * otherwise the state names the next step. `review` runs again when answers are supplied or the
 * order is paid, while house players skip it and are numbered at once. An order that closes takes
 * its entry with it.
 */
import { DMatchState, FeeType, MatchRefusal } from '#protocol/competitions.ts';
import { SpinWay } from '#protocol/replies/events.ts';
import { AuthStatus } from '#protocol/replies/profile.ts';
import { DMallSignType } from '#protocol/spending.ts';
import { Athletes } from '../athletes/athletes.ts';
import { type Context, Hook, Service } from '../context.ts';
import { Lottery } from '../events/lottery.ts';
import { isPaid, PAY_WITHIN_MS, Payments, type PayOrder } from '../payments/payments.ts';
import { Players } from '../players/players.ts';
import { RealNames } from '../real-name/real-names.ts';
import { refuse } from '../reply.ts';
import { type Edition, Editions, takesEntries, titleOf } from './editions.ts';
import { type Answers, readAnswers } from './forms.ts';
import { PLACES, type Plan } from './plan.ts';
import { planOf } from './plans.ts';

/**
 * Tags the orders opened here. The payment hooks skip orders with another subject, whose `ref`
 * need not be an edition code.
 */
const SUBJECT = 'competition';
const LONGEST_NAME = 12;

export interface Entry {
  code: string;
  playerId: string;
  signedAt: number;
  answers?: Answers;
  orderNo?: string;
  /** Set once nothing is missing: he is in the field. */
  number?: number;
  /**
   * 1 for everyone who signs up; past editions split the house players between 1 and 2.
   */
  group: number;
  house?: boolean;
  team?: string;
  banned?: boolean;
}

/** What a player has done about a competition's or a series' texts. */
type Mark = 'undertaken' | 'noticeMuted';

/** Who has signed up for what, and what each still has to do before he is admitted. */
export class Entries extends Service {
  /**
   * Fired by `review` with the numbered entry. `addHouse` does not fire it.
   */
  readonly admitted = new Hook<[entry: Entry]>();

  private readonly editions = this.ctx.service(Editions);
  private readonly players = this.ctx.service(Players);
  private readonly payments = this.ctx.service(Payments);
  private readonly entries = this.db.collection<Entry>('competition_entries');
  private readonly marks = this.db.collection<true>('competition_marks');

  constructor(ctx: Context) {
    super(ctx);
    // The fee may have been the last thing missing, but `review` still checks the rest before it
    // admits.
    this.payments.paid.add(({ subject, ref, playerId }) => {
      if (subject === SUBJECT) this.review(this.editions.get(ref), playerId);
    });
    // Whoever has not paid in time may sign up anew.
    this.payments.closed.add(({ subject, ref, playerId }) => {
      if (subject === SUBJECT) this.entries.remove(`${ref}:${playerId}`);
    });
    this.players.deleted.add((playerId) => {
      // Only the answers go. The entry and its number stay, so the field keeps its order.
      for (const entry of this.ofPlayer(playerId)) this.save({ ...entry, answers: undefined });
    });
  }

  find(code: string, playerId: string): Entry | undefined {
    return this.entries.get(`${code}:${playerId}`);
  }

  ofPlayer(playerId: string): Entry[] {
    return this.entries.where('playerId', playerId);
  }

  /** Those who are admitted, by their numbers. */
  field(code: string): Entry[] {
    // Numbers begin at 1, so only an entry without one is filtered out.
    const admitted = this.entries.where('code', code).filter(({ number }) => number);
    return admitted.sort((a, b) => (a.number ?? 0) - (b.number ?? 0));
  }

  /** The people who have signed up, admitted or not. */
  people(code: string): Entry[] {
    return this.entries.where('code', code).filter(({ house }) => !house);
  }

  isFull({ key, code }: Edition): boolean {
    // Whoever has signed up but not yet paid holds a place too, until the entry is removed.
    return planOf(key).full || this.people(code).length >= PLACES;
  }

  nameOf({ answers, playerId }: Entry): string {
    // `||` rather than `??`, so that an empty name also gives way to the nickname.
    return answers?.name?.slice(0, LONGEST_NAME) || this.players.get(playerId).nickName;
  }

  mark(code: string, playerId: string, mark: Mark): void {
    this.marks.put(`${code}:${playerId}:${mark}`, true);
  }

  hasMark(code: string, playerId: string, mark: Mark): boolean {
    return this.marks.get(`${code}:${playerId}:${mark}`) ?? false;
  }

  sign(edition: Edition, playerId: string, forms?: string): Entry {
    const { code } = edition;
    const plan = planOf(edition.key);
    if (this.find(code, playerId)) refuse('您已报名，请勿重复提交');
    if (!takesEntries(edition)) refuse('报名已截止');
    if (this.isFull(edition)) refuse('名额已满', MatchRefusal.notEligible);
    if (plan.undertaking && !this.hasMark(code, playerId, 'undertaken')) refuse('请先签署参赛承诺书');
    // A form that comes later leaves `answers` unset, which `missingOf` reports as INFO_WAIT.
    // Absent `forms` count as an empty list, so a required field then refuses.
    const answers = plan.form && !plan.formComesLater ? readAnswers(forms ?? '[]', plan, this.ctx) : undefined;
    // Order, entry and review share a transaction, so that a failure part way leaves no order
    // without an entry. The save must precede `review`, which looks the entry up. What is returned
    // comes from that save, so don't read the number from it.
    return this.db.transaction(() => {
      const orderNo = plan.fee && this.openOrder(edition, plan.fee, playerId).orderNo;
      const entry = this.save({ code, playerId, signedAt: this.clock.now(), answers, orderNo, group: 1 });
      this.review(edition, playerId, true);
      return entry;
    });
  }

  supplement(edition: Edition, playerId: string, forms: string): void {
    const entry = this.find(edition.code, playerId) ?? refuse('请先报名');
    if (!takesEntries(edition)) refuse('报名已截止');
    this.save({ ...entry, answers: readAnswers(forms, planOf(edition.key), this.ctx) });
    this.review(edition, playerId);
  }

  /** Admits the player if he may be by now; otherwise gives the state that says what is missing. */
  review(edition: Edition, playerId: string, isSigning = false): DMatchState | undefined {
    const entry = this.find(edition.code, playerId);
    // An admitted player is done, even after entries have closed. Stopping here also keeps a
    // second review from giving him a new number or firing `admitted` again.
    if (entry?.number) return undefined;
    if (!takesEntries(edition)) return DMatchState.SIGN_ENDED;
    const plan = planOf(edition.key);
    // Without an entry the state names the first step: FORM_WAIT if the form must come with the
    // sign-up, SIGN if it may follow or there is none.
    if (!entry) {
      if (this.isFull(edition)) return DMatchState.FULL;
      return plan.form && !plan.formComesLater ? DMatchState.FORM_WAIT : DMatchState.SIGN;
    }
    const missing = this.missingOf(plan, entry);
    if (missing === undefined) {
      this.earnSpin(entry, isSigning);
      this.admitted.fire(this.admit(entry));
    }
    return missing;
  }

  /** The app asks for it right after signing up. Whoever is admitted later finds it at the wheel. */
  private earnSpin({ code, playerId }: Entry, isAskedFor: boolean): void {
    const lottery = this.ctx.service(Lottery);
    lottery.noteEntry(playerId, code);
    if (!isAskedFor) lottery.grantSpin(playerId, SpinWay.competition, code);
  }

  addHouse(code: string, playerId: string, details: Partial<Entry> = {}): Entry {
    // `details` is spread last, so it can override the group and the other defaults.
    return this.admit({ code, playerId, signedAt: this.clock.now(), group: 1, house: true, ...details });
  }

  /** Refuses an order that is not a waiting fee of this type. */
  feeOrder(playerId: string, orderNo: string, type: FeeType): { order: PayOrder; plan: Plan } {
    const order = this.payments.waiting(playerId, orderNo);
    // The subject is checked before `ref` is used as an edition code. Comparing the fee's type
    // then keeps a money fee from being settled in gold, and the reverse.
    const plan = order.subject === SUBJECT ? planOf(this.editions.get(order.ref).key) : undefined;
    return plan?.fee?.type === type ? { order, plan } : refuse('订单不存在');
  }

  payGold(playerId: string, orderNo: string): void {
    const { order, plan } = this.feeOrder(playerId, orderNo, FeeType.gold);
    const cause = { type: DMallSignType.COMPETITION_GOLD_PAY, chessType: plan.kind, productName: order.title };
    // The debit comes first and shares a transaction with the settlement: too little gold leaves
    // the order waiting, and a failed settlement takes no coins.
    this.db.transaction(() => {
      this.players.debit(playerId, 'goldCoin', plan.fee?.amount ?? 0, cause, MatchRefusal.shortOfGold);
      this.payments.settleWithoutMoney(playerId, orderNo);
    });
  }

  /** Round 1 begins: no fee can be paid any more. Gives the players whose entries end with their orders. */
  close(code: string): string[] {
    // The list is complete before the first cancel, because the `closed` hook removes entries.
    // Entries without an order, or whose order has no time left, are passed over.
    const unpaid = this.people(code).filter(
      ({ playerId, orderNo }) => orderNo && this.payments.timeLeft(this.payments.get(playerId, orderNo)),
    );
    for (const { playerId, orderNo = '' } of unpaid) this.payments.cancel(playerId, orderNo);
    return unpaid.map(({ playerId }) => playerId);
  }

  /**
   * Checks in a fixed order and reports just the first gap. Where the plan needs a real name, a
   * player who is neither verified nor paid gets AUTH_WAIT, and PAY_WAIT only once the rest is
   * settled.
   */
  private missingOf({ needs, kind, form }: Plan, { playerId, answers, orderNo }: Entry): DMatchState | undefined {
    const isVerified = () =>
      this.ctx.service(RealNames).settled(this.players.get(playerId)).authStatus === AuthStatus.SUCCESS;
    if (needs === 'realName' && !isVerified()) return DMatchState.AUTH_WAIT;
    if (needs === 'athlete' && !this.ctx.service(Athletes).isRegistered(playerId, kind)) {
      return DMatchState.AUTH_ATHLETE_WAIT;
    }
    if (form && !answers) return DMatchState.INFO_WAIT;
    return orderNo && !isPaid(this.payments.get(playerId, orderNo)) ? DMatchState.PAY_WAIT : undefined;
  }

  /**
   * A gold fee opens an order of 0 yuan, and `payGold` takes the amount from the plan. If the
   * first round already has its time, the fee is due by then; otherwise the player has
   * PAY_WITHIN_MS from now.
   */
  private openOrder(edition: Edition, { type, amount }: NonNullable<Plan['fee']>, playerId: string): PayOrder {
    return this.payments.open({
      playerId,
      subject: SUBJECT,
      ref: edition.code,
      title: `${titleOf(edition)}报名费`,
      yuan: type === FeeType.money ? amount : 0,
      deadline: edition.phase === 'waiting' ? edition.dueAt : this.clock.now() + PAY_WITHIN_MS,
    });
  }

  private admit(entry: Entry): Entry {
    // With four admitted the next is number 5. An entry that already has a number must not come
    // here, as it would count itself and be renumbered.
    return this.save({ ...entry, number: this.field(entry.code).length + 1 });
  }

  private save(entry: Entry): Entry {
    return this.entries.put(`${entry.code}:${entry.playerId}`, entry);
  }
}
