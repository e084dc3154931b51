/*
 * Plays whole sudoku games through a test server and its clients, on a clock driven by
 * server.advance, so the seconds expected are exact. The puzzles are generated anew; the tests
 * work out right and wrong entries with answerKey from the puzzle they were sent. replayOf reads
 * back the recording of a finished game, and enterRound joins the competition TEST-CUP, which the
 * control route must have opened first.
 */
import { expect, test } from 'vitest';
import { GameRespCode } from '#protocol/codes.ts';
import type { GameRecord } from '#protocol/game.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp, svrToLocalOp } from '#protocol/operations.ts';
import { decodeRecording } from '#protocol/recording.ts';
import type { ReplyOf } from '#protocol/replies.ts';
import { ESpecialMode } from '#protocol/sudoku-kinds.ts';
import { MatchMode } from '#protocol/sudoku-match.ts';
import { GameClient, pairUp } from '../../testing/games.ts';
import type { Harness } from '../../testing/harness.ts';
import { testServer } from '../../testing/server.ts';
import { answerKey } from '../../testing/sudoku.ts';
import { Games } from '../games.ts';
import { watchersOf } from '../records.ts';
import { SUDOKU_RULES } from './join-rules.ts';

const { sudoku } = GameKind;

/**
 * Decodes the recording into frames with local op numbers. Every body is parsed, so a frame
 * without one throws instead of passing unnoticed.
 */
async function replayOf(client: GameClient) {
  const reply: ReplyOf<'getGameRecord'> = await client.api.get('api/game_record/find', { gameId: client.gameId });
  const frames = (decodeRecording(reply?.record ?? '') ?? []).map(({ op, body, timestamp }) => ({
    op: svrToLocalOp(op).op,
    body: JSON.parse(body ?? ''),
    timestamp,
  }));
  return { frames, operations: reply?.operations };
}

async function enterRound(server: Harness): Promise<[GameClient, GameRecord]> {
  const client = await GameClient.enter(server, sudoku);
  // The join is addressed to the competition's code. Afterwards client.gameId holds the id of the
  // player's own game, which the tests use for watching.
  client.gameId = 'TEST-CUP';
  await client.send(GameOp.SUDO_SPEED_JOIN);
  return [client, await client.take(GameOp.SUDO_SPEED_JOIN)];
}

test('a duel is judged entry by entry, ends on the full grid and is recorded', async () => {
  const server = await testServer();
  const { first: blue, second: red, record } = await pairUp(server, sudoku);
  const { right, wrong } = answerKey(record.b);
  expect(JSON.stringify(record)).not.toContain(answerKey(record.b).answer);

  await server.advance(3000);
  await blue.send(GameOp.MOVE, { cmd: wrong[0] });
  // A wrong entry gives 10 points to the rival, here red, who is white. Three of the 600 seconds
  // are gone.
  expect((await red.next(GameOp.MOVE)).json).toMatchObject({ result: 1, bscore: 0, wscore: 10, t: 597 });
  await red.send(GameOp.MOVE, { cmd: right[0] });
  // In turn: a cell already filled, the digit 0, and two malformed commands. None of them counts
  // as an entry, as the number of frames shows below.
  for (const cmd of [right[0], `0${right[1]?.slice(1)}`, '1bb', 'x']) {
    expect((await blue.ask(GameOp.MOVE, { cmd })).code, cmd).toBe(GameRespCode.FAIL);
  }
  expect((await blue.api.send('GET', 'api/game_record/find', { gameId: blue.gameId })).msg).toBe('对局尚未结束');

  // There are no turns in a duel: blue fills the whole rest himself.
  for (const cmd of right.slice(1)) await blue.send(GameOp.MOVE, { cmd });
  expect((await red.next(GameOp.GAME_END)).json).toMatchObject({ s: 8, rs: '0-1', sc: '10,-10' });
  expect((await red.ask(GameOp.GAME)).code).toBe(GameRespCode.REPLAY_ONLY);
  const { frames } = await replayOf(red);
  // One frame for each right entry, and three more: the start, blue's wrong entry and the end.
  expect(frames).toHaveLength(right.length + 3);
  expect(frames[0]).toMatchObject({ op: GameOp.GAME, body: { b: record.b, s: 2, surplusTime: 600 } });
  expect(frames[1]?.timestamp).toBe((frames[0]?.timestamp ?? 0) + 3000);
  expect(frames.at(-1)).toMatchObject({ op: GameOp.GAME_END, body: { rh: '蓝胜' } });
});

