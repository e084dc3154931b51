/*
 * Runs the paid sudoku exams for the pink ranks. Where a player stands is not stored: `stateOf`
 * works it out from sittings and orders, and `info`, `order` and `admit` all rely on it. The usual
 * path is to order, pay, sit and then rest before the next sitting, with a failed attempt needing
 * another paid order.
 */
import { GameKind } from '#protocol/kinds.ts';
import type { MoneyChannel } from '#protocol/pay.ts';
import type { UnfinishedGame } from '#protocol/replies/online-game.ts';
import type {
  DSudoExamineRankState,
  DSudoExamTimeTips,
  GradedCertificate,
  GradedInfo,
  GradedOrderRow,
} from '#protocol/replies/sudoku-exams.ts';
import { GradedState, PINK_RANKS } from '#protocol/sudoku-exams.ts';
import { MINUTE } from '../../calendar.ts';
import type { Context } from '../../context.ts';
import { isPaid, PAY_WITHIN_MS, Payments, type PayOrder } from '../../payments/payments.ts';
import type { Player } from '../../players/player.ts';
import { refuse } from '../../reply.ts';
import type { SocketRequest } from '../../socket/message.ts';
import { templatePath } from '../certificates.ts';
import { Examinees } from '../examinees.ts';
import { orderState } from '../tries.ts';
import { beltName, minutesAt, QUESTIONS_IN_PAPER } from './papers.ts';
import { type Sitting, SudokuExam } from './sitting.ts';

/**
 * Picks this exam's orders out of all that a player has. Orders stored under another value would
 * no longer be found, nor count as paid.
 */
const SUBJECT = 'sudoku-graded-exam';
const YUAN = 30;
/** From the end of one exam until the next opens. */
const REST_MS = 5 * MINUTE;

/**
 * Counts from 0, so it is also the number of passes needed before the rank opens. Paper times and
 * belt names go by it too.
 */
const stepOf = (rank: number) => PINK_RANKS.indexOf(rank);

/** The pink ranks, in order. Each sitting takes an order of its own, which is spent when the sitting ends. */
export class GradedExam extends SudokuExam {
  private readonly payments = this.ctx.service(Payments);

  constructor(ctx: Context) {
    super(ctx, GameKind.sudokuExam);
  }

  info(playerId: string): GradedInfo {
    return Object.fromEntries(PINK_RANKS.map((rank) => [rank, this.stateOf(playerId, rank)]));
  }

  /**
   * Ranks are passed in order, so the last pass is the highest. Null before the first.
   */
  heldRank(playerId: string): number | null {
    return this.passes(playerId).at(-1)?.rank ?? null;
  }

  tip(rank: number): DSudoExamTimeTips {
    return { rank, time: minutesAt(stepOf(rank)), num: QUESTIONS_IN_PAPER };
  }

  /** An open order is given again. */
  order(playerId: string, rank: number): { orderNo: string; price: number } {
    const { state, activeTime, orderNo } = this.stateOf(playerId, rank);
    if (state !== GradedState.unpaid)
      refuse(state === GradedState.paid ? '该考核已支付' : '你已通过考核，无需重复考核');
    // A rank that is still locked is `unpaid` too, and the null is what sets it apart. A rest
    // still running does not stop the order; `admit` holds the player back until it is over.
    if (activeTime === null) refuse('考核未开启！');
    const title = `数独${beltName(stepOf(rank))}考核`;
    const deadline = this.clock.now() + PAY_WITHIN_MS;
    const purchase = { playerId, subject: SUBJECT, ref: String(rank), title, yuan: YUAN, deadline };
    return { orderNo: orderNo ?? this.payments.open(purchase).orderNo, price: YUAN };
  }

  /** The app asks both before it pays and afterwards. */
  orderDetail(playerId: string, orderNo: string): { orderNo: string; orderAmount: number } {
    const order = this.ownOrder(playerId, orderNo);
    if (isPaid(order)) this.payments.confirm(playerId, orderNo);
    return { orderNo, orderAmount: order.yuan };
  }

  /**
   * The order is looked up among the player's own first, so a number that belongs to someone else
   * or to another subject is refused before a payment is requested.
   */
  pay(playerId: string, orderNo: string, channel: MoneyChannel): { orderString: string } {
    return { orderString: this.payments.request(playerId, this.ownOrder(playerId, orderNo).orderNo, channel) };
  }

