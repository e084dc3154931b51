/*
 * Runs practice exams: it lays out three suites for each step of the ladder, decides which a
 * player may open, sells them, and turns the chosen one into the terms of a paper. Two gates are
 * passed in order, the permit for the rank and then ownership of the suite. Buying, listing and
 * starting share `buyStatus`, which asks `permit` first. A permit rests on the player's audits and
 * on his finished sittings, so answering a suite of one rank is what lets him apply for the next.
 */
import { GameKind } from '#protocol/kinds.ts';
import { EPayType } from '#protocol/replies/shop.ts';
import type {
  AnsweredQuestion,
  DSudoSimulationPermit,
  DSudoSimulationSuiteInfo,
  MockRow,
  SuitePurchaseRow,
} from '#protocol/replies/sudoku-exams.ts';
import { DMallSignType } from '#protocol/spending.ts';
import { AuditStatus, BuyStatus, MOCK_LADDER, Permit, PINK_RANKS } from '#protocol/sudoku-exams.ts';
import type { Context } from '../../context.ts';
import type { Params } from '../../params.ts';
import { Players } from '../../players/players.ts';
import { refuse } from '../../reply.ts';
import type { SocketRequest } from '../../socket/message.ts';
import { isUnread, PermitAudits } from './audits.ts';
import { beltName } from './papers.ts';
import { outcomeOf, SudokuExam } from './sitting.ts';

/**
 * Level 31 at step 0 gives 3101 for free, 3102 for 200 coins and 3103 for 2 diamonds. Purchases
 * and sittings store the code and look the suite up again, so a code that is dropped or renumbered
 * makes their history rows refuse.
 */
export const SUITES = MOCK_LADDER.flatMap((level, step) =>
  [
    { price: 0, buyType: EPayType.MONEY },
    { price: 200 + 100 * step, buyType: EPayType.MONEY },
    { price: 2 + step, buyType: EPayType.DIAMOND },
  ].map((cost, index) => ({ level, step, suiteNo: index + 1, suiteCode: level * 100 + index + 1, ...cost })),
);

type Suite = (typeof SUITES)[number];

const suiteOf = (code: number): Suite => SUITES.find(({ suiteCode }) => suiteCode === code) ?? refuse('模拟题不存在');

export class MockExam extends SudokuExam {
  private readonly purchases = this.db.collection<{ playerId: string; suiteCode: number; createTime: number }>(
    'sudoku_suite_purchases',
  );
  private readonly audits = this.ctx.service(PermitAudits);

  constructor(ctx: Context) {
    super(ctx, GameKind.sudokuSimulation);
  }

  /** An audit's result is announced once. */
  permits(playerId: string): DSudoSimulationPermit[] {
    const audits = this.audits.of(playerId);
    return MOCK_LADDER.map((level) => {
      const latest = audits.findLast(({ rank }) => rank === level);
      // Reading the list changes state: the newest audit of the rank is marked read here, so a
      // second call shows no tip for it.
      if (latest) this.audits.markRead(latest);
      return { level, permit: this.permit(playerId, level), hasTip: latest !== undefined && isUnread(latest) };
    });
  }

  /**
   * A waiting player may apply again, since just `passed` and `locked` are refused. After a
   * refused audit the permit is back to `none`, which also lets him through.
   */
  askPermit(playerId: string, params: Params): void {
    const rank = params.oneOf('rank', MOCK_LADDER);
    const permit = this.permit(playerId, rank);
    if (permit === Permit.passed) refuse('该段位无需再次审核');
    if (permit === Permit.locked) refuse('请先完成上一段位的模拟题');
    this.audits.submit(playerId, { rank }, params);
  }

  suites(playerId: string, rank: number): DSudoSimulationSuiteInfo[] {
    // A sitting still running has no result and is dropped, while a failed one counts as answered.
    const answered = this.of(playerId).flatMap(({ paper, result }) => (result ? paper.code : []));
    return SUITES.filter(({ level }) => level === rank).map((suite) => {
      const { level, suiteCode, price, buyType } = suite;
      const answerRecord = Number(answered.includes(suiteCode));
      return { level, suiteCode, price, buyType, buyStatus: this.buyStatus(playerId, suite), answerRecord };
    });
  }

