// @vitest-environment happy-dom
import { describe, expect, it, onTestFinished, vi } from 'vitest';
import { native } from '#core/native/native.ts';
import { DCache, UserCacheType } from '#core/storage/cache.ts';
import { GameResult } from '#play/model/result.ts';
import { createChessOpponent } from '#play/opponents.ts';
import { TestTable } from '#play/testing/table.ts';
import { RemoteOpponent } from '#play/workers/remote-opponent.ts';
import { GameKind } from '#protocol/kinds.ts';
import { DEFAULT_POSITION } from '#rules/chess/constants.ts';
import { ICColor } from '#rules/chess/piece.ts';
import { playThrough } from '#rules/chess/record.ts';
import { type FGameChessLocal, ScriptChessGame } from '../../src/games/chess/game/local.ts';
import { NativeChessGame } from '../../src/games/chess/game/native-game.ts';
import { ChessUtils } from '../../src/games/chess/game/utils.ts';
import { gameOf } from '../../src/games/chess/line.ts';
import { ChessEngine } from '../shell/chess-engine.ts';

const WHITE = { level: 1, color: ICColor.WHITE };
/**
 * Fake time, long enough for the computer's pause before a move. The async form also lets promises
 * settle between timers.
 */
const pause = () => vi.advanceTimersByTimeAsync(1100);

/** The computer, the app's or the phone's, answers with `replies` in order. */
function setUp(Game: new () => FGameChessLocal, ...replies: string[]) {
  const { toasts } = new TestTable(GameKind.chess);
  // A save left by an earlier test would otherwise be there to be resumed.
  DCache.removeLocalData(UserCacheType.chessLocalData);
  // Each reply is played on the position that the asker sends, so it must be legal there. Replies
  // are used up in order, by whichever request comes first, even one whose answer is later thrown
  // away.
  vi.spyOn(RemoteOpponent.prototype, 'ask').mockImplementation(async ({ moves }) => ({
    move: playThrough(moves).move(replies.shift() ?? ''),
    globalSum: 0,
  }));
  const engine = new ChessEngine(createChessOpponent());
  const reply = (data: string, errorCode = 0) =>
    native.handleNativeCallBack({ backCommand: 'FClocal', errorCode, data });
  // Stands in for the bridge to the phone. The callback is registered before the engine is asked,
  // since its answer comes back by way of `handleNativeCallBack` and would find nobody waiting
  // otherwise.
  const sendNative = vi.spyOn(native, 'sendNative').mockImplementation((channel, message, callback) => {
    const { command, data } = Object(message);
    if (callback) native.expectReply(channel, callback);
    void engine.answer(command, data).then(reply);
  });
  const game = new Game();
  const ended = vi.fn();
  game.events.on('ended', game, ended);
  onTestFinished(() => game.stop());
  async function play(...moves: string[]) {
    // Lets the answer to a start arrive before the first move is made.
    await vi.advanceTimersByTimeAsync(0);
    for (const san of moves) {
      game.playerMove(san);
      await pause();
      await pause();
    }
  }
  return { game, play, ended, toasts, sendNative, reply, engine };
}

describe.each([ScriptChessGame, NativeChessGame])('$name', (Game) => {
  it('takes back a round with a promotion in it, saves, and resumes', async () => {
    const { game, play, toasts } = setUp(Game, 'd5', 'f5', 'a6', 'a5', 'a4', 'Kd7');
    game.start(WHITE);
    // Nothing has been played yet, so this is refused and leaves the one toast that is expected
    // below.
    game.undoMove();
    await play('e4', 'e5', 'exf6', 'fxg7', 'gxh8=N');
    // Five moves and five replies make 10. The array is evaluated from left to right, so the
    // length is read before the undo takes `gxh8=N` and `a4` away.
    expect([game.line.moves.length, game.undoMove(), toasts]).toEqual([10, true, ['当前阶段不能悔棋']]);
    await pause();

    // Resumes from the save as the undo left it, with 8 moves. The pawn is on g7 again and can
    // promote on f8 instead.
    game.start(ChessUtils.getCacheGame() ?? {});
    await play('gxf8=Q+');
    expect(game.line.moves.slice(-3)).toEqual(['a5', 'gxf8=Q+', 'Kd7']);
  });

  // Result, own moves, replies. The winning line has one reply fewer because mate ends it. In the
  // drawn one the first position stands for the third time after 8 half-moves, the start itself
  // counted.
  it.each([
    [GameResult.LOSS, 'f3 g4', 'e5 Qh4#'],
    [GameResult.WIN, 'e4 d4 Qh5#', 'f6 g5'],
    [GameResult.DRAW, 'Nf3 Ng1 Nf3 Ng1', 'Nf6 Ng8 Nf6 Ng8'],
  ])('ends once with result %i after %s, and keeps no save', async (result, own, replies) => {
    const { game, play, ended } = setUp(Game, ...replies.split(' '));
    game.start(WHITE);
    await play(...own.split(' '));
    expect([ended.mock.calls, ChessUtils.getCacheGame(), game.canPlay]).toEqual([[[result]], undefined, false]);
  });

  it('lets no reply land in a game that was started anew', async () => {
    // The phone's engine is not asked for a move before it has answered the start.
    const { game, play } = setUp(Game, ...(Game === NativeChessGame ? ['d5'] : ['e4', 'd5']));
    // Black lets the computer begin, so a request for its first move may be under way when the
    // second start comes. In the browser that request uses up `e4`, which must not show among the
    // moves.
    game.start({ color: ICColor.BLACK });
    game.start(WHITE);
    await play('d4');
    expect(game.line.moves).toEqual(['d4', 'd5']);
  });
});

