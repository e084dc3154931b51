/*
 * Sends a signed-in player the whole stored list of floating adverts, and lets a test control add
 * one whose title and link may be left out.
 */
import type { FloatingAdvert } from '#protocol/replies/player.ts';
import type { Context } from '../context.ts';
import type { Routes } from '../router.ts';

export default function floatingAdvertRoutes(routes: Routes, ctx: Context): void {
  const adverts = ctx.db.collection<FloatingAdvert>('floating_adverts');

  routes.get('api/float/detail', () => adverts.all());

  routes.control('floating-advert', (params) =>
    adverts.add((id) => ({
      id,
      cover: params.text('cover'),
      title: params.optionalText('title'),
      link: params.optionalText('link'),
    })),
  );
}
