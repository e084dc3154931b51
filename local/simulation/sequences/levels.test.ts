// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { CGameMgr } from '#play/router.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { CaptureGames } from '#server/capture-go/games.ts';
import { Unfinished } from '#server/game/unfinished.ts';
import { Levels } from '#server/levels/levels.ts';
import { refuse } from '#server/reply.ts';
import { InProcessWorker } from '../opponents.ts';
import { World } from '../world.ts';

it('a hint that has been paid for comes, though the search for it fails at first', async () => {
  const world = await World.open({ goldCoin: 5000 });
  await world.tapThrough('btn_cchess', 'btn_endgame_fight', 'btn_pass0', 'btn_level1', 'img_kit', 'btn_sure');
  await world.pass(1000);
  // The count is a piece of text, or undefined while it is not on the screen. Hence the comparison
  // with '2' as a string, and the Number below, where undefined becomes NaN and is not greater
  // than 2.
  const steps = () => /步数：(\d+)/.exec(world.text('EndgameGame'))?.[1];
  // Off the book, whose hints need no search.
  expect(await world.tapPoints('E8', 'E7')).toBe(true);
  await world.until(() => steps() === '2');
  await world.pass(2000);

  // The method is replaced on the prototype, so workers that exist already fail as well as new
  // ones. It is done only after the count has reached 2, so the game gets that far with a working
  // opponent.
  const broken = vi.spyOn(InProcessWorker.prototype, 'postMessage').mockImplementation(function (
    this: InProcessWorker,
  ) {
    this.dispatchEvent(new ErrorEvent('error', { message: 'gone' }));
  });
  await world.tapThrough('img_kit');
  await world.until(() => world.text('UISystemMessage').includes('电脑暂时无法落子'));
  await world.back();
  await world.pass(1000);
  // The failed search must not have moved anything: the count is still what it was before the hint
  // was asked for.
  expect(steps()).toBe('2');
  // The worker has to work again before btn_ok is tapped, since that tap starts the search once
  // more. The button is still there after the back key, so the question has outlasted it.
  broken.mockRestore();
  await world.tapThrough('btn_ok');
  await world.until(() => Number(steps()) > 2);
  expect(world.text('EndgameGame')).toContain('4锦囊');
});

it('a level that begins as the phone wakes keeps its time when the line is back', async () => {
  const world = await World.open();
  await world.tapThrough('btn_sudoku', 'btn_skip', 'btn_save', 'btn_pass', 'btn_pass0');
  // The level button has to be on the map before the phone sleeps, so that the level can be opened
  // immediately on waking.
  await world.until(() => world.controls.some(({ dataset }) => dataset.name === 'btn_level1'));
  await world.sleep(500_000);
  await world.tapThrough('btn_level1');
  await world.until(() => world.screens.at(-1) === 'SudokuEndgameGame');
  await world.pass(20_000);
  // The 20_000 that pass are 20 seconds, so a clock that starts at 10:00 reads about 09:40, and
  // the pattern allows 09:30 to 09:49. Had the sleep of 500 seconds been charged to the level,
  // more than eight further minutes would be gone.
  expect(world.text('SudokuEndgameGame')).toMatch(/09:[34]\d/);
});

it('the back key leaves neither a level behind that is just being opened, nor its end unseen', async () => {
  const world = await World.open();
  // The back key follows the last tap without a pause, so it strikes while the next screen is
  // still on its way. The 3000 afterwards let that screen arrive before the topmost one is
  // returned.
  const goThenBack = async (...names: string[]) => {
    await world.tapThrough(...names);
    await world.back();
    await world.pass(3000);
    return world.screens.at(-1);
  };
  await world.tapThrough('btn_chess', 'btn_endgame_fight', 'btn_pass0');
  expect(await goThenBack('btn_level1')).toBe('UIChessEndgameGame');
  expect(await goThenBack('btn_back', 'btn_agree')).toBe('UIChessEndgameOver');
  await world.reload();
  await world.tapThrough('btn_go', 'btn_eat', 'btn_chapter1');
  expect(await goThenBack('btn_level1')).toBe('EatGame');
  await world.reload();
  await world.tapThrough('btn_ok');
  await world.until(() => world.screens.at(-1) === 'EatGame');
  // Without names nothing is tapped, so this is the back key alone, pressed in a level that was
  // resumed after a reload. The level has to stay on top.
  expect(await goThenBack()).toBe('EatGame');
  await world.tapThrough('btn_more', 'btn_back');
  await world.until(() => world.screens.at(-1) === 'EatOver');
});

