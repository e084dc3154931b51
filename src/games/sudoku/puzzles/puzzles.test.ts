// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, it, onTestFinished, vi } from 'vitest';
import { Dispatcher, UI_EVENT } from '#core/events.ts';
import { switches } from '#core/storage/switches.ts';
import { open } from '#halls/testing/screen.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { resultOf } from '#net/http/result.ts';
import { PCrypto } from '#net/session/cipher.ts';
import { TestTable } from '#play/testing/table.ts';
import { GameKind, PassType } from '#protocol/kinds.ts';
import type { DSudokuDailyQuestion } from '#protocol/replies/sudoku-daily.ts';
import { uicenter } from '#ui/uicenter.ts';
import { UISudokuDailyHistory } from './daily/calendar.tsx';
import { UISudokuDailyGame } from './daily/game.tsx';
import { UISudokuDailyRank } from './daily/ranking.tsx';
import { UISudokuDailyGameOver } from './daily/result.ts';
import { UISudokuEndGame } from './levels/game.tsx';
import { UISudokuEndgameOver } from './levels/result.ts';

/**
 * The 81 digits row by row. The first row reads 1 to 9, so cell_0_0 takes 1 and cell_1_0 takes 2.
 */
const SOLUTION = '123456789456789123789123456234567891567891234891234567345678912678912345912345678';
/** The first two cells are blank. */
const PUZZLE = `00${SOLUTION.slice(2)}`;

/**
 * Made anew before each test, so that toasts and opened screens do not carry over.
 */
let table: TestTable;
/** Each request waits until the test answers it. */
let requests: {
  /**
   * The path and the text sent with it, parted by a space, or the path alone if there is no text.
   */
  line: string;
  answer(result?: unknown): Promise<unknown>;
  refuse(): Promise<unknown>;
  lose(): Promise<unknown>;
}[];

// Replaces decoding, confirmation and the network, so that a test decides what each of them yields
// and when.
beforeEach(() => {
  table = new TestTable(GameKind.sudoku);
  requests = [];
  // Only 'sealed' can be opened, and it yields the solution. Any other text rejects, which is how
  // a test gets a puzzle with an unusable answer.
  vi.spyOn(PCrypto, 'RSA_decode').mockImplementation((text) =>
    text === 'sealed' ? Promise.resolve(SOLUTION) : Promise.reject(new Error('bad block')),
  );
  // Takes the right-hand choice at once, so that no test has to answer the box itself.
  vi.spyOn(uicenter, 'createSelectorBox2').mockImplementation(({ rightCallBack }) => void rightCallBack?.());
  vi.spyOn(LHttpAPI, 'httpReq').mockImplementation(
    (path, text) =>
      new Promise((resolve) => {
        // Advancing the timers by 0 after resolving lets the screen react to the reply before the
        // awaited call returns, so a test can check the outcome on its next line.
        const settle = (body: unknown) => {
          resolve(resultOf(body));
          return vi.advanceTimersByTimeAsync(0);
        };
        requests.push({
          line: [path, text].filter(Boolean).join(' '),
          answer: (result) => settle({ code: 1, result }),
          // A refusal is a reply with a code other than 1, whereas a lost request has no body at
          // all. The screens treat the two differently, as the tests on lost answers show.
          refuse: () => settle({ code: 2, msg: '已提交' }),
          lose: () => settle(undefined),
        });
      }),
  );
});

afterEach(() => vi.restoreAllMocks());

type Shown = Awaited<ReturnType<typeof open>>;

/**
 * Taps the digit key, the cell and the digit key again: type(game, 5, 1) taps opt_5, cell_1_0 and
 * opt_5. Only the top row can be reached, where both blanks lie.
 */
async function type({ tap }: Shown, digit: number, x: number): Promise<void> {
  for (const name of [`opt_${digit}`, `cell_${x}_0`, `opt_${digit}`]) await tap(name);
}

/**
 * In the order of sending, answered or not, so an index here fits the same index in requests.
 */
const lines = () => requests.map(({ line }) => line);

/**
 * The given fields are spread last and win, so a test names only what matters to it.
 */
