/*
 * Lists what can go wrong in a round as named acts on a world, with the round's random source for
 * those that draw something. Most act on the world's line; the others expire the player's token at
 * the server or put the phone to sleep. The round draws from this table and writes the name into
 * its trail, so the names have to read well in a report.
 */
import { GameOp } from '#protocol/operations.ts';
import type { Random } from '#rules/opponent.ts';
import { Sessions } from '#server/accounts/sessions.ts';
import { pick } from '../moves.ts';
import type { World } from '../world.ts';

/**
 * Kept as literal names, so that the compiler rejects one that is not in GameOp.
 */
const TRAPS = [
  'QUICK_JOIN',
  'NEW',
  'START',
  'GAME',
  'AGAIN',
  'CNF_AGAIN',
  'MOVE',
  'DRAW',
  'CNF_DRAW',
  'GAME_END',
  'RESIGN',
  'LEAVE',
  'CLUB_SEAT',
  'CLUB_JOIN_DESK',
  'CLUB_START_DESK',
  'CLUB_LEAVE_DESK',
  'CLUB_GAME_START',
  'JOIN_MATCH_ARRANGE',
  'MATCH_STATUS',
  'GAME_START',
  'JOIN_TABLE',
  'PLAYER_READY',
  'LEAVE_TABLE',
  'EXAM_BEGIN',
  'EXAM_SUBMIT',
  'EXAM_END',
] as const;
const LATE_MS = [500, 3000, 12_000];
const ASLEEP_MS = [20_000, 60_000, 300_000];
/** A token lasts for hours, so one that has just been renewed is good. */
const LEAST_LIFE_MS = 60_000;
/**
 * Held weakly, so that the entry does not keep a finished world alive.
 */
const expiredAt = new WeakMap<World, number>();

/** What goes wrong between a phone and the server. Some last until the line is restored. */
export const FAULTS: Readonly<Record<string, (world: World, random: Random) => unknown>> = {
  'the line breaks': ({ line }) => line.up && line.cut(),
  'the line falls silent': ({ line }) => line.up && line.silence(),
  'the connection dies': ({ line }) => line.deaden(),
  'nothing comes down': ({ line }, random) => line.halfOpen(pick(LATE_MS, random)),
  'a message is lost': ({ line }, random) =>
    line.cutAt(GameOp[pick(TRAPS, random)], pick(['up', 'down'] as const, random)),
  'a message is late': ({ line }, random) =>
    line.hold(GameOp[pick(TRAPS, random)], pick(['up', 'down'] as const, random), pick(LATE_MS, random)),
  'an answer is lost': ({ line }, random) => line.doom('api/', 'answer lost', { posts: random() < 0.6 }),
  'a request is lost': ({ line }) => line.doom('api/', 'lost'),
  'an answer is late': ({ line }, random) => line.doom('api/', pick(LATE_MS, random)),
  'answers overtake each other'({ line }, random) {
    // Drawn anew at each call: an answer delayed by 2400 ms is overtaken by the next one if that
    // draws 100.
    line.delay = () => random() * 2500;
  },
  'the token expires'(world) {
    // A world without an entry counts from 0, so its first expiry goes through. Another 59 s later
    // is left out, one 60 s later is not.
    if (Date.now() - (expiredAt.get(world) ?? 0) < LEAST_LIFE_MS) return;
    expiredAt.set(world, Date.now());
    world.service(Sessions).expireAccess(world.me.playerId);
  },
  'the phone sleeps': (world, random) => world.sleep(pick(ASLEEP_MS, random)),
};