it('a hand-in that is refused late, because the level had ended, leaves the next try alone', async () => {
  const world = await World.open();
  await world.tapThrough('btn_go', 'btn_eat', 'btn_chapter1', 'btn_level1');
  const running = () => world.service(CaptureGames).running(world.me.playerId);
  await world.until(running);
  // Hand-ins reach the server 1000 late. The player can therefore leave a second time before the
  // first hand-in has ended the level, and the second then finds it over.
  world.line.hold(GameOp.EXAM_SUBMIT, 'up', 1000);
  // The first answer comes down without delay, the second 2000 later, so the refusal arrives when
  // the player has already gone on to the next try.
  for (const answerDelay of [0, 2000]) {
    world.line.hold(GameOp.EXAM_SUBMIT, 'down', answerDelay);
    await world.tapThrough('btn_more', 'btn_back');
  }
  await world.tapThrough('btn_next');
  expect(running()).toBeUndefined();
  // This outlasts both delays together, 1000 up and 2000 down. The late refusal has come in by the
  // time the new try is checked, and must not have ended it.
  await world.pass(5000);
  expect(running()).toBeDefined();
  expect(world.screens.at(-1)).toBe('EatGame');
});

it('a capture level that is left on a dead line is over, and the next one goes on after the next cut', async () => {
  const world = await World.open();
  const running = () => world.service(CaptureGames).running(world.me.playerId);
  await world.tapThrough('btn_go', 'btn_eat', 'btn_chapter1', 'btn_level1', 'btn_more');
  // The socket is dead from here on although the line works, so the leaving of the level is first
  // sent into nothing.
  world.line.silence();
  world.line.restore();
  await world.tapThrough('btn_back', 'btn_next');
  await world.until(running);
  world.line.cut();
  await world.pass(1000);
  world.line.restore();
  await world.pass(5000);
  // The screen and the server are checked together: a board that is still shown would be worth
  // nothing if the server no longer had a running level behind it.
  expect([world.screens.at(-1), !!running()]).toEqual(['EatGame', true]);
});

it('the back key leaves a level running, and puts off the way back to it', async () => {
  const world = await World.open();
  const isAsked = () => world.text('UISystemMessage').includes('正在进行中');
  await world.tapThrough('btn_go', 'btn_eat', 'btn_chapter1', 'btn_level1');
  await world.until(() => world.service(CaptureGames).running(world.me.playerId));
  await world.pass(500);
  await world.back();
  await world.until(isAsked);
  await world.pass(500);
  // The first back key left the level and brought up the question whether to return. This one puts
  // the question off, and it must not come back by itself in the 5000 that follow.
  await world.back();
  await world.pass(5000);
  expect([world.screens.at(-1), isAsked()]).toEqual(['EatPassSmall', false]);
  expect(world.service(CaptureGames).running(world.me.playerId)).toBeDefined();

  // The capture level is still running on the server. It is dropped there, so that the question
  // after the next reload can only be about the gobang level.
  world.service(CaptureGames).forget(world.me.playerId);
  await world.reload();
  await world.tapThrough('btn_gobang', 'btn_endgame_fight', 'btn_pass0', 'btn_level1');
  await world.until(() => world.screens.at(-1) === 'GoBangEndGame');
  await world.reload();
  await world.tapThrough('btn_gobang', 'btn_endgame_fight');
  await world.until(isAsked);
  await world.pass(500);
  await world.back();
  await world.pass(5000);
  expect([world.screens.at(-1), isAsked()]).toEqual(['GoBangEndgameHall', false]);
});

// The second entry is the way through the buttons, separated by spaces, and the third the screen
// that it leads to. The const assertion keeps the screens as literal types for the comparison
// below.
it.each([
  ['capture level', 'btn_go btn_eat btn_chapter1 btn_level1', 'EatGame'],
  ['mock exam', 'btn_sudoku btn_skip btn_save btn_simulation btn_rank31 btn_type0', 'SudoExamGame'],
] as const)('a %s that was left before its beginning had been heard is found again', async (_, way, screen) => {
  const world = await World.open();
  await world.tapThrough(...way.split(' '));
  // The server is watched here and not the screen: the line falls silent as soon as the level
  // exists there, before its beginning has reached the player.
  await world.until(() => world.service(Unfinished).of(world.me.playerId));
  world.line.silence();
  if (screen === 'EatGame') await world.tapThrough('btn_more', 'btn_back');
  else await world.tapThrough('btn_exit');
  expect(world.screens).not.toContain(screen);
  world.line.restore();
  await world.until(() => world.text('UISystemMessage').includes('正在进行中'));
  await world.tapThrough('btn_ok');
  await world.until(() => world.screens.at(-1) === screen);
});

