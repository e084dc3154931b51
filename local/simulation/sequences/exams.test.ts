// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { DUser } from '#core/user.ts';
import { DRoom } from '#play/model/room.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { CaptureGames } from '#server/capture-go/games.ts';
import { CaptureProgress } from '#server/capture-go/progress.ts';
import { MockExam } from '#server/exams/sudoku/mock.ts';
import { register } from '#server/exams/testing/keys.ts';
import { Tries } from '#server/exams/tries.ts';
import type { ScreenName } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import { World } from '../world.ts';

/** Begins a sudoku exam, and gives the way to end it on the server; the app hears of that after the pause. */
async function sitExam(world: World) {
  await world.tapThrough('btn_sudoku', 'btn_skip', 'btn_save', 'btn_simulation', 'btn_rank31', 'btn_type0');
  await world.until(() => world.text('SudoExamGame').includes('（第1/3题）'));
  const exam = world.service(MockExam);
  // Finishes each sitting that the server has for the player. Without a `pause` the server's own
  // default holds; a long one keeps the app from hearing of the end.
  return (pause?: number) => exam.of(world.me.playerId).map((sitting) => exam.finish(sitting, pause));
}

/**
 * Starts the first level of the first chapter from the hall, so it cannot be used while another
 * screen is open.
 */
const playCapture = (world: World) => world.tapThrough('btn_go', 'btn_eat', 'btn_chapter1', 'btn_level1');

/** The player and a rival in a life-and-death contest. */
async function enterContest(world: World) {
  const rival = await world.rival(GameKind.go);
  await world.tapThrough('btn_go', 'btn_dieChallenge', 'btn_go_solve');
  // The player's request has to be on its way first, since the rival joins with the id found in
  // `DRoom.joinRule`.
  await world.until(() => world.line.passed.up.includes('QUICK_JOIN'));
  rival.say(GameOp.QUICK_JOIN, { r: DRoom.joinRule?.id, gt: GameGt.SOLVE });
  await world.until(() => world.screens.at(-1) === 'GoSolveGame');
  return rival;
}

it('an exam that has ended unheard answers the next tap with its verdict', async () => {
  const world = await World.open();
  const end = await sitExam(world);
  // The news is held back for a minute and the test is over within a second, so the verdict can
  // only come from the answer to the tap.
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
  // The end went unheard while the line was cut, and now the first question about it is lost too.
  // One attempt after the reconnection is not enough to reach the verdict.
  world.line.doom('api/player/examine/end/info', 'lost');
  await world.until(() => world.screens.at(-1) === 'SudoExamOver');
});

// Each row gives a name, the way in, the taps that hand the game in, and the screen of its result.
it.each<[string, (world: World) => Promise<unknown>, string[], ScreenName]>([
  ['an exam', sitExam, ['btn_exit', 'btn_agree'], 'SudoExamOver'],
  ['a capture level', playCapture, ['btn_more', 'btn_back'], 'EatOver'],
])('%s that is handed in on a dead line says so, and is handed in again', async (_, enter, handIn, result) => {
  const world = await World.open();
  await enter(world);
  await world.pass(500);
  // Remembered before the hand-in, because the text is looked for on this same board later, when
  // the result already lies on top. The fallback serves the type.
  const board = world.screens.at(-1) ?? 'HallScene';
  world.line.silence();
  await world.tapThrough(...handIn);
  expect(world.text(board)).toContain('恢复后会自动提交');
  // While the hand-in is waiting for the line, a tap on an answer must find nothing to press.
  expect(await world.tap('opt_1')).toBe(false);
  world.line.restore();
  await world.until(() => world.screens.at(-1) === result);
  expect(world.text(board)).not.toContain('恢复后会自动提交');
});

it("an exam's time runs evenly when the phone's clock is set, and has run on after a sleep", async () => {
  const world = await World.open();
  await sitExam(world);
  await world.pass(3000);
  // Turns the clock on the board into seconds, so `02:05` gives 125. If no clock is shown the
  // result is NaN, and the comparisons fail.
  const secondsLeft = () => {
    const [, minutes, seconds] = /(\d\d):(\d\d)/.exec(world.text('SudoExamGame')) ?? [];
    return Number(minutes) * 60 + Number(seconds);
  };
  const before = secondsLeft();
  // Moves the clock of the phone an hour ahead. A countdown that was reckoned from it would jump
  // by 3600 seconds instead of losing about 3.
  vi.setSystemTime(Date.now() + 3_600_000);
  await world.pass(3000);
  // A precision of -1 allows a difference of less than 5, so a second more or less does not
  // matter.
  expect(before - secondsLeft()).toBeCloseTo(3, -1);
  await world.sleep(60_000);
  await world.pass(17_000);
  // 3 seconds before the sleep, 60 asleep and 17 after it make 80, again within 5.
  expect(before - secondsLeft()).toBeCloseTo(80, -1);
});

