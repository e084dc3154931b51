/*
 * Keeps real-name submissions and settles them by the clock. Name, number and status live in the
 * player's record; photos, due time and remark live in a review under the same playerId. No timer
 * runs here: a due review passes when `settled` is called, as `infoOf` does before it answers, and
 * `decide` can end it earlier.
 */
import { IDENTITY_REFUSED } from '#protocol/replies/certification.ts';
import { type AuthInfo, AuthStatus, CardType } from '#protocol/replies/profile.ts';
import { Service } from '../context.ts';
import type { Player } from '../players/player.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';

export interface Submission {
  cardType: CardType;
  name: string;
  idCard: string;
  photos: readonly string[];
}

interface Review {
  cardType: CardType;
  photos: readonly string[];
  /** When it passes, unless a control has decided it before. */
  dueAt: number;
  /**
   * Set by a rejection; a new submission replaces the whole review and so clears it.
   */
  remark?: string;
}

export interface Appeal {
  playerId: string;
  idCard: string;
  contact: string;
  photos: readonly string[];
}

const REVIEW_MS = 10 * 60_000;
const URGENT_REVIEW_MS = 2 * 60_000;

/**
 * ALTER marks a new submission by a player who had already passed.
 */
const isPending = ({ authStatus }: Player) => authStatus === AuthStatus.VERIFY || authStatus === AuthStatus.ALTER;

/**
 * Keeps the first `head` and the last `tail` characters: 林青山 with 0 and 1 gives **山. A text no
 * longer than both together is shown whole.
 */
function masked(text: string, head: number, tail: number): string {
  return [...text]
    .map((character, index, all) => (index < head || index >= all.length - tail ? character : '*'))
    .join('');
}

/** Real-name submissions, their reviews and the appeals. There is no reviewer here: what nobody rejects passes. */
export class RealNames extends Service {
  private readonly players = this.ctx.service(Players);
  private readonly reviews = this.db.collection<Review>('real_name_reviews');
  private readonly appeals = this.db.collection<Appeal>('real_name_appeals');
  /**
   * Held in memory only, unlike the two collections.
   */
  private readonly refusedNumbers = new Set<string>();

  /**
   * Every refusal comes before the first write, so a refused submission leaves the earlier record
   * and review as they were.
   */
  submit(player: Player, { cardType, name, idCard, photos }: Submission, urgent: boolean): Player {
    const { playerId } = player;
    const malformed = cardType === CardType.mainland && !/^\d{17}[\dX]$/.test(idCard);
    if (malformed || this.refusedNumbers.has(idCard)) refuse('姓名与身份证号不匹配', IDENTITY_REFUSED);
    // A rejected submission does not hold its number, and players may send their own number again.
    const isTaken = (other: Player) =>
      other.idCard === idCard && other.playerId !== playerId && other.authStatus !== AuthStatus.REJUCT;
    if (this.players.all().some(isTaken)) refuse('该身份证号已被其他账号使用', IDENTITY_REFUSED);
    this.reviews.put(playerId, { cardType, photos, dueAt: this.clock.now() + REVIEW_MS });
    // This changes the stored review, so it has to follow the put.
    if (urgent) this.hurry(playerId);
    const authStatus = player.authStatus === AuthStatus.SUCCESS ? AuthStatus.ALTER : AuthStatus.VERIFY;
    return this.players.update(playerId, { name, idCard, authStatus });
  }

  /**
   * The earlier time wins, so repeated calls cannot postpone a review: due at minute 10, it moves
   * to 5 when hurried at minute 3 and stays at 10 when hurried at minute 9.
   */
  hurry(playerId: string): void {
    const review = this.reviews.get(playerId);
    if (review)
      this.reviews.put(playerId, { ...review, dueAt: Math.min(review.dueAt, this.clock.now() + URGENT_REVIEW_MS) });
  }

  /** Rejects with a remark, passes without one. */
  decide(playerId: string, remark?: string): Player {
    const review = this.reviews.get(playerId);
    // A review stays stored after its decision, so the player's status has to tell whether it is
    // still open.
    if (!review || !isPending(this.players.get(playerId))) refuse('没有待审核的实名认证');
    this.reviews.put(playerId, { ...review, remark });
    return this.players.update(playerId, { authStatus: remark ? AuthStatus.REJUCT : AuthStatus.SUCCESS });
  }

  /** The player's record after a review that has fallen due. */
  settled(player: Player): Player {
    const review = this.reviews.get(player.playerId);
    return review && isPending(player) && review.dueAt <= this.clock.now() ? this.decide(player.playerId) : player;
  }

  infoOf(player: Player): AuthInfo {
    // Settling comes first, so a review that has just fallen due is already answered as passed.
    const { playerId, authStatus, name, idCard } = this.settled(player);
    return {
      auth: Number(authStatus === AuthStatus.SUCCESS),
      authStatus,
      name: masked(name, 0, 1),
      idCard: masked(idCard, 3, 2),
      remark: this.reviews.get(playerId)?.remark,
    };
  }

  /** Submissions with this number fail as if the registry did not know it. */
  refuseNumber(idCard: string): void {
    // Matches the upper case in which the route hands over submitted numbers.
    this.refusedNumbers.add(idCard.toUpperCase());
  }

  /** A player has one appeal: a later one replaces it. */
  appeal(appeal: Appeal): void {
    this.appeals.put(appeal.playerId, appeal);
  }

  appealOf(playerId: string): Appeal | undefined {
    return this.appeals.get(playerId);
  }

  forget(playerId: string): void {
    this.reviews.remove(playerId);
    this.appeals.remove(playerId);
  }
}
