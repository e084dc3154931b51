/*
 * Works out what the end of a game means: rating changes, coins won, rank changes and the wording
 * of the result. `settle` is the entry point. It takes a verdict, computes both rating changes,
 * writes ratings and coins to `Players`, and only then builds the end message from the small
 * functions below. It changes the players but not the game, whose result it hands back to the
 * caller. Nothing here guards against a second call for the same game, which would move ratings
 * and coins again.
 */
import {
  type DGameEnd,
  DGameResultType,
  GameState,
  otherColor,
  type RankChange,
  ServerColor,
  TWO_GAME_MATCH,
  VOID_GAME,
} from '#protocol/game.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { DMallSignType } from '#protocol/spending.ts';
import type { Context } from '../context.ts';
import { levelOf } from '../players/levels.ts';
import type { Rating } from '../players/player.ts';
import { Players } from '../players/players.ts';
import { type Game, outcomeOf, type Result, type Seat, type Terms, type Verdict, wagerCause } from './game.ts';
import type { GamePlugin } from './plugin.ts';

/** The most that one game moves a rating, and the lead at which a player is expected to win ten games in eleven. */
export const RATING_STEP = 20;
const RATING_SPREAD = 400;
const MATCH_INTERVAL_S = 30;

/**
 * Causes that are not listed fall back to `Normal` in `settle`.
 */
const RESULT_TYPES: Partial<Record<Verdict['cause'], DGameResultType>> = {
  time: DGameResultType.OverTime,
  offline: DGameResultType.OutOnLine,
};

/**
 * `rankChanges` is keyed by player id and holds only those whose shown rank differs after the
 * game.
 */
export interface Settlement {
  result: Result;
  rankChanges: Map<string, RankChange>;
}

/**
 * Sudoku is decided first, so it stays on `position` even in a ranked or match game. Go is on
 * `ability` in all modes.
 */
export function scaleOf({ kind, gt }: Terms): keyof Rating {
  if (kind === GameKind.sudoku) return 'position';
  return kind === GameKind.go || gt === GameGt.RANK || gt === GameGt.MATCH ? 'ability' : 'position';
}

/** Moves the ratings and the stakes, and words the result. */
export function settle(ctx: Context, plugin: GamePlugin, game: Game, verdict: Verdict): Settlement {
  const players = ctx.service(Players);
  const { terms, seats } = game;
  const scale = scaleOf(terms);
  // The rank that a game shows beside a player, and so the only one whose change is announced.
  const shownScale = terms.kind === GameKind.sudoku ? 'position' : 'ability';
  const shownRank = (seat: Seat) => levelOf(players.get(seat.playerId), terms.kind, shownScale);
  // Both changes are worked out before either is written. Otherwise the second player would be
  // measured against a rival whose rating had already moved.
  const changes = new Map(seats.map((seat) => [seat.color, ratingChange(players, game, verdict, seat)]));
  const rankChanges = new Map<string, RankChange>();

  for (const seat of seats) {
    const change = changes.get(seat.color) ?? 0;
    // Must be read before `addScore`, or there would be nothing to compare with.
    const before = shownRank(seat);
    players.addScore(seat.playerId, terms.kind, scale, change);
    if (shownRank(seat) !== before) rankChanges.set(seat.playerId, { r: shownRank(seat), up: change > 0 ? 1 : 0 });
    // With a stake of 100 the winner gets 200, the loser nothing, and without a winner each gets
    // 100.
    const winnings = 2 * shareOf(verdict, seat) * (terms.wager?.stake ?? 0);
    if (winnings && !seat.house)
      players.credit(seat.playerId, 'goldCoin', winnings, wagerCause(terms, DMallSignType.GAME_COIN));
  }

  const isFirstOfTwo = terms.extra?.gameRule === TWO_GAME_MATCH && terms.extra.gn === 1;
  // `verdict.end` is spread last, so a verdict can replace any of these fields. `sc` lists Black's
  // change first, whatever the order of the seats.
  const end = {
    s: GameState.Ended,
    rs: plugin.resultCode?.(verdict) ?? resultCode(verdict),
    rt: RESULT_TYPES[verdict.cause] ?? DGameResultType.Normal,
    rr: sentence(plugin, verdict),
    tgs: verdict.cause === 'void' ? VOID_GAME : reasonOf(plugin, verdict),
    sc: [ServerColor.Black, ServerColor.White].map((color) => changes.get(color) ?? 0).join(),
    cdt: isFirstOfTwo ? MATCH_INTERVAL_S : undefined,
    ctp: terms.competitionType,
    ...awardsOf(terms, verdict),
    ...verdict.end,
  };
  return { result: { ...verdict, end, summary: summaryOf(plugin, verdict), at: ctx.clock.now() }, rankChanges };
}