it('an exam that is begun on a dead line begins', async () => {
  const world = await World.open();
  await world.tapThrough('btn_sudoku', 'btn_skip', 'btn_save', 'btn_simulation', 'btn_rank31');
  await world.pass(500);
  // Only the last tap meets the dead line; the way to the choice of the exam is walked on a
  // working one.
  world.line.deaden();
  await world.tapThrough('btn_type0');
  await world.until(() => world.text('SudoExamGame').includes('（第1/3题）'));
  expect(world.toasts).not.toContain('没有正在进行的考核');
});

it('an answer that is given on a dead line is given again', async () => {
  const world = await World.open();
  register(world.server, world.me.playerId, GameKind.gobang);
  world.service(Tries).add(world.me.playerId, GameKind.gobang, 1);
  await world.tapThrough('btn_gobang', 'btn_exam', 'box_exam', 'box_level11', 'btn_right', 'btn_option');
  world.line.silence();
  // Restoring makes a new connection possible, but the app still has to notice that the old one is
  // dead and give its answer again.
  world.line.restore();
  await world.tapThrough('btn_theory');
  await world.until(() => world.text('GoBangExamGame').includes('下一题'));
});

it('a reconnection leaves the result of a capture game alone, and a level tapped without a line begins', async () => {
  const world = await World.open();
  // Asks the server and not the screen, and is undefined while no capture game is running there.
  const running = () => world.service(CaptureGames).running(world.me.playerId);
  await world.tapThrough('btn_go', 'btn_eat', 'btn_chapter1', 'btn_level1', 'btn_more', 'btn_back');
  await world.until(() => world.screens.at(-1) === 'EatOver');
  world.line.cut();
  await world.pass(1000);
  world.line.restore();
  // Leaves ample time after the reconnection for a wrong return to the board to show itself.
  await world.pass(20_000);
  expect(world.screens.at(-1)).toBe('EatOver');

  world.line.cut();
  await world.pass(1000);
  await world.tap('btn_next');
  await world.pass(1000);
  // The tap on a cut line must not have begun anything on the server. The level starts there once
  // the line is back, and the board follows.
  expect(running()).toBeUndefined();
  world.line.restore();
  await world.until(running);
  await world.pass(1000);
  expect(world.screens.at(-1)).toBe('EatGame');
});

it('a capture game that has ended unheard shows the life that it has cost, and without a life none begins', async () => {
  const world = await World.open();
  await world.tapThrough('btn_go', 'btn_eat', 'btn_chapter1', 'btn_level1', 'btn_more');
  // The hand-in arrives and costs a life, but the line breaks before the answer comes down, so the
  // app has to learn of both afterwards.
  world.line.cutAt(GameOp.EXAM_SUBMIT, 'down');
  await world.tapThrough('btn_back');
  await world.pass(1000);
  world.line.restore();
  await world.tapThrough('btn_ok');
  await world.pass(1000);
  expect(world.screens.at(-1)).toBe('EatPassSmall');
  expect(DUser.eatHp).toBe(9);

  const now = world.server.ctx.clock.now();
  // Runs for 1 to 8, which makes eight losses and takes the 9 lives down to 1. The level played
  // next costs that last one, and `btn_next` is then refused.
  for (let lost = 1; lost < 9; lost++) world.service(CaptureProgress).recordLoss(world.me.playerId, now);
  await world.tapThrough('btn_level1', 'btn_more', 'btn_back', 'btn_next');
  await world.pass(1000);
  expect(world.toasts).toContain('今日生命值不足，请明日再来');
  // A refused start must also release the screen; a hold that stayed above 0 would still be in
  // force after the toast.
  expect(uicenter.hold).toBe(0);
});

