/*
 * Keeps the positions that players offer from their libraries, and follows them through review.
 * `submit` checks the whole batch before it stores anything, then opens a review for each record
 * under the record's own key. The outcome comes back through `conclude`, which finds the record by
 * that key and writes its status.
 */
import { GameKind } from '#protocol/kinds.ts';
import { MAX_SUBMITTED_BOOKS, ReviewState, type SubmittedPuzzle } from '#protocol/replies/books.ts';
import { Books } from '../books/module.ts';
import { Certifications } from '../certification/certifications.ts';
import { Service } from '../context.ts';
import { refuse } from '../reply.ts';
import { Review } from '../review.ts';

export const KNOWLEDGE_POINTS = {
  [GameKind.cchess]: '马后炮 重炮杀 卧槽马 挂角马 钓鱼马 双车错 铁门栓 大刀剜心 闷宫 对面笑 天地炮 海底捞月'.split(' '),
  [GameKind.chess]: '底线杀 闷杀 捉双 牵制 串击 闪击 双将 引离 引入 消除保护 兵的升变 迫移'.split(' '),
};

export interface Offer extends Pick<SubmittedPuzzle, 'type' | 'chessBook' | 'playerColor'> {
  /** In the player's library. */
  bookId: number;
  knowledgeName: string;
}

interface Submission extends Offer, SubmittedPuzzle {
  id: number;
  playerId: string;
}

/** Positions that certified players offer as puzzles. One that passes its review is not set on any day. */
export class Submissions extends Service {
  private readonly submissions = this.db.collection<Submission>('daily_submissions');
  private readonly reviews = new Review(this.ctx, 'daily_submissions', (key, reason) => this.conclude(key, reason));

  /** All of them, or none. */
  submit(playerId: string, offers: readonly Offer[]): void {
    if (offers.length === 0) refuse('请选择上传棋谱');
    if (offers.length > MAX_SUBMITTED_BOOKS) refuse(`每次上传棋谱最多${MAX_SUBMITTED_BOOKS}个`);
    // Looks up all titles before the transaction: one refusal throws here, with no number used up.
    const titled = offers.map((offer) => ({ ...offer, title: this.titleOf(playerId, offer) }));
    const state = { playerId, createTime: this.clock.now(), status: ReviewState.waiting };
    this.db.transaction(() => {
      for (const offer of titled) {
        // `state` is spread last, so an offer cannot bring its own owner, time or status.
        const { id } = this.submissions.add((id) => ({ id, ...offer, ...state }));
        this.reviews.open(String(id));
      }
    });
  }

  /** Newest first. */
  list(playerId: string, type: GameKind): Submission[] {
    // Records come in the order they were first put, and a later `put` keeps that place, so a
    // review does not move one.
    return this.submissions
      .where('playerId', playerId)
      .filter((submission) => submission.type === type)
      .reverse();
  }

  /** A reason refuses it; without one it passes. */
  review(id: number, reason?: string): void {
    this.reviews.decide(String(id), reason);
  }

  forget(playerId: string): void {
    // The reviews go first, since their keys are read from the records that the next line deletes.
    for (const { id } of this.submissions.where('playerId', playerId)) this.reviews.withdraw(String(id));
    this.submissions.removeWhere('playerId', playerId);
  }

  private titleOf(playerId: string, { type, bookId }: Offer): string {
    if (!this.ctx.service(Certifications).rankOf(playerId, type)) refuse('你不是认证棋手无法出题');
    const book = this.ctx.service(Books).owned(playerId, bookId);
    // A book of the other game is refused too, even if the player owns it and is certified in
    // both.
    return book.type === type ? book.title : refuse('棋谱不存在');
  }

  private conclude(key: string, reason: string): void {
    const submission = this.submissions.get(key);
    // An empty reason counts as passing.
    const status = reason ? ReviewState.refused : ReviewState.passed;
    // `put` would insert a missing key, so without this check a late outcome could bring back a
    // fragment of a removed record.
    if (submission) this.submissions.put(key, { ...submission, status });
  }
}
