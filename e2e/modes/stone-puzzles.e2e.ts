/*
 * Plays gobang and draughts puzzles in the browser, both as levels and as the question of the day.
 * The gobang computer may answer in more than one way, so the stones are read off the page before
 * each turn and a winning point is searched for anew. Draughts follows the stored solution, with a
 * second board kept in step to tell when the page will ask for a route. Both ways of winning are
 * called with a player and a puzzle, which lets one daily test serve the two games.
 */
import { pointName } from '#play/stones/position.ts';
import { GameKind } from '#protocol/kinds.ts';
import { FCheckersPlayControl } from '#rules/checkers/play-control.ts';
import { GOBANG_SIZE, GobangColor, type GobangPoint, GobangRule } from '#rules/gobang/model.ts';
import { endingOf } from '#rules/gobang/play.ts';
import { range } from '#rules/range.ts';
import { dayOf } from '#server/calendar.ts';
import { easiestOf } from '#server/daily/questions.ts';
import { Lives } from '#server/levels/lives.ts';
import type { Puzzle } from '#server/puzzles/bank.ts';
import { gobangBank } from '#server/puzzles/gobang/bank.ts';
import { ThreatSearch } from '#server/puzzles/gobang/proof.ts';
import { expect, type Player, test } from '../fixtures.ts';
import { expectOwnTurn, expectResult, tapPoints } from '../support/board-game.ts';
import { forcedMove, inCheckersHall, move } from '../support/checkers.ts';
import { inGobangHall, place } from '../support/gobang.ts';
import { expectToast, tapIn } from '../support/steps.ts';

/**
 * The points of the board as coordinates. The page gives only names, and these are turned back
 * into points by naming each point and comparing.
 */
const POINTS = range(GOBANG_SIZE).flatMap((x) => range(GOBANG_SIZE).map((y) => ({ x, y })));
const nameOf = (point: GobangPoint) => pointName(point, GOBANG_SIZE);

/**
 * One element holds the names of a side's stones, parted by spaces, so "A1 B2" becomes two stones
 * of the given colour. Without the attribute the list is empty. The stones come in board order,
 * not in the order they were played.
 */
async function stonesOf(player: Player, side: string, color: GobangColor) {
  const names = (await player.page.locator(`[data-at][data-piece="${side}"]`).getAttribute('data-at'))?.split(' ');
  return POINTS.filter((pt) => names?.includes(nameOf(pt))).map((pt) => ({ pt, color }));
}

/** Plays the next stone of a win within `moves`, whatever the computer has answered. Answers whether it made five. */
async function attack(player: Player, { fields }: Puzzle, moves: number): Promise<boolean> {
  const { BLACK, WHITE } = GobangColor;
  // In gobang a playerColor of 0 means black, and any other number white.
  const color = fields.playerColor ? WHITE : BLACK;
  const rule = fields.gobangRule ? GobangRule.competition : GobangRule.public;
  // The stones may be read only once the computer has answered, or its last stone would be missing
  // from the search.
  await expectOwnTurn(player);
  const stones = [...(await stonesOf(player, 'black', BLACK)), ...(await stonesOf(player, 'white', WHITE))];
  // The search gives the points that keep a win within this many of the player's own stones, and
  // the first will do.
  const [pt] = new ThreatSearch(stones, color, rule).keys(moves);
  if (!pt) throw new Error('The win is gone');
  await place(player, nameOf(pt));
  // Judged here from the stones read before the move plus the new one, without waiting for the
  // page to show a result.
  return endingOf(stones, { pt, color }, rule) !== undefined;
}

/**
 * Allows one stone fewer on each call. A puzzle of 3 moves is searched with 3, then 2, then 1, and
 * ends as soon as a stone makes five. A caller that has already placed stones passes what is left.
 */
async function winGobang(player: Player, puzzle: Puzzle, moves = puzzle.moves): Promise<void> {
  if (!(await attack(player, puzzle, moves))) await winGobang(player, puzzle, moves - 1);
}

