// @vitest-environment happy-dom
import { render } from 'preact';
import { expect, it, onTestFinished, vi } from 'vitest';
import { stageBus, UI_EVENT } from '#core/events.ts';
import { switches } from '#core/storage/switches.ts';
import { clock } from '#engine/clock.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { resultOf } from '#net/http/result.ts';
import { TestTable } from '#play/testing/table.ts';
import { EXAM_MARKED } from '#protocol/exams.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp, localToSvrOp } from '#protocol/operations.ts';
import { EGong, ESpecialMode } from '#protocol/sudoku-kinds.ts';
import { range } from '#rules/range.ts';
import { indexAt, variantGrid, wireText } from '#rules/sudoku/grid.ts';
import { TOUCH_TYPE } from '#rules/sudoku/model.ts';
import { HtmlText } from '#ui/rich/html-text.tsx';
import { uicenter } from '#ui/uicenter.ts';
import { regulationMarkup } from './level/rules.tsx';
import { UISimulationHall } from './mock/hall.tsx';
import { UISudoExamGame } from './play/game.tsx';
import { ExamType, type SudoExamGameData } from './play/opening.ts';

/**
 * Three questions numbered from zero, so `num: 0` is the first. The subject has one given, a 1 in
 * the top left cell, and fifteen blanks.
 */
const FOUR = { gong: EGong.Four, subject: '1000000000000000', questionName: '四宫数独', num: 0, total: 3 };
/**
 * The time is in milliseconds: 90_000 is the minute and a half that the clock test counts down
 * from.
 */
const RUNNING = { recordId: 5, examineTime: 90_000, state: 1 };

class Game extends UISudoExamGame {
  /**
   * Enters a digit as a player does, cell first and number second. The reset drops an earlier
   * selection, which could otherwise take part in the new entry. A position off the grid fails the
   * test at once.
   */
  type(x: number, y: number, digit: number): void {
    const cell = this.board.cellAt(x, y) ?? expect.unreachable();
    this.board.input.reset();
    this.board.input.onTouch(cell);
    this.board.input.selectOptIndex(digit);
  }

  get input() {
    return this.board.input;
  }

  /** By cell. */
  get pencilled(): string[] {
    // Each entry is a cell index and its digits, so '1:34' is cell 1 with 3 and 4. Candidates win
    // over notes where a cell has both, and cells with neither are left out.
    return this.board.cellArray.flatMap(({ index, cacheStr, noteArray }) => {
      const notes = noteArray.flatMap((flag, place) => (flag ? place + 1 : [])).join('');
      return cacheStr || notes ? `${index}:${cacheStr || notes}` : [];
    });
  }

  get width(): number {
    return this.board.grid.width;
  }
}

/**
 * The table is made before the game begins, so it also holds what the game sends on opening; tests
 * that count messages drain that first. `close` is replaced by a spy, which lets a test see the
 * call while the game stays up.
 */
function open(kind: GameKind, data: SudoExamGameData) {
  const table = new TestTable(kind);
  const game = new Game();
  const close = vi.spyOn(game, 'close').mockReturnValue();
  game.begin(data);
  onTestFinished(() => game.end());
  return { table, game, close };
}

// An operation reads old digit, new digit, x, y and a letter. '0410N' turns 0 into 4 at x 1, y 0,
// and '4010C' turns that 4 back into 0. The restored 7 at x 11, y 10 comes first in the list as
// '071110N'.
it('restores a conjoined answer, and reports it again, with a later clear, before it reconnects', () => {
  const { table, game } = open(GameKind.sudokuExam, { type: ExamType.graded, rank: 31 });
  const grid = variantGrid(ESpecialMode.NineConjoined);
  const saved = range(144).map((cell) => (cell === indexAt(grid, { x: 11, y: 10 }) ? 7 : 0));
  // The conjoined grid has 144 cells, twelve by twelve, but its wire text has 162 digits, as two
  // boards of 81 have. That is why the saved cells pass through `wireText` while the reported
  // answer is the plain 144.
  const question = { ...FOUR, gong: EGong.Special, specialMode: grid.mode, subject: '0'.repeat(162), num: 2 };
  table.push(GameOp.EXAM_BEGIN, RUNNING);
  table.push(GameOp.EXAM_QUESTION, { ...question, book: wireText(grid, saved) });
  table.sent();
  game.type(1, 0, 4);
  const report = { op: GameOp.SUDO_UPDATE_INFO, body: { x: 1, y: 0, number: 4, num: 2, operation: '071110N,0410N' } };
  expect(table.sent()).toMatchObject([report]);

  // The same digit again empties the cell. Nothing goes out for it yet; the login below sends the
  // earlier report once more, then the clear, and asks for the reconnection last.
  game.type(1, 0, 4);
  expect(table.sent()).toEqual([]);
  table.login();
  expect(table.sent()).toMatchObject([
    report,
    { body: { x: 1, y: 0, number: 0, operation: '071110N,0410N,4010C', answer: saved.join('') } },
    { op: GameOp.EXAM_RECONNECTION },
  ]);

  // Turning to question 1 does not drop what is still to be reported: the next login sends a
  // report for question 2 first.
  table.push(GameOp.EXAM_QUESTION, { ...FOUR, num: 1 });
  table.login();
  expect(table.sent()).toMatchObject([{ body: { num: 2 } }, { op: GameOp.EXAM_RECONNECTION }]);
});

