/*
 * Lists the teaching videos, sells the priced ones and serves the film files. A purchase is a
 * stored row for player and lesson, and the list hands out a film's address only if the lesson is
 * free or that row exists. The film route itself asks for no player: `Reels` decides by the
 * address alone.
 */
import { type TeachVideo, UNLOCKED } from '#protocol/replies/sudoku-hall.ts';
import { DMallSignType } from '#protocol/spending.ts';
import { type Context, Service } from '../context.ts';
import { Pictures } from '../pictures/pictures.ts';
import { PAY_TYPES } from '../players/ledger.ts';
import { Players } from '../players/players.ts';
import { serveBytes } from '../ranges.ts';
import { refuse } from '../reply.ts';
import type { Routes } from '../router.ts';
import { frameSvg, LESSONS } from './lessons.ts';
import { FILMS_PATH, Reels } from './reels.ts';

/** The teaching videos, and who has paid for which. */
class Lessons extends Service {
  /**
   * Keyed by player and lesson id, as in `p:3`. That a row exists is what counts.
   */
  private readonly unlocks = this.db.collection<{ at: number }>('lesson_unlocks');

  list(playerId: string): TeachVideo[] {
    return LESSONS.map((lesson) => {
      const { id, title, detail, price } = lesson;
      const isUnlocked = !!this.unlocks.get(`${playerId}:${id}`);
      // A free lesson has its address but status 0, because only a stored purchase sets the
      // status.
      return {
        id,
        title,
        detail,
        coverUrl: this.ctx.service(Pictures).drawn(frameSvg(lesson)),
        // Whoever has the address can play the film. The app asks for the list again after buying.
        videoUrl: price && !isUnlocked ? '' : this.ctx.service(Reels).address(id),
        price: price?.amount ?? 0,
        buyType: PAY_TYPES[price?.currency ?? 'goldCoin'],
        status: isUnlocked ? UNLOCKED : 0,
      };
    });
  }

  /** Nobody pays twice. */
  unlock(playerId: string, id: number): void {
    const { price } = LESSONS.find((lesson) => lesson.id === id) ?? refuse('视频不存在');
    const key = `${playerId}:${id}`;
    // Free and already bought films return without an error, so a repeated request succeeds and
    // costs nothing.
    if (!price || this.unlocks.get(key)) return;
    // Payment and unlock belong together: if `debit` refuses for lack of money, no unlock is
    // stored.
    this.db.transaction(() => {
      this.ctx.service(Players).debit(playerId, price.currency, price.amount, { type: DMallSignType.SUDOKU_NEW });
      this.unlocks.put(key, { at: this.clock.now() });
    });
  }
}

export default function lessonModule(routes: Routes, ctx: Context): void {
  routes.get('api/video/list', ({ player }) => ctx.service(Lessons).list(player.playerId));
  routes.get('api/video/buy/video', ({ player, params }) =>
    ctx.service(Lessons).unlock(player.playerId, params.int('id')),
  );
  routes.raw.get(`${FILMS_PATH}/*`, (c) => {
    const film = ctx.service(Reels).read(c.req.path);
    return film ? serveBytes(c.req.raw, film, 'video/webm') : c.text('视频不存在', 404);
  });
}
