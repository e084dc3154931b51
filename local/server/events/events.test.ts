/*
 * Plays through the daily sign-in, the activities and the lottery by calling their routes as a
 * logged-in player, and moves the server's clock to cross days, runs and months. Refusals are
 * checked by their message text, balances by the player's own figures. Where no route offers a way
 * in, as for noting an entry or fixing the drawn prize, the tests reach into the service directly.
 */
import { expect, test } from 'vitest';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import {
  type ActivityDay,
  type ActivityTask,
  DActivityType,
  type DailySignState,
  SpinWay,
  type WonPrize,
} from '#protocol/replies/events.ts';
import { DAY } from '../calendar.ts';
import { Inventory } from '../shop/inventory.ts';
import type { PlayerCaller } from '../testing/caller.ts';
import { pairUp } from '../testing/games.ts';
import { testServer } from '../testing/server.ts';
import { Lottery } from './lottery.ts';

const CONTENT = 'api/activity/content';

/**
 * Finds the current run and binds its id into the two helpers. `tasks` fetches anew at each call.
 * `claim` takes the prize id from the task as the server described it, and returns the message so
 * that a refusal can be compared like a success.
 */
async function join(me: PlayerCaller, type: DActivityType) {
  const { activityId } = await me.get<{ activityId: number }>(`${CONTENT}/get/activity`, { type });
  return {
    activityId,
    tasks: async () => (await me.get<ActivityDay>(`${CONTENT}/day/task/data`, { activityId })).activityEveryTaskDataVOs,
    claim: async (task: ActivityTask | undefined, choice = 0) => {
      const fields = { activityId, taskId: task?.taskId, prizeId: task?.activityTaskPrizeVOS?.[choice]?.prizeId };
      return (await me.send('POST', `${CONTENT}/receive/prize`, fields)).msg;
    },
  };
}

test('the daily sign-in pays once a day and begins anew after seven', async () => {
  const server = await testServer();
  let me = server.login({ goldCoin: 0, diamond: 0 });
  for (let day = 1; day <= 7; day++) {
    // Two requests at once must pay one prize. Either may come first, so the messages are sorted
    // before comparing.
    const replies = await Promise.all([me.send('GET', 'api/sign/report'), me.send('GET', 'api/sign/report')]);
    expect(replies.map(({ msg }) => msg).sort()).toEqual(['今日已签到，明天再来吧', '成功']);
    expect(await me.get<DailySignState>('api/sign/signInfo')).toMatchObject({ state: 1, signNumber: day });
    await server.advance(DAY);
    me = server.loginAs(me.playerId);
  }
  expect(await me.get('api/sign/signInfo')).toMatchObject({ state: 0, signNumber: 0 });
  // One full cycle: 100 + 200 + 400 + 600 = 1300 gold and 5 + 30 = 35 diamonds.
  expect(me.player).toMatchObject({ goldCoin: 1300, diamond: 35 });
});

test('logins and finished games earn candies, each task once, which the shop takes', async () => {
  const server = await testServer();
  const { first } = await pairUp(server, GameKind.cchess, GameGt.FAST);
  const me = first.api;
  const { activityId, tasks, claim } = await join(me, DActivityType.exchange);
  const [login, oneGame, threeGames] = await tasks();
  // Neither a logged login nor a finished game exists yet, so both goals stand at 0 of 1.
  expect([await claim(login), await claim(oneGame)]).toEqual(['任务尚未完成', '任务尚未完成']);

  // This call is what records the login; being logged in as a test player doesn't count as one.
  await me.post('api/login/log');
  await first.send(GameOp.RESIGN);
  expect(await me.get(`${CONTENT}/wait/receive`, { activityId })).toEqual({ login: 1, games: 1 });
  // The awaits run from left to right, so the second claim for the login meets the first one's
  // mark. One game of three leaves the last task open.
  const answers = [await claim(login), await claim(login), await claim(oneGame), await claim(threeGames)];
  expect(answers).toEqual(['成功', '奖励已领取', '成功', '任务尚未完成']);

  const gold = me.player.goldCoin;
  const buy = async () =>
    (await me.send('POST', `${CONTENT}/exchange/product`, { exchangeCoinId: activityId, productId: 1 })).msg;
  // The login and the first game paid 10 candies each. At 10 apiece that buys two lots of 200
  // gold, which makes the 400 below.
  expect([await buy(), await buy(), await buy()]).toEqual(['成功', '成功', '余额不足']);
  expect(me.player.goldCoin).toBe(gold + 400);
});

