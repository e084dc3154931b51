/*
 * Solves Go problems in the browser: levels, capture levels, contests and the library. The right
 * answers come from the problems' own data: pointsOf turns a task's line into point names, and
 * playLine plays the even entries and waits for the odd ones, the replies. Server services prepare
 * progress, lives, hints and scores that would take long to reach by play, and tell which problems
 * a contest has drawn. Several tests reload or cut the connection in the middle of a line and
 * resume it from a later index.
 */
import { pointName } from '#play/stones/position.ts';
import { GameKind } from '#protocol/kinds.ts';
import { SolveTab } from '#protocol/replies/go-puzzles.ts';
import { GoColor } from '#rules/go/model.ts';
import { CaptureProgress } from '#server/capture-go/progress.ts';
import { Games } from '#server/game/games.ts';
import type { GoState } from '#server/game/go/state.ts';
import { Hints } from '#server/levels/hints.ts';
import { ProblemLibrary } from '#server/life-and-death/library.ts';
import { Players } from '#server/players/players.ts';
import { contestProblems, goChapters } from '#server/puzzles/go/bank.ts';
import { captureChapters } from '#server/puzzles/go/capture/bank.ts';
import type { GoTask } from '#server/puzzles/go/position.ts';
import { Hub } from '#server/socket/hub.ts';
import { expect, type Player, test } from '../../fixtures.ts';
import { chooseFromMenu, expectOwnTurn, expectResult, tapPoints } from '../../support/board-game.ts';
import { inGoHall, playStone, stoneAt } from '../../support/go.ts';
import { expectToast, tapIn } from '../../support/steps.ts';

/** No problem reaches the middle of its board. */
const WRONG = 'F6';

/**
 * A missing task gives an empty list, so playLine then plays nothing and the check after it is
 * what fails.
 */
const pointsOf = (task: GoTask | undefined) => task?.line.map(({ pt }) => pointName(pt, task.size)) ?? [];
/** The last move has a mark instead, so a number shows that the move has been answered. */
const numbered = (player: Player, point: string) => player.page.locator(`[data-number~="${point}"]`);

/** Plays the player's moves of a line from that move on, and waits for each reply. */
async function playLine(player: Player, task: GoTask | undefined, from = 0): Promise<void> {
  for (const [index, point] of pointsOf(task).entries()) {
    // Entries are skipped rather than sliced off, so the index keeps its parity. From 2 means that
    // the first move and its reply are already on the board.
    if (index < from) continue;
    if (index % 2) await expect(player.page.locator(`[data-last-move="${point}"]`)).toBeAttached();
    else await playStone(player, point);
  }
}

async function cutConnection({ playerId }: Player, hub: Hub): Promise<void> {
  hub.drop(playerId);
  // The player must be seen offline first; otherwise the next check could pass on the old
  // connection before it has closed. The page then reconnects by itself.
  await expect.poll(() => hub.isOnline(playerId)).toBe(false);
  await expect.poll(() => hub.isOnline(playerId), { timeout: 30_000 }).toBe(true);
}

/**
 * Joins the states of the cells into one string, a digit for each problem. In these tests 1 stands
 * at the problem being solved, 2 at a solved one, 4 at a failed one and 0 at those still ahead:
 * 21000 is one solved and the second under way. The bottom strip is the player's own, the top one
 * the opponent's.
 */
async function expectStrip(player: Player, side: string, states: string): Promise<void> {
  const cells = player.control(`list_${side}_status`).getByRole('listitem');
  await expect.poll(() => cells.evaluateAll((all) => all.map((cell) => cell.dataset.state).join(''))).toBe(states);
}

