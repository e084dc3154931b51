/*
 * Keeps a score per player for the current month and pays the leaders when it ends. The month
 * being counted is stored as a setting, so a restart takes up the same month and sets its timer
 * again. Each payout clears the scores and begins the next month, which sets the next timer.
 */
import { ESystemMessage } from '#protocol/message-kinds.ts';
import type { DGiftRank } from '#protocol/replies/gifts.ts';
import { DMallSignType } from '#protocol/spending.ts';
import { monthOf, monthStart } from '../calendar.ts';
import { type Context, Service } from '../context.ts';
import { Inbox, LOBBY } from '../inbox/inbox.ts';
import { Players } from '../players/players.ts';

const MONTH = 'popularityMonth';
/** Gold, by place. */
const PRIZES = [3000, 2000, 1000];

/** The month's ranking by gifts received. At its end the first three are paid and it begins anew. */
export class Popularity extends Service {
  private readonly players = this.ctx.service(Players);
  private readonly scores = this.db.collection<{ playerId: string; score: number }>('popularity');

  constructor(ctx: Context) {
    super(ctx);
    // The end is reckoned from the stored month, not from today's date. With none stored, a first
    // month begins.
    const month = this.db.setting<number>(MONTH);
    if (month === undefined) this.beginMonth();
    else this.endInTime(month);
  }

  add(playerId: string, points: number): void {
    this.scores.put(playerId, { playerId, score: (this.scores.get(playerId)?.score ?? 0) + points });
  }

  /**
   * Deleted players drop out before places are numbered, so they leave no gap and take no prize.
   * Equal scores still get different places.
   */
  ranking(): DGiftRank[] {
    return this.scores
      .all()
      .map(({ playerId, score }) => ({ ...this.players.get(playerId), score }))
      .filter(({ deleted }) => !deleted)
      .sort((a, b) => b.score - a.score)
      .map(({ playerId, nickName, avatar, score }, index) => ({
        playerId,
        nickName,
        avatar,
        popularityScore: score,
        rank: index + 1,
      }));
  }

  private beginMonth(): void {
    const month = monthOf(this.clock.now());
    this.db.transaction(() => {
      this.db.setSetting(MONTH, month);
      // Gives the house players varied scores from 12 to 911: index 0 gets 12, index 1 gets 149,
      // and index 7 gets 71, as 959 wraps at 900.
      for (const [index, { playerId }] of this.players.house().entries()) {
        this.scores.put(playerId, { playerId, score: 12 + ((index * 137) % 900) });
      }
    });
    this.endInTime(month);
  }

  private endInTime(month: number): void {
    this.clock.at(monthStart(month + 1), () =>
      this.db.transaction(() => {
        // Prizes must be paid before the scores are deleted. The new month is stored in the same
        // transaction, so a payout cannot be kept without it and then be repeated.
        for (const { playerId, rank } of this.ranking()) this.reward(playerId, rank);
        this.db.run('DELETE FROM popularity');
        this.beginMonth();
      }),
    );
  }

  private reward(playerId: string, place: number): void {
    // From fourth place on there is no entry, and the player gets neither gold nor a message.
    const gold = PRIZES[place - 1];
    if (!gold) return;
    this.players.credit(playerId, 'goldCoin', gold, { type: DMallSignType.RANKINF_REWARD });
    const text = `恭喜您获得上月人气榜第${place}名，${gold}金币已到账。`;
    this.ctx.service(Inbox).send(playerId, LOBBY, ESystemMessage.SYSTEM, text);
  }
}