const question = (fields: Partial<DSudokuDailyQuestion> = {}): DSudokuDailyQuestion => ({
  ...{ id: 7, questionNo: 7, questionName: '题', difficulty: 1, awardNum: 2, useTime: '2024-02-09' },
  ...{ subject: PUZZLE, answer: 'sealed', ...fields },
});

describe('a daily puzzle', () => {
  // The answer is tried before the first request is sent: the list of requests stays empty, and
  // the player gets a toast and is taken out of the screen group.
  it('does not use up the first attempt on an answer that cannot be opened', async () => {
    await open(new UISudokuDailyGame(), [1, { 1: question({ answer: 'broken' }) }]);
    expect([lines(), table.toasts]).toEqual([[], ['题库数据不全,请联系客服']]);
    expect(uicenter.clearGroup).toHaveBeenCalled();
  });

  // A 2 completes the solution, so the grid goes out with both moves. A 3 clashes with the 3 given
  // in the same row, and both the answer and the moves go out empty.
  it.each([
    [2, `{"submitAnswer":"${SOLUTION}","questionNo":7,"answerSequence":"0100N,0210N"}`],
    [3, '{"submitAnswer":"","questionNo":7,"answerSequence":""}'],
  ])('ending in %i is submitted once, and is unsolved if the server says so', async (digit, body) => {
    const game = await open(new UISudokuDailyGame(), [1, { 1: question() }]);
    await requests[0]?.answer();
    await type(game, 1, 0);
    // One of the two blanks is still open, so there is no button to hand in with yet.
    expect(game.control('btn_answer')).toBeNull();
    await type(game, digit, 1);
    await game.tap('btn_answer');
    // The second tap comes while the first submission is unanswered and must not send another.
    await game.tap('btn_answer');
    expect(lines().slice(1)).toEqual([`api/sudoku/daily/question/answer/submit ${body}`]);
    // The server has the last word: with digit 2 the grid equals the solution and still counts as
    // unsolved.
    await requests[1]?.answer({ answerCorrect: false });
    expect(table.screens.get('SudokuDailyGameOver')?.data).toMatchObject({ isWin: false });
  });

  // After the lost submission comes a second one, which is refused. The questions are then
  // fetched, and answerStatus 1 among them settles that the first submission had arrived. The
  // player sees no toast about any of it.
  it('is solved though its answer is lost and the server takes no second one', async () => {
    const game = await open(new UISudokuDailyGame(), [1, { 1: question() }]);
    await requests[0]?.answer();
    await type(game, 1, 0);
    await type(game, 2, 1);
    await game.tap('btn_answer');
    await requests[1]?.lose();
    await requests[2]?.refuse();
    await requests[3]?.answer([question({ answerStatus: 1 })]);
    expect(table.screens.get('SudokuDailyGameOver')?.data).toMatchObject({ isWin: true, awardNum: 2 });
    expect(table.toasts).toEqual([]);
  });

  // The third entry, true, makes it practice. The result is then judged without the server and
  // carries isRestart, even though the question holds a move from an earlier attempt.
  it('is practised without a request', async () => {
    const game = await open(new UISudokuDailyGame(), [1, { 1: question({ answerSequence: '0100N' }) }, true]);
    await type(game, 1, 0);
    await type(game, 2, 1);
    await game.tap('btn_answer');
    expect(table.screens.get('SudokuDailyGameOver')?.data).toMatchObject({ isWin: true, isRestart: true });
    expect(lines()).toEqual([]);
  });

  // cell_0_0 is one of the blanks and loses its 1, while cell_2_0 holds a given 3 and keeps it.
  it('is cleared of the player’s digits, but not of the given ones', async () => {
    const game = await open(new UISudokuDailyGame(), [1, { 1: question() }, true]);
    const cells = () => ['cell_0_0', 'cell_2_0'].map((name) => game.control(name)?.textContent);
    await type(game, 1, 0);
    expect(cells()).toEqual(['1', '3']);
    await game.tap('btn_allclear');
    expect(cells()).toEqual(['', '3']);
  });

  // Difficulties 2 and 3 have no question, so the step from 1 goes to 4.
  it('leads on over a missing difficulty', async () => {
    const gameArr = { 1: question(), 4: question() };
    const data = { isWin: true, levelName: '题', gameInfo: gameArr[1], gameArr, curLevel: 1 };
    await (await open(new UISudokuDailyGameOver(), data)).tap('btn_next');
    expect(table.screens.get('SudokuDailyGame')?.data).toEqual([4, gameArr]);
  });
});

