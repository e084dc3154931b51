/*
 * Runs the sudoku level exams that are held by timetable. `register` takes a try and stores the
 * registration, `admit` lets the player in around the set time, and `onMarked` awards the
 * certificate. A sitting carries the exam's id as its paper's `code`, and `examAt` turns that back
 * into rank, level and area wherever they are needed. Attendance is worked out from registrations
 * and ended sittings.
 */
import { GameKind } from '#protocol/kinds.ts';
import type { UnfinishedGame } from '#protocol/replies/online-game.ts';
import type {
  DSudoExamLevelInfo,
  DSudoExamLevelUserInfo,
  LevelCertificate,
  LevelExamDetail,
  LevelRow,
} from '#protocol/replies/sudoku-exams.ts';
import { Attendance, AuditStatus, ESudoExamLevelStage } from '#protocol/sudoku-exams.ts';
import type { Context } from '../../context.ts';
import { refuse } from '../../reply.ts';
import type { SocketRequest } from '../../socket/message.ts';
import type { Mark } from '../attempts.ts';
import { Certificates } from '../certificates.ts';
import { Examinees } from '../examinees.ts';
import { priceOfTry, Tries } from '../tries.ts';
import { isUnread, RankAudits } from './audits.ts';
import { minutesAt, NEEDED_TO_PASS, QUESTIONS_IN_PAPER } from './papers.ts';
import { outcomeOf, type Sitting, SudokuExam } from './sitting.ts';
import { examAt, type ScheduledExam, stageAt, timetable, VENUES } from './timetable.ts';

/**
 * Tries, examinees and certificates are kept under this game, while the sittings have a kind of
 * their own.
 */
const game = GameKind.sudoku;
const { Pre, Ready, Exam } = ESudoExamLevelStage;

/** Exams at set times. A registration takes the try, whether or not the player turns up. */
export class LevelExam extends SudokuExam {
  /**
   * Keyed by player and exam together, as `isRegistered` reads it, so a player has at most one row
   * for an exam.
   */
  private readonly registrations = this.db.collection<{ playerId: string; examId: number; orgId: number }>(
    'sudoku_exam_registrations',
  );

  constructor(ctx: Context) {
    super(ctx, GameKind.sudokuExamLevel);
  }

  /** The exams that the player has still to sit come first. */
  list(playerId: string): DSudoExamLevelInfo[] {
    const now = this.clock.now();
    // A number, so that the sort can subtract. Sorting is stable, so within both groups the exams
    // stay in timetable order.
    const isDue = (exam: ScheduledExam) =>
      Number(exam.endAt > now && this.attendance(playerId, exam) === Attendance.expected);
    return timetable(now)
      .sort((a, b) => isDue(b) - isDue(a))
      .map((exam) => this.entryOf(playerId, exam));
  }

  detail(playerId: string, examId: number): LevelExamDetail {
    const exam = examAt(examId);
    const description = `已填写考生信息的棋友均可报名，不限年龄与现有段位。限时${minutesAt(exam.step)}分钟，共${QUESTIONS_IN_PAPER}题，答对${NEEDED_TO_PASS}题即获${exam.level}证书。`;
    return { ...this.entryOf(playerId, exam), absent: this.attendance(playerId, exam), description };
  }

  register(playerId: string, examId: number, orgId: number): void {
    const exam = examAt(examId);
    const tries = this.ctx.service(Tries);
    this.ctx.service(Examinees).get(playerId, game);
    if (this.isRegistered(playerId, exam)) refuse('你已报名本场考级');
    // The stage is asked for as an unregistered player, which the check above has just made
    // certain.
    if (stageAt(this.clock.now(), exam, false) !== Pre) refuse('不在报名时间内');
    if (!VENUES[exam.area].some((venue) => venue.orgId === orgId)) refuse('考级点不存在');
    if (!exam.isFree && tries.count(playerId, game) <= 0) refuse('考级次数不足，请先购买');
    // Both or neither: a failure between the two steps must not cost a try without a registration.
    // A free exam leaves the tries untouched.
    this.db.transaction(() => {
      if (!exam.isFree) tries.add(playerId, game, -1);
      this.registrations.put(`${playerId}:${examId}`, { playerId, examId, orgId });
    });
  }

