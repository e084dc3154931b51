// @vitest-environment happy-dom
import { expect, it } from 'vitest';
import { DUser } from '#core/user.ts';
import { CsudokuMgr } from '#games/sudoku/match/manager.ts';
import { openDailyGame } from '#games/sudoku/puzzles/daily/day.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { CSocket } from '#net/socket/socket.ts';
import { DRoom } from '#play/model/room.ts';
import { CTableMgr } from '#play/tables/table-manager.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { readCommand } from '#rules/sudoku/notation.ts';
import { pluginOf } from '#server/game/plugins.ts';
import { Queues } from '#server/game/queues.ts';
import { SudokuDays } from '#server/sudoku-daily/days.ts';
import { answerKey } from '#server/testing/sudoku.ts';
import { World } from '../world.ts';

/**
 * Plays sudoku in the simulated world, at desks for coins, after a quick search, in a speed round
 * and in the daily puzzles, while chosen messages are lost or late. Each test compares what the
 * client shows with what the server holds once the line works again. The desk tests start from
 * atDesk, where only the player's own ready is missing, and its end closes a game by the rival's
 * resignation. The daily tests take the right entries from the server's answer key, handed in
 * through solve or tapped on the screen.
 */
const type = GameKind.sudoku;
const DESK = 'btn_ready';
const START = 'api/sudoku/daily/question/answer/start';

/** The player and a rival sit at a desk for coins, and the rival is ready. */
async function atDesk() {
  const world = await World.open({ goldCoin: 9000 });
  const rival = await world.rival(type);
  const rule = pluginOf(type).joinRules.find(({ gt }) => gt === GameGt.GOLD);
  const ruleId = rule?.id ?? 0;
  // One payload serves all the desk operations, sent in the order given. The rival has to enter
  // the room before he sits down, and to sit before he is ready.
  const says = (...ops: GameOp[]) => {
    for (const op of ops) rival.say(op, { ruleId, deskId: 1, isReady: 1 });
  };
  // The hall must be open and desk 1 drawn before the player sits down there. The rival comes
  // after him, and the wait for the ready button shows that the player's seat has reached the
  // screen.
  CTableMgr.showSeatHall({ id: ruleId, si: rule?.si, type });
  await world.until(() => world.controls.some(({ dataset }) => dataset.name === 'desk_1'));
  CTableMgr.joinTable(type, ruleId, 1);
  says(GameOp.JOIN_ROOM, GameOp.JOIN_TABLE, GameOp.PLAYER_READY);
  await world.until(() => world.controls.some(({ dataset }) => dataset.name === DESK));
  await world.pass(500);
  const end = async () => {
    rival.say(GameOp.RESIGN, undefined, { groupId: world.game?.id });
    await world.until(() => world.screens.at(-1) === 'SudokuResult');
    await world.pass(500);
  };
  return { world, rival, says, end };
}

it.each([false, true])('a game at a desk, whose start was lost, opens after the login (left: %s)', async (isLeft) => {
  const { world } = await atDesk();
  await world.tap(DESK);
  await world.until(() => world.game);
  // The game exists on the server at this moment, and the line falls silent before any more time
  // is given to the client, so the news of the start is lost.
  world.line.silence();
  if (isLeft) await world.back();
  expect(world.screens.includes('SudokuSeatHall')).toBe(!isLeft);
  world.line.restore();
  // The screen name alone would be met by an empty board. The text with the remaining time appears
  // in the game's screen once it has its data.
  await world.until(() => world.screens.at(-1) === 'SudokuGame' && world.text('SudokuGame').includes('剩余时间'));
});

it('whoever gets ready at his desk on a dead line plays, unless he leaves it', async () => {
  const { world, end } = await atDesk();
  world.line.deaden();
  await world.tap(DESK);
  await world.until(() => world.game);
  await world.until(() => world.screens.at(-1) === 'SudokuGame');
  await end();
  await world.tapThrough('btn_back');
  // The rule id is noted before the room is forgotten, so the comparison at the end does not
  // depend on what forgetRoom leaves behind.
  const { ruleId = 0 } = CTableMgr;
  world.line.deaden();
  await world.tapThrough(DESK);
  // He leaves right after tapping ready on the dead line. Once the client knows his desk again,
  // his own entry must have status 0: the earlier tap may not take effect after all.
  CTableMgr.forgetRoom();
  await world.until(() => CTableMgr.deskId !== undefined);
  await world.pass(1000);
  expect([
    CTableMgr.ruleId,
    CTableMgr.deskInfo?.playerDTOList?.find(({ playerId }) => playerId === DUser.playerId)?.status,
  ]).toEqual([ruleId, 0]);
});

