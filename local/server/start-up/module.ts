/*
 * Keeps the advertisement, its clicks and the offered update as settings in the database, and page
 * reports in a collection there. The controls write these settings and the open routes read them
 * at each request, so a change shows the next time an app asks. The clock and settings routes are
 * registered from here as well.
 */
import type { OpeningAdvert, VersionUpdate } from '#protocol/replies/start-up.ts';
import type { Context } from '../context.ts';
import { Players } from '../players/players.ts';
import type { Routes } from '../router.ts';
import { clockRoutes } from './clock-routes.ts';
import { OPENING_COVER } from './opening-cover.ts';
import { settingsRoutes } from './settings-routes.ts';

const COVER_PATH = '/local/opening/cover.svg';
const PACKAGE_PATH = '/local/update/pinglan.apk';
const KEPT_REPORTS = 200;
/** The most that a browser's beacon carries. */
const MAX_REPORT = 64 * 1024;

const ADVERT: OpeningAdvert = { id: 1, title: '以棋会友', cover: COVER_PATH };

/** What the app asks before a login: the opening advertisement and the update check; and the monitoring sink. */
export default function startUpRoutes(routes: Routes, ctx: Context): void {
  const { db } = ctx;

  // Off under test unless switched on, so that it covers no journey's reload.
  db.seed('openingAdvert', () => db.setSetting('openingAdvert', ctx.options.testControls ? null : ADVERT));
  // A setting that is missing and one that is switched off both come out as null.
  routes.openGet('api/screen/detail', () => db.setting<OpeningAdvert>('openingAdvert') ?? null);
  routes.openGet('api/screen/click', () => {
    db.setSetting('openingClicks', (db.setting<number>('openingClicks') ?? 0) + 1);
  });
  routes.raw.get(COVER_PATH, (c) => c.body(OPENING_COVER, 200, { 'Content-Type': 'image/svg+xml' }));
  // Switching it on starts from the constant again, so a link from an earlier call does not
  // linger.
  routes.control('opening-advert', (params) => {
    db.setSetting('openingAdvert', params.flag('on') ? { ...ADVERT, link: params.optionalText('link') } : null);
  });

  // The stored update has no platform: the asker's own `os_type` and `device_type` are put into
  // the answer. With no update set, neither is even looked at.
  routes.openGet('api/app_version/update', ({ params }): VersionUpdate | null => {
    const update = db.setting<Omit<VersionUpdate, 'osType' | 'deviceType'>>('appUpdate');
    return update
      ? { ...update, osType: params.oneOf('os_type', [10, 20]), deviceType: params.int('device_type') }
      : null;
  });
  routes.raw.get(PACKAGE_PATH, (c) => c.body('pinglan', 200, { 'Content-Type': 'application/octet-stream' }));
  routes.control('app-update', (params) => {
    // Two decimal digits each for the minor and patch numbers: 10203 becomes 1.2.3.
    const versionCode = params.int('versionCode');
    db.setSetting('appUpdate', {
      id: versionCode,
      versionCode,
      version: [Math.floor(versionCode / 10000), Math.floor(versionCode / 100) % 100, versionCode % 100].join('.'),
      forceUpdate: params.flag('forceUpdate'),
      features: params.optionalText('features') ?? '<p>1. 对局更流畅</p><p>2. 修复了已知问题</p>',
      downloadUrl: params.optionalText('downloadUrl') ?? PACKAGE_PATH,
      createAt: ctx.clock.now(),
    });
  });

  // Reports are stored under the names they were sent with, and the removal at a player's deletion
  // relies on `uid` being one of them.
  const reports = db.collection<Record<string, unknown> & { uid?: string }>('monitor_reports');
  // A report carries its player's nickname.
  ctx.service(Players).deleted.add((playerId) => reports.removeWhere('uid', playerId));
  routes.unsigned(
    'POST',
    'local/monitor',
    ({ params }) => {
      // Both types are stored, but only errors go to the log as well. Another type is refused
      // before anything is kept.
      if (params.oneOf('type', ['error', 'behavior']) === 'error')
        ctx.log(`Page error: ${params.text('message', MAX_REPORT)}`);
      reports.add((id) => {
        // One goes for each one that comes: report 201 pushes out report 1. This keeps the newest
        // 200 as long as ids rise by one.
        reports.remove(id - KEPT_REPORTS);
        return Object.fromEntries(params.names().map((name) => [name, params.raw(name)]));
      });
    },
    { maxBody: MAX_REPORT },
  );
  routes.control('monitor-reports', () => reports.all());
  clockRoutes(routes, ctx);
  settingsRoutes(routes, ctx);
}