  orderRows(playerId: string): GradedOrderRow[] {
    const rows = this.orders(playerId).map((order) => ({
      createTime: order.createTime,
      rank: Number(order.ref),
      orderAmount: order.yuan,
      status: orderState(order),
    }));
    return rows.reverse();
  }

  /** These are not in `Certificates`, where the same rank numbers mean the red level ranks. */
  certificate(player: Player, rank: number): GradedCertificate {
    const pass = this.passes(player.playerId).find((each) => each.rank === rank) ?? refuse('还没有该段位的证书');
    // Without an examinee form the player's own details are used. Below, `||` also replaces empty
    // text, which `??` would let through.
    const { name, idCard } = this.ctx.service(Examinees).find(player.playerId, GameKind.sudoku) ?? player;
    // Padded to six digits: record 42 ends in 000042, and a longer number is kept whole.
    const certificateId = `PL${this.kind}-${String(pass.recordId).padStart(6, '0')}`;
    return {
      template: templatePath(GameKind.sudoku),
      rank: beltName(stepOf(rank)),
      playerName: name || player.nickName,
      idCard: idCard || '未登记',
      certificateId,
      ownTime: pass.result?.endTime,
      url: `枰澜等级证书 ${certificateId}`,
    };
  }

  override unfinished(playerId: string): UnfinishedGame | undefined {
    const sitting = this.running(playerId);
    return sitting && { type: this.kind, deskInfo: String(sitting.rank) };
  }

  protected admit({ playerId, params }: SocketRequest) {
    const rank = params.oneOf('rank', PINK_RANKS);
    const { state, activeTime } = this.stateOf(playerId, rank);
    if (state !== GradedState.paid)
      refuse(state === GradedState.unpaid ? '请先支付考核费用' : '你已通过考核，无需重复考核');
    // What is left of the rest, in milliseconds. A refusal here ends no sitting, so the paid order
    // stays good for later.
    if (activeTime !== 0) refuse('考核未开启！');
    const now = this.clock.now();
    // Opens at once and takes the moment of entry as its seed, unlike a level exam, where the seed
    // is the exam's id.
    return { rank, step: stepOf(rank), seed: now, code: 0, opensAt: now };
  }

  /**
   * With two passes, steps 0 and 1 are passed, step 2 is the current one and step 3 is locked,
   * with a null `activeTime`. Orders and rest matter for the current step alone.
   */
  private stateOf(playerId: string, rank: number): DSudoExamineRankState {
    const passed = this.passes(playerId).length;
    if (stepOf(rank) < passed) return { state: GradedState.passed, activeTime: 0 };
    if (stepOf(rank) > passed) return { state: GradedState.unpaid, activeTime: null };
    const ended = this.of(playerId).filter(({ result }) => result);
    // The rest runs from the latest ended sitting of any rank, passed or not. One that ended two
    // minutes ago leaves 180000 ms; with none, the sum is far below zero and becomes 0.
    const activeTime = Math.max(0, (ended.at(-1)?.result?.endTime ?? 0) + REST_MS - this.clock.now());
    const orders = this.orders(playerId).filter(({ ref }) => ref === String(rank));
    // Orders carry no mark of use, so counts are compared: two paid orders and one ended sitting
    // leave one to use, while one of each asks for a new payment. A sitting still running has not
    // spent its order yet.
    const spent = ended.filter((sitting) => sitting.rank === rank).length;
    if (orders.filter(isPaid).length > spent) return { state: GradedState.paid, activeTime };
    // With no order that has time left this is undefined, and `order` then opens a new one.
    const orderNo = orders.find((order) => this.payments.timeLeft(order) > 0)?.orderNo;
    return { state: GradedState.unpaid, activeTime, orderNo };
  }

  private passes(playerId: string): Sitting[] {
    return this.of(playerId).filter(({ result }) => result?.passed);
  }

  private orders(playerId: string): PayOrder[] {
    return this.payments.ordersOf(playerId).filter(({ subject }) => subject === SUBJECT);
  }

  private ownOrder(playerId: string, orderNo: string): PayOrder {
    return this.orders(playerId).find((order) => order.orderNo === orderNo) ?? refuse('订单不存在');
  }
}