it('an invitation to a desk that is lost, or accepted on a dead line, comes again', async () => {
  const { world, rival, says } = await atDesk();
  const ask = 'UISudoSeatInviteTip';
  says(GameOp.LEAVE_TABLE);
  // The first dead line swallows the invitation on its way to him, the second one his consent.
  // Each time the tip has to come up again by itself.
  world.line.deaden();
  rival.say(GameOp.ROOM_INVITE, { ruleId: CTableMgr.ruleId, playerId: world.me.playerId });
  await world.until(() => world.screens.at(-1) === ask);
  await world.pass(500);
  world.line.deaden();
  await world.tapThrough('btn_agree');
  // The tip closes with the tap. Without this check the next wait could be met by the old tip
  // instead of one that came again.
  expect(world.screens).not.toContain(ask);
  await world.until(() => world.screens.at(-1) === ask);
  await world.tapThrough('btn_agree');
  await world.until(() => CTableMgr.deskInfo?.playerDTOList?.length === 2);
});

it('coins that were won while the line was down are his on the screen too', async () => {
  const { world, rival } = await atDesk();
  await world.tap(DESK);
  await world.until(() => world.text('SudokuGame').includes('剩余时间'));
  // The id is taken while the game runs, for the rival's resignation has to name the game after
  // the player's line is gone.
  const { id = '' } = world.game ?? {};
  world.line.cut();
  rival.say(GameOp.RESIGN, undefined, { groupId: id });
  await world.pass(500);
  world.line.restore();
  await world.until(() => world.toasts.includes('对局已结束，进入复盘录像'));
  await world.pass(500);
  // He began with 9000 coins. The first check proves that the server has paid the win, the second
  // that the client has the same sum, though it missed the moment of payment.
  expect(world.me.player.goldCoin).toBeGreaterThan(9000);
  expect(DUser.goldCoin).toBe(world.me.player.goldCoin);
});

it('a game that ended while the line was down shows its result where it has no recording, and a rematch follows', async () => {
  const { world, rival, says } = await atDesk();
  await world.tap(DESK);
  await world.until(() => world.text('SudokuGame').includes('剩余时间'));
  const { id = '' } = world.game ?? {};
  world.line.cut();
  rival.say(GameOp.RESIGN, undefined, { groupId: id });
  world.line.restore();
  // The request for the recording fails, so the replay that the test before this one arrives at
  // cannot open, and the result has to be shown instead.
  world.line.doom('api/game_record/find', 'lost');
  await world.until(() => world.screens.at(-1) === 'SudokuResult');
  expect(world.text('SudokuResult')).toContain('+');
  // A rematch needs both to be ready again: his tap gives one half, the rival's PLAYER_READY the
  // other.
  await world.tap('btn_fight_again');
  says(GameOp.PLAYER_READY);
  await world.until(() => world.game && world.screens.at(-1) === 'SudokuGame');
});

it('another rival can be sought after a game, though the first answer about its rule is lost', async () => {
  const world = await World.open();
  const rival = await world.rival(type);
  await world.tapThrough('btn_sudoku', 'btn_skip', 'btn_save', 'btn_fast_fight', 'btn_random');
  await world.until(() => world.line.passed.up.includes('QUICK_JOIN'));
  // The rule is asked for when the game is found, and that first answer is lost. The button for
  // another rival needs the rule later, so the client must get hold of it in some other way by
  // then.
  world.line.doom('api/game/join_rule', 'lost');
  rival.say(GameOp.QUICK_JOIN, { r: DRoom.joinRule?.id, gt: GameGt.FAST });
  await world.until(() => world.text('SudokuGame').includes('剩余时间'));
  await world.pass(6000);
  rival.say(GameOp.RESIGN, undefined, { groupId: world.game?.id });
  await world.tapThrough('btn_change_rival');
  // The server's queue is asked, not the screen: the tap counts only if the search has really
  // arrived there.
  await world.until(() => world.service(Queues).isSeeking(world.me.playerId), 3000);
});

it('a speed round that begins while the line is down is entered, though the first look at it is lost', async () => {
  const world = await World.open();
  // The round begins 4 seconds from now. One second passes with the line up and four with it down,
  // so the start falls between the cut and the return at 5 seconds.
  await world.server.control('sudoku/round', { code: 'CUP', startsIn: 4 });
  CsudokuMgr.startSpeedMatch('CUP');
  await world.pass(1000);
  world.line.cut();
  await world.pass(4000);
  world.line.restore();
  world.line.doom('api/match/status', 'lost');
  await world.until(() => world.game);
});

it('after a restart, a rematch leads back to the desk', async () => {
  const { world, says, end } = await atDesk();
  await world.tap(DESK);
  await world.until(() => world.screens.at(-1) === 'SudokuGame');
  await world.reload();
  await world.until(() => world.screens.at(-1) === 'UISystemMessage');
  await world.pass(500);
  await world.tap('btn_ok');
  await world.until(() => world.text('SudokuGame').includes('剩余时间'));
  await end();
  await world.tap('btn_fight_again');
  // The button to take back the ready shows that he is at the desk again and marked as ready. Only
  // then does the rival follow, and the game can start.
  await world.until(() => world.controls.some(({ dataset }) => dataset.name === 'btn_cancel_ready'));
  says(GameOp.PLAYER_READY);
  await world.until(() => world.screens.at(-1) === 'SudokuGame');
});

