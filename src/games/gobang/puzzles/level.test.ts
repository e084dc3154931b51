// @vitest-environment happy-dom
import { expect, it, onTestFinished, vi } from 'vitest';
import { GAMES } from '#core/games.ts';
import { DCache } from '#core/storage/cache.ts';
import { DUser } from '#core/user.ts';
import { open as show } from '#halls/testing/screen.ts';
import { CHAPTER, expectReturnToChapters } from '#modes/levels/testing/chapters.ts';
import { hasView, playOnView } from '#modes/puzzles/testing/play.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { failure, resultOf } from '#net/http/result.ts';
import { TestTable } from '#play/testing/table.ts';
import { RemoteOpponent } from '#play/workers/remote-opponent.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { DEndgameGame } from '#protocol/replies/levels.ts';
import { encodeGobangMove } from '#rules/gobang/gtp.ts';
import { GobangColor } from '#rules/gobang/model.ts';
import { sgfCoordToPoint } from '#rules/sgf/coords.ts';
import { readGobangLine } from '../line.ts';
import { UIGoBangEndgameHall } from './chapters.ts';
import { GobangPuzzleGame } from './game.tsx';
import { UIGoBangEndGame, UIGoBangEndgameOver } from './level.ts';

const KEY = 'GobangEndgameInformation';
/**
 * Black has d, e and f in row h once B[fh] is played. With gh he has four, the computer's ch
 * closes one end, and hh makes five, so two moves are enough to win.
 */
const BOOK = '(;GM[1]AB[dh][eh]AW[aa][ca];B[fh];W[ea])';
const wait = (ms: number) => vi.advanceTimersByTimeAsync(ms);
const saved = () => DCache.getGlobalDataByString(KEY);
/**
 * Has the same three fields that the level game writes, so a test can plant a save.
 */
const saveOf = (smallPointCode: string, chessBook: string) =>
  JSON.stringify({ bigPointCode: 'A', smallPointCode, chessBook });

class TestScreen extends UIGoBangEndGame {
  /**
   * Plays through the view that the screen shows, so a move is refused whenever the board would
   * refuse it.
   */
  play = (at: string, color = GobangColor.BLACK) => playOnView(this.game, encodeGobangMove(color, sgfCoordToPoint(at)));
  answer = () => this.game.answer;
}

function setUp(stored = '', reply = 'ch') {
  const { toasts } = new TestTable(GameKind.gobang);
  // The save is planted before the screen exists, and an empty text stands for no save.
  DCache.setNativeDataByString(KEY, stored);
  const report = vi.spyOn(LHttpAPI, 'reqCheckPointPassPoint').mockResolvedValue(failure({ code: 2, result: null }));
  // The computer's reply is fixed in advance, which makes the course of each game certain.
  vi.spyOn(RemoteOpponent.prototype, 'ask').mockResolvedValue(sgfCoordToPoint(reply));
  const screen = new TestScreen();
  onTestFinished(() => screen.end());
  const names = { bigPointCode: 'A', bigPointTitle: '', smallPointCode: '3', smallPointTitle: '' };
  return {
    screen,
    toasts,
    open: (changes: Partial<DEndgameGame> = {}) =>
      screen.begin({ ...names, chessBook: BOOK, playerColor: 0, countDown: 600, tips: 0, ...changes }),
    // The fourth argument of the report is the answer, and the fifth tells whether the level was
    // lost.
    reports: () => report.mock.calls.map(([, , , answer, failed]) => [failed ? 'lost' : 'won', answer]),
  };
}

it('resumes with the computer’s answer, and reports each move once', async () => {
  const { screen, open, reports } = setUp();
  open();
  screen.play('gh');
  // The second opening has less than the full 600 on its clock and finds the save that ends in
  // B[gh]. The computer's W[ch] comes during the wait, and hh then wins. The answer holds gh once,
  // although the level was opened twice.
  open({ countDown: 450 });
  await wait(1100);
  screen.play('hh');
  expect(reports()).toEqual([['won', `${BOOK.slice(0, -1)};B[gh];W[ch];B[hh])`]]);
  expect(saved()).toBe('');
});

