// @vitest-environment happy-dom
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { native } from '#core/native/native.ts';
import { DCache, UserCacheType } from '#core/storage/cache.ts';
import { GameResult } from '#play/model/result.ts';
import { TestTable } from '#play/testing/table.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GoColor } from '#rules/go/model.ts';
import { FGameGoLocal } from './game.ts';

const CFG = { boardsize: 9, komi: 7.5, color: GoColor.BLACK, handicap: 0, level: 3 };
/**
 * One digit for each of the 81 points: the first 45 count for black and the other 36 for white, so
 * the border lies between indexes 44 and 45.
 */
const INFLUENCE = '2'.repeat(45) + '1'.repeat(36);

// A saved game would otherwise be resumed by the next test that opens one.
beforeEach(() => DCache.removeLocalData(UserCacheType.goLocalData));

/** An engine that answers with `replies` in turn, refuses A9, and like the bridge keeps one pending answer. */
function begin(replies: string[], cfg = CFG, boards: string[] = []) {
  const table = new TestTable(GameKind.go);
  const commands: string[] = [];
  vi.spyOn(native, 'sendNative').mockImplementation((_channel, request, callback) => {
    // The round trip through JSON copies the request as it is at the moment of the call.
    const { command, data } = JSON.parse(JSON.stringify(request));
    // A player's stone is echoed back, while `aiPlay` takes the next scripted reply. When the
    // replies have run out, the point is undefined and the answer stays empty.
    const point = command === 'aiPlay' ? replies.shift() : `${data.x},${data.y}`;
    // `push` returns the new length, which serves as this command's number in the log.
    const turn = commands.push(command === 'play' ? `play ${point}` : command);
    // Each command uses up one scripted board, 'start' included, and short ones are filled with
    // empty points.
    const board = boards.shift()?.padEnd(81, '0') ?? '0';
    // '0,0' is A9, the point that this engine refuses by sending no move.
    const move = point && point !== '0,0' ? `${point},${board},${INFLUENCE}` : '';
    const answer = command === 'start' ? board : move;
    const reply = { errorCode: 0, errorMessage: '', data: `${command}|${answer}` };
    // The reply goes out only if no newer command has arrived in the meantime. Commands that
    // overlap therefore leave the earlier one unanswered, and a test waiting for it would show
    // that.
    queueMicrotask(() => turn === commands.length && callback?.(reply));
  });
  const open = () => {
    const game = new FGameGoLocal();
    // Runs even when an expectation fails, so no game goes on into the next test.
    onTestFinished(() => game.stop());
    game.start(cfg);
    return game;
  };
  return { table, commands, open };
}

/**
 * The async form also lets promises run while the fake clock moves, which the engine's answers
 * need.
 */
const settle = () => vi.advanceTimersByTimeAsync(200);

it('replays a saved game stone by stone, and does not lose the move that was due', async () => {
  const { commands, open } = begin(['2,2', '3,3', '6,6']);
  const first = open();
  first.playerMove('play black e5');
  await settle();
  first.reqPass();
  await settle();
  first.reqPass();
  // Stops the game right after the second pass, while the engine's move is still due.
  first.stop();

  commands.length = 0;
  const resumed = open();
  await settle();
  // The three saved stones are replayed in order and the passes are left out. The closing 'aiPlay'
  // asks for the move that was due.
  expect(commands).toEqual(['start', 'play 4,4', 'play 2,2', 'play 3,3', 'aiPlay']);
  expect([resumed.line.moves.length, resumed.line.moves.at(-1), resumed.canPlay]).toEqual([6, 'play white g3', true]);
});

it('leaves a refused stone off, and counts after two passes', async () => {
  const { table, open } = begin(['2,2']);
  const game = open();
  for (const cmd of ['play black a9', 'play black e5']) {
    game.playerMove(cmd);
    await settle();
  }
  // The two moves are E5 and the engine's reply. The refused A9 has left no trace in the line.
  expect([game.line.moves.length, game.checkCanCounting()]).toEqual([2, false]);
  // The only scripted reply is used up, so the engine answers this pass with nothing, which counts
  // as its own pass and leads to the counting.
  game.reqPass();
  await settle();
  expect(table.toasts).toContain('对方此回合选择停一手');
  // Black's 45 points against 36 and a komi of 7.5 leave 1.5 points, which is 0.75 or 3/4 of a
  // stone.
  expect([game.result, game.resultDesc]).toEqual([GameResult.WIN, '黑胜3/4子']);
  expect(DCache.getLocalDataByJson(UserCacheType.goLocalData)).toBeFalsy();
});

it("shows the engine's map with its figures, once there is one", async () => {
  const game = begin(['2,2']).open();
  const estimated = vi.fn();
  game.boardEvents.on('estimated', game, estimated);
  game.reqInfluence();
  game.playerMove('play black e5');
  await settle();
  game.reqInfluence();
  // Just one call is expected, although the map was asked for twice: the first request came before
  // the engine had sent any.
  expect(estimated.mock.calls.map(([{ points }]) => [points[44].color, points[45].color])).toEqual([
    [GoColor.BLACK, GoColor.WHITE],
  ]);
  expect(game.territoryData).toEqual({ b: 45, w: 36, r: 'B+0.75' });
});

it('lets the engine open a handicap game, and takes a resignation while it thinks', async () => {
  const { open } = begin(['4,4', '2,2'], { ...CFG, handicap: 2, komi: 2 });
  const game = open();
  await settle();
  game.reqPass();
  // Comes before the engine has answered the pass, so the scripted '2,2' does not become a move.
  game.reqLose();
  await settle();
  expect([game.line.moves, game.resultDesc]).toEqual([['play white e5', 'play black pass'], '白中盘胜']);
});

it("shows and saves the engine's boards, even where our own rules differ, and counts the move to come", async () => {
  // The boards belong to the start, black's B9 and white's C9. In the last one the black stone is
  // gone, though by our own rules it would still have liberties; the test expects it to be counted
  // as captured.
  const { open } = begin(['2,0'], CFG, ['0001', '0201', '0011']);
  const game = open();
  await settle();
  // No move has been made yet, so the step is that of the move to come: 1 here, and 3 after two
  // moves.
  expect(game.step).toBe(1);
  game.playerMove('play black b9');
  await settle();
  const rows = (of: FGameGoLocal) => [0, 1, 2].map((count) => of.boardAfter(count).boardToString().slice(0, 4));
  expect([rows(game), game.getCurrentKick(), game.step]).toEqual([['0001', '0201', '0011'], { black: 1, white: 0 }, 3]);
  game.stop();
  // The scripted boards are used up by now, so these two positions must come from the saved game.
  expect(rows(open()).slice(1)).toEqual(['0201', '0011']);
});
