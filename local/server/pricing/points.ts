/*
 * Keeps a list of point records for each player and derives the balance from it, so there is no
 * separate total that could drift. A player without a list receives the first points when it is
 * first read.
 */
import { type PointsRecord, PointsRecordType } from '#protocol/replies/coupons.ts';
import { DAY } from '../calendar.ts';
import { Service } from '../context.ts';

const { spent, issued } = PointsRecordType;

/**
 * Oldest first; `firstPoints` reverses them to match the order of a history.
 */
const FIRST_POINTS = [
  { schoolName: '枰澜棋院', issueNum: 200, daysAgo: 21 },
  { schoolName: '青苗少儿棋校', issueNum: 60, daysAgo: 9 },
  { schoolName: '枰澜棋院', issueNum: 40, daysAgo: 2 },
];

/** The points that schools give their students. A balance is the sum of its records. */
export class Points extends Service {
  private readonly histories = this.db.collection<PointsRecord[]>('points');

  /** Newest first. */
  history(playerId: string): PointsRecord[] {
    return this.histories.get(playerId) ?? this.histories.put(playerId, this.firstPoints());
  }

  balance(playerId: string): number {
    // Issued and returned points both add. The first records make 200 + 60 + 40 = 300, and
    // spending 50 leaves 250.
    return this.history(playerId).reduce((sum, { type, issueNum }) => sum + (type === spent ? -issueNum : issueNum), 0);
  }

  write(playerId: string, record: Omit<PointsRecord, 'createTime'>): void {
    // An order paid without points leaves no empty line in the history.
    if (!record.issueNum) return;
    this.histories.put(playerId, [{ ...record, createTime: this.clock.now() }, ...this.history(playerId)]);
  }

  private firstPoints(): PointsRecord[] {
    const now = this.clock.now();
    return FIRST_POINTS.map(({ daysAgo, ...gift }) => ({
      ...gift,
      type: issued,
      createTime: now - daysAgo * DAY,
    })).reverse();
  }
}
