/*
 * Lets a logged-in player upload a picture and serves stored pictures, drawn ones included, at
 * their addresses. When an account is deleted, its claim on pictures goes too.
 */
import type { Context } from '../context.ts';
import { Players } from '../players/players.ts';
import type { Routes } from '../router.ts';
import { PICTURES_PATH, Pictures } from './pictures.ts';

/**
 * Base64 spends four characters on three bytes, so the largest picture allowed, 4 MiB, takes about
 * 5.6 million characters and fits.
 */
const MAX_UPLOAD = 8 * 1024 * 1024;

export default function pictureRoutes(routes: Routes, ctx: Context): void {
  const pictures = ctx.service(Pictures);
  ctx.service(Players).deleted.add((playerId) => pictures.forget(playerId));

  routes.post(
    'api/picture/uploadByBase64',
    ({ player, params }) => pictures.upload(player.playerId, params.text('imgStr', MAX_UPLOAD)),
    { maxBody: MAX_UPLOAD },
  );

  // The name is made from the content, so an address does not change its picture and a browser may
  // keep it for a year.
  routes.raw.get(`${PICTURES_PATH}/:name`, (c) => {
    const picture = pictures.find(c.req.param('name'));
    if (!picture) return c.notFound();
    return c.body(Buffer.from(picture.base64, 'base64'), 200, {
      'Content-Type': picture.type,
      'Cache-Control': 'private, max-age=31536000, immutable',
      'X-Content-Type-Options': 'nosniff',
    });
  });
}
