/*
 * Serves pictures and small web pages under COMPETITION_FILES, outside the routes that answer with
 * data. Pictures are drawn as SVG at each request; pages are a title and some lines given to
 * `webPage`. Certificates and rankings first fetch their edition through `withResults`, then read
 * what Results adds up. The partner page works in two steps: GET shows a button, and its POST to
 * the same path signs the player up.
 */
import { dayOf, dayText } from '../calendar.ts';
import type { Context } from '../context.ts';
import { webPage } from '../lobby/content.ts';
import { escapeXml } from '../pictures/svg.ts';
import { Players } from '../players/players.ts';
import { Refusal, refuse } from '../reply.ts';
import type { Routes } from '../router.ts';
import { COMPETITION_FILES, drawCertificate, drawCover, drawSteps } from './art.ts';
import { Editions, titleOf } from './editions.ts';
import { Entries } from './entries.ts';
import { planOf, YOUTH_SERIES } from './plans.ts';
import { Results } from './results.ts';
import { regulationsOf } from './texts.ts';
import { Tournaments } from './tournaments.ts';

/**
 * Only the player's own app may keep a picture, and for an hour, so a changed drawing can show
 * that much later.
 */
const PICTURE = { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'private, max-age=3600' };
const PARTNER_PLAN = 'cchess-partner';
/**
 * The form names no action, so it posts to the page's own address, and the `cpuid` in the query
 * reaches the POST handler.
 */
const SIGN_BUTTON =
  '<form method="post"><button style="padding:.6em 2.4em;border:0;border-radius:2em;background:#b5301f;color:#fff;font:inherit">确认报名</button></form>';

const stem = (file: string) => file.replace(/\.svg$/, '');

/** The pictures, and the pages that stand in for the share page, the event platform and the partner platform. */
export function pageRoutes({ raw }: Routes, ctx: Context): void {
  const editionOf = (code: string) => ctx.service(Tournaments).withResults(code);

  raw.get(`${COMPETITION_FILES}/steps.svg`, (c) => c.body(drawSteps(), 200, PICTURE));

  raw.get(`${COMPETITION_FILES}/cover/:file`, (c) => {
    const key = stem(c.req.param('file'));
    // The series is not in PLANS, so `planOf` would refuse its key.
    return c.body(drawCover(key === YOUTH_SERIES.key ? YOUTH_SERIES : planOf(key)), 200, PICTURE);
  });

  raw.get(`${COMPETITION_FILES}/certificate/:code/:file`, (c) => {
    const edition = editionOf(c.req.param('code'));
    const honours = ctx.service(Results).honours(edition);
    // `honours` is empty until the edition has ended and leaves out banned players, so both cases
    // end in this refusal.
    const { name, honour } =
      honours.find(({ playerId }) => playerId === stem(c.req.param('file'))) ?? refuse('证书不存在');
    const date = dayText(dayOf(edition.rounds.at(-1)?.endAt ?? 0));
    return c.body(drawCertificate(name, titleOf(edition), honour, date), 200, PICTURE);
  });

  raw.get(`${COMPETITION_FILES}/about/:key`, (c) => {
    const key = c.req.param('key');
    if (key === YOUTH_SERIES.key) return c.html(webPage(YOUTH_SERIES.title, [YOUTH_SERIES.motto, YOUTH_SERIES.notice]));
    const plan = planOf(key);
    return c.html(
      webPage(
        plan.title,
        regulationsOf(plan).map((section) => section.join('：')),
      ),
    );
  });

  raw.get(`${COMPETITION_FILES}/ranking/:code`, (c) => {
    const edition = editionOf(c.req.param('code'));
    // `webPage` takes lines with markup in them, as SIGN_BUTTON shows, so names are escaped here.
    // No group is passed, which means group 1.
    const lines = ctx
      .service(Results)
      .standings(edition, edition.rounds.length)
      .map(({ entry, place, points }) => `第${place}名　${escapeXml(ctx.service(Entries).nameOf(entry))}　${points}分`);
    return c.html(webPage(`${titleOf(edition)} 成绩榜`, lines));
  });

  raw.get(`${COMPETITION_FILES}/partner`, (c) =>
    c.html(webPage(planOf(PARTNER_PLAN).title, ['本赛事由合作平台受理报名，不收报名费。', SIGN_BUTTON])),
  );

  // The partner knows a player only by the number in the address.
  raw.post(`${COMPETITION_FILES}/partner`, (c) => {
    try {
      const player = ctx.service(Players).findBy('uid', c.req.query('cpuid') ?? '');
      // A house player gets the same answer as an unknown number.
      if (!player || player.house) refuse('账号不存在');
      ctx.service(Entries).sign(ctx.service(Editions).current(planOf(PARTNER_PLAN)), player.playerId);
      return c.html(webPage('报名成功', ['比赛即将开始，请回到枰澜等待开赛。']));
    } catch (error) {
      // A refusal becomes a page with its message; other errors go on to the caller.
      if (!(error instanceof Refusal)) throw error;
      return c.html(webPage('报名未成功', [error.message]));
    }
  });
}