it('a game accepted over the result of a capture game leaves no board that has neither a result nor a way out', async () => {
  const world = await World.open();
  await world.tapThrough('btn_go', 'btn_eat', 'btn_chapter1', 'btn_level1', 'btn_more', 'btn_back');
  await world.until(() => world.screens.at(-1) === 'EatOver');
  const friend = await world.rival(GameKind.go);
  friend.say(GameOp.NEW, { tm: 600, gt: GameGt.FRIEND, friendId: world.me.playerId });
  await world.tapThrough('btn_ok', 'btn_agree');
  await world.until(() => world.game);
  friend.say(GameOp.RESIGN, {}, { groupId: world.game?.id });
  await world.until(() => world.screens.at(-1) === 'GoResult');
  // Leaving the result of the duel must lead to the list of levels and not to the finished capture
  // board beneath.
  await world.tapThrough('btn_back');
  await world.pass(500);
  expect(world.screens.at(-1)).toBe('EatPassSmall');
});

it('the question whether to leave an exam, a level or a contest ends with it', async () => {
  const world = await World.open({ goldCoin: 1000 });
  const end = await sitExam(world);
  await world.tapThrough('btn_exit');
  // The exam ends while the question whether to leave is still open, and its verdict has to take
  // the place of that question.
  end();
  await world.pass(1000);
  expect(world.screens.at(-1)).toBe('SudoExamOver');
  await world.reload();

  await world.tapThrough('btn_chess', 'btn_endgame_fight', 'btn_pass0', 'btn_level1', 'btn_back');
  // Ten minutes without a move let the endgame run out under the open question.
  await world.pass(600_000);
  expect(world.screens.at(-1)).toBe('UIChessEndgameOver');
  await world.reload();

  const rival = await enterContest(world);
  await world.back();
  expect(world.screens.at(-1)).toBe('GoForceExitBox');
  rival.say(GameOp.RESIGN, {}, { groupId: world.game?.id });
  await world.pass(1000);
  expect(world.screens.at(-1)).toBe('GoResult');
});

it('whoever has answered the last problem of a contest is asked for no further move', async () => {
  const world = await World.open({ goldCoin: 1000 });
  await enterContest(world);
  const asksForMove = () => world.text('GoSolveGame').includes('请先行');
  // Five rounds for the five problems of the contest. The 6 seconds after each answer give the
  // next problem time to appear.
  for (let problem = 0; problem < 5; problem++) {
    expect(asksForMove()).toBe(true);
    await world.tapPoints('F6');
    await world.tapThrough('btn_pad_confirm');
    await world.pass(6000);
  }
  // The contest is still there, because the rival has answered nothing. The prompt has to be gone
  // even so.
  expect(world.game).toBeDefined();
  expect(asksForMove()).toBe(false);
  await world.tapPoints('F5');
  await world.tap('btn_pad_confirm');
  await world.pass(500);
  // The tap on `F5` was a sixth attempt, and it must not have been sent.
  expect(world.line.passed.up.filter((op) => op === 'MOVE')).toHaveLength(5);
});

it.each([0, 8000])('an answer in a contest whose line has been dead for %i ms is given again', async (deadFor) => {
  const world = await World.open({ goldCoin: 1000 });
  await enterContest(world);
  await world.pass(500);
  world.line.silence();
  world.line.restore();
  // With 0 the answer is given before the app can notice anything; with 8000 it has had time to.
  await world.pass(deadFor);
  await world.tapPoints('F6');
  await world.tap('btn_pad_confirm');
  // This toast is the verdict on a wrong answer, so it proves that the move has reached the server
  // and been judged.
  await world.until(() => world.toasts.includes('很遗憾，答错了，休息一会吧'), 12_000);
});

it('the way back to an exam does not lead out of a duel, and is offered again after it', async () => {
  const world = await World.open();
  await sitExam(world);
  // The exam goes on at the server, so the app asks after the reload whether to return to it.
  await world.reload();
  const friend = await world.rival(GameKind.checkers);
  await world.until(() => world.text('UISystemMessage').includes('模拟题'));
  friend.say(GameOp.NEW, { tm: 600, gt: GameGt.FRIEND, friendId: world.me.playerId });
  // The invitation covers the question, which does not come back before the game has ended.
  await world.tapThrough('btn_ok', 'btn_agree');
  await world.until(() => world.game);
  await world.pass(1000);
  expect(world.screens.at(-1)).toBe('CheckersGame');
  friend.say(GameOp.RESIGN, {}, { groupId: world.game?.id });
  await world.tapThrough('btn_back');
  await world.until(() => world.text('UISystemMessage').includes('模拟题'));
  await world.tapThrough('btn_ok');
  await world.until(() => world.screens.at(-1) === 'SudoExamGame');
});
