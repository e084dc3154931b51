/*
 * Serves the score ladders and tells whether a player is of age. A ranking request picks a game
 * and one of its two rating scales, narrows the players by friends and age group, and sorts them
 * by score. The page, the caller's place and the percentage all come from that one sorted list, so
 * the filters change all three.
 */
import { GameKind, type PlayableKind } from '#protocol/kinds.ts';
import { RANKING_LENGTH, RankType } from '#protocol/replies/standing.ts';
import { ADULT, YOUNG } from '#protocol/replies/sudoku-hall.ts';
import type { Context } from '../context.ts';
import { Friends } from '../friends/friends.ts';
import { levelOf } from '../players/levels.ts';
import type { Player, Rating } from '../players/player.ts';
import { Players } from '../players/players.ts';
import type { Routes } from '../router.ts';
import { numberRankRoutes } from './number-rank-routes.ts';

const ADULT_AGE = 18;

/**
 * Go is ranked by ability and sudoku by position, whichever ladder was asked for.
 */
function scaleOf(kind: PlayableKind, rankType: RankType): keyof Rating {
  if (kind === GameKind.go) return 'ability';
  return kind === GameKind.sudoku || rankType === RankType.points ? 'position' : 'ability';
}

/** A player who gave no birthday counts as an adult. */
function isYoung({ birthday }: Player, now: number): boolean {
  const [year = 0, month = 1, day = 1] = birthday.split('-').map(Number);
  // Date counts months from 0 and rolls a missing day over: someone born on 2008-2-29 comes of age
  // at midnight on 2026-3-1.
  return new Date(year + ADULT_AGE, month - 1, day).getTime() > now;
}

export default function rankingRoutes(routes: Routes, ctx: Context): void {
  routes.get('api/adult/find', ({ params }) => {
    const player = ctx.service(Players).get(params.text('playerId'));
    return JSON.stringify({ state: isYoung(player, ctx.clock.now()) ? YOUNG : ADULT });
  });

  routes.get('api/match/ranking', ({ player: { playerId }, params }) => {
    const kind = params.kind('type');
    const scale = scaleOf(kind, params.oneOf('gameType', [RankType.points, RankType.ability]));
    const offset = params.int('offset', { min: 0 });
    const count = params.int('count', { min: 1, max: RANKING_LENGTH });
    const circle = params.flag('friend') && [playerId, ...ctx.service(Friends).of(playerId)];

    const scoreOf = (player: Player) => player.ratings[kind][scale];
    const rowOf = (player: Player) => ({
      avatar: player.avatar,
      nickName: player.nickName,
      rank: levelOf(player, kind, scale),
      totalScore: scoreOf(player),
    });
    // The sort is stable, so of two equal scores the older account stays ahead on every page.
    const ranked = ctx
      .service(Players)
      .all()
      .filter((player) => !circle || circle.includes(player.playerId))
      .filter((player) => !params.has('state') || isYoung(player, ctx.clock.now()) === params.flag('state'))
      .sort((a, b) => scoreOf(b) - scoreOf(a));

    // The list ends at RANKING_LENGTH whatever the count: if that is 100, offset 95 with count 10
    // gives five rows.
    const top100 = ranked.slice(offset, Math.min(offset + count, RANKING_LENGTH)).map(rowOf);
    const own = ranked.find((player) => player.playerId === playerId);
    // The age filter can leave the caller out, and place 0 stands for that.
    if (!own) return { place: 0, top100 };
    const place = ranked.indexOf(own) + 1;
    // Equal scores are not behind, and the caller is part of the divisor: a sole leader of three
    // has 2 of 3 behind, floored to 66%, and 100% is never reached.
    const behind = ranked.filter((player) => scoreOf(player) < scoreOf(own)).length;
    const placePercent = `${Math.floor((100 * behind) / ranked.length)}%`;
    return { place, placePercent, mrank: { ...rowOf(own), place }, top100 };
  });
  numberRankRoutes(routes, ctx);
}
