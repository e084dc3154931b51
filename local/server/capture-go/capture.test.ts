/*
 * Plays capture go through a test client, over the socket and the HTTP routes. The tests cover a
 * full climb through all chapters, refused moves and resuming, and the daily lives. The server's
 * clock is advanced by hand, so time limits and the change of day need no waiting.
 */
import { expect, it } from 'vitest';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { encodeGoMove } from '#rules/go/gtp.ts';
import { DAY } from '../calendar.ts';
import { type CaptureLevel, captureChapters } from '../puzzles/go/capture/bank.ts';
import { GameClient } from '../testing/games.ts';
import { testServer } from '../testing/server.ts';
import { LEVEL_TIME } from './games.ts';
import { CaptureProgress } from './progress.ts';

const FIRST = { bigCode: '1', smallCode: '1-1' };
const levels = captureChapters.flatMap((chapter) => chapter.levels);

async function enter() {
  const server = await testServer();
  return { server, me: await GameClient.enter(server, GameKind.eat) };
}

/**
 * The bank's line holds the moves of both sides in turn, and the player's comes first.
 */
const movesOf = ({ line, size }: CaptureLevel) => line.map(({ color, pt }) => encodeGoMove(color, pt, size));

it('lets every level be won against the computer, in order, and adds the scores up', async () => {
  const { me } = await enter();
  expect(captureChapters.map((chapter) => chapter.levels.length)).toEqual([25, 25, 25, 25]);
  // Nothing has been passed yet, so the second chapter is still closed.
  expect((await me.ask(GameOp.EXAM_QUESTION, { bigCode: '2', smallCode: '2-1' })).msg).toBe('请先通过前面的关卡');
  let total = 0;
  for (const level of levels) {
    const { bigCode, smallCode, number } = level;
    await me.ask(GameOp.EXAM_QUESTION, { bigCode, smallCode });
    for (const [index, cmd] of movesOf(level).entries()) {
      // Even indexes are the player's moves, whose echo answers the request. Odd ones are the
      // computer's replies, which arrive as pushes and must match the bank's line.
      const move = index % 2 ? me.next(GameOp.EXAM_MOVE) : me.ask(GameOp.EXAM_MOVE, { bigCode, smallCode, cmd });
      expect((await move).json.cmd, smallCode).toBe(cmd);
    }
    const { json } = await me.next(GameOp.EXAM_END);
    // The last level of a chapter has no successor, so number 25 expects an empty code.
    expect(json).toMatchObject({ result: 1, lastSmallCode: number < 25 ? `${bigCode}-${number + 1}` : '' });
    total += Number(json.score);
  }
  expect(await me.api.get('api/go/capture/score')).toBe(total);
  expect(await me.api.get('api/go/capture/health')).toEqual({ currentHealth: 10, maxHealth: 10 });
}, 120_000);

it('refuses bad moves, and resumes a game with the player to move', async () => {
  const { server, me } = await enter();
  const [level] = levels;
  const { json: fresh } = await me.ask(GameOp.EXAM_QUESTION, FIRST);
  const [own, other] = fresh.color === 1 ? ['white', 'black'] : ['black', 'white'];
  // The point of the first stone set up is already occupied, so a move there has to fail even in
  // the right colour.
  const taken = level?.setUp.slice(0, 1).map(({ pt }) => encodeGoMove(level.color, pt, level.size)) ?? [];
  for (const cmd of [`play ${other} a1`, `play ${own} pass`, `play ${own} t19`, ...taken]) {
    expect((await me.ask(GameOp.EXAM_MOVE, { ...FIRST, cmd })).code, cmd).not.toBe(1);
  }
  await me.ask(GameOp.EXAM_MOVE, { ...FIRST, cmd: `play ${own} a1` });
  server.advance(30_000);
  expect(await me.api.get('api/game/getGaming')).toEqual({ type: GameKind.eat, ...FIRST });
  // The reconnection returns only the codes of the running game, and these are then used to ask
  // for the question again.
  const { json } = await me.ask(GameOp.EXAM_QUESTION, (await me.ask(GameOp.EXAM_RECONNECTION, {})).json);
  expect(json.examineTime).toBe(LEVEL_TIME - 30_000);
  // One move by the player and one reply. Both are in the record, so the player is to move again.
  expect(String(json.book).match(/;[BW]\[/g)).toHaveLength(2);
});

it('takes a life for a time-out and for giving up, and gives ten new ones each day', async () => {
  const { server, me } = await enter();
  await me.ask(GameOp.EXAM_QUESTION, FIRST);
  // Exactly the full time already counts as used up.
  server.advance(LEVEL_TIME);
  expect((await me.next(GameOp.EXAM_END)).json).toMatchObject({ result: 0, passTime: LEVEL_TIME });
  expect((await me.ask(GameOp.EXAM_SUBMIT, {})).code).toBe(4006);
  // The time-out took the first of the ten lives, so nine games are left to give up.
  for (let lives = 9; lives > 0; lives--) {
    await me.ask(GameOp.EXAM_QUESTION, FIRST);
    expect((await me.ask(GameOp.EXAM_SUBMIT, {})).json.result).toBe(0);
  }
  expect((await me.ask(GameOp.EXAM_QUESTION, FIRST)).msg).toBe('今日生命值不足，请明日再来');
  server.advance(DAY);
  expect(server.service(CaptureProgress).lives(me.playerId)).toBe(10);
});