it('a link that is opened on the way back to a running level does not lose the way', async () => {
  const world = await World.open();
  await world.tapThrough('btn_go', 'btn_eat', 'btn_chapter1', 'btn_level1');
  await world.until(() => world.service(CaptureGames).running(world.me.playerId));
  await world.reload();
  const isOffered = () => world.text('UISystemMessage').includes('吃子游戏正在进行中');
  await world.until(isOffered);
  await world.pass(500);
  // The request is slowed by 1000, so 500 after the tap the way back is still under way. That is
  // the moment at which the other game is opened.
  world.line.doom('api/player/query/props', 1000);
  await world.tap('btn_ok');
  await world.pass(500);
  expect(isOffered()).toBe(false);
  CGameMgr.preloadUI(GameKind.chess, () => {});
  // The offer was accepted and had gone, as checked above. Since the other game came between, it
  // has to be made again.
  await world.until(isOffered);
});

it('the back key leaves no result behind that has not been handed in', async () => {
  const world = await World.open();
  await world.tapThrough('btn_gobang', 'btn_endgame_fight', 'btn_pass0', 'btn_level1', 'btn_back');
  // One loss is set for each of two requests, so that a single repetition does not get the result
  // through and the player comes to see a box about it.
  for (let lost = 0; lost < 2; lost++) world.line.doom('api/check/point/pass/point', 'lost');
  await world.tapThrough('btn_agree');
  await world.until(() => /UICommonSelectorBox|UISystemMessage/.test(world.screens.at(-1) ?? ''));
  await world.back();
  await world.until(() => world.screens.at(-1) === 'GoBangEndgameOver');
});

it('a failure whose answer is lost is not told to the server twice', async () => {
  const world = await World.open();
  await world.tapThrough('btn_gobang', 'btn_endgame_fight', 'btn_pass0', 'btn_level1', 'btn_back');
  world.line.doom('api/check/point/pass/point', 'answer lost');
  await world.tapThrough('btn_agree');
  await world.until(() => world.screens.at(-1) === 'GoBangEndgameOver');
  // The failure was requested once and its answer lost, yet the result screen came up. A second
  // entry here would mean that it had been reported again.
  expect(world.line.requested.filter((path) => path.startsWith('api/check/point/pass/point'))).toHaveLength(1);
});

it('a pass whose answer is lost is one, though the server refuses to hear it again', async () => {
  const world = await World.open({ goldCoin: 5000 });
  await world.tapThrough('btn_go', 'btn_endgame', 'btn_pass0', 'btn_level1', 'btn_kit', 'btn_sure');
  world.line.doom('api/check/point/pass/point', 'answer lost');
  await world.tapThrough('btn_kit');
  // The server must have dealt with the pass before its method is replaced. Replaced any earlier,
  // the first request would be refused too, and the level would not have been passed.
  await world.until(() => world.unheard.length);
  vi.spyOn(world.service(Levels), 'pass').mockImplementation(() => refuse('该关卡尚未开始'));
  await world.until(() => world.screens.at(-1) === 'GoEndgameOver');
  await world.tapThrough('btn_next');
  // That the second level opens shows that the pass counted, although its one good answer was lost
  // and a repetition could bring nothing but a refusal.
  await world.until(() => world.text('GoEndgameGame').includes('第2关'));
});

it('the back key leaves a map although the list beneath cannot be read anew', async () => {
  const world = await World.open();
  await world.tapThrough('btn_gobang', 'btn_endgame_fight', 'btn_pass0');
  await world.until(() => world.screens.at(-1) === 'ComEndgameLoopLevel');
  // Time for what the map itself asks for, so that the loss set next falls on the reading of the
  // list that the back key causes.
  await world.pass(1000);
  world.line.doom('api/check/point/list', 'lost');
  await world.back();
  await world.until(() => world.screens.at(-1) === 'GoBangEndgameHall');
});