it('the calendar lays a month out from Monday, and drops overtaken replies', async () => {
  const { control, tap } = await open(new UISudokuDailyHistory(), undefined);
  const historyData = ['08', '09'].map((day) => ({ useTime: `2024-02-${day}`, questionNum: 5, userCompleteNum: 0 }));
  await requests[1]?.answer({ currentDay: '2024-02-09', earliest: '2023-12-05', latest: '2024-02', historyData });
  // 1 February 2024 was a Thursday, the fourth column of a week that begins on Monday. The year is
  // a leap year, so there is a day 29 but no day 30. The month shown is also the latest, hence no
  // way to the right.
  const layout = [control('item_day1')?.style.gridColumn, !!control('item_day29'), !!control('item_day30')];
  expect([...layout, !!control('box_right')]).toEqual(['4', true, false, false]);
  // requests[0] was sent on opening and is answered only after the request for the 8th. Its late
  // reply must not replace the day picked since.
  await tap('item_day8');
  await requests[2]?.answer([question({ useTime: '2024-02-08' })]);
  await requests[0]?.answer([question()]);
  expect(control('label_day')?.textContent).toContain('2024-02-08');

  await tap('box_left');
  await tap('box_left');
  await requests[4]?.answer({});
  await tap('box_left');
  await requests[5]?.answer({});
  // This reply belongs to an earlier tap than the ones answered above, so it must not change the
  // month. The heading stays on December 2023, the month of the earliest day, from which nothing
  // leads further back.
  await requests[3]?.answer({});
  expect(lines().at(-1)).toBe('api/sudoku/daily/question/history yearMonth=2023-12');
  expect([control('label_month')?.textContent, control('box_left')]).toEqual(['2023年12月', null]);
});

it('the daily ranking goes on after a short page and asks again for an empty one, but for nothing under a missing puzzle', async () => {
  // happy-dom does no layout and would report a height of 0, so the list is given one to scroll
  // in.
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(100);
  const { control, tap } = await open(new UISudokuDailyRank(), { day: '', arrData: { 1: question() } });
  // Drags up from 90 to 9 with the main button held, which is most of the list's height of 100.
  const pull = () => {
    control('list_rank')?.dispatchEvent(new PointerEvent('pointerdown', { clientY: 90 }));
    control('list_rank')?.dispatchEvent(new PointerEvent('pointermove', { clientY: 9, buttons: 1 }));
  };
  // Opening asks for page 1, and each pull asks once more. The 5 rows of page 2 still lead on to
  // page 3, but the empty page 3 is asked for again, so the pages run 1, 2, 3, 3 and the list
  // holds 20 + 5 = 25 rows.
  for (const length of [20, 5, 0]) {
    await requests.at(-1)?.answer({ pageInfo: { list: Array.from({ length }, (_, index) => ({ place: index + 1 })) } });
    pull();
  }
  expect(control('list_rank')?.querySelectorAll('[data-name=item_rank]').length).toBe(25);
  const pages = [1, 2, 3, 3].map((page) => `page=${page}&size=20&day=2024-02-09&questionNo=7`);
  expect(lines()).toEqual(pages.map((page) => `api/sudoku/daily/question/rank ${page}`));
  // Only difficulty 1 has a question, so this tab brings a toast, and pulling on it leaves the
  // count of requests at 4.
  await tap('btn_tab1');
  pull();
  expect([lines().length, table.toasts]).toEqual([4, ['该题目未布置']]);
});

