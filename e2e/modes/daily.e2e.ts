/*
 * Browser tests of the daily puzzles, from solving them to submitting new ones. The main scenario
 * is written once and run for both games from a small table that hides how each game's solutions
 * are turned into moves. Solutions come from the same server the page talks to, using its clock,
 * so test and page agree on the day's puzzle. Tries and gold carry over from step to step, which
 * makes the order of attempts part of what is checked.
 */
import { GameKind } from '#protocol/kinds.ts';
import { playThrough } from '#rules/chess/record.ts';
import { readPgnRecord } from '#rules/pgn/parser.ts';
import { Books } from '#server/books/module.ts';
import { DAY, dayOf } from '#server/calendar.ts';
import { easiestOf } from '#server/daily/questions.ts';
import { Submissions } from '#server/daily/submissions.ts';
import { certify } from '#server/daily/testing/certify.ts';
import { REVIEW_MS } from '#server/review.ts';
import { expect, type Player, test } from '../fixtures.ts';
import { expectOwnTurn, expectResult } from '../support/board-game.ts';
import { enterCChessHall } from '../support/cchess.ts';
import { enterChessHall } from '../support/chess.ts';
import { move } from '../support/pieces.ts';
import { expectToast, tapIn } from '../support/steps.ts';

/**
 * Replays the solution from its own starting position to learn the squares of each move, because
 * move() wants 'e2-e4' where the record has only 'e4'.
 */
function chessMoves(solution: string): string[] {
  const { fen, moves } = readPgnRecord(solution);
  return playThrough(moves, fen)
    .moveHistory()
    .map(({ from, to }) => `${from}-${to}`);
}

