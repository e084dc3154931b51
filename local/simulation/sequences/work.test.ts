// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { UIChessDailyGame } from '#games/chess/puzzles/daily.tsx';
import { openEditor } from '#halls/books/book.ts';
import { CSocket } from '#net/socket/socket.ts';
import { ServerColor } from '#protocol/game.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { Games } from '#server/game/games.ts';
import { usualTerms } from '#server/game/join-rules.ts';
import { pluginOf } from '#server/game/plugins.ts';
import { SUDOKU_RULES } from '#server/game/sudoku/join-rules.ts';
import type { ScreenName } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import { World } from '../world.ts';

// What he has begun on a screen is known only there. It waits beneath whatever calls him away, also a game of its own
// kind, which closes all else of that kind.

const { cchess, chess, sudoku, checkers, gobang } = GameKind;
/**
 * These taps lead into the sudoku hall. The daily puzzle and the exam share them as the first part
 * of their way.
 */
const SUDOKU = ['btn_sudoku', 'btn_skip', 'btn_save'];

type Place = [screen: ScreenName, kind: GameKind, way: string[], begin?: (world: World) => Promise<unknown>];

const DAILY: Place = ['ChessDailyGame', chess, ['btn_chess', 'btn_everyday', 'item_question']];
/**
 * The kind names the game that will later be laid over the place. For the go problem that is
 * sudoku; the others get a game of their own kind, the harder case, as such a game closes the rest
 * of its kind.
 */
const PLACES: Place[] = [
  ['SudokuDailyGame', sudoku, [...SUDOKU, 'btn_daily', 'img_topic1'], fillCell],
  DAILY,
  ['CheckersEndGame', checkers, ['btn_checkers', 'btn_pass', 'btn_pass0', 'btn_level1']],
  ['GoEndgameGame', sudoku, ['btn_go', 'btn_endgame', 'btn_pass0', 'btn_level1']],
  ['CChessBoardHit', cchess, ['btn_cchess', 'btn_board'], putPiece],
  ['SudoExamRank', sudoku, [...SUDOKU, 'btn_simulation', 'btn_rank1'], (world) => world.write('input_name', '我')],
];

async function fillCell(world: World): Promise<void> {
  // The first cell without text is one that the puzzle leaves open. Whether 5 is right there does
  // not matter, only that the board now differs from a fresh one.
  const cell = world.controls.find(({ dataset, textContent }) => dataset.name?.startsWith('cell_') && !textContent);
  await world.tap(cell?.dataset.name ?? '');
  await world.tap('opt_5');
}

async function putPiece(world: World): Promise<void> {
  await world.tap('rc');
  await world.tapPoints('E5');
}

async function begin([screen, , way, act]: Place): Promise<World> {
  const world = await World.open({ goldCoin: 5000 });
  await world.tapThrough(...way);
  await world.until(() => world.screens.at(-1) === screen);
  await world.pass(1500);
  // Not every place has something to begin with: the chess puzzle, the checkers and the go problem
  // are taken as they open.
  await act?.(world);
  return world;
}

/** The board, or what he has written. */
const look = (world: World, screen: ScreenName) =>
  document.querySelector(`[data-screen="${screen}"] :is([data-name="img_board"], [role="img"])`)?.outerHTML ??
  world.read('input_name');

/** Played by a friend, who has black. */
async function playAbove(world: World, kind: GameKind, screen: ScreenName) {
  const { id } = await world.rival(kind);
  const sitters = [
    { playerId: id, color: ServerColor.Black },
    { playerId: world.me.playerId, color: ServerColor.White },
  ];
  // The game is started directly in the server's Games, without an invitation or a tap, so it
  // comes over the client unasked.
  const game = world.service(Games).start(usualTerms(pluginOf(kind), GameGt.FRIEND), sitters, GameOp.START);
  // The name of the place may end in Game too, as ChessDailyGame does, so the ending alone would
  // be met before the new game has opened.
  await world.until(() => world.screens.at(-1)?.endsWith('Game') && world.screens.at(-1) !== screen);
  await world.pass(2000);
  return game;
}