test('a coin game against the house runs to its end, and reports the stake', async () => {
  const server = await testServer();
  const me = await GameClient.enter(server, sudoku, server.login({ goldCoin: 1000 }));
  await me.seek(GameGt.FAST, SUDOKU_RULES.find(({ gt }) => gt === GameGt.GOLD)?.id);
  await server.advance(5000);
  expect(await me.take(GameOp.QUICK_JOIN)).toMatchObject({ gt: GameGt.GOLD, bot: 100, tf: 20 });
  // The player enters nothing for the whole ten minutes and loses.
  await server.advance(600_000);
  expect((await me.next(GameOp.GAME_END)).json).toMatchObject({ rs: '1-0', sc: '-100,100' });
  // 1000 less the stake of 100 and the 20 of tf.
  expect(me.api.player.goldCoin).toBe(880);
});

test('in a variant game each sees only his own digits, and a wrong answer loses', async () => {
  const server = await testServer();
  const [blue, red] = [await GameClient.enter(server, sudoku), await GameClient.enter(server, sudoku)];
  const setup = { specialMode: ESpecialMode.SixDiagonal };
  await server.control('game/competition', { kind: sudoku, white: red.playerId, black: blue.playerId, setup });
  const gameId = server.service(Games).playing(blue.playerId)?.id ?? '';
  const { b } = await blue.watch(gameId);
  const { right, answer, wrongAnswer } = answerKey(b, 1, setup.specialMode);
  await red.watch(gameId);

  await red.send(GameOp.SUDO_SPECIAL_MOVE, { cmd: right[0] });
  // Blue learns how many digits red has, not which.
  const progress = await blue.next(GameOp.SUDO_SPECIAL_MOVE_PROGRESS);
  expect(JSON.parse(progress.body ?? '')).toContainEqual({ playerId: red.playerId, progressNumber: 1 });
  expect((await blue.watch(gameId)).sudokuGameInfoDTO?.bmoveList).toMatch(/^0+$/);
  expect((await red.watch(gameId)).sudokuGameInfoDTO?.bmoveList).toMatch(/^0*[1-6]0*$/);

  // The bare puzzle and an answer one character too long are refused, and the game goes on; a full
  // but wrong answer ends it.
  expect((await red.ask(GameOp.SUDO_SPECIAL_SUBMIT, { answer: b })).code).toBe(GameRespCode.ANSWER_REFUSED);
  expect((await red.ask(GameOp.SUDO_SPECIAL_SUBMIT, { answer: `${answer}1` })).msg).toBe('答案格式不正确');
  await red.send(GameOp.SUDO_SPECIAL_SUBMIT, { answer: wrongAnswer });
  expect((await blue.next(GameOp.GAME_END)).json).toMatchObject({ rs: '0-1', rr: '红方答案有误，蓝胜' });
  const hasDigits = async (client: GameClient) =>
    (await replayOf(client)).frames.some(({ op }) => op === GameOp.SUDO_SPECIAL_MOVE);
  expect([await hasDigits(red), await hasDigits(blue)]).toEqual([true, false]);
});