  /** The rank is the highest that an exam or an audit has given. */
  account(playerId: string): DSudoExamLevelUserInfo {
    const audits = this.ctx.service(RankAudits).of(playerId);
    // `flatMap` drops a sitting that gives an empty list, so what remains are the exams behind the
    // passes.
    const passes = this.of(playerId).flatMap(({ paper, result }) => (result?.passed ? examAt(paper.code) : []));
    // A higher number is a higher rank. On a tie the exam comes before the audit, because it is
    // listed first and the sort is stable. With neither, `best` is undefined.
    const [best] = [...passes, ...audits.filter(({ status }) => status === AuditStatus.passed)].sort(
      (a, b) => b.rank - a.rank,
    );
    // The latest audit, whatever its status. `notice` is 0 while its verdict is unread, and 1
    // otherwise, also when there is no audit.
    const audit = audits.at(-1);
    return {
      num: this.ctx.service(Tries).count(playerId, game),
      rank: best?.rank,
      area: best?.area,
      auditId: audit?.auditId,
      auditStatus: audit?.status,
      remarks: audit?.remarks,
      notice: audit && isUnread(audit) ? 0 : 1,
    };
  }

  /** The latest one of each rank. */
  certificates(playerId: string, onlyRank?: number): LevelCertificate[] {
    const certificates = this.ctx.service(Certificates);
    const applied = certificates.applicationRows(playerId, game).map(({ rank }) => rank);
    // A rank may have been awarded more than once, and the set leaves one entry for each.
    const ranks = new Set(certificates.of(playerId, game).map(({ rank }) => rank));
    // Without `onlyRank` each rank is compared with itself, so all of them stay.
    return [...ranks]
      .filter((rank) => rank === (onlyRank ?? rank))
      .map((rank) => ({
        ...certificates.view(playerId, game, rank),
        area: certificates.get(playerId, game, rank).area,
        certificate: certificates.picture(playerId, game, rank),
        call: applied.includes(rank),
      }));
  }

  recordRows(playerId: string): LevelRow[] {
    const rows = this.of(playerId).map((sitting) => {
      // The start is the one in the timetable, not the moment the player came in.
      const { startAt: startTime, rank, area } = examAt(sitting.paper.code);
      return { startTime, rank, area, timeSpent: this.timeSpent(sitting), result: outcomeOf(sitting) };
    });
    return rows.reverse();
  }

  override unfinished(playerId: string): UnfinishedGame | undefined {
    const sitting = this.running(playerId);
    if (!sitting) return undefined;
    const { examId, rank, area } = examAt(sitting.paper.code);
    return { type: this.kind, examId, rank, area };
  }

  override forget(playerId: string): void {
    super.forget(playerId);
    // Registrations have their own collection here, so they are removed in addition to what the
    // base class forgets.
    this.registrations.removeWhere('playerId', playerId);
  }

  /** It keeps its timetable. */
  protected override timeIn({ result }: Sitting): number {
    // An ended sitting stays at its end. For a running one this is the plain clock, with nothing
    // taken off for time away.
    return result?.endTime ?? this.clock.now();
  }

  protected admit({ playerId, params }: SocketRequest) {
    const exam = examAt(params.int('suiteCode', { min: 0 }));
    const attendance = this.attendance(playerId, exam);
    if (attendance !== Attendance.expected) refuse(attendance === Attendance.finished ? '你已考核完毕' : '未报名');
    // The player is known to be registered by now, hence the `true`. Coming in during `Ready` is
    // allowed, and `opensAt` still holds the set start.
    if (![Ready, Exam].includes(stageAt(this.clock.now(), exam, true))) refuse('不在考级时间内');
    const { rank, step, examId, startAt } = exam;
    // The exam's id is the seed, so everyone who sits the same exam gets the same one.
    return { rank, step, seed: examId, code: examId, opensAt: startAt };
  }

  /**
   * No try is taken here, because registration already did that.
   */
  protected override onMarked({ playerId, paper }: Sitting, { passed }: Mark): void {
    const { rank, level, area } = examAt(paper.code);
    if (passed) this.ctx.service(Certificates).award({ playerId, game, rank, level, area, orderName: '数独等级证书' });
  }

  private isRegistered(playerId: string, { examId }: ScheduledExam): boolean {
    return this.registrations.get(`${playerId}:${examId}`) !== undefined;
  }

  /**
   * A sitting without a result still counts as expected, so a player who left can be admitted
   * again while the exam lasts.
   */
  private attendance(playerId: string, exam: ScheduledExam): Attendance {
    if (!this.isRegistered(playerId, exam)) return Attendance.unregistered;
    const isOver = this.of(playerId).some(({ paper, result }) => paper.code === exam.examId && result);
    return isOver ? Attendance.finished : Attendance.expected;
  }

  private entryOf(playerId: string, exam: ScheduledExam): DSudoExamLevelInfo {
    const { examId, name, startAt, rank, area, isFree } = exam;
    const stage = stageAt(this.clock.now(), exam, this.isRegistered(playerId, exam));
    // The fee is the price of one try, which is what registration takes.
    return { examId, name, startAt, rank, area, stage, fee: isFree ? 0 : priceOfTry(game) };
  }
}
