import { EHallWindow, RecommendPlace } from '#protocol/replies/lobby.ts';
import type { FloatingAdvert } from '#protocol/replies/player.ts';
import type { ReplyOf } from '#protocol/replies.ts';
import { Editions } from '../competitions/editions.ts';
import { planOf } from '../competitions/plans.ts';
import type { Context } from '../context.ts';
import type { Routes } from '../router.ts';
import { cardActivityRoutes } from './card-activity-routes.ts';
import { cchessAppRoutes } from './cchess-app-routes.ts';
import { ADVERT, banners, FILES, LOBBY_FILES, sudokuAds } from './content.ts';

/** Nothing after the adverts is ever reached. The candy event is left out, as it would open at every login. */
const POPUP_ORDER = [EHallWindow.SIGN, EHallWindow.NOTICE, EHallWindow.FLOAT];

/** The lobby's banner, its floating adverts and the order of its pop-ups. */
export default function lobbyRoutes(routes: Routes, ctx: Context): void {
  const { db, options } = ctx;
  const codeOf = (key: string) => ctx.service(Editions).current(planOf(key)).code;
  const adverts = db.collection<FloatingAdvert>('floating_adverts');
  // A test that wants an advert adds one; the others would only have to close it.
  if (!options.testControls) db.seed('floatingAdverts', () => adverts.add((id) => ({ id, ...ADVERT })));

  // It would cover the way back to a game whose clock is running.
  routes.get('api/float/detail', () => adverts.all());
  routes.get('api/float/click', () => db.setSetting('floatClicks', (db.setting<number>('floatClicks') ?? 0) + 1));
  routes.get(
    'api/game/sort',
    (): ReplyOf<'getHallWindowSort'> => ({ sortList: db.setting('popupOrder') ?? POPUP_ORDER }),
  );
  routes.get('api/match/recommend/list', ({ params }) =>
    params.int('type') === RecommendPlace.banner ? banners(codeOf) : [],
  );
  routes.get('api/sudoku/game_ad', () => sudokuAds(codeOf));

  routes.raw.get(`${LOBBY_FILES}/:name`, (c) => {
    const name = c.req.param('name');
    const content = FILES.get(name)?.();
    if (!content) return c.notFound();
    if (name.endsWith('.html')) return c.html(content);
    return c.body(content, 200, { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'max-age=3600' });
  });

  routes.control('popup-order', (params) => db.setSetting('popupOrder', params.list('sortList').map(Number)));
  routes.control('floating-advert', (params) =>
    adverts.add((id) => ({
      id,
      cover: params.optionalText('cover') ?? ADVERT.cover,
      title: params.optionalText('title'),
      link: params.optionalText('link'),
    })),
  );
  cchessAppRoutes(routes, ctx);
  cardActivityRoutes(routes, ctx);
}