test('a speed round opens on time with one puzzle for all, and can be watched but not played twice', async () => {
  const server = await testServer();
  await server.control('sudoku/round', { startsIn: 30 });
  const early = await GameClient.enter(server, sudoku);
  early.gameId = 'TEST-CUP';
  // Asking for the status also joins the competition's group, without which the start would not be
  // announced to this client.
  expect(await early.api.get('api/match/status', { code: 'TEST-CUP' })).toMatchObject({ st: 30, rotation: 1 });
  expect((await early.ask(GameOp.SUDO_SPEED_JOIN)).msg).toBe('本轮尚未开始');
  await server.advance(30_000);
  expect((await early.next(GameOp.MATCH_STATUS)).json).toEqual({ state: 1, competitionCode: 'TEST-CUP' });

  const [quick, { b }] = await enterRound(server);
  const [slow, slowRecord] = await enterRound(server);
  // Neither player chose a level, so the second game repeats the puzzle of the first.
  expect(slowRecord.b).toBe(b);
  const { right, answer } = answerKey(b);
  await early.watch(quick.gameId);
  // Fetching the record makes nobody a watcher; SUDO_WATCH does.
  expect(watchersOf(server.ctx, server.service(Games).get(quick.gameId).game)).toEqual([]);
  await early.send(GameOp.SUDO_WATCH);
  // replace changes the first 0 only, which is the cell of right[0].
  await quick.send(GameOp.SUDO_UPDATE_INFO, {
    answer: b?.replace('0', right[0]?.[0] ?? ''),
    operation: `0${right[0]}N`,
  });
  expect((await early.next(GameOp.SUDO_SPEED_MOVE)).json.cmd).toBe(right[0]);
  // The puzzle without the digit, sent as the next report, counts as clearing the cell.
  await quick.send(GameOp.SUDO_UPDATE_INFO, { answer: b, operation: '0000A' });
  await early.next(GameOp.SUDO_CLEAR_MOVE);

  await quick.send(GameOp.SUDO_CONFIRM, { answer, operation: '0000A' });
  expect((await quick.next(GameOp.GAME_END)).json).toMatchObject({ rs: '0-1', sc: '10,0' });
  expect((await slow.next(GameOp.SUDO_SPEED_PLAYER_COUNT)).json).toEqual({ submitCount: 1 });
  // quick.gameId now names the finished game, so the competition's code is given by hand. The
  // entrant is found again and gets that game for replay, not a new one.
  const again = await quick.socket.ask(GameOp.SUDO_SPEED_JOIN, { kind: sudoku, groupId: 'TEST-CUP' });
  expect(again).toMatchObject({ code: GameRespCode.REPLAY_ONLY, group_id: quick.gameId });
  await server.advance(600_000);
  expect((await slow.next(GameOp.GAME_END)).json).toMatchObject({ rs: '1-0', rr: '答题超时' });
});

test('a match of several puzzles keeps each move list, and scores the solved ones', async () => {
  const server = await testServer();
  // Read by position: the second puzzle has gong 1 and special mode 2, and is worth 15.
  const setup = { md: MatchMode.MoreSpeed, gongs: '4,1,9', specialModes: '0,2,0', scores: '5,15,30' };
  await server.control('sudoku/round', { setup });
  const [me, record] = await enterRound(server);
  const [, second, third] = record.books?.split(',') ?? [];
  const { answer } = answerKey(second, 1, ESpecialMode.SixNoChance);
  // num counts from 0, so this is the second puzzle.
  await me.send(GameOp.SUDO_UPDATE_INFO, { answer, operation: '0100N', num: 1 });
  expect(await me.watch(me.gameId)).toMatchObject({ b: second, operations: ['', '0100N', ''] });
  // A hand-in goes to the last puzzle. The third is sent back unsolved, which only a match of
  // several allows.
  await me.send(GameOp.SUDO_CONFIRM, { answer: third, operation: '' });
  expect((await me.next(GameOp.GAME_END)).json).toMatchObject({ sc: '15,0' });
  expect((await replayOf(me)).operations).toEqual(['', '0100N', '']);
});