/** One that leaves the puzzle open. */
function chessQuietMove(solution: string): string {
  // Replaying no moves yields the puzzle's starting position.
  const game = playThrough([], readPgnRecord(solution).fen);
  // Drops mates, promotions, checks and captures by their signs in the notation: 'Nf3' passes,
  // 'Qxf7+' does not. The position must offer at least one such quiet move.
  const quiet = game.moves({ verbose: true }).find(({ san }) => !/[#=+x]/.test(san));
  return `${quiet?.from}-${quiet?.to}`;
}

/**
 * Chinese chess records already hold moves in the form move() takes, so they are used as they are.
 * Chess records need converting, and open with a quiet move instead of the solution's first.
 */
const GAMES = [
  {
    game: 'CChess',
    kind: GameKind.cchess,
    enter: enterCChessHall,
    movesOf: (text: string) => readPgnRecord(text).moves,
    openingOf: (text: string) => readPgnRecord(text).moves[0] ?? '',
  },
  { game: 'Chess', kind: GameKind.chess, enter: enterChessHall, movesOf: chessMoves, openingOf: chessQuietMove },
] as const;

async function quit(player: Player, screen: string): Promise<void> {
  // Waits for the player's turn first, so the computer's reply is not still under way when the
  // game is left.
  await expectOwnTurn(player);
  await tapIn(player, screen, 'btn_back');
  await expect(player.control('label_info')).toHaveText('是否退出练习！');
  await player.tap('btn_agree');
}

for (const { game, kind, enter, movesOf, openingOf } of GAMES) {
  test(`${game}: a puzzle quit and solved, the champion's answer, a bought try, and the next day's award`, async ({
    newPlayer,
    server,
    shot,
    allowProblem,
  }) => {
    allowProblem(/chess|ERR_FAILED/);
    const [hall, play] = [`${game}DailyHall`, `${game}DailyGame`];
    // Reads the day from the server's clock, not the machine's, since the test later moves that
    // clock.
    const { solution } = easiestOf(kind, dayOf(server.ctx.clock.now())).puzzle;
    const moves = movesOf(solution);
    const me = await newPlayer({ record: { nickName: '青山' } });
    await enter(me);
    await me.tap('btn_everyday');
    await expect(me.control('view_winer')).toBeVisible();
    await shot(`${game}-hall`);
    // A double click must open the puzzle once and cost a single try, which the count of free
    // tries further down confirms.
    await me.control('item_question').first().dblclick();
    // Fails only the first load of the script the computer's reply depends on, so a later attempt
    // can succeed.
    await me.page.route(/chess[^/]*\.js/, (route) => route.abort(), { times: 1 });
    await move(me, openingOf(solution));
    await expect(me.text('电脑暂时无法落子，请重试')).toBeVisible();
    await shot(`${game}-retry`);
    await me.page.keyboard.press('Escape');
    await quit(me, play);
    await expectResult(me, '失败');
    await shot(`${game}-result`);
    await me.tap('btn_replay');
    await expectOwnTurn(me);
    await shot(`${game}-try`);
    // Even positions are the solver's moves and odd ones the computer's replies: of a three-move
    // solution, the first and third are played here.
    for (const points of moves.filter((_, index) => index % 2 === 0)) await move(me, points);
    await expectResult(me, '胜利');
    await expect(me.control('btn_replay')).not.toBeAttached();
    await me.tap('btn_sure');
    // Two of three tries are spent, one on the game that was quit and one on the replay that
    // solved it.
    await expect(me.control('label_free_num')).toHaveText('剩余免费做题次数：1/3');
    await expect(me.control('view_winer')).toContainText('青山');
    await me.tap('btn_err');
    await expect(me.control('label_result')).toHaveText('成功');
    await shot(`${game}-history`);
    await me.tap('btn_close');

    await me.tap('img_look');
    await expect(me.control('label_ob_name')).toHaveText('青山的');
    await expect(me.screen(play).getByTestId('label_step')).toHaveText(`第${moves.length}手`);
    await shot(`${game}-answer`);
    // Counts down to zero inclusive, so it taps once more than there are moves: after three moves,
    // the fourth tap finds nothing left to undo and brings the toast.
    for (let step = moves.length; step >= 0; step--) await me.tap('btn_left');
    await expectToast(me, '没有上一手了');
    await tapIn(me, play, 'btn_back');

    await me.control('item_question').last().click();
    // Uses up the last free try, so the replay that follows has to be bought.
    await quit(me, play);
    await me.tap('btn_replay');
    await expect(me.text('当前您剩余的练习次数不足 需使用500金币方能参加练习')).toBeVisible();
    await me.text('同意').click();
    await expectToast(me, '购买成功');
    await quit(me, play);
    await me.tap('btn_sure');
    await tapIn(me, hall, 'btn_back');
    // The 500 paid for the extra try, taken from 5000.
    expect(me.api.player.goldCoin).toBe(4500);

    // Only the server's day changes, so the page is reloaded to meet the new one.
    server.advance(DAY);
    await me.page.reload();
    await enter(me);
    await me.tap('btn_everyday');
    await expect(me.screen('DailyWinner')).toContainText('获得冠军');
    await shot(`${game}-award`);
    await me.tap('img_receive');
    await tapIn(me, hall, 'btn_back');
    await me.tap('btn_everyday');
    await expect(me.control('label_free_num')).toHaveText('剩余免费做题次数：3/3');
    // Lets pending work finish first; otherwise the absence of the award screen could be confirmed
    // before it had a chance to open.
    await me.settle();
    await expect(me.screen('DailyWinner')).not.toBeAttached();
    // The award added 1000 to the 4500 left the day before, and was paid once.
    expect(me.api.player.goldCoin).toBe(5500);
  });
}

test('a lost connection is no lack of tries, a lost answer leaves a way out, and a gift reaches the champion', async ({
  newPlayer,
  allowProblem,
  shot,
}) => {
  allowProblem(/daily\/question|Failed to load/);
  const me = await enterCChessHall(newPlayer());
  await me.tap('btn_everyday');
  // If the count of tries cannot be fetched, the player must be told of the network and not be
  // offered a purchase, which would appear in UISystemMessage.
  await me.page.route('**/question/freeNum*', (route) => route.abort(), { times: 1 });
  await me.control('item_question').first().click();
  await expectToast(me, '网络连接失败，请稍后再试');
  await expect(me.screen('UISystemMessage')).not.toBeAttached();

  // Two submissions fail, so one repeat does not get through either and the player has to be
  // offered a way out.
  await me.page.route('**/answer/submit*', (route) => route.abort(), { times: 2 });
  await me.control('item_question').first().click();
  await quit(me, 'CChessDailyGame');
  await expect(me.text('网络不稳定，结果尚未提交')).toBeVisible();
  await shot('unsent');
  await me.screen('UISystemMessage').getByText('退出').click();
  await expect(me.screen('CChessDailyGame')).not.toBeAttached();

  await me.tap('img_good');
  await me.tap('gift_1');
  await expect(me.control('box_gifts').locator('svg').first()).toBeAttached();
  expect(me.api.player.goldCoin).toBeLessThan(5000);
  await me.tap('img_help');
  await shot('rules');
  await me.tap('box_hp_tips');
});

test('a certified player submits two books with black to move, sees them reviewed, and opens one', async ({
  newPlayer,
  server,
  allowProblem,
  shot,
}) => {
  allowProblem(/submitBook|Failed to load/);
  const type = GameKind.cchess;
  const me = await enterCChessHall(newPlayer());
  const chessBook = '[FEN "3k5/9/9/9/9/9/9/9/R8/4K4 w"]';
  // Three books are stored directly on the server and two are picked later, so the selection can
  // be told apart from taking everything.
  for (const title of ['单车巧胜', '海底捞月', '白脸将'])
    server.service(Books).add(me.playerId, { type, title, chessBook });
  await me.tap('btn_everyday');
  await me.tap('btn_issue');
  await expect(me.control('label_info')).toContainText('你不是认证棋手无法出题');
  await me.tap('btn_agree');
  await expect(me.screen('UIChessAuth')).toBeAttached();

  // Certified behind the page's back, hence the reload before trying again.
  certify(server, me.playerId, type);
  await me.page.reload();
  await enterCChessHall(me);
  await me.settle();
  await me.tap('btn_everyday');
  await me.tap('btn_issue');
  await me.tap('btn_create_points');
  await me.control('input_pot').fill('高车保马');
  await tapIn(me, 'UIChessIssuePot', 'btn_commit');
  // Creating a topic does not select it; the new one is chosen from the list further down.
  await expect(me.control('cbox_points')).toHaveText('马后炮');
  await me.tap('btn_commit');
  await expectToast(me, '请选择上传棋谱');
  await me.tap('btn_select_board');
  await me.text('单车巧胜').click();
  await me.text('海底捞月').click();
  await shot('picker');
  await tapIn(me, 'UIChessMyBoard', 'btn_commit');
  await expect(me.control('label_select_num')).toHaveText('已选择2个棋谱');
  await me.tap('box_color_black');
  await me.tap('cbox_points');
  await shot('submission');
  await me.text('高车保马').click();

  // The first upload is cut off. Leaving the form then asks what to do, and agreeing sends it
  // again.
  await me.page.route('**/submitBook*', (route) => route.abort(), { times: 1 });
  await me.tap('btn_commit');
  await expectToast(me, '网络不稳定，请以当前显示为准');
  await tapIn(me, 'UIChessIssue', 'btn_back');
  await me.tap('btn_agree');
  await expectToast(me, '上传成功');
  // Picking Black rewrites the side to move in the stored position from w to b.
  const sent = { chessBook: chessBook.replace(' w', ' b'), playerColor: 0, knowledgeName: '高车保马' };
  // Matching an array also checks its length, so the failed first upload must not have left
  // duplicates.
  expect(server.service(Submissions).list(me.playerId, type)).toMatchObject([sent, sent]);

  await me.tap('btn_issue');
  await me.tap('btn_issue_record');
  await expect(me.control('label_status')).toHaveText(['待审核', '待审核']);
  await me.tap('btn_close');
  // The list is closed and opened again around the jump in time, so that it is read afresh.
  server.advance(REVIEW_MS);
  await me.tap('btn_issue_record');
  await expect(me.control('label_status')).toHaveText(['已审核', '已审核']);
  await shot('submissions');
  await me.control('btn_look').first().click();
  await expect(me.screen('CChessBoardHit')).toContainText('单车巧胜');
});
