/*
 * Sums up a go player's recent rated results and turns the distance from his rating to the
 * neighbouring ranks into numbers of games. The results come from stored games, while the
 * distances depend only on his present rating and the ladder.
 */
import { GameState } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { GoForm } from '#protocol/replies/standing.ts';
import type { Context } from '../../context.ts';
import { LADDERS } from '../../players/levels.ts';
import type { Player } from '../../players/player.ts';
import { outcomeOf } from '../game.ts';
import { RATING_STEP } from '../results.ts';
import { GameStore } from '../store.ts';

const RECENT_GAMES = 20;
/** What a game against an equal moves the rating by. */
const EVEN_STEP = RATING_STEP / 2;

/** A go player's last rated games, and how many net wins or losses against equals would change his rank. */
export function goFormOf(ctx: Context, { playerId, ratings }: Player): GoForm {
  // The limit is applied last: cutting the list before unrated and drawn games are dropped could
  // leave fewer than 20.
  const outcomes = ctx
    .service(GameStore)
    .list({ kind: GameKind.go, playerIds: [playerId], status: GameState.Ended })
    .flatMap(({ terms, result, seats }) => {
      const seat = seats.find((each) => each.playerId === playerId);
      return terms.rated && result && seat ? outcomeOf(result, seat) : [];
    })
    .filter((outcome) => outcome === 'win' || outcome === 'loss')
    .slice(0, RECENT_GAMES);
  const winCount = outcomes.filter((outcome) => outcome === 'win').length;

  const score = ratings[GameKind.go].ability;
  const levels = LADDERS[GameKind.go].ability;
  const at = levels.findLastIndex(({ from }) => score >= from);
  // Reaching a rank's lower bound is enough to rise. If a game moved the rating by 10, a gap of 25
  // would take 3 wins.
  const rise = (by: number) => {
    const level = levels[at + by];
    return level ? `${Math.ceil((level.from - score) / EVEN_STEP)}胜` : '—';
  };
  // A fall by one means dropping below the present rank's own bound, hence the `+ 1` in the index.
  // Standing exactly on the bound is still inside, so one loss is enough from there.
  const fall = (by: number) => {
    const level = at >= by ? levels[at - by + 1] : undefined;
    return level ? `${Math.floor((score - level.from) / EVEN_STEP) + 1}负` : '—';
  };
  return {
    rankWinlostTimesLogList: outcomes.map((outcome) => ({ type: Number(outcome === 'win') })),
    winCount,
    lostCount: outcomes.length - winCount,
    rankUpdownConfig: {
      round: RECENT_GAMES,
      upTwoRank: rise(2),
      upOneRank: rise(1),
      downOneRank: fall(1),
      downTwoRank: fall(2),
    },
  };
}