describe('a level', () => {
  const names = { bigPointCode: 'H', bigPointTitle: '疾风', smallPointCode: '3', smallPointTitle: '启程' };
  // countDown is in seconds, so 9 runs out within the 10,000 ms that a test below lets pass. With
  // errorNumber 3, the third wrong digit ends the level.
  const dendGame = {
    ...names,
    chessBook: PUZZLE,
    helpBook: 'sealed',
    countDown: 9,
    tips: 1,
    errorNumber: 3,
    playerColor: 0,
  };
  const level = { code: 'H', nowNum: 3, allNum: 110, passType: PassType.QUICK, dendGame };
  const result = () => table.screens.get('SudokuEndgameOver')?.data;

  it('holds a wrong digit for a second, then uncovers the notes, and fails at the third without a report', async () => {
    const game = await open(new UISudokuEndGame(), level);
    await game.tap('btn_record');
    await type(game, 4, 0);
    await game.tap('btn_move');
    await type(game, 5, 0);
    // The right digit comes while the wrong 5 is still held, and the cell must not take it.
    await type(game, 1, 0);
    expect(game.control('cell_0_0')?.textContent).toBe('5');
    await vi.advanceTimersByTimeAsync(1100);
    // The 4 is the note entered before the 5. It was only covered, and shows again once the second
    // is over.
    expect(game.control('cell_0_0')?.textContent).toBe('4');
    await type(game, 5, 0);
    // The third wrong digit, after two in cell_0_0. Both 5s are in the grid that the result shows,
    // and nothing is sent.
    await type(game, 5, 1);
    expect([result(), lines()]).toMatchObject([{ isWin: false, submitAnswer: `55${SOLUTION.slice(2)}` }, []]);
  });

  it('lets a second touch with the notes tool take a wrong digit back, but not a right one', async () => {
    const game = await open(new UISudokuEndGame(), level);
    await type(game, 1, 0);
    await type(game, 5, 1);
    for (const name of ['btn_record', 'cell_0_0', 'cell_0_0', 'cell_1_0', 'cell_1_0', 'btn_move']) await game.tap(name);
    await type(game, 2, 1);
    // A move reads old digit, new digit, column, row and a suffix, so 5010C takes the 5 out of
    // cell_1_0. The right 1 in cell_0_0 was touched twice as well, yet no move stands for it.
    expect(lines()[0]).toContain('"0100N,0510N,5010C,0210N"');
  });

  it('judges a digit at once, also for a player who confirms his digits elsewhere', async () => {
    switches.sudoku.setIsNeed(0);
    // Runs even if the expectation fails, so the changed setting cannot reach the tests that
    // follow.
    onTestFinished(() => switches.sudoku.setIsNeed(1));
    const game = await open(new UISudokuEndGame(), level);
    await type(game, 5, 0);
    expect([game.control('btn_confirm'), game.control('label_error')?.textContent]).toEqual([null, '错误:1/3']);
  });

  it('has one outcome when its time ends during the report', async () => {
    const game = await open(new UISudokuEndGame(), level);
    await type(game, 1, 0);
    // The hint fills the last blank, so its reply completes the grid and sets off the report. The
    // move it makes ends in NH.
    for (const name of ['btn_tip', 'cell_1_0', 'btn_use_tip']) await game.tap(name);
    await requests[0]?.answer();
    // The 9 seconds end while the report is unanswered. No result may show yet, or a failure would
    // be followed by the pass.
    await vi.advanceTimersByTimeAsync(10_000);
    expect([result(), ...lines()]).toEqual([
      undefined,
      'api/check/point/use/help type=7&gameType=8&level=H3&passType=0',
      'api/check/point/pass/point {"code":"H3","type":8,"passType":1,"submitAnswer":"0100N,0210NH"}',
    ]);
    await requests[1]?.answer({ nextPoint: '4' });
    expect(result()).toMatchObject({ isWin: true, nextLevel: 4 });
  });

  it('is passed for the map also when its screen is left during the report', async () => {
    const heard = vi.spyOn(Dispatcher, 'dispatch');
    const screen = new UISudokuEndGame();
    const game = await open(screen, level);
    await type(game, 1, 0);
    await type(game, 2, 1);
    // The screen is gone before the reply comes. The map must still hear of level 4, but no result
    // may open for a player who has left.
    screen.end();
    await requests[0]?.answer({ nextPoint: '4' });
    expect(heard).toHaveBeenCalledWith(UI_EVENT.REFRESH_COM_ENDGAME_LEVEL, 4);
    expect(result()).toBeUndefined();
  });

  it('is sent again, and is no failure, when the answer to its pass is lost', async () => {
    const game = await open(new UISudokuEndGame(), level);
    await type(game, 1, 0);
    await type(game, 2, 1);
    await requests[0]?.lose();
    await requests[1]?.answer({ nextPoint: '4' });
    // The second report equals the first to the letter, so the loss of the reply does not change
    // what is sent.
    expect([lines()[1], result()]).toMatchObject([lines()[0], { isWin: true, nextLevel: 4 }]);
  });

  // A refusal alone does not tell whether the lost report had counted, so the player's current
  // level decides. Level 3 was played: one who still stands on 3 has not passed it, one who stands
  // on 4 has.
  it.each([
    [3, false],
    [4, true],
  ])('that is refused the second time has been passed if its player stands on level %i: %s', async (at, isWin) => {
    const game = await open(new UISudokuEndGame(), level);
    await type(game, 1, 0);
    await type(game, 2, 1);
    await requests[0]?.lose();
    await requests[1]?.refuse();
    await requests[2]?.answer({ currentPoint: at, smallPoints: [] });
    expect(result()).toMatchObject({ isWin });
  });

  it('keeps an earlier try’s wipe and hint off the retry', async () => {
    const screen = new UISudokuEndGame();
    const game = await open(screen, level);
    await type(game, 5, 0);
    for (const name of ['btn_tip', 'cell_1_0', 'btn_use_tip']) await game.tap(name);
    await vi.advanceTimersByTimeAsync(600);
    screen.begin(level);
    await requests[0]?.answer();
    await type(game, 6, 0);
    // By now 1,200 ms have gone by since the 5 of the earlier try, so its wipe would have struck,
    // but only 600 ms since the 6, which is still held. The blank cell_1_0 shows that the late
    // hint was dropped too.
    await vi.advanceTimersByTimeAsync(600);
    expect(['cell_0_0', 'cell_1_0'].map((name) => game.control(name)?.textContent)).toEqual(['6', '']);
  });

  it.each([
    [{ isWin: true, nextLevel: 4 }, true],
    [{ isWin: true, nextLevel: 0 }, false],
    [{ isWin: true, nextLevel: 4, maxLevel: 3 }, false],
    [{ isWin: false }, true],
  ])('ending in %o offers another: %s', async (outcome, offered) => {
    const data = {
      bigPointCode: 'H',
      bigName: '',
      levelNum: '3',
      levelName: '',
      maxLevel: 110,
      passType: level.passType,
    };
    // The outcome is spread last, so the third case replaces the maxLevel of 110 by 3 and makes
    // level 3 the last one.
    const { control } = await open(new UISudokuEndgameOver(), { ...data, ...outcome });
    expect(!!control('btn_next')).toBe(offered);
  });

  it.each([
    [true, '这关都过了'],
    [false, '过不了'],
  ])('is shared by its code (passed: %s)', async (isWin, words) => {
    const data = { bigPointCode: 'H', bigName: '疾风', levelNum: '3', levelName: '启程', maxLevel: 110, isWin };
    await (await open(new UISudokuEndgameOver(), { ...data, passType: level.passType })).tap('btn_share');
    // The link carries H3, joined from the stage code H and the level number 3.
    expect(table.screens.get('ShareBottom')?.data).toEqual({
      url: expect.stringContaining('code=H3'),
      title: expect.stringContaining(words),
      desc: '疾风-启程',
    });
  });

  it('has a ranking of its own, as a daily puzzle has', async () => {
    await (await open(new UISudokuEndGame(), level)).tap('btn_rank');
    expect(table.screens.get('SudokuEndgameSmallRank')?.data).toEqual({ bigPointCode: 'H', smallCode: '3' });
    // Opened as practice, so no request has to be answered first. The 9 differs from the default
    // 7, which proves that the number comes from the question.
    await (await open(new UISudokuDailyGame(), [1, { 1: question({ questionNo: 9 }) }, true])).tap('btn_rank');
    expect(table.screens.get('SudokuDailyRank')?.data).toEqual({ day: '2024-02-09', questionNo: 9 });
  });
});