it.each(PLACES)('%s waits beneath rules that he refuses, and beneath a game of kind %i', async (...place) => {
  const [screen, kind] = place;
  const world = await begin(place);
  const { screens } = world;
  const before = look(world, screen);
  const friend = await world.rival(kind);
  const ruleId = SUDOKU_RULES.find(({ gt }) => gt === GameGt.FRIEND)?.id;
  // Only sudoku terms carry a rule id. For the other kinds the spread gets false, which adds
  // nothing.
  const terms = { tm: 600, st: 60, pst: 60, c: 0, ...(kind === sudoku && { ruleId }) };
  friend.say(GameOp.NEW, { ...terms, friendId: world.me.playerId });
  await world.tapThrough('btn_ok', 'btn_refuse');
  await world.pass(1000);
  // The list and the look were both taken before the invitation. A place that was closed and
  // opened afresh could have the same name in the list, but would have lost what he had begun.
  expect([world.screens, look(world, screen)]).toEqual([screens, before]);

  const game = await playAbove(world, kind, screen);
  // The server ends the game, then btn_back leaves its board. The place must come to light with
  // the same list and the same content as before.
  game.finish({ cause: 'agreed' });
  await world.tapThrough('btn_back');
  await world.until(() => world.screens.at(-1) === screen);
  expect([world.screens, look(world, screen)]).toEqual([screens, before]);
});

it.each(PLACES)('%s outlasts a long pause', async (...place) => {
  const reload = vi.spyOn(location, 'reload').mockReturnValue();
  const [screen] = place;
  const world = await begin(place);
  const before = look(world, screen);
  await world.sleep(11 * 60_000);
  await world.tapThrough('btn_ok');
  await world.until(() => !CSocket.checkLoginOff());
  // A pause of 11 minutes may log him in again, but may not reload the page, for a reload would
  // lose what is known only on this screen.
  expect([reload.mock.calls, world.screens.at(-1), look(world, screen)]).toEqual([[], screen, before]);
});

it.each([
  [gobang, 'btn_refresh'],
  [sudoku, 'box_refresh'],
])('a refresh from a game of %i asks before it takes the puzzle beneath', async (kind, button) => {
  const reload = vi.spyOn(location, 'reload').mockReturnValue();
  const world = await begin(DAILY);
  await playAbove(world, kind, 'ChessDailyGame');
  await world.tapThrough('btn_more', button);
  // The page is not reloaded by the button itself while a puzzle lies beneath the game. The
  // question comes first, and only his consent below leads to the one reload.
  expect([reload.mock.calls, world.screens.at(-1)]).toEqual([[], 'UISystemMessage']);
  await world.tapThrough('btn_ok');
  expect(reload).toHaveBeenCalledOnce();
});

const SUBMIT = 'api/daily/question/answer/submit';

it('a result that the server has not heard of outlasts a long pause', async () => {
  const reload = vi.spyOn(location, 'reload').mockReturnValue();
  const world = await begin(DAILY);
  // One call dooms one request, so two calls make two submissions fail. The message that the
  // result has not been submitted then appears.
  for (let n = 0; n < 2; n++) world.line.doom(SUBMIT, 'lost');
  await world.tapThrough('btn_back', 'btn_agree');
  await world.until(() => world.text('UISystemMessage').includes('结果尚未提交'));
  await world.sleep(11 * 60_000);
  // Two questions stand between him and the result, so btn_ok is needed twice. That no reload
  // happened matters because the result existed only on the page.
  await world.tapThrough('btn_ok', 'btn_ok');
  await world.until(() => world.screens.at(-1) === 'ChessDailyOver');
  expect(reload).not.toHaveBeenCalled();
});

it.each([
  ['question', ['btn_back']],
  ['result', ['btn_back', 'btn_agree']],
])("a puzzle's %s does not lie over his game", async (_, taps) => {
  const world = await begin(DAILY);
  // The answer to the submission takes 3000 ms and so comes while the game lies above. In the
  // question row nothing is submitted, and the delay has no effect.
  world.line.doom(SUBMIT, 3000);
  await world.tapThrough(...taps);
  const game = await playAbove(world, gobang, 'ChessDailyGame');
  await world.pass(4000);
  expect(world.screens.at(-1)).toBe('GoBangGame');
  game.finish({ cause: 'agreed' });
  await world.tapThrough('btn_back');
  // One tap only raises the question whether to leave, so the puzzle itself is there again
  // afterwards. The second tap confirms, and then the result has to follow the game.
  await world.until(() => world.screens.at(-1) === (taps.length > 1 ? 'ChessDailyOver' : 'ChessDailyGame'));
});

it("a puzzle's result does not come between two games", async () => {
  const world = await begin(DAILY);
  world.line.doom(SUBMIT, 3000);
  await world.tapThrough('btn_back', 'btn_agree');
  for (const kind of [gobang, sudoku]) {
    const game = await playAbove(world, kind, 'ChessDailyGame');
    expect(world.screens.at(-1)).toBe(kind === sudoku ? 'SudokuGame' : 'GoBangGame');
    game.finish({ cause: 'agreed' });
    // The 2000 ms inside playAbove and these 2000 ms exceed the 3000 ms of the submission, so its
    // answer is there when the first game has ended. The result must still not lie over the second
    // game.
    await world.pass(2000);
  }
  await world.tapThrough('btn_back');
  await world.until(() => world.screens.at(-1) === 'ChessDailyOver');
});

