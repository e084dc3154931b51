// @vitest-environment happy-dom
import { expect, it } from 'vitest';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { CaptureGames } from '#server/capture-go/games.ts';
import { MockExam } from '#server/exams/sudoku/mock.ts';
import { World } from '../world.ts';

/** Begins a sudoku exam, and gives the way to end it on the server; the app hears of that after the pause. */
async function sitExam(world: World) {
  await world.tapThrough('btn_sudoku', 'btn_skip', 'btn_save', 'btn_simulation', 'btn_rank31', 'btn_type0');
  await world.until(() => world.text('SudoExamGame').includes('（第1/3题）'));
  const exam = world.service(MockExam);
  return (pause?: number) => exam.of(world.me.playerId).map((sitting) => exam.finish(sitting, pause));
}

it('an exam that has ended unheard answers the next tap with its verdict', async () => {
  const world = await World.open();
  const end = await sitExam(world);
  end(60_000);
  await world.tap('btn_next');
  await world.pass(500);
  expect(world.screens.at(-1)).toBe('SudoExamOver');
});

it('an exam that ends while the line is down shows its verdict', async () => {
  const world = await World.open();
  const end = await sitExam(world);
  world.line.cut();
  end();
  await world.pass(1000);
  world.line.restore();
  world.line.doom('api/player/examine/end/info', 'lost');
  await world.until(() => world.screens.at(-1) === 'SudoExamOver');
});

it('a reconnection leaves the result of a capture game alone, and a level tapped without a line begins', async () => {
  const world = await World.open();
  const running = () => world.service(CaptureGames).running(world.me.playerId);
  await world.tapThrough('btn_go', 'btn_eat', 'btn_chapter1', 'btn_level1', 'btn_more', 'btn_back');
  await world.until(() => world.screens.at(-1) === 'EatOver');
  world.line.cut();
  await world.pass(1000);
  world.line.restore();
  await world.pass(20_000);
  expect(world.screens.at(-1)).toBe('EatOver');

  world.line.cut();
  await world.pass(1000);
  await world.tap('btn_next');
  await world.pass(1000);
  expect(running()).toBeUndefined();
  world.line.restore();
  await world.until(running);
  await world.pass(1000);
  expect(world.screens.at(-1)).toBe('EatGame');
});

it('the way back to an exam does not lead out of a duel, and is offered again after it', async () => {
  const world = await World.open();
  await sitExam(world);
  await world.reload();
  const friend = await world.rival(GameKind.checkers);
  await world.until(() => world.text('UISystemMessage').includes('模拟题'));
  friend.say(GameOp.NEW, { tm: 600, gt: GameGt.FRIEND, friendId: world.me.playerId });
  // The invitation covers the question, which then comes back.
  await world.tapThrough('btn_ok', 'btn_agree');
  await world.until(() => world.game);
  await world.tapThrough('btn_ok');
  await world.until(() => world.toasts.includes('您有尚未结束的对局'));
  expect(world.screens.at(-1)).toBe('CheckersGame');
  friend.say(GameOp.RESIGN, {}, { groupId: world.game?.id });
  await world.tapThrough('btn_back');
  await world.until(() => world.text('UISystemMessage').includes('模拟题'));
  await world.tapThrough('btn_ok');
  await world.until(() => world.screens.at(-1) === 'SudoExamGame');
});
