// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { GAME_ID, TestTable } from '#play/testing/table.ts';
import { GameRespCode } from '#protocol/codes.ts';
import { type GameRecord, ServerColor } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { CCColor } from '#rules/cchess/model.ts';
import '../setup.ts';
import { cchessNotation } from '../line.ts';
import { CNChessMgr } from './manager.ts';

/**
 * Brings a fast game to its start: the manager begins the search, and the pushed QUICK_JOIN record
 * then sets up the game. `changes` replaces fields of that record, such as its text `b`.
 */
function play(changes?: GameRecord) {
  const table = new TestTable(GameKind.cchess);
  CNChessMgr.startFast();
  table.push(GameOp.QUICK_JOIN, table.record(changes));
  return { table, game: CNChessMgr.getFastGame() };
}

it('sends ICCS text, and follows the echoes with their effects into a record that reads back', () => {
  const { table, game } = play({ b: '[Game "Chinese Chess"]' });
  const moved = vi.fn();
  game.events.on('moved', table, (_, effect) => moved(effect));
  expect(game.mineColor).toBe(CCColor.RED);
  // `x` is the row from the top and `y` the column. Row 7 is rank 9 - 7 = 2, and columns 7 and 4
  // are H and E, so this is H2 to E2.
  game.actualPlay({ x: 7, y: 7 }, { x: 7, y: 4 });
  expect(table.sent()).toEqual([{ op: GameOp.MOVE, body: { cmd: 'H2-E2' }, groupId: GAME_ID }]);

  table.push(GameOp.MOVE, { s: 1, cmd: 'H2-E2', c: 0 });
  table.push(GameOp.MOVE, { s: 2, cmd: 'H7-E7', c: 0 });
  // The cannon takes the pawn on E6 and gives check through the cannon on E7. `c` is 1, so the
  // effect is `check` and not `capture`.
  table.push(GameOp.MOVE, { s: 3, cmd: 'E2-E6', c: 1 });
  table.push(GameOp.MOVE, { s: 4, cmd: 'E7-E3', c: 0 });
  expect(moved.mock.calls.flat()).toEqual([undefined, undefined, 'check', 'capture']);
  expect(game.line.text).toBe('[Game "Chinese Chess"]\n1. H2-E2 H7-E7\n2. E2-E6 E7-E3');
  // Reading the text back must give the same start, moves and turn as playing the moves one by
  // one.
  expect(cchessNotation.read(game.line.text, {})).toEqual(game.line);
});

// A0-A5 is well formed, but the rook would have to pass its own pawn on A3. Either way the step
// stays at 0 and the game is requested once.
it.each(['nonsense', 'A0-A5'])('fetches the game for the unplayable move %s', (cmd) => {
  const { table, game } = play();
  table.push(GameOp.MOVE, { s: 1, cmd });
  expect([game.currentStep, table.sentOps()]).toEqual([0, ['GAME']]);
});

it('shows the last segment of an electronic board, and takes its clocks from pushes alone', () => {
  // The last book has no moves, so the second is the one to show. Its FEN has black to move, and
  // after E9-E8 it is the turn of white, which is red on this board.
  const chessBooks = [
    { book: '1. H2-E2 H7-E7', step: 2 },
    { book: '[FEN "4k4/9/9/9/9/9/9/9/9/R2K5 b"]\n1. E9-E8', step: 1 },
    { book: '', step: 0 },
  ];
  const { table, game } = play({ chessBooks });
  expect([game.line.moves, game.currentColor]).toEqual([['E9-E8'], ServerColor.White]);
  table.push(GameOp.LIVE_TIME, [{ colorType: CCColor.BLACK, timeLeft: 42 }]);
  // Six seconds pass without either clock moving: one keeps the pushed 42 and the other its 600.
  vi.advanceTimersByTime(6000);
  expect([game.seats.top.eleTime?.timeLeft, game.seats.bottom.player?.gameTime]).toEqual([42, 600]);
  expect(table.sentOps()).toEqual([]);
});

it('holds the clock for the referee only for as long as the server says', () => {
  const { table, game } = play();
  const timeLeft = () => game.seats.bottom.player?.gameTime;
  vi.advanceTimersByTime(1000);
  // Without a time nothing is held, so one second before and two after bring 600 down to 597.
  table.push(GameOp.JUDGE);
  vi.advanceTimersByTime(2000);
  expect(timeLeft()).toBe(597);
  // Nine of the next twelve seconds are held, so three count and 597 becomes 594.
  table.push(GameOp.JUDGE, { time: 9000 });
  vi.advanceTimersByTime(12_000);
  expect(timeLeft()).toBe(594);
});

it('tells a player who appeals twice that the appeal is filed', () => {
  const { table } = play();
  table.push(GameOp.SMART_JUDGE, undefined, { code: GameRespCode.ALREADY_APPEALED });
  expect(table.screens.get('CChessNotify')?.data).toMatchObject({ title: '您的申诉已提交' });
});

it('passes over a stray token, reads a move without its bar, and keeps its board on an unreadable record', () => {
  // With `red` dropped, two moves are read, so the pushed move with step 3 is the next in order.
  const { table, game } = play({ b: '1. H2E2 red H7-E7' });
  table.push(GameOp.MOVE, { s: 3, cmd: 'H0G2' });
  // This text cannot be read, so the three moves stay, and no request goes out to replace them.
  table.push(GameOp.SNAPSHOT, table.record({ b: '[Game oops]' }));
  expect([game.line.moves, table.sentOps()]).toEqual([['H2-E2', 'H7-E7', 'H0-G2'], []]);
});
