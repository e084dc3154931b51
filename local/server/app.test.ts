/*
 * Checks the server as a whole: what a request may see, how bad requests are answered, how the
 * clock orders its timers and what a transaction undoes. Each test starts a server of its own
 * through testServer, so players, time and recorded faults are not shared between tests.
 */
import { describe, expect, test } from 'vitest';
import { EPayType } from '#protocol/replies/shop.ts';
import { DMallSignType } from '#protocol/spending.ts';
import { Sessions } from './accounts/sessions.ts';
import { Service } from './context.ts';
import { Params } from './params.ts';
import { Ledger } from './players/ledger.ts';
import { Players } from './players/players.ts';
import { refuse } from './reply.ts';
import { testServer } from './testing/server.ts';

const DETAIL = 'api/player/detail';

describe('requests', () => {
  test('a player gets the whole own record, and only the public part of another', async () => {
    const server = await testServer();
    const me = server.login({ idCard: '110101199001011234' });
    expect(await me.get(DETAIL)).toMatchObject({ idCard: '110101199001011234', rank: '18K', cnChessRank: '业1-1' });
    const seen = await server.login().get(DETAIL, { player_id: me.playerId });
    expect(seen).toMatchObject({ nickName: me.player.nickName, sudokuPositionRank: '初入江湖(0)' });
    expect(JSON.stringify(seen)).not.toMatch(/idCard|mobile/);
  });

  test('token and signature are checked', async () => {
    const server = await testServer();
    const me = server.login();
    expect(await server.guest.send('GET', DETAIL)).toMatchObject({ code: 9 });
    expect(await me.send('GET', DETAIL, {}, { s: 'forged' })).toMatchObject({ code: 2, msg: '签名错误' });
    // The token's row stays and is merely out of date, so the answer is "expired" (1011) rather
    // than "not logged in" (9).
    server.service(Sessions).expireAccess(me.playerId);
    expect(await me.send('GET', DETAIL)).toMatchObject({ code: 1011 });
  });

  test('bad requests get an error and leave the server up', async () => {
    const server = await testServer();
    const me = server.login();
    expect(await me.send('POST', 'local/control/advance', '{"ms":')).toMatchObject({ msg: '请求格式错误' });
    // 9 << 20 is 9,437,184 characters, sent to exceed the limit on a request body.
    expect(await me.send('POST', 'local/control/advance', 'x'.repeat(9 << 20))).toMatchObject({ msg: '请求内容过大' });
    expect(await me.send('GET', 'api/nothing')).toMatchObject({ code: 404 });
    // An unknown path is also recorded as a fault; splice empties the list while reading it.
    expect(server.ctx.faults.splice(0)).toEqual(['Unknown path: GET /api/nothing']);
    expect((await fetch(server.url + me.player.avatar)).status).toBe(200);
  });

  test('controls exist only behind their flag', async () => {
    const server = await testServer({ testControls: false });
    await expect(server.control('advance', { ms: 1 })).rejects.toThrow('该功能暂未开放');
  });

  // Number('1e999') is Infinity and Number('') is 0, so a plain conversion would not be enough to
  // reject these. 11 lies just past the upper bound.
  test.each(['', ' ', '1.5', '-1', '11', 'x', '1e999'])('"%s" is no whole number from 0 to 10', (value) => {
    expect(() => new Params({ value }).int('value', { min: 0, max: 10 })).toThrow();
  });
});

test('timers run in order, each at its own time', async () => {
  const { clock } = (await testServer()).ctx;
  const start = clock.now();
  const runs: number[] = [];
  const note = () => runs.push(clock.now() - start);
  const stop = clock.every(400, note);
  // The inner timer counts from the moment the outer one runs: 100 + 450 = 550, although the clock
  // is advanced by 2000 in one call.
  clock.after(100, () => clock.after(450, note));
  clock.after(900, stop);
  clock.advance(2000);
  // The repeating timer runs at 400 and 800; the stop at 900 comes before 1200.
  expect(runs).toEqual([400, 550, 800]);
  expect(clock.now() - start).toBe(2000);
});

test('a refused transaction undoes payments, and services first used in it still work', async () => {
  class Notes extends Service {
    readonly notes = this.db.collection<{ id: number }>('test_notes');
  }
  const server = await testServer();
  const me = server.login({ goldCoin: 100 });
  const players = server.service(Players);
  const cause = { type: DMallSignType.OTHER };
  const buy = () => {
    players.debit(me.playerId, 'goldCoin', 60, cause);
    // Notes is asked for here for the first time, so its collection is set up inside the
    // transaction that is about to fail.
    server.service(Notes).notes.add((id) => ({ id }));
    refuse('已售罄');
  };
  expect(() => server.ctx.db.transaction(buy)).toThrow('已售罄');
  // The debit had left 40. The player object from before must show 100 again, not just the
  // database.
  expect(me.player.goldCoin).toBe(100);
  expect(server.service(Ledger).bills(me.playerId, EPayType.MONEY)).toEqual([]);
  expect(server.service(Notes).notes.all()).toEqual([]);
  // One coin more than the restored balance.
  expect(() => players.debit(me.playerId, 'goldCoin', 101, cause)).toThrow('金币不足');
  expect(() => players.debit(me.playerId, 'goldCoin', -5, cause)).toThrow('数量不正确');
  expect(players.house()).toHaveLength(30);
});
