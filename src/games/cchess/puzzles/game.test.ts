// @vitest-environment happy-dom
import { expect, it, onTestFinished, vi } from 'vitest';
import { DNetCfg } from '#core/config/config.ts';
import { open } from '#halls/testing/screen.ts';
import { GameResult } from '#play/model/result.ts';
import { ME, TestTable } from '#play/testing/table.ts';
import { RemoteOpponent } from '#play/workers/remote-opponent.ts';
import { GameKind } from '#protocol/kinds.ts';
import { CCColor } from '#rules/cchess/model.ts';
import { iccs2Move } from '#rules/cchess/notation.ts';
import { type CChessPosition, CChessPuzzle } from './game.tsx';
import { UIEndgameOver } from './results.tsx';

/**
 * Red's rook is on A1 and black's on I2, with the kings on different files, so both rooks can move
 * freely along their lines.
 */
const FEN = '4k4/9/9/9/9/9/9/8r/R8/3K5 w';
/**
 * Two moves for red with black's reply between them, so the book ends on the player's move.
 */
const BOOK = ['A1-A2', 'I2-I3', 'A2-A3'];
/**
 * Outlasts the second that the computer waits before a reply, so the reply is on the board
 * afterwards.
 */
const pause = () => vi.advanceTimersByTimeAsync(1100);
const paid = async () => true;

/** The search always answers I2-I5. */
function setUp(book: readonly string[], fen = FEN) {
  new TestTable(GameKind.cchess);
  // Differs from the book's I2-I3, so the second move tells whether the reply came from the book
  // or from the search.
  vi.spyOn(RemoteOpponent.prototype, 'ask').mockResolvedValue(iccs2Move('I2-I5'));
  // The puzzle here is the position itself, so reading it is the identity.
  const game = new CChessPuzzle((position: CChessPosition) => position);
  const ends: GameResult[] = [];
  game.events.on('ended', game, (result) => {
    ends.push(result);
    game.stop();
  });
  // Also covers tests in which the game never ends. Where it did end, this is a second stop, which
  // has to do no harm.
  onTestFinished(() => game.stop());
  game.start({ fen, color: CCColor.RED, book });
  // Goes through the view that the board is given, the same way as a move by hand.
  const play = (cmd: string): boolean => game.board().props.view.play(cmd);
  // Taken from the written answer. With no moves, match gives null and not an empty list.
  return { game, ends, play, moves: () => game.answer.match(/[A-I]\d-[A-I]\d/g) };
}

// The first hint plays A1-A2, the pause brings I2-I3 and the second hint plays A2-A3. Three moves
// then equal the book's length of three, which is the win.
it('plays the book through hints, and its end wins', async () => {
  const { game, ends, moves } = setUp(BOOK);
  await game.hint(paid);
  await pause();
  await game.hint(paid);
  expect([moves(), ends]).toEqual([BOOK, [GameResult.WIN]]);
});

// In the first row the move equals the book's first, but the book has three moves, so it is
// dropped and the search replies I2-I5. In the second the book is that one move, so it stays and
// one move of one wins before any reply.
it.each([
  ['leaves the book, even with its own move', BOOK, ['A1-A2', 'I2-I5'], []],
  ['wins a book of that one move', ['A1-A2'], ['A1-A2'], [GameResult.WIN]],
])('a move by hand %s', async (_, book, played, expected) => {
  const { ends, play, moves } = setUp(book);
  // A rook cannot go diagonally, so A1-B2 is refused. The refusal has to put the book back, or the
  // second row would not win with the next move.
  expect([play('A1-B2'), play('A1-A2')]).toEqual([false, true]);
  await pause();
  expect([moves(), ends]).toEqual([played, expected]);
});

// File E is open from red's rook on E1 to the king on E9. The result is there as soon as the move
// is played, with no reply to wait for.
it('is won by taking the king', () => {
  const { ends, play } = setUp([], '4k4/9/9/9/9/9/9/8r/4R4/3K5 w');
  play('E1-E9');
  expect(ends).toEqual([GameResult.WIN]);
});

// The first hint closes the board before it awaits the payment, so the second returns without
// paying. The game is then stopped while the payment is still pending, and the paid hint must not
// add a move to it.
it('closes hint and board while a hint is paid for, and plays none after the end', async () => {
  const { game, moves } = setUp(BOOK);
  const pay = vi.fn(paid);
  void game.hint(pay);
  void game.hint(pay);
  expect([game.canMove, pay.mock.calls.length]).toEqual([false, 1]);
  game.stop();
  await pause();
  expect(moves()).toBeNull();
});

// The second value is the outcome number that goes into the link: 1 for a win and 2 for a loss.
it.each([
  [true, 1, '这关都过了'],
  [false, 2, '过不了'],
])('shares a level (passed: %s) with a link that tells the outcome', async (isWin, outcome, words) => {
  const { screens } = new TestTable(GameKind.cchess);
  // The record has a start and no moves, so the picture shows that start. The chapter A and the
  // level number 3 join to A3 in the link.
  const level = { bigPointCode: 'A', smallPointCode: '3', smallPointTitle: '', levelNum: 3, pgn: `[FEN "${FEN}"]` };
  const { tap } = await open(new UIEndgameOver(), { ...level, isWin, bigName: '初阵', levelName: '单车' });
  await tap('btn_share');
  expect(screens.get('ShareBottom')?.data).toEqual({
    url: DNetCfg.get_Url_Share_EndGame('A3', ME, GameKind.cchess, outcome),
    title: expect.stringContaining(words),
    desc: '初阵-单车',
  });
});