/** The computer's answers are those of the solution. */
async function winCheckers(player: Player, { fields, solution }: Puzzle): Promise<void> {
  // This board takes the moves of both sides, so that its legal moves are those the page offers at
  // the same point.
  const control = FCheckersPlayControl.startData(fields.chessBook);
  for (const [ply, { cmd, from, to }] of FCheckersPlayControl.startData(solution).moveHistory.entries()) {
    const offered = control.getMoves();
    // Captures can share their first and last square and differ in between. They must be gathered
    // before the move is added, because afterwards the board is at the next turn.
    const routes = offered.filter((each) => each.from.square === from.square && each.to.square === to.square);
    control.addMove(cmd);
    // With a playerColor of 1 the player has plies 0, 2 and 4 and the computer 1 and 3; with 0 it
    // is the other way round. The computer's moves are added to the board but not tapped.
    if (ply % 2 === fields.playerColor) continue;
    // A sole legal move is played through its starting square, any other by its full notation.
    if (offered.length === 1) await forcedMove(player, String(from.square));
    else await move(player, cmd);
    // The two end squares do not settle which capture is meant, so the page asks.
    if (routes.length > 1) await chooseRoute(player, cmd);
  }
}

/**
 * The routes are offered by their full notation: 28x17x8 runs from 28 over 17 to 8.
 */
async function chooseRoute(player: Player, cmd: string): Promise<void> {
  await player.control('more_select').getByRole('radio', { name: cmd }).click();
  await player.tap('btn_confirm');
}

/**
 * Waits for the player's turn so that the game is under way, and ends with the loss on screen. The
 * question differs between a level and a daily try, so the caller supplies it.
 */
async function giveUp(player: Player, screen: string, question: string): Promise<void> {
  await expectOwnTurn(player);
  await tapIn(player, screen, 'btn_back');
  await expect(player.control('label_info')).toContainText(question);
  await player.tap('btn_agree');
  await expectResult(player, '失败');
}

test('gobang: a level is resumed after a reload and won, and the saved game stays', async ({ newPlayer, shot }) => {
  const puzzle = gobangBank.chapters[0]?.levels[0];
  if (!puzzle) throw new Error('No first level');
  const me = await newPlayer();
  // An ordinary saved game, put in place before the hall is entered and compared at the end:
  // playing levels must not touch it.
  const saved = [
    `${me.api.player.uid}gobangLocalData`,
    '{"cfg":{"level":2,"color":1},"sgf":"(;B[hh];W[ii])"}',
  ] as const;
  await me.page.evaluate(([key, game]) => localStorage.setItem(key, game), saved);
  await inGobangHall(me);
  await me.tap('btn_endgame_fight');
  await expect(me.control('label_hp')).toHaveText('x5');
  await shot('gobang-chapters');
  await me.tap('btn_pass0');
  await expect(me.control('btn_level1')).toBeInViewport();
  await shot('gobang-map');
  await me.tap('btn_level1');
  await expect(me.control('label_type')).toHaveText('黑先（大众规则）');
  await expectOwnTurn(me);
  // A point is marked and shifted with the pad but not confirmed. A tap elsewhere puts the pad
  // away, and it must still be the player's turn for the attack that follows.
  await tapPoints(me, 'A1');
  await me.tap('btn_pad_up');
  await expect(me.control('btn_pad_confirm')).toBeVisible();
  await me.control('label_time').click();
  await expect(me.control('btn_pad_confirm')).toBeHidden();
  // The first of two winning stones. The reload comes between them, so the level is resumed half
  // played.
  await attack(me, puzzle, 2);

  await me.page.reload();
  await inGobangHall(me);
  await me.tap('btn_endgame_fight');
  await expect(me.control('label_info')).toContainText('五子棋闯关正在进行中！');
  await me.text('进入对局').last().click();
  await expectOwnTurn(me);
  await shot('gobang-level');
  // One stone is left of the two, so the resumed position must be won with the next.
  await winGobang(me, puzzle, 1);
  await expect(me.control('box_type')).toContainText('所用时间：');
  await me.tap('btn_next');
  await expect(me.screen('GoBangEndGame').getByTestId('label_title')).toHaveText('第2关');
  await expectOwnTurn(me);
  expect(await me.page.evaluate((key) => localStorage.getItem(key), saved[0])).toBe(saved[1]);
});