it('in a browser, a resignation in the pause stops the reply', async () => {
  const { game, ended, sendNative } = setUp(ScriptChessGame, 'e5');
  game.start(WHITE);
  game.playerMove('e4');
  // The offer of a draw is still open when the player resigns; the one result is a loss. Both
  // calls come before the pause, so `e5` has had no chance to land.
  game.reqDraw();
  game.reqLose();
  await pause();
  expect([game.line.moves, ended.mock.calls, sendNative.mock.calls]).toEqual([['e4'], [[GameResult.LOSS]], []]);
});

it("on a phone, a failed move leaves the turn with the player, and another command's reply is passed over", async () => {
  const { game, play, sendNative, reply } = setUp(NativeChessGame, 'e5');
  game.start(WHITE);
  expect(await game.targetsOf?.({ x: 7, y: 6 })).toHaveLength(2);
  // For one message only, the callback is registered and nothing answers. The test then sends the
  // replies itself; later messages reach the engine again.
  sendNative.mockImplementationOnce((channel, _, callback) => callback && native.expectReply(channel, callback));
  await play('d4');
  reply('exitGame|');
  await pause();
  // The reply named another command, so the game still waits for its own. Only the error after it
  // gives the turn back.
  expect(game.canPlay).toBe(false);
  reply('', 1);
  await pause();
  await play('e4');
  // The failed `d4` is not in the save, and `e5` was still unused because the engine never saw
  // that move.
  expect(ChessUtils.getCacheGame()).toEqual({ ...WHITE, pgn: '[Event &人机对弈&]#1. e4 e5' });
});

it("on a phone, position and count are the engine's, though its record cannot be read here", async () => {
  const { game, play, sendNative, reply, engine } = setUp(NativeChessGame, 'Qxd5');
  // Catches the message of the start, whose record means nothing to the engine either. The answer
  // is made below from a readable one.
  sendNative.mockImplementationOnce((channel, _, callback) => callback && native.expectReply(channel, callback));
  game.start({ ...WHITE, pgn: '<moves>' });
  await pause();
  reply(await engine.answer('start', { pgn: '1. e4 d5' }));
  await play('exd5');
  // Two half-moves from the engine's record and two played here make 4, with the black queen on d5
  // after the exchange.
  expect([game.step, gameOf(game.line).get('d5')]).toEqual([4, { type: 'q', color: 'b' }]);
  // Each undo takes two half-moves, 4 to 2 to 0, so the second goes back past the point where the
  // game was resumed.
  for (const _ of [1, 2]) {
    game.undoMove();
    await pause();
  }
  expect([game.step, gameOf(game.line).fen()]).toEqual([0, DEFAULT_POSITION]);
});

it('on a phone, the game waits after a failed start', async () => {
  const { game, sendNative, reply } = setUp(NativeChessGame);
  // Holds for all messages, unlike the single one above: whatever is sent is never answered by
  // itself.
  sendNative.mockImplementation((channel, _, callback) => callback && native.expectReply(channel, callback));
  game.start({ color: ICColor.BLACK });
  await pause();
  reply('', 1);
  await pause();
  // The computer has the first move here. A count of 1 shows that it was not asked for one after
  // the start had failed.
  expect([game.canPlay, sendNative.mock.calls.length]).toEqual([false, 1]);
});