it('keeps the chosen tool from one question to the next', () => {
  const { table, game } = open(GameKind.sudokuExam, { type: ExamType.graded, rank: 31 });
  table.push(GameOp.EXAM_BEGIN, RUNNING);
  table.push(GameOp.EXAM_QUESTION, FOUR);
  game.input.selectTool(TOUCH_TYPE.FILL_RECORD);
  table.push(GameOp.EXAM_QUESTION, { ...FOUR, num: 1 });
  expect(game.input.touchType).toBe(TOUCH_TYPE.FILL_RECORD);
});

// The marks are kept by puzzle text, so another subject starts bare and the first one gets its
// marks back. Only a new `begin` forgets them.
it("keeps each puzzle's notes and candidates over other questions and a reconnection, but not for the next exam", () => {
  const { table, game } = open(GameKind.sudokuExam, { type: ExamType.graded, rank: 31 });
  // The book already holds the 2 that is typed into cell 2 below, so coming back restores that
  // digit from the server and the marks from the client.
  const first = () => table.push(GameOp.EXAM_QUESTION, { ...FOUR, book: '1020000000000000' });
  table.push(GameOp.EXAM_BEGIN, RUNNING);
  table.push(GameOp.EXAM_QUESTION, FOUR);
  game.type(1, 0, 3);
  // A second digit in the same cell joins the first as a candidate, which gives '34'. Cell 2 gets
  // just one digit and so is not listed.
  game.type(1, 0, 4);
  game.type(2, 0, 2);
  game.input.touchType = TOUCH_TYPE.FILL_RECORD;
  game.type(0, 1, 2);
  expect(game.pencilled).toEqual(['1:34', '4:2']);
  table.push(GameOp.EXAM_QUESTION, { ...FOUR, subject: '0'.repeat(16), num: 1 });
  expect(game.pencilled).toEqual([]);
  first();
  expect(game.pencilled).toEqual(['1:34', '4:2']);
  table.login();
  table.push(GameOp.EXAM_RECONNECTION, RUNNING);
  first();
  expect(game.pencilled).toEqual(['1:34', '4:2']);

  game.begin({ type: ExamType.graded, rank: 31 });
  table.push(GameOp.EXAM_BEGIN, RUNNING);
  first();
  expect(game.pencilled).toEqual([]);
});

it('drops the selection with every input setting, the layout of the pad among them', () => {
  const { table, game } = open(GameKind.sudokuExam, { type: ExamType.graded, rank: 31 });
  table.push(GameOp.EXAM_BEGIN, RUNNING);
  table.push(GameOp.EXAM_QUESTION, FOUR);
  game.input.selectOptIndex(3);
  expect(game.input.selectNumber).toBe(3);
  // The setting is 0 or 1, so subtracting it from 1 flips it whichever way it stood.
  switches.sudoku.setIsNum(1 - switches.sudoku.isNum);
  expect(game.input.selectNumber).toBeUndefined();
});

// Two messages look like a verdict and are not: a submit that carries an error code, and an end
// whose op belongs to another game kind. Only the end for this kind opens the result screen, and a
// login after it sends nothing.
it("takes neither a refused submit nor another exam's end for its verdict, and asks nothing after its own", async () => {
  const { table, close } = open(GameKind.sudokuSimulation, { type: ExamType.mock, rank: 31, code: 3101 });
  const result = { adopt: 1, rank: 31 };
  table.push(GameOp.EXAM_BEGIN, RUNNING);
  // State 1 is the same as in `RUNNING`, so a request made after the refusal finds no verdict
  // either.
  vi.mocked(LHttpAPI.httpReq).mockResolvedValue(resultOf({ code: 1, result: { state: 1 } }));
  table.push(GameOp.EXAM_SUBMIT, result, { code: 4006, msg: '考核已经结束' });
  table.push(GameOp.EXAM_END, result, { op: localToSvrOp(GameOp.EXAM_END, GameKind.sudokuExam) });
  await vi.waitFor(() => expect(table.toasts).toEqual(['考核已经结束']));
  expect([table.screens.size, close.mock.calls]).toEqual([0, []]);
  table.push(GameOp.EXAM_END, result);
  expect(table.screens.get('SudoExamOver')?.data).toEqual({ result: 1, rank: 31, type: ExamType.mock });
  table.sent();
  table.login();
  expect(table.sent()).toEqual([]);
});