/** Hands in the first of today's puzzles. */
function solve({ me, server }: World) {
  const days = server.service(SudokuDays);
  // Keys run in tens for each day, and the first puzzle is number 1: if today were 5, its key
  // would be 51.
  const { questionNo, puzzle } = days.get(10 * days.today + 1);
  const { answer: submitAnswer, right } = answerKey(puzzle);
  // Each right entry gets a 0 in front and an N behind, and join without an argument puts commas
  // between them, so entries a and b become 0aN,0bN.
  const answer = { questionNo, submitAnswer, answerSequence: right.map((entry) => `0${entry}N`).join() };
  // The answer goes through a login of its own for the same player, so the page's client has no
  // part in it and the reply shows what the server makes of the attempt.
  return server.loginAs(me.playerId).post('api/sudoku/daily/question/answer/submit', answer);
}

it.each([0, 1])(
  'a first attempt at a daily puzzle counts though its start goes unheard, with %i failed looks',
  async (looks) => {
    const world = await World.open();
    // The request is started first and awaited only after 500 ms of the world's time, which it
    // needs to be answered.
    const list = LHttpAPI.getDailyTest();
    await world.pass(500);
    const reply = await list;
    const [puzzle] = (reply.ok && reply.data) || [];
    // The start reaches the server, but the client never hears so. The later submission must still
    // earn the full award of a first attempt.
    world.line.doom(START, 'answer lost');
    if (looks) world.line.doom('api/sudoku/daily/question/day', 'lost');
    // With 0 failed looks the puzzle is opened once. With 1 it is opened twice: the first opening
    // runs into the lost request, the second succeeds.
    for (let opened = 0; opened <= looks; opened++) {
      openDailyGame([1, { 1: puzzle }]);
      await world.pass(1000);
    }
    expect(world.screens.at(-1)).toBe('SudokuDailyGame');
    expect(await solve(world)).toMatchObject({ awardNum: puzzle?.awardNum });
  },
);

it('the feathers that a daily puzzle has brought are his on the screen too', async () => {
  const world = await World.open();
  await world.tapThrough('btn_sudoku', 'btn_skip', 'btn_save', 'btn_daily', 'img_topic1');
  await world.until(() => world.controls.some(({ dataset }) => dataset.name === 'opt_1'));
  const days = world.service(SudokuDays);
  for (const entry of answerKey(days.get(10 * days.today + 1).puzzle).right) {
    // An entry holds a digit and its cell. The cell has to be tapped first, since the digit goes
    // into the chosen one.
    const { digit, x, y } = readCommand(entry) ?? {};
    await world.tap(`cell_${x}_${y}`);
    await world.tap(`opt_${digit}`);
  }
  await world.tapThrough('btn_answer', 'btn_agree');
  await world.until(() => world.screens.at(-1) === 'SudokuDailyGameOver');
  await world.pass(500);
  // The first value is the server's, the second the client's. Both must be 2, so the award has
  // also reached the player's data on the page.
  expect([world.me.player.feather, DUser.feather]).toEqual([2, 2]);
});

it('a digit and a resignation that cross with the end of the game are no failures', async () => {
  const { world, end } = await atDesk();
  await world.tap(DESK);
  await world.until(() => world.text('SudokuGame').includes('剩余时间'));
  const { id = '' } = world.game ?? {};
  // The digit is held for 500 ms on its way up, so the resignation sent after it overtakes it and
  // the digit arrives in a game that is over. The rival resigns at the same time, and none of this
  // may raise a toast.
  world.line.hold(GameOp.MOVE, 'up', 500);
  CSocket.reqMove({ cmd: '100' }, type, id);
  CSocket.reqGiveUp(type, id);
  await end();
  await world.pass(500);
  expect(world.toasts).toEqual([]);
});

it('the back key leaves a daily puzzle at once, but not while its start is on its way, and a reload is no leaving', async () => {
  const world = await World.open();
  const play = async () => {
    await world.tapThrough('btn_daily', 'img_topic1');
    // Waits until the start has been asked for, not answered, which leaves the caller free to act
    // in between.
    await world.until(() => world.line.requested.some((path) => path.startsWith(START)));
  };
  await world.tapThrough('btn_sudoku', 'btn_skip', 'btn_save');
  world.line.doom(START, 3000);
  await play();
  // The start takes 3000 ms, so this press comes while it is under way and must be without effect.
  // After 4000 ms the puzzle is there, and the next press leaves it at once.
  await world.back();
  await world.pass(4000);
  expect(world.screens.at(-1)).toBe('SudokuDailyGame');
  await world.back();
  expect(world.screens.at(-1)).toBe('SudokuDailyTest');
  await world.reload();
  await world.tapThrough('btn_sudoku');
  await play();
  expect(await solve(world)).toMatchObject({ awardNum: 2 });
});