/** Half each when nobody has won. */
function shareOf({ winner }: Verdict, { color }: Seat): number {
  return winner === undefined ? 0.5 : Number(winner === color);
}

/**
 * No winner, no awards. The default `{}` covers terms that have none.
 */
function awardsOf({ awards: { cash, card } = {} }: Terms, { winner: c }: Verdict): DGameEnd {
  if (c === undefined) return {};
  return { zgh: cash ? [{ c, hs: 1, am: cash }] : undefined, nar: card && [{ ...card, c, t: 1 }] };
}

/**
 * The Elo formula. Between equals 0.5 is expected, so a win gives 10, a loss takes 10 and a draw
 * moves nothing. A favourite who leads by 400 is expected to score about 0.91: he gains 2 by
 * winning and loses 18 by losing.
 */
function ratingChange(players: Players, { terms, seats }: Game, verdict: Verdict, seat: Seat): number {
  const rival = seats.find((other) => other !== seat);
  const outcome = outcomeOf(verdict, seat);
  if (!terms.rated || !rival || outcome === 'void') return 0;
  const rating = ({ playerId }: Seat) => players.get(playerId).ratings[terms.kind][scaleOf(terms)];
  const expected = 1 / (1 + 10 ** ((rating(rival) - rating(seat)) / RATING_SPREAD));
  const change = RATING_STEP * (shareOf(verdict, seat) - expected);
  // A decided game moves a rating by at least 1. With a lead of 800 a win is worth about 0.2,
  // which would round to 0, but counts as 1. A draw may stay at 0.
  return Math.sign(change) * Math.max(outcome === 'draw' ? 0 : 1, Math.round(Math.abs(change)));
}

function resultCode({ winner, cause }: Verdict): string {
  if (winner === undefined) return cause === 'void' ? '*' : '1/2-1/2';
  return winner === ServerColor.White ? '1-0' : '0-1';
}

function summaryOf({ sideNames }: GamePlugin, { winner, cause, summary }: Verdict): string {
  if (summary) return summary;
  if (winner === undefined) return cause === 'void' ? VOID_GAME : '平局';
  return `${sideNames[winner]}胜`;
}

/**
 * A reason given by the verdict goes before the usual one. Without a winner the phrase speaks of
 * both sides, as in 双方超时.
 */
function reasonOf({ sideNames }: GamePlugin, { winner, cause, reason }: Verdict): string | undefined {
  const loser = winner === undefined ? '双' : sideNames[otherColor(winner)];
  const usual: Partial<Record<Verdict['cause'], string>> = {
    resign: `${loser}方认输`,
    time: `${loser}方超时`,
    offline: `${loser}方掉线`,
    agreed: '双方议和',
  };
  return reason ?? usual[cause];
}

/**
 * A missing reason is dropped before joining, so the sentence does not begin with a comma.
 */
function sentence(plugin: GamePlugin, verdict: Verdict): string {
  return [reasonOf(plugin, verdict), summaryOf(plugin, verdict)].filter(Boolean).join('，');
}