test('draughts: a route is chosen, the counters survive a reload, and life is bought', async ({
  newPlayer,
  server,
  shot,
}) => {
  // The hall helper takes the promise of a player as well as a player.
  const me = await inCheckersHall(newPlayer());
  await me.tap('btn_pass');
  await me.tap('btn_pass0');
  await expect(me.control('btn_level1')).toHaveText('第1关');
  // Three players stand on a level at the page's edge.
  const heads = me.control('item_level6').getByTestId('view_header');
  await expect(heads).toHaveCount(3);
  const edge = (await me.control('item_page').first().boundingBox())?.x;
  // The heads must not stick out to the left of their page. If the edge cannot be measured it
  // becomes NaN, which no number reaches, so the check fails instead of passing unseen.
  expect((await heads.first().boundingBox())?.x).toBeGreaterThanOrEqual(edge ?? Number.NaN);
  await shot('checkers-map');
  await me.tap('btn_level1');
  await expect(me.screen('CheckersEndGame')).toContainText('白先吃子数：3步数：5');
  await expectOwnTurn(me);
  // Only the two end squares are tapped, which leaves more than one route and brings up the
  // choice.
  await tapPoints(me, '28', '8');
  await shot('checkers-routes');
  await chooseRoute(me, '28x17x8');
  await expect(me.control('label_move_count')).toHaveText('当前步数：1');
  await expectOwnTurn(me);

  await me.page.reload();
  await inCheckersHall(me);
  await me.tap('btn_pass');
  await me.text('进入对局').last().click();
  // The chosen route took two pieces in its two jumps, and the count must survive the reload. The
  // capture 26x17 then adds the third, which is what the level asks for.
  await expect(me.control('label_eat_count')).toHaveText('当前吃子数：2');
  await shot('checkers-level');
  await move(me, '26x17');
  await expectResult(me, '胜利');

  // Takes the lives away on the server, which saves losing five games to reach the message.
  server.service(Lives).add(me.playerId, GameKind.checkers, -5);
  await me.tap('btn_next');
  await expect(me.control('label_info')).toHaveText('您的生命值不足，请购买生命值');
  await me.tap('btn_refuse');
  await me.tap('btn_sure');
  await expectToast(me, '购买成功');
  await me.tap('btn_next');
  // The bought life lets the next level start, and giving it up leads to the result screen that is
  // left below.
  await giveUp(me, 'CheckersEndGame', '退出即为提交答案');
  await tapIn(me, 'CheckersEndgameOver', 'btn_back');
  await expect(me.screen('CheckersEndGame')).not.toBeAttached();
});

/**
 * What differs between the two games in the daily test. The game's name also begins the name of
 * its screen and of its pictures.
 */
const GAMES = [
  { game: 'GoBang', kind: GameKind.gobang, enter: inGobangHall, entry: 'btn_everyday', win: winGobang },
  { game: 'Checkers', kind: GameKind.checkers, enter: inCheckersHall, entry: 'btn_everyday_fight', win: winCheckers },
] as const;

for (const { game, kind, enter, entry, win } of GAMES) {
  test(`${game}: the free tries are given up, a bought one wins, and the champion's answer is watched`, async ({
    newPlayer,
    server,
    shot,
  }) => {
    const play = `${game}DailyGame`;
    const me = await enter(newPlayer());
    await me.tap(entry);
    // The first question in the list must be the easiest of the day, since that is the puzzle
    // solved further down.
    await me.control('item_question').first().dblclick();
    // Three tries are free. The first two taps on btn_replay start another one; the third brings
    // the offer to buy, which is agreed to after the loop.
    for (let tries = 3; tries > 0; tries--) {
      await giveUp(me, play, '是否退出练习！');
      await me.tap('btn_replay');
    }
    await me.text('同意').click();
    await expectToast(me, '购买成功');
    await expectOwnTurn(me);
    await shot(`${game}-try`);
    // The day is taken from the server's clock, so the puzzle is the one the page was given.
    await win(me, easiestOf(kind, dayOf(server.ctx.clock.now())).puzzle);
    await expectResult(me, '胜利');
    await me.tap('btn_sure');
    await me.tap('btn_err');
    await expect(me.control('label_result')).toHaveText('成功');
    await me.tap('btn_close');

    const steps = Number(await me.control('label_step').textContent());
    // The answer opens at its last move, so the counter has to match the number of steps in the
    // list.
    await me.tap('img_look');
    await expect(me.control('label_current_step')).toHaveText(String(steps));
    await shot(`${game}-answer`);
    // Goes back one tap more than there are steps: 5 steps take 6 taps. The extra one at 0 must
    // neither change the counter nor bring up the message that there is no earlier move.
    for (let step = steps; step >= 0; step--) await me.tap('btn_left');
    await expect(me.control('label_current_step')).toHaveText('0');
    await expect(me.text('没有上一手了')).not.toBeAttached();
    await tapIn(me, play, 'btn_back');
    await expect(me.screen(play)).not.toBeAttached();
  });
}