it('waits for a level exam without a question, asks from zero on until it opens, and closes on a refusal', async () => {
  const { table, close } = open(GameKind.sudokuExamLevel, { type: ExamType.level, levelRank: 2, code: 77 });
  expect(table.sent()).toMatchObject([{ body: { rank: 2, suiteCode: 77 } }]);
  // State 0 is an exam that has not opened, and its time is the wait: 9 seconds here. Nothing is
  // sent at 8 seconds, and by 12.5 seconds the game has asked twice.
  table.push(GameOp.EXAM_BEGIN, { ...RUNNING, state: 0, examineTime: 9000 });
  vi.advanceTimersByTime(8000);
  expect(table.sent()).toEqual([]);
  vi.advanceTimersByTime(4500);
  expect(table.sentOps()).toEqual(['EXAM_RECONNECTION', 'EXAM_RECONNECTION']);
  table.push(GameOp.EXAM_RECONNECTION, RUNNING);
  // Once the exam runs, the asking stops: over these 100 seconds the only message is the one
  // request for a question.
  vi.advanceTimersByTime(100_000);
  expect(table.sentOps()).toEqual(['EXAM_QUESTION']);
  vi.mocked(LHttpAPI.httpReq).mockResolvedValue(resultOf({ code: 1, result: { state: 1 } }));
  table.push(GameOp.EXAM_RECONNECTION, undefined, { code: 2, msg: '没有正在进行的考核' });
  await vi.waitFor(() => expect(close).toHaveBeenCalledOnce());
});

// A review gets no mode, just the text, so its length has to settle the grid. 16, 36 and 81 are
// squares of the width; 162 is the conjoined pair, twelve wide.
it.each([
  [16, 4],
  [36, 6],
  [81, 9],
  [162, 12],
])('reviews a text of %i digits on a grid %i wide, and sends nothing', (length, width) => {
  const answerSequence = [{ questionName: '数独', questionNo: 1, subject: '0'.repeat(length) }];
  const { table, game } = open(GameKind.sudokuSimulation, { type: ExamType.mock, isRestart: true, answerSequence });
  table.login();
  expect([game.width, table.sent()]).toEqual([width, []]);
});

// Level 2 alone is refused and level 3 alone has no tip, so of the six permits level 2 comes first
// and level 1 second. The mocked box agrees at once, and still the second box has to wait for the
// timers.
it('announces refused audits before passed ones, one at a time, and none for a pink rank', () => {
  new TestTable(GameKind.sudokuSimulation);
  const box = vi
    .spyOn(uicenter, 'createSelectorBox2')
    .mockImplementation(({ rightCallBack }) => void rightCallBack?.());
  const permits = [31, 32, 33, 1, 2, 3].map((level) => ({ level, permit: Number(level !== 2), hasTip: level !== 3 }));
  const hall = new UISimulationHall();
  hall.begin(permits);
  expect(box).toHaveBeenCalledOnce();
  vi.advanceTimersByTime(200);
  expect(box.mock.calls.map(([{ content }]) => content.slice(0, 11))).toEqual([
    '很抱歉\n您申请的黄二段',
    '恭喜您\n您申请的黄一段',
  ]);
});

// The quotes in the tags are mismatched on purpose. Of the three image tags one is drawn, at full
// width, and the escaped `<i>` stays text. The last run shows that font size 5 becomes 24px and
// that an unquoted colour is read.
it("draws the rules run by run, and lets nothing in them become markup of the server's choice", () => {
  const root = document.createElement('div');
  const regulation = `<p style="text-align:center"><b>总则</b></p><font size=5 color='red"><img src="/x'>a &lt;i&gt;</font><img src='/p.png" width="9'/><img src="/p.png"/>`;
  render(<HtmlText html={regulationMarkup(`${regulation}<font size=5 color=#112233>乙</font>`)} />, root);
  expect(root.querySelector('b')?.parentElement?.style.textAlign).toBe('center');
  expect(root.querySelector('i')).toBeNull();
  expect([...root.querySelectorAll('img')].map(({ style }) => style.width)).toEqual(['100%']);
  expect([...root.querySelectorAll('span')].at(-1)?.style).toMatchObject({ fontSize: '24px', color: '#112233' });
});