it('a book that he saves before he looks at it again is shown as he has saved it', async () => {
  const world = await begin(['CChessBoardHit', cchess, ['btn_cchess', 'btn_board'], putPiece]);
  // Counts the pieces on the board of this screen alone, so boards on other screens do not add to
  // the number.
  const pieces = () => document.querySelectorAll('[data-screen="CChessBoardHit"] [data-piece]').length;
  await world.tapThrough('btn_save');
  await world.write('input_name', '甲');
  await world.tapThrough('btn_save', 'btn_my_board', 'btn_look');
  await world.pass(1000);
  // The saved book holds one piece; this adds a second. It is then saved on the way to looking at
  // the same book again, so the board must show 2 pieces, not the 1 from the earlier look.
  await world.tap('rk');
  await world.tapPoints('E0');
  await world.tapThrough('btn_my_board', 'btn_look', 'btn_agree', 'btn_save');
  await world.pass(1000);
  expect([world.screens.at(-1), pieces()]).toEqual(['CChessBoardHit', 2]);
});

it('a position whose book he deletes is saved as a new one', async () => {
  const world = await begin(['CChessBoardHit', cchess, ['btn_cchess', 'btn_board'], putPiece]);
  await world.tapThrough('btn_save');
  await world.write('input_name', '甲');
  // Looking at the book ties the position to it; then that book is deleted. Saving once more can
  // no longer change it and has to create another.
  await world.tapThrough('btn_save', 'btn_my_board', 'btn_look', 'btn_my_board', 'btn_del', 'btn_agree', 'btn_pass');
  await world.tapThrough('btn_save', 'btn_save');
  await world.pass(1000);
  expect(world.toasts.at(-1)).toBe('保存成功');
  // The match requires a list of exactly one entry. The title was not written again, so it has
  // been kept from the deleted book.
  expect(await world.me.get('api/player/chessBook/list', { type: cchess })).toMatchObject({ list: [{ title: '甲' }] });
});

it('a chess position with black to move can be edited', async () => {
  const world = await World.open();
  // The b in the position gives black the move, and its two kings are the 2 pieces at the start.
  const chessBook = '[FEN "4k3/8/8/8/8/8/8/4K3 b - - 0 1"]';
  openEditor({ type: chess, id: null, title: '黑先', chessBook });
  await world.pass(1000);
  const pieces = () => document.querySelectorAll('[data-screen="ChessBoardHit"] [data-piece]').length;
  const counts = [pieces()];
  for (const [tool, point] of [
    ['WQ', 'd1'],
    ['BQ', 'd8'],
    ['btn_del', 'd1'],
    ['btn_del', 'd8'],
  ] as const) {
    await world.tap(tool);
    await world.tapPoints(point);
    // The count is taken after each step: 2 kings, a white queen makes 3, a black one 4, and the
    // two removals lead back to 3 and 2.
    counts.push(pieces());
  }
  expect(counts).toEqual([2, 3, 4, 3, 2]);
});

it("the computer's last reply to a puzzle that waits shows its result once he is back", async () => {
  const world = await begin(DAILY);
  const screen = uicenter.getUI('ChessDailyGame');
  // Narrows the type so that begin and data can be used, and stops the test at once if another
  // screen is there.
  if (!(screen instanceof UIChessDailyGame)) throw new Error('no puzzle');
  // After a3 black mates with the rook on e1, since the white king on h1 is shut in by its own
  // pawns on g2 and h2. One reply thus ends the puzzle.
  const chessBook = '[FEN "4r1k1/8/8/8/8/8/P5PP/7K w - - 0 1"]';
  screen.begin({ ...screen.data, chessBook, playerColor: ServerColor.White });
  await world.pass(500);
  expect(await world.tapPoints('a2', 'a3')).toBe(true);
  // The game covers the puzzle before the reply is dealt with. The submission shows that the
  // puzzle went on to its end beneath, while the board of the game stayed on top.
  const game = await playAbove(world, gobang, 'ChessDailyGame');
  expect([world.screens.at(-1), world.line.requested.includes(SUBMIT)]).toEqual(['GoBangGame', true]);
  game.finish({ cause: 'agreed' });
  await world.tapThrough('btn_back');
  await world.until(() => world.screens.at(-1) === 'ChessDailyOver');
});
