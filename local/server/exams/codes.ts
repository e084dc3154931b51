/*
 * Redeems typed codes: an activation code from a fixed table adds tries for one game, and an
 * invite code marks the player as invited. Two collections remember this, and their rows are also
 * what blocks a second use. `exchange` passes the tries on to `Tries`, while `forget` drops what
 * is held about a player.
 */
import type { ExamGame } from '#protocol/exams.ts';
import { CODE_EXCHANGED } from '#protocol/exams.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { CodeRow } from '#protocol/replies/exams.ts';
import { DAY } from '../calendar.ts';
import { Service } from '../context.ts';
import { refuse } from '../reply.ts';
import { Tries } from './tries.ts';

const VALID_MS = 180 * DAY;
const FIRST_CARD = 80_001;

/** The cards of this server. They are listed in the docs, and every player can use each of them once. */
const CARDS: readonly { cipher: string; game: ExamGame; tries: number }[] = [
  { cipher: 'WZQ2026A', game: GameKind.gobang, tries: 1 },
  { cipher: 'WZQ2026B', game: GameKind.gobang, tries: 3 },
  { cipher: 'WZQ2026C', game: GameKind.gobang, tries: 10 },
  { cipher: 'TQ2026A', game: GameKind.checkers, tries: 1 },
  { cipher: 'TQ2026B', game: GameKind.checkers, tries: 3 },
  { cipher: 'TQ2026C', game: GameKind.checkers, tries: 10 },
];
const INVITE_CODES = ['MONI2026', 'QINGSHAN'];

/**
 * Both kinds of code go through this before they are compared, so the tables above must be in
 * upper case.
 */
const normal = (typed: string) => typed.trim().toUpperCase();

/** Activation codes, which give tries, and invite codes, which open gobang's mock exams. */
export class Codes extends Service {
  private readonly used = this.db.collection<{ playerId: string; game: ExamGame; row: CodeRow }>('exam_codes');
  private readonly invited = this.db.collection<{ playerId: string }>('exam_invitations');

  /** Without `only`, a card of either game is taken. */
  exchange(playerId: string, typed: string, only?: ExamGame): void {
    const cipher = normal(typed);
    const card = CARDS.find((each) => each.cipher === cipher) ?? refuse('激活码不存在');
    const { game, tries } = card;
    // Built from the normalised cipher, so a retyped code in other letter case meets the same row.
    const key = `${playerId}:${cipher}`;
    if (only && game !== only) refuse('该激活码不适用于本项目');
    if (this.used.get(key)) refuse('该激活码已使用');
    const createTime = this.clock.now();
    // The id follows from the place in `CARDS`: the first card gets 80001 and the fourth 80004.
    // Reordering the table would change the ids of later exchanges.
    const cardId = FIRST_CARD + CARDS.indexOf(card);
    const row = { cipher, cardId, createTime, expireTime: createTime + VALID_MS, status: CODE_EXCHANGED };
    // Row and tries belong together: a row alone would use up the card for nothing, and tries
    // alone would leave it open for another use.
    this.db.transaction(() => {
      this.used.put(key, { playerId, game, row });
      this.ctx.service(Tries).add(playerId, game, tries);
    });
  }

  /** Newest first. */
  rows(playerId: string, game: ExamGame): CodeRow[] {
    const used = this.used.where('playerId', playerId);
    return used.flatMap((each) => (each.game === game ? [each.row] : [])).reverse();
  }

  invite(playerId: string, typed: string): void {
    if (!INVITE_CODES.includes(normal(typed))) refuse('邀请码不存在');
    // One invitation counts for the player, whichever of the codes was typed, so the other code is
    // refused afterwards.
    if (this.isInvited(playerId)) refuse('你已兑换过邀请码');
    this.invited.put(playerId, { playerId });
  }

  isInvited(playerId: string): boolean {
    return this.invited.get(playerId) !== undefined;
  }

  forget(playerId: string): void {
    this.used.removeWhere('playerId', playerId);
    this.invited.remove(playerId);
  }
}