test('a level: a wrong point, a bought hint, the next level, a loss and its retry', async ({ newPlayer, shot }) => {
  const me = await inGoHall(newPlayer({ record: { goldCoin: 5000 } }));
  await me.tap('btn_endgame');
  await me.tap('btn_pass0');
  await me.tap('btn_level1');
  await playStone(me, WRONG);
  await expectToast(me, '答错了哦！再好好想想!');
  // A wrong stone is taken back, whether it was still pending or already placed.
  await expect(me.page.locator(`[data-pending], [data-at~="${WRONG}"]`)).toHaveCount(0);
  await shot('level');

  await me.tap('btn_kit');
  await me.tap('btn_sure');
  await expectToast(me, '购买成功');
  await expect(me.control('btn_kit')).toContainText('5');
  // A double click must spend one hint, not two: five were bought, and four remain once the hint
  // has finished the level.
  await me.control('btn_kit').dblclick();
  await expect(me.screen('GoEndgameOver')).toContainText('所用时间:');
  expect(await me.api.get('api/game/silkBag')).toEqual({ count: 4 });
  await shot('level-over');

  await me.tap('btn_next');
  await expect(me.screen('GoEndgameGame')).toContainText('第2关');
  for (let wrong = 0; wrong < 3; wrong++) await playStone(me, WRONG);
  await expectResult(me, '失败');
  // After a loss this button repeats the level, so the line played next is that of index 1, the
  // second level.
  await me.tap('btn_next');
  await playLine(me, goChapters[0]?.levels[1]);
  await expectResult(me, '胜利');
  await tapIn(me, 'GoEndgameOver', 'btn_back');
  await expect(me.control('item_level3')).toHaveAttribute('data-state', 'current');
  await shot('map');
  await tapIn(me, 'ComEndgameLevel', 'btn_back');
  // The progress shows the level reached: two are solved, and the third is current.
  await expect(me.control('label_plan_pass0')).toHaveText('进度:3/25');
});

test('capture go goes on after a reload and a cut, and ends with the lives', async ({ newPlayer, server, shot }) => {
  const me = await inGoHall(newPlayer());
  const progress = server.service(CaptureProgress);
  const levels = captureChapters[0]?.levels ?? [];
  // A short level with one stone to capture: the player's move, a reply and the capturing move
  // leave a point in the middle at which to interrupt it.
  const level = levels.find(({ line, target }) => line.length === 3 && target === 1);
  const { number = 0 } = level ?? {};
  // Opens the level by passing those before it: for number 4, the slice holds levels 1 to 3.
  for (const passed of levels.slice(0, number - 1)) {
    progress.recordPass(me.playerId, passed, { captureNum: 1, passTime: 9, score: 221 });
  }
  // Nine losses leave one life. The passed level does not take it; leaving the next one does, and
  // brings X0.
  for (let lost = 0; lost < 9; lost++) progress.recordLoss(me.playerId, server.ctx.clock.now());
  await me.tap('btn_eat');
  await me.tap('btn_chapter1');
  await me.tap(`btn_level${number}`);
  await expect(me.control('label_tips')).toHaveText('先吃到一个棋子过关');
  const [first = '', reply = ''] = pointsOf(level);
  await playStone(me, first);
  // The reply must have arrived before the reload, since the test resumes the line at index 2.
  await expect(stoneAt(me, reply)).toBeAttached();
  await shot('capture');

  await me.page.reload();
  await expect(me.page.getByText('吃子游戏正在进行中！')).toBeVisible();
  await me.page.getByRole('button', { name: '进入对局' }).click();
  await expect(stoneAt(me, reply)).toBeAttached();
  await cutConnection(me, server.service(Hub));
  // Plays the third move alone; the first two have outlived both the reload and the cut.
  await playLine(me, level, 2);
  await expect(me.screen('EatOver')).toContainText('积分: ');
  await shot('capture-over');

  await me.tap('btn_next');
  await expect(me.screen('EatGame')).toContainText(`第${number + 1}关`);
  // Walking out of a level that has begun counts as a loss.
  await chooseFromMenu(me, 'btn_back');
  await expect(me.screen('EatOver').getByTestId('label_hp_num')).toHaveText('X0');
  await tapIn(me, 'EatOver', 'btn_back');
  await inGoHall(me);
  await me.tap('btn_eat');
  await expect(me.control('btn_chapter1')).toContainText(`${number}/25`);
  await shot('capture-chapters');
  await me.tap('btn_chapter1');
  await tapIn(me, 'EatPassSmall', 'btn_rank');
  // The passes recorded above are number - 1, and the level just played makes it number.
  await expect(me.control('item_score')).toHaveCount(number);
  await shot('capture-scores');
  await me.page.keyboard.press('Escape');
  await shot('capture-levels');
  await me.tap('btn_level1');
  // With no life left, even a level passed before cannot be entered.
  await expect(me.page.getByText('今日生命值不足，请明日再来')).toBeVisible();
});

