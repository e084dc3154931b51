/*
 * Answers the requests for news, banners and activities from fixed arrays, and serves the pages
 * and pictures behind them. The address helpers are used both for the links in the replies and for
 * the routes in `serveFiles`, so the two cannot drift apart. The database holds only the
 * activities that each player has read and the date from which articles are dated back.
 */
import { RECOMMENDED_NEWS } from '#protocol/replies/news.ts';
import { DAY, HOUR } from '../calendar.ts';
import type { Context } from '../context.ts';
import { webPage } from '../lobby/content.ts';
import type { Routes } from '../router.ts';
import { ARTICLES } from './articles.ts';
import { ACTIVITIES, BANNERS } from './features.ts';
import { drawBanner, drawPoster } from './pictures.ts';

const FILES = '/local/news';
const ARTICLE_SPACING = 7.3 * HOUR;

const articlePage = (id: number) => `${FILES}/article/${id}.html`;
const bannerPicture = (id: number) => `${FILES}/banner/${id}.svg`;
const posterPicture = (id: number) => `${FILES}/poster/${id}.svg`;
/** The app adds the player's id and ".html". */
const activityPages = (id: number) => `${FILES}/activity/${id}/`;

function serveFiles({ raw }: Routes): void {
  const page = (path: string, title: string, text: readonly string[]) =>
    raw.get(path, (c) => c.html(webPage(title, text)));
  // Pictures are drawn at each request, but a client may keep one for 3600 seconds, so a change
  // can take an hour to show.
  const picture = (path: string, draw: () => string) =>
    raw.get(path, (c) => c.body(draw(), 200, { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'max-age=3600' }));

  for (const { id, title, paragraphs } of ARTICLES) page(articlePage(id), title, paragraphs);
  for (const banner of BANNERS) picture(bannerPicture(banner.id), () => drawBanner(banner));
  for (const activity of ACTIVITIES) {
    // `:player` takes in the id and ending that the app appends; the page is the same for
    // everyone.
    page(`${activityPages(activity.id)}:player`, activity.title, activity.text);
    picture(posterPicture(activity.id), () => drawPoster(activity));
  }
}

/** The news feed and the activities, with the pages and pictures that they link to. */
export default function newsRoutes(routes: Routes, { db, clock }: Context): void {
  const reads = db.collection<number[]>('activity_reads');
  const readBy = (playerId: string) => reads.get(playerId) ?? [];
  /** Articles are dated back from the first time that anyone asked for them. */
  const publishedAt = (id: number) => {
    db.seed('news', () => db.setSetting('newsDate', clock.now()));
    // Counts back from the highest id, which should equal the number of articles: with 24 of them,
    // id 24 gets the stored date and id 22 one 2 × 7.3 = 14.6 hours earlier.
    return (db.setting<number>('newsDate') ?? 0) - (ARTICLES.length - id) * ARTICLE_SPACING;
  };

  routes.get('api/news/list', ({ params }) => {
    const kind = params.optionalInt('type') ?? RECOMMENDED_NEWS;
    // `||` rather than `??`, so that 0 also means no limit.
    const older = params.optionalInt('older') || Number.POSITIVE_INFINITY;
    // `older` is a cursor: 20 leaves ids below 20, and paging then applies to what is left.
    const articles = ARTICLES.filter(({ id, type }) => id < older && (kind === RECOMMENDED_NEWS || type === kind));
    const list = params.page(articles).map(({ id, type, title }) => ({
      title,
      type,
      createAt: publishedAt(id),
      link: articlePage(id),
      orderNumber: id,
    }));
    return { list };
  });

  routes.get('api/news/newsBanner', () =>
    BANNERS.map(({ id, headline }) => ({ title: headline, imgUrl: bannerPicture(id), newUrl: articlePage(id) })),
  );

  // `state` is 1 for an activity that the player has read and 0 otherwise. The dates move with the
  // clock, so each activity began 7 days ago and ends in 21.
  routes.get('api/activity/getActivityList', ({ player, params }) =>
    params.page(ACTIVITIES).map(({ id, title, headline }) => ({
      id,
      activityId: id,
      type: 0,
      title,
      shortTitle: headline,
      link: activityPages(id),
      image: posterPicture(id),
      // They never run out here.
      startTime: clock.now() - 7 * DAY,
      endTime: clock.now() + 21 * DAY,
      state: Number(readBy(player.playerId).includes(id)),
    })),
  );

  // The unread count, such as 3 - 1 = 2. It holds only while the stored ids are distinct and
  // belong to existing activities.
  routes.get('api/activity/getActivityNumber', ({ player }) => ACTIVITIES.length - readBy(player.playerId).length);

  routes.post('api/activity/read', ({ player: { playerId }, params }) => {
    // An unknown id is refused, since it would lower the unread count.
    const id = params.oneOf(
      'id',
      ACTIVITIES.map((activity) => activity.id),
    );
    // The set keeps a second reading of the same activity from counting again.
    reads.put(playerId, [...new Set([...readBy(playerId), id])]);
  });

  serveFiles(routes);
}
