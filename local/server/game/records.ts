/*
 * Turns games and players into the short-named rows that clients read. `playerRecord` describes
 * one person, `gameRow` puts the players together with the terms, state and result of a game, and
 * `intervalOf` describes the pause between two games of a match. Nothing here changes a game:
 * names, ranks and watchers are looked up at each call, so a row shows them as they are now, not
 * as they were when the game was played.
 */
import { type GameRecord, GameState, otherColor, type PlayerRecord } from '#protocol/game.ts';
import { type GameRow, SPEED_ROW, VOID_TAG } from '#protocol/replies/game-lists.ts';
import { DAY } from '../calendar.ts';
import type { Context } from '../context.ts';
import { rankFields } from '../players/levels.ts';
import { Players } from '../players/players.ts';
import { Hub } from '../socket/hub.ts';
import { type Game, type Seat, seatOf } from './game.ts';

export const APPEAL_WINDOW = DAY;
const BROADCAST_TAG = 1;

/**
 * The group of a game holds players and onlookers alike, so those with a seat are taken out.
 */
export function watchersOf(ctx: Context, game: Game): string[] {
  const members = ctx.service(Hub).groups.members(game.id);
  return members.filter((playerId) => !seatOf(game, playerId));
}

/**
 * Asks for no more than an id and a colour, so that somebody can be shown in a seat he does not
 * hold yet, as a room's visitor or a player with his next colour.
 */
export function playerRecord(ctx: Context, { playerId, color }: Pick<Seat, 'playerId' | 'color'>): PlayerRecord {
  const player = ctx.service(Players).get(playerId);
  const ranks = rankFields(player);
  return {
    id: playerId,
    uid: player.uid,
    nn: player.nickName,
    a: player.avatar,
    ab: player.avatarBox,
    c: color,
    r: ranks.rank,
    cr: ranks.chessRank,
    ccr: ranks.cnChessRank,
    ckr: ranks.checkersRank,
    gb: ranks.gobangRank,
    sdk: ranks.sudokuRank,
  };
}

/** A game without its moves and clocks: a row of a list, and the common part of a record. */
export function gameRow(ctx: Context, game: Game): GameRow {
  const { terms, room, result, createdAt } = game;
  const watchers = watchersOf(ctx, game).length;
  // The order of the spreads matters: the named fields win over `setup`, and `terms.extra`, coming
  // last, wins over them all.
  return {
    ...terms.setup,
    tms: terms.setup.cdc,
    id: game.id,
    t: terms.kind,
    gt: terms.gt,
    tt: terms.title,
    ruleId: terms.ruleId,
    s: game.status,
    stp: game.step,
    pp: game.seats.map((seat) => playerRecord(ctx, seat)),
    ri: room?.code,
    crb: room?.creator,
    friendId: room?.friendId,
    crt: createdAt,
    on: createdAt,
    rn: watchers,
    viewCount: watchers,
    tg: tagOf(game),
    eleStatus: terms.relayed && game.status === GameState.Playing ? 1 : undefined,
    rs: result?.end.rs,
    rh: result?.summary,
    tgs: result?.end.tgs,
    appealTime: result && result.at + APPEAL_WINDOW,
    ...terms.extra,
  };
}

export function modeOf({ terms }: Game): number | undefined {
  return terms.setup.md ? SPEED_ROW : undefined;
}

/**
 * Void comes first, so a relayed game that was declared void carries `VOID_TAG` and not the
 * broadcast tag.
 */
export function tagOf({ result, terms }: Game): number {
  if (result?.cause === 'void') return VOID_TAG;
  return terms.relayed ? BROADCAST_TAG : 0;
}

/** A player who comes back between the two games of a match finds game 2 waiting, under the id of game 1. */
export function intervalOf(ctx: Context, { nextGameAt, result, seats }: Game): GameRecord {
  // Both are needed for a pause. The colours below are swapped for game 2, and the countdown is
  // rounded up to whole seconds: 12,300 ms left gives 13, and a moment already past gives 0.
  if (!nextGameAt || !result) return {};
  const { rs, tgs } = result.end;
  return {
    s: GameState.Waiting,
    gn: 2,
    pp: seats.map(({ playerId, color }) => playerRecord(ctx, { playerId, color: otherColor(color) })),
    lg: { rs, tgs },
    cdt: Math.max(0, Math.ceil((nextGameAt - ctx.clock.now()) / 1000)),
  };
}