// The clock changes on a tick and not on a message. It shows 00:00 until the first second has
// passed, then 01:29. A reconnection with 80 seconds left leaves 01:29 standing until the next
// tick makes it 01:19.
it('begins with an empty clock, and keeps its reading over a reconnection', () => {
  const { table, game } = open(GameKind.sudokuExam, { type: ExamType.graded, rank: 31 });
  const root = document.createElement('div');
  const clock = () => {
    render(game.render(), root);
    return root.querySelector('[data-name="label_time"]')?.textContent;
  };
  table.push(GameOp.EXAM_BEGIN, RUNNING);
  const readings = [clock()];
  vi.advanceTimersByTime(1000);
  readings.push(clock());
  table.push(GameOp.EXAM_RECONNECTION, { ...RUNNING, examineTime: 80_000 });
  readings.push(clock());
  vi.advanceTimersByTime(1000);
  expect([...readings, clock()]).toEqual(['00:00', '01:29', '01:29', '01:19']);
  render(null, root);
});

it('leaving a mock exam hands it in once the player agrees, and a graded exam has no exit', () => {
  const exitOf = (game: Game) => {
    const root = document.createElement('div');
    render(game.render(), root);
    onTestFinished(() => render(null, root));
    return root.querySelector<HTMLElement>('[data-name="btn_exit"]');
  };
  const { table, game, close } = open(GameKind.sudokuSimulation, { type: ExamType.mock, rank: 31, code: 3101 });
  // The box does nothing by itself here, so the test can look between the question and the answer:
  // no message before the callback runs, one submit after it, and the screen still open.
  const box = vi.spyOn(uicenter, 'createSelectorBox2').mockReturnValue();
  table.push(GameOp.EXAM_BEGIN, RUNNING);
  table.push(GameOp.EXAM_QUESTION, FOUR);
  table.sent();
  exitOf(game)?.click();
  expect(table.sent()).toEqual([]);
  box.mock.lastCall?.[0].rightCallBack?.();
  expect([table.sentOps(), close.mock.calls]).toEqual([['EXAM_SUBMIT'], []]);
  expect(exitOf(open(GameKind.sudokuExam, { type: ExamType.graded, rank: 31 }).game)).toBeNull();
});

/**
 * The time away passes while the game clock is paused, so timers on that clock cannot count it.
 * The event is posted after the resume, as the game reacts to it with its clock running.
 */
function returnAfter(ms: number): void {
  clock.pause();
  vi.advanceTimersByTime(ms);
  clock.resume();
  stageBus.event(UI_EVENT.UI_BACK_GROUND, 0);
}

it('back from the background, fetches the verdict only once the time has run out', async () => {
  const { table } = open(GameKind.sudokuExam, { type: ExamType.graded, rank: 31 });
  const result = { state: EXAM_MARKED, adopt: 1, rank: 31 };
  const request = vi.mocked(LHttpAPI.httpReq).mockResolvedValue(resultOf({ code: 1, result }));
  table.push(GameOp.EXAM_BEGIN, RUNNING);
  returnAfter(60_000);
  expect(request).not.toHaveBeenCalled();
  // The queued replies are used up before the standing one. The first is empty and the second a
  // refusal; neither ends the exam, so a later return asks again and gets the verdict.
  request.mockResolvedValueOnce(resultOf(undefined)).mockResolvedValueOnce(resultOf({ code: 2, err: '考核不存在' }));
  // Sixty and sixty make 120 seconds away, past the 90 of the exam.
  returnAfter(60_000);
  returnAfter(0);
  await vi.waitFor(() => expect(table.toasts).toEqual(['考核不存在']));
  returnAfter(0);
  await vi.waitFor(() => expect(table.screens.get('SudoExamOver')?.data).toMatchObject({ result: 1, rank: 31 }));
});

// The exam opens after 90 seconds and the player is away for 120. The return sends exactly one
// request, however long the opening has been overdue.
it('asks at once for a level exam that has opened in the background', () => {
  const { table } = open(GameKind.sudokuExamLevel, { type: ExamType.level, levelRank: 2, code: 77 });
  table.push(GameOp.EXAM_BEGIN, { ...RUNNING, state: 0 });
  table.sent();
  returnAfter(120_000);
  expect(table.sentOps()).toEqual(['EXAM_RECONNECTION']);
});
