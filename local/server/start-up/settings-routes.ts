import { LOCAL_SETTINGS_PATH } from '#protocol/deployment.ts';
import type { Context } from '../context.ts';
import type { Routes } from '../router.ts';
import { Secrets } from '../secrets.ts';

export function settingsRoutes(routes: Routes, ctx: Context): void {
  routes.raw.get(LOCAL_SETTINGS_PATH, (c) =>
    c.body(`window.PINGLAN_LOCAL = ${JSON.stringify(ctx.service(Secrets).shared)};\n`, 200, {
      'Content-Type': 'text/javascript',
      'Cache-Control': 'no-store',
      // Any page may load a script from anywhere, and this one holds keys.
      'Cross-Origin-Resource-Policy': 'same-origin',
    }),
  );
}