  /**
   * A free suite counts as bought once the rank is permitted, so an attempt to buy it gets the
   * "already owned" refusal.
   */
  buy(playerId: string, suiteCode: number): void {
    const suite = suiteOf(suiteCode);
    const status = this.buyStatus(playerId, suite);
    if (status !== BuyStatus.forSale) refuse(status === BuyStatus.bought ? '已拥有该套模拟题' : '无购买资格！');
    const currency = suite.buyType === EPayType.DIAMOND ? 'diamond' : 'goldCoin';
    const productName = `${beltName(suite.step)}模拟题第${suite.suiteNo}套`;
    // The debit and the purchase row belong in one transaction, so that coins are not taken
    // without the suite being recorded.
    this.db.transaction(() => {
      const cause = { type: DMallSignType.SUDOKU_BUY_SIMULATION, chessType: GameKind.sudoku, productName };
      this.ctx.service(Players).debit(playerId, currency, suite.price, cause);
      // The key must have the same form as in `buyStatus`, which finds ownership by it. It also
      // keeps one row per player and suite.
      this.purchases.put(`${playerId}:${suiteCode}`, { playerId, suiteCode, createTime: this.clock.now() });
    });
  }

  purchaseRows(playerId: string): SuitePurchaseRow[] {
    const rows = this.purchases.where('playerId', playerId).map(({ suiteCode, createTime }) => {
      const { level, suiteNo, price, buyType } = suiteOf(suiteCode);
      return { createTime, level, suiteNo, price, buyType };
    });
    // The sort is stable, so rows bought in the same millisecond keep the reversed order.
    return rows.reverse().sort((a, b) => b.createTime - a.createTime);
  }

  answerRows(playerId: string): MockRow[] {
    const rows = this.of(playerId).map((sitting) => {
      const { recordId, createTime, rank: level, paper } = sitting;
      // Whole seconds, rounded down: 61,999 ms becomes 61.
      const timeSpent = Math.floor(this.timeSpent(sitting) / 1000);
      return {
        recordId,
        createTime,
        timeSpent,
        level,
        suiteNo: suiteOf(paper.code).suiteNo,
        status: outcomeOf(sitting),
      };
    });
    return rows.reverse();
  }

  answers(playerId: string, recordId: number): AnsweredQuestion[] {
    // The search covers the player's own sittings, so the id of someone else's record is refused
    // as unknown.
    const { paper } = this.of(playerId).find((each) => each.recordId === recordId) ?? refuse('答题记录不存在');
    return paper.questions.map(({ questionName, subject, operation = '' }, index) => ({
      questionName,
      questionNo: index + 1,
      subject,
      operation,
    }));
  }

  /**
   * Audits are not cleared here; `sudokuExamRoutes` hooks their removal to the deletion of a
   * player.
   */
  override forget(playerId: string): void {
    super.forget(playerId);
    this.purchases.removeWhere('playerId', playerId);
  }

  protected admit({ playerId, params }: SocketRequest) {
    const suite = suiteOf(params.int('suiteCode'));
    const status = this.buyStatus(playerId, suite);
    if (status !== BuyStatus.bought) refuse(status === BuyStatus.barred ? '请先通过段位审核' : '请先解锁该套模拟题');
    const { level: rank, step, suiteCode: code } = suite;
    // With the code as seed, a suite has the same questions for everyone and at every retry. It
    // opens at once, so the clock runs from the moment of beginning.
    return { rank, step, seed: code, code, opensAt: this.clock.now() };
  }

  /** Above yellow 1, a certificate is taken only from a player who has answered a suite of the rank below. */
  private permit(playerId: string, level: number): Permit {
    if (PINK_RANKS.includes(level)) return Permit.passed;
    // The latest audit of the rank decides, so a new request hides an earlier refusal.
    const status = this.audits.of(playerId).findLast(({ rank }) => rank === level)?.status;
    if (status === AuditStatus.passed) return Permit.passed;
    if (status === AuditStatus.waiting) return Permit.waiting;
    // Order on the ladder counts here, not the size of the level numbers. The first step has
    // nothing below it and falls back to itself.
    const below = MOCK_LADDER[MOCK_LADDER.indexOf(level) - 1] ?? level;
    // Any finished sitting of the rank below will do, passed or failed.
    const isDue = PINK_RANKS.includes(below) || this.of(playerId).some(({ rank, result }) => rank === below && result);
    return isDue ? Permit.none : Permit.locked;
  }

  private buyStatus(playerId: string, { level, price, suiteCode }: Suite): BuyStatus {
    // The permit comes before the price, so even a free suite is barred without it.
    if (this.permit(playerId, level) !== Permit.passed) return BuyStatus.barred;
    return !price || this.purchases.get(`${playerId}:${suiteCode}`) ? BuyStatus.bought : BuyStatus.forSale;
  }
}