test('a contest of two goes on after a reload and a cut, and leads to the wrong answers', async ({
  newPlayer,
  server,
  advance,
  shot,
}) => {
  test.slow();
  await server.control('game/house', { joins: false });
  const enter = () => inGoHall(newPlayer({ record: { goldCoin: 1000 } }));
  const [quick, slow] = await Promise.all([enter(), enter()]);
  // With one player of the highest rank, the third problem has several moves.
  server.service(Players).addScore(quick.playerId, GameKind.go, 'ability', 9000);
  for (const player of [quick, slow]) await player.tap('btn_dieChallenge');
  await shot('solve-entry', quick);
  for (const player of [quick, slow]) await player.tap('btn_go_solve');
  // The opponent's first problem is under way, so the contest has begun and its problems can be
  // read from the server.
  await expectStrip(slow, 'top', '10000');
  // The trip through JSON makes a copy of plain data, which later changes on the server do not
  // touch.
  const state: GoState = JSON.parse(JSON.stringify(server.service(Games).playing(quick.playerId)?.game.state));
  const problems = state.contest?.problems ?? [];

  await playLine(quick, problems[0]);
  await expectStrip(slow, 'top', '21000');
  await playStone(slow, WRONG);
  await expectToast(slow, '很遗憾，答错了，休息一会吧');
  // A wrong answer brings a pause; after the clock has moved on, the slow player is at his second
  // problem and the first stays failed.
  await advance(5000);
  await expectStrip(quick, 'top', '41000');
  await shot('contest', quick);

  await playLine(quick, problems[1]);
  await expectStrip(quick, 'bottom', '22100');
  const [first = ''] = pointsOf(problems[2]);
  await playStone(quick, first);
  // The number shows that the reply has come, so the reload falls in the middle of the problem,
  // with two moves of its line played.
  await expect(numbered(quick, first)).toBeAttached();
  await quick.page.reload();
  await quick.page.getByRole('button', { name: '进入对局' }).click();
  await expect(numbered(quick, first)).toBeAttached();
  await expectStrip(quick, 'top', '41000');
  await cutConnection(quick, server.service(Hub));
  // The line goes on from the player's second move, and the opponent sees the third problem solved
  // and the fourth begun.
  await playLine(quick, problems[2], 2);
  await expectStrip(slow, 'top', '22210');

  await chooseFromMenu(slow, 'btn_give_up');
  await tapIn(slow, 'GoGiveUpBox', 'btn_agree');
  await expect(quick.screen('GoResult')).toContainText('本方答对3题');
  await expect(quick.control('clip_gold_num')).toHaveText('+200');
  await shot('contest-over', quick);
  await slow.tap('btn_look_error');
  // The one problem he failed has been filed in his library.
  await expect(slow.control('item_problem')).toHaveCount(1);
  await expect(slow.screen('GoSolveGame')).not.toBeAttached();
  await shot('library', slow);
  await quick.tap('btn_continue_challenge');
  await expect(quick.screen('MatchFight')).toContainText('题目：共5题');
});

test('a contest against the house is watched, and reviewed from the records', async ({ newPlayer, advance, shot }) => {
  const [me, watcher] = await Promise.all([inGoHall(newPlayer({ record: { goldCoin: 1000 } })), inGoHall(newPlayer())]);
  await me.tap('btn_dieChallenge');
  await me.tap('btn_go_solve');
  await expectOwnTurn(me);
  await watcher.tap('btn_watch_fight');
  await watcher.control('live_item').filter({ hasText: me.nickName }).click();
  // The watcher sees the board but cannot move on it.
  await expect(watcher.control('img_board')).toHaveAttribute('data-can-move', 'false');
  await playStone(me, WRONG);
  await advance(5000);
  await expectStrip(me, 'bottom', '41000');
  await shot('contest-watched', watcher);

  await tapIn(me, 'GoSolveGame', 'btn_leave');
  await tapIn(me, 'GoForceExitBox', 'btn_agree');
  await expect(watcher.screen('GoGameOverBox')).toBeVisible();
  // Leaving by force loses the contest and its stake: -200 here, against +200 for the winner in
  // the test above.
  await expect(me.control('clip_gold_num')).toHaveText('-200');
  await tapIn(me, 'GoResult', 'btn_back');
  await tapIn(me, 'GoSolveType', 'btn_back');
  await me.tap('btn_go_manual');
  await me.tap('record_item');
  await me.tap('btn_try');
  // A trial takes the point that was wrong as an answer, since nothing is judged there.
  await tapPoints(me, WRONG);
  await expect(stoneAt(me, WRONG)).toBeAttached();
  await me.tap('btn_exit');
  await shot('contest-review', me);
  await me.tap('btn_look_answer');
  await me.page.getByRole('button', { name: '放弃' }).click();
  await expect(me.screen('GoSolveGame')).not.toBeAttached();
});