// With the full 600 left, the level counts as fresh and even a matching save is passed over. With
// 450 left a save is looked at: a wrong level code or broken JSON gets it removed, while one with
// the right codes but an unreadable record stays stored and the level still starts from its own
// position.
it.each([
  ['a fresh level', 600, saveOf('3', BOOK.replace(')', ';B[gh])')), true],
  ['another level’s save', 450, saveOf('4', BOOK.replace(')', ';B[gh])')), false],
  ['a save that is no JSON', 450, '{"big', false],
  ['a save that is no record', 450, saveOf('3', '(;AB[['), true],
])('starts from the level’s own position: %s', async (_, countDown, stored, isKept) => {
  const { screen, open } = setUp(stored);
  open({ countDown });
  await wait(1100);
  expect([screen.answer(), saved()]).toEqual([BOOK, isKept ? stored : '']);
  expect(screen.play('gh')).toBe(true);
});

it('is lost at zero, and the reply that was on its way never lands', async () => {
  const { screen, open, reports } = setUp();
  open({ countDown: 2 });
  await wait(1500);
  // The move falls half a second before the clock reaches zero, so the computer's reply is still
  // pending when the level is lost. The answer must end with the player's gh.
  screen.play('gh');
  await wait(3000);
  expect(reports()).toEqual([['lost', screen.answer()]]);
  expect(screen.answer()).toMatch(/B\[gh\]\)$/);
});

it('lets white move first, and is won by the computer’s foul', async () => {
  const { screen, open, reports, toasts } = setUp('', 'da');
  // Black has a, b, c, e and f in the top row, so the computer's da joins six. Under the
  // competition rule more than five in a row is a foul for black, and the user, playing white,
  // wins.
  open({ chessBook: '(;AB[aa][ba][ca][ea][fa])', playerColor: 1, gobangRule: 1 });
  screen.play('hh', GobangColor.WHITE);
  await wait(1100);
  expect([toasts[0], reports()[0]?.[0]]).toEqual(['禁手', 'won']);
});

it('shows the question with its first move at the start of a watched answer', () => {
  // The watched line has a set-up stone but no moves, so the question's line is shown with its
  // first move, B[fh].
  const board = new GobangPuzzleGame().watchBoard(readGobangLine('(;AB[dh])'), { chessBook: BOOK, playerColor: 0 });
  expect(hasView(board) && board.props.view.line.moves).toEqual(readGobangLine(BOOK).moves.slice(0, 1));
});

it('leaves a result with the life points read anew', async () => {
  new TestTable(GameKind.gobang);
  vi.spyOn(LHttpAPI, 'httpReq').mockResolvedValue(resultOf({ code: 1, result: { currentHealth: 4 } }));
  const gameScene = { close: vi.fn() };
  const { tap } = await show(new UIGoBangEndgameOver(), { bigPointCode: 'A', smallPointCode: '3', gameScene });
  await tap('btn_back');
  // The value 4 comes from the mocked reply, which shows that the life points were fetched again.
  // The level's scene behind the result is closed once.
  expect([DUser[GAMES[GameKind.gobang].hpField], gameScene.close.mock.calls.length]).toEqual([4, 1]);
});

it('shows how many have cleared a chapter as a bare number, and marks both kinds of closed chapters alike', async () => {
  new TestTable(GameKind.gobang);
  const chapters = [2, 3].map((pointStatus) => ({ ...CHAPTER, pointStatus, stopCount: 12 }));
  const { control } = await show(new UIGoBangEndgameHall(), chapters);
  expect(control('label_pass0')?.textContent).toBe('12');
  expect(control('img_type_pass1')?.textContent).toBe(control('img_type_pass0')?.textContent);
});

it('comes back from a map to fresh chapters', async () => {
  const { screens } = new TestTable(GameKind.gobang);
  await expectReturnToChapters(new UIGoBangEndgameHall(), screens, 'GoBangEndgameHall');
});
