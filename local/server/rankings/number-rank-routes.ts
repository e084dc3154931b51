/*
 * Ranks gobang players by how many finished games they have, and draws a certificate for those who
 * rank high enough. The table is built anew from the stored tallies on each request, so the list,
 * a player's own row and the certificate all follow the same order.
 */
import { GameKind } from '#protocol/kinds.ts';
import { NUMBER_RANK_LENGTH, UNRANKED } from '#protocol/replies/number-rank.ts';
import type { Context } from '../context.ts';
import { pluginOf } from '../game/plugins.ts';
import { seedGames } from '../game/seed.ts';
import { GameStore } from '../game/store.ts';
import { brushStyle } from '../pictures/lettering.ts';
import { Pictures } from '../pictures/pictures.ts';
import { escapeXml, svg } from '../pictures/svg.ts';
import { Players } from '../players/players.ts';
import type { Routes } from '../router.ts';

const kind = GameKind.gobang;
const POINTS = { win: 2, draw: 1 };
const TITLE = '荣誉证书';

/** Everyone who has finished a game that counted: by games, then by points. */
function standings(ctx: Context) {
  seedGames(ctx, pluginOf(kind));
  // Games outweigh points: three losses (total 3, score 0) stand above two wins (total 2, score
  // 4). Full ties still get different ranks, as the rank is the place in the sorted list.
  return ctx
    .service(GameStore)
    .tallies(kind)
    .map(({ playerId, win, draw, loss }) => ({
      playerId,
      total: win + draw + loss,
      score: win * POINTS.win + draw * POINTS.draw,
    }))
    .filter(({ total }) => total > 0)
    .sort((a, b) => b.total - a.total || b.score - a.score)
    .map((row, index) => ({ ...row, rank: index + 1 }));
}

/**
 * The nickname is the only free text put in, so it is escaped; a bare `<` would break the SVG.
 */
function certificate(nickName: string, { total, rank }: { total: number; rank: number }): string {
  // Centres run from 263 to 487 in steps of 56, so the middle stone, at 375, is halfway across the
  // 750 wide page.
  const stones = [0, 1, 2, 3, 4].map((i) => `<circle cx="${263 + 56 * i}" cy="700" r="24" fill="#22302f"/>`);
  return svg(
    750,
    1000,
    `${brushStyle(TITLE)}<rect width="750" height="1000" fill="#fffdf8"/>
<g fill="none" stroke="#d9b36a"><rect x="30" y="30" width="690" height="940" stroke-width="10"/>
<rect x="52" y="52" width="646" height="896" stroke-width="2"/><path d="M170 410h410M190 700h370" stroke-width="2"/></g>${stones.join('')}
<g text-anchor="middle" fill="#22302f" font-size="32"><text x="375" y="230" font-size="112" font-family="brush,serif" fill="#b5301f">${TITLE}</text>
<text x="375" y="384" font-size="44" font-weight="700">${escapeXml(nickName)}</text>
<text x="375" y="490">在五子棋局数榜活动中完成 ${total} 局对弈，</text><text x="375" y="550">位列第 ${rank} 名，特发此证，以资鼓励。</text>
<text x="375" y="870" fill="#17585a">枰澜平台</text></g>`,
  );
}

export function numberRankRoutes(routes: Routes, ctx: Context): void {
  const standingOf = (playerId: string) => standings(ctx).find((row) => row.playerId === playerId);

  routes.get('api/game/activity/rank', ({ params }) => {
    // The cut comes before the paging, so no page reaches past NUMBER_RANK_LENGTH. The playerId
    // serves the lookup and is left out of the reply.
    const list = params.page(standings(ctx).slice(0, NUMBER_RANK_LENGTH)).map(({ playerId, ...figures }) => {
      const { avatar, nickName } = ctx.service(Players).get(playerId);
      return { ...figures, avatar, nickName };
    });
    return { list };
  });

  routes.get('api/game/activity/rank/my', ({ player }) => {
    // A player without a counted game has no row and gets the defaults; one below the listed
    // length still gets the true rank.
    const { rank = UNRANKED, total = 0 } = standingOf(player.playerId) ?? {};
    return { rank, gameTotal: total };
  });

  routes.get('api/game/activity/my/cert', ({ player }) => {
    const own = standingOf(player.playerId);
    // Without a row, or beyond the listed length, the answer is an empty string instead of a
    // picture.
    return own && own.rank <= NUMBER_RANK_LENGTH ? ctx.service(Pictures).drawn(certificate(player.nickName, own)) : '';
  });
}