test('a contest that is too dear leads to the shop', async ({ newPlayer }) => {
  // These coins do not cover the entry, so the player is sent to the shop and no search for an
  // opponent starts; the other contests here are entered with 1000.
  const me = await inGoHall(newPlayer({ record: { goldCoin: 249 } }));
  await me.tap('btn_dieChallenge');
  await me.tap('btn_go_solve');
  await expect(me.page.getByText('金币不足，去补充点吧')).toBeVisible();
  await me.page.getByRole('button', { name: '确定' }).click();
  await expect(me.screen('Mall')).toBeVisible();
  await expect(me.screen('MatchFight')).not.toBeAttached();
});

test('a problem of the library is answered again, tried and looked up', async ({ newPlayer, server, shot }) => {
  const me = await inGoHall(newPlayer());
  // White's problems put the other colour on the move first; three moves give an answer, a reply
  // and a last answer.
  const problem = contestProblems.find(({ line, color }) => line.length === 3 && color === GoColor.WHITE);
  const [first = '', , last = ''] = pointsOf(problem);
  server.service(ProblemLibrary).file(me.playerId, problem?.id ?? 0, SolveTab.wrong);
  server.service(Hints).add(me.playerId, 1);
  await me.tap('btn_dieChallenge');
  await me.tap('btn_gosolve_lib');
  await me.text('答错的题').click();
  await me.tap('item_problem');
  const board = me.screen('GoSolveQuestion');
  const stone = (point: string) => board.locator(`[data-at~="${point}"]`);
  const answer = async (point: string) => {
    // After a first answer the board is the opponent's until the reply is in, so a tap made too
    // early would be lost.
    await expectOwnTurn(me);
    await tapPoints(me, point);
  };

  // Answers a single request with an error, and later ones reach the server again. The stone shown
  // for the failed request must disappear.
  await me.page.route('**/goSolveTryAnswer', (route) => route.fulfill({ json: { code: 2, msg: '服务繁忙' } }), {
    times: 1,
  });
  await answer(first);
  await expectToast(me, '服务繁忙');
  await expect(stone(first)).not.toBeAttached();
  await answer(WRONG);
  await expectToast(me, '答错了，再想想吧');
  // After a wrong answer the board is covered until the problem is reset.
  await me.tap('img_cover');
  await expectToast(me, '答题已结束，请重新答题');
  await me.tap('btn_reset');
  await answer(first);
  await expect(numbered(me, first)).toBeAttached();
  await answer(last);
  await expectToast(me, '恭喜你，答对了');
  await shot('question');

  await me.tap('btn_try');
  await tapPoints(me, 'F6', 'E6');
  await me.tap('btn_left');
  // F6 is occupied, so the tap is refused, and the tried line ahead must survive it: E6 is still
  // one step forward.
  await tapPoints(me, 'F6');
  await expectToast(me, '当前位置无法下棋');
  await me.tap('btn_right');
  await expect(stone('E6')).toBeAttached();
  await me.tap('btn_right');
  await expectToast(me, '没有下一手了');
  await me.tap('btn_left');
  // From F6 a different second move replaces E6. It is black, as F6 took white's turn.
  await tapPoints(me, 'G6');
  await expect(stone('G6')).toHaveAttribute('data-piece', 'black');
  await me.tap('btn_exit');

  await me.tap('btn_reset');
  await me.tap('btn_look_answer');
  await me.page.getByRole('button', { name: '消耗' }).click();
  await expect(stone(last)).toBeAttached();
  await me.tap('btn_bottom');
  // The answer opens at its end, and its earliest step is the position after the first move: that
  // stone stays, and there is no step before it.
  await expect(stone(last)).not.toBeAttached();
  await me.tap('btn_left');
  await expectToast(me, '没有上一手了');
  await expect(stone(first)).toBeAttached();
  await me.tap('btn_exit');
  // The answer has been paid for, so it opens again without asking, and the single hint added
  // above is the only one spent.
  await me.tap('btn_look_answer');
  await me.tap('btn_exit');
  expect(await me.api.get('api/game/silkBag')).toEqual({ count: 0 });
  await me.tap('btn_leave');
  // The right answer has taken the problem off the list of wrong ones.
  await expect(me.screen('GoSolveLibList')).toContainText('没有答错的题');
});