test("the candies turn into carnations in the month of Mother's Day, also in the midst of a run", async () => {
  const server = await testServer();
  await server.advance(50 * DAY);
  let me = server.login();
  const { activityId, tasks, claim } = await join(me, DActivityType.exchange);
  await me.post('api/login/log');
  await claim((await tasks())[0]);
  await server.advance(4 * DAY);
  me = server.loginAs(me.playerId);
  const may = await join(me, DActivityType.exchange);
  const [login] = await may.tasks();
  // The unchanged id shows that the run goes on while its coin has a new name. The balance is kept
  // under that id, so the 10 earned as candies are still there.
  expect([may.activityId, login?.activityTaskPrizeVOS?.[0]?.prizeName]).toEqual([activityId, '康乃馨']);
  expect(await me.get(`${CONTENT}/myExchangeCoin`, { activityId })).toMatchObject({ surplus: 10 });
});

test("a week's logins count although the machine's clock was ahead when the server first ran", async () => {
  const server = await testServer();
  // Asking for the activity makes sure the start day is stored before the clock goes back, which
  // leaves it 100 days in the future.
  await join(server.login(), DActivityType.sign);
  await server.advance(-100 * DAY);
  const me = server.login();
  const { activityId, claim } = await join(me, DActivityType.sign);
  await me.post('api/login/log');
  const [boards] = await me.get<ActivityTask[]>(`${CONTENT}/sign/task/data`, { activityId });
  expect([boards?.userLogins, await claim(boards)]).toEqual([1, '成功']);
});

test('a login pays one board of six for thirty days, and an ended run pays nothing', async () => {
  const server = await testServer();
  const me = server.login();
  const { playerId } = me;
  const { activityId, claim } = await join(me, DActivityType.sign);
  await me.post('api/login/log');
  const [boards, threeDays] = await me.get<ActivityTask[]>(`${CONTENT}/sign/task/data`, { activityId });
  // Choice 3 is the fourth board, prize 13. The second claim names a different prize of the same
  // task and is refused all the same; the third needs three login days and has one.
  const answers = [await claim(boards, 3), await claim(boards, 0), await claim(threeDays)];
  expect(answers).toEqual(['成功', '奖励已领取', '任务尚未完成']);
  // The chosen board runs for thirty days and the first in the list was not given.
  expect([306, 301].map((board) => server.service(Inventory).timeLeft(playerId, board))).toEqual([30 * DAY, 0]);

  await server.advance(7 * DAY);
  // Task 1 with prize 10 is a well-formed claim, so the refusal comes from the run id, which no
  // longer matches a current run.
  const late = await server
    .loginAs(playerId)
    .send('POST', `${CONTENT}/receive/prize`, { activityId, taskId: 1, prizeId: 10 });
  expect(late.msg).toBe('活动已结束');
});

test('spins come from real entries and one share; only the winner gives an address', async () => {
  const server = await testServer();
  const [me, other] = [server.login({ goldCoin: 0 }), server.login()];
  const lottery = server.service(Lottery);
  const ask = (way: SpinWay, code: string) => me.get<number>('api/lottery/getSpins', { way, code });
  // Without this note the code `cup` would earn nothing, as `other` shows below.
  lottery.noteEntry(me.playerId, 'cup');
  const entries = [
    await ask(SpinWay.competition, 'cup'),
    await ask(SpinWay.competition, 'cup'),
    await ask(SpinWay.competition, 'other'),
  ];
  const shares = [await ask(SpinWay.share, '1'), await ask(SpinWay.share, '1'), await ask(SpinWay.share, '2')];
  // A repeated code gives 0, and a share counts for the activity's own id, 1, but not for 2.
  expect([...entries, ...shares]).toEqual([1, 0, 0, 1, 0, 0]);

  // Slot 1 pays 200 gold and slot 2 is an article to be delivered, which the address steps need.
  // Together they use up both spins.
  lottery.pick = () => 1;
  await me.get('api/lottery/luck_draw');
  lottery.pick = () => 2;
  const { id } = await me.get<WonPrize>('api/lottery/luck_draw');
  expect((await me.send('GET', 'api/lottery/luck_draw')).msg).toBe('抽奖次数不足');
  expect(me.player.goldCoin).toBe(200);

  const delivery = { id, address: '杭州', addressee: '青山', mobile: '139' };
  // Another player gets the same answer as for a record that doesn't exist.
  expect((await other.send('POST', 'api/lottery/saveAddress', delivery)).msg).toBe('中奖记录不存在');
  await me.post('api/lottery/saveAddress', delivery);
  expect(await me.get('api/lottery/record', { page: 1, size: 1 })).toMatchObject({ list: [delivery] });
});
