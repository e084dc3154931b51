/*
 * Checks the table's clocks, alarms and house players with made-up rules. tableWith begins a real
 * game for two house players, then puts a second table with those rules on the same game and wakes
 * it. Each test moves the server's clock by hand and reads the outcome from the record or the
 * game.
 */
import { expect, it } from 'vitest';
import { GameState, ServerColor, type TimeRule } from '#protocol/game.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { testServer } from '../testing/server.ts';
import { Games } from './games.ts';
import { usualTerms } from './join-rules.ts';
import type { Rules } from './plugin.ts';
import { loadPlugins, pluginOf } from './plugins.ts';
import { housePair, playMoves } from './relays.ts';
import { Table } from './table.ts';

await loadPlugins();
const plugin = pluginOf(GameKind.cchess);

/** Two house players under made-up rules. */
async function tableWith(setup: TimeRule, rules: (table: Table) => Partial<Rules>) {
  const server = await testServer();
  const games = server.service(Games);
  const { game } = games.begin(
    games.open({ ...usualTerms(plugin, GameGt.FAST), setup }, housePair(server.ctx, plugin.kind, 0)),
  );
  const turn = () => (game.step % 2 ? ServerColor.Black : ServerColor.White);
  // With awaits false the house players do not move by themselves, so a test plays the moves
  // unless it overrides this.
  const plain: Rules = { turn, move: () => ({}), record: () => ({}), think: () => 'move', awaits: () => false };
  const table = new Table(server.ctx, { ...plugin, rules: (own) => ({ ...plain, ...rules(own) }) }, game);
  table.wake();
  return { server, table };
}

// Worked out: 60 - 20 + 5 = 45. 600 - 27 = 573, with a step of 60 once six moves are made. 89 and
// 29 both end within the first period, so 3 periods of 30 remain. 125 is 60 + 30 + 30 + 5, which
// leaves one period of 30.
it.each<[string, TimeRule, number[], object, number]>([
  ['an increment', { tm: 60, at: 5 }, [20], { tp: 1, t: 45 }, 45],
  ['the step time after the first moves', { tm: 600, st: 60, pst: 10 }, [9, 9, 9], { t: 573, stl: 60 }, 60],
  ['a period kept by moving within it', { tm: 60, cdc: 3, byo: 30 }, [89, 29], { tp: 2, t: 30, tms: 3 }, 90],
  ['periods used up', { tm: 60, cdc: 3, byo: 30 }, [125], { tp: 2, t: 30, tms: 1 }, 30],
])('counts %s', async (_, setup, thoughts, clock, secondsLeft) => {
  const { server, table } = await tableWith(setup, () => ({}));
  for (const seconds of thoughts) {
    // The time is all White's: Black answers at once.
    server.advance(seconds * 1000);
    playMoves(table, ['white', 'black']);
  }
  expect(table.record().pp?.[0]).toMatchObject(clock);
  // One millisecond short of the deadline the game still runs; the next one ends it.
  server.advance(secondsLeft * 1000 - 1);
  expect(table.game.status).toBe(GameState.Playing);
  server.advance(1);
  expect(table.game.result).toMatchObject({ winner: ServerColor.Black, cause: 'time' });
});

it('runs a game without turns: each house player at his own pace, until an alarm that sleep puts off', async () => {
  const acts: ServerColor[] = [];
  const { server, table } = await tableWith({}, (own) => ({
    turn: () => undefined,
    awaits: () => true,
    pace: ({ color }) => (color === ServerColor.White ? 1000 : 2500),
    think: (seat) => () => void acts.push(seat.color),
    alarm: () => ({ at: 3500, ring: () => own.finish({ cause: 'rules' }) }),
  }));
  server.advance(3000);
  table.sleep();
  server.advance(60_000);
  // White acts at 1000, 2000 and 3000 ms, Black at 2500. The minute asleep adds nothing, so 500 ms
  // more reach the alarm at 3500.
  expect([acts, table.isPlaying]).toEqual([[1, 1, 0, 1], true]);
  table.wake();
  server.advance(500);
  expect(table.game.result?.summary).toBe('平局');
});

it('drops a thought that ends after the game did', async () => {
  let answer = (_: string) => {};
  const thought = new Promise<string>((resolve) => {
    answer = resolve;
  });
  const { server, table } = await tableWith({}, () => ({ awaits: undefined, think: () => thought }));
  server.advance(3000);
  table.finish({ cause: 'void' });
  answer('move');
  // Lets the callbacks of the resolved promise run first; otherwise stp would be 0 even if the
  // move were about to be played.
  await new Promise(setImmediate);
  expect(table.record()).toMatchObject({ stp: 0, tg: -4, tgs: '无效对局' });
});
