/*
 * Takes remarks from players, with up to three pictures, and stores them under the writer's id
 * with the server's time. Ending an account fires `deleted`, which removes that player's remarks.
 */
import { type Context, Service } from '../context.ts';
import { Pictures } from '../pictures/pictures.ts';
import { Players } from '../players/players.ts';
import type { Routes } from '../router.ts';

interface Remark {
  playerId: string;
  gameType: number;
  content: string;
  pictures: readonly string[];
  createAt: number;
}

/** What players have written to customer service. */
export class Feedback extends Service {
  private readonly remarks = this.db.collection<Remark>('feedback');

  add(remark: Omit<Remark, 'createAt'>): void {
    this.remarks.add(() => ({ ...remark, createAt: this.clock.now() }));
  }

  of(playerId: string): Remark[] {
    return this.remarks.where('playerId', playerId);
  }

  forget(playerId: string): void {
    this.remarks.removeWhere('playerId', playerId);
  }
}

export default function feedbackRoutes(routes: Routes, ctx: Context): void {
  ctx.service(Players).deleted.add((playerId) => ctx.service(Feedback).forget(playerId));

  // The pictures are looked up before anything is stored, so a refusal there leaves no remark
  // behind. Absent names are filtered out first: pic1 and pic3 without pic2 give a list of two.
  routes.post('api/feedback', ({ player, params }) =>
    ctx.service(Feedback).add({
      playerId: player.playerId,
      gameType: params.int('gameType', { min: 1 }),
      content: params.text('content', 200),
      pictures: ['pic1', 'pic2', 'pic3']
        .filter((name) => params.has(name))
        .map((name) => ctx.service(Pictures).stored(params.text(name))),
    }),
  );
}
