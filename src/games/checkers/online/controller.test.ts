// @vitest-environment happy-dom
import { describe, expect, it, onTestFinished, vi } from 'vitest';
import { SOCKET_EVENT } from '#core/events.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { CSocket } from '#net/socket/socket.ts';
import { DRoom, enterRoom } from '#play/model/room.ts';
import { ME, TestTable } from '#play/testing/table.ts';
import { DrawLotsState } from '#protocol/draw-lots.ts';
import { checkersRule, type GameRecord, GameState, ServerColor } from '#protocol/game.ts';
import { GameGt, GameKind, RoomType } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { Hold } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { startOf } from '../line.ts';
import { CCheckers } from './controller.ts';

/**
 * Game 1 of a match that opens with a drawing. Cases that want no drawing override drawLots, or
 * pass an empty record instead.
 */
const MATCH = { gt: GameGt.MATCH, r: checkersRule.checkers64draw, gameRule: 2, gn: 1, drawLots: 1 };

/**
 * Brings a new game to the board by way of matching. from_id names the sender of the arrangement,
 * so another value than ME tests a message that is not the user's own. dialogs lists what is open
 * besides the game screen.
 */
function paired(changes: GameRecord = MATCH, from_id = ME) {
  const table = new TestTable(GameKind.checkers);
  const game = new CCheckers();
  enterRoom(RoomType.MATCH);
  game.entry.startMatching(true, 0);
  table.push(GameOp.JOIN_MATCH_ARRANGE, table.record(changes), { from_id });
  onTestFinished(() => game.end());
  const dialogs = () => [...table.screens.keys()].filter((name) => name !== 'CheckersGame');
  return { table, game, dialogs };
}

// Each row holds the record, the sender, whether the board is the one of 64 squares, and the
// requests that follow. A Waiting record asks as well, since the join operations are heard without
// a look at the state. The last row keeps drawLots at 1, yet its rule gives the other board and no
// request.
it.each([
  [MATCH, ME, true, ['DRAW_LOTS_STATUS']],
  [{ ...MATCH, s: GameState.Waiting }, ME, true, ['DRAW_LOTS_STATUS']],
  [MATCH, 'rival', true, []],
  [{ ...MATCH, drawLots: 0, r: checkersRule.checkers64 }, ME, true, []],
  [{ ...MATCH, r: '26,W,8,8,A0,1' }, ME, false, []],
])('takes the board and the drawing from the record: %#', (record, from, is64, requests) => {
  const { table, game } = paired(record, from);
  expect([startOf(game.line).is64, table.sentOps()]).toEqual([is64, requests]);
});

it('fetches the game after a reconnection in which the end of the drawing may have been missed', () => {
  const { table } = paired();
  CSocket.event(SOCKET_EVENT.LOGIN_SUCCESS);
  expect(table.sentOps()).toContain('GAME');
});

it('fetches the game again for a move that cannot be played', () => {
  const { table, game } = paired({});
  // 32-23 skips a row without taking a piece, so it is refused: the step stays at 0 and the record
  // is asked for.
  table.push(GameOp.MOVE, { s: 1, cmd: '32-23' });
  expect([game.currentStep, table.sentOps()]).toEqual([0, ['GAME']]);
});

// The three answers are the user's own move coming back, an error code without a body, and a whole
// record. The same move is sent anew before each of them.
it('awaits the answer to a sent move until its echo, a refusal or a new record', () => {
  const { table, game } = paired({});
  const answers = [
    () => table.push(GameOp.MOVE, { s: 9, cmd: '32-28' }, { from_id: ME }),
    () => table.push(GameOp.MOVE, undefined, { from_id: ME, code: 3 }),
    () => table.push(GameOp.GAME, table.record()),
  ];
  for (const answer of answers) {
    game.sendMove({ cmd: '32-28' });
    // Read before the answer is pushed, so that the pair shows the flag both set and cleared.
    const wasMoving = game.awaitsEcho;
    answer();
    expect([wasMoving, game.awaitsEcho]).toEqual([true, false]);
  }
});

it('leads through the drawing, and tells only a late player of its result', () => {
  const { table, game, dialogs } = paired();
  const status = (body: object) => table.push(GameOp.DRAW_LOTS_STATUS, body);
  // The user has White, and y is Black's lot. Only the opponent has drawn, so the user is still
  // asked to.
  status({ status: DrawLotsState.Open, y: '7', leftTime: 30 });
  expect(dialogs()).toEqual(['UICheckersDrawDialog']);
  // Now x brings the user's own lot: the dialog goes and he waits.
  status({ status: DrawLotsState.Open, x: 'IX', leftTime: 20 });
  expect([dialogs(), game.lots.waitingWith]).toEqual([[], 'IX']);

  // Discards the requests made so far, so that the GAME looked for below is the one that follows
  // the opening.
  table.sent();
  table.push(GameOp.DRAW_LOTS_END, { bookName: '侧锋局', book: 'W:W21:B1' });
  expect([dialogs(), game.lots.waitingWith]).toEqual([['UICheckersStartDialog'], undefined]);
  // Lets OPENING_SHOWN_MS run out, which is when onDrawEnd asks for the game.
  vi.advanceTimersByTime(2000);
  expect(table.sentOps()).toContain('GAME');
  table.push(GameOp.GAME, table.record(MATCH));
  vi.advanceTimersByTime(4000);
  // With the fetched record in place the clock of White, who is to move, has to run.
  expect(game.seats.bottom.player?.gameTime).toBeLessThan(600);

  // A result in the body keeps the delay dialog away. The same status without one brings it up.
  status({ status: DrawLotsState.Over, x: 'IX', result: 1 });
  expect(dialogs()).not.toContain('UICheckersDelayDialog');
  status({ status: DrawLotsState.Over, x: 'IX' });
  expect(table.screens.get('UICheckersDelayDialog')?.data).toMatchObject({ result: 'IX' });
});

it('makes an interval of the end of game 1, is deaf to that game, and ends with game 2', () => {
  const { table, game } = paired();
  const [halfEnded, ended] = [vi.fn(), vi.fn()];
  game.events.on('halfEnded', table, halfEnded);
  game.events.on('ended', table, ended);
  const draw = { a: true, s: GameState.Ended, rs: '1/2-1/2', cdt: 30 };
  // The end of game 1 arrives twice, as the agreed draw and as the game's end, but may make only
  // one interval.
  table.push(GameOp.CNF_DRAW, draw);
  table.push(GameOp.GAME_END, draw);
  expect([halfEnded.mock.calls, ended.mock.calls]).toEqual([[[draw, ServerColor.White]], []]);

  table.sent();
  const second = { group_id: 'g2', from_id: ME };
  // The record of game 2 still has drawLots at 1, yet no status is asked for.
  table.push(GameOp.JOIN_MATCH_ARRANGE, table.record({ ...MATCH, id: 'g2', gn: 2 }), second);
  vi.advanceTimersByTime(11_000);
  expect([game.isSelfTurn(), table.sentOps()]).toEqual([true, []]);
  table.login();
  expect(table.sentOps()).toEqual(['CHECK_GAME_END', 'GAME']);
  // The same kind of ending that would make an interval in game 1 closes the match in game 2.
  table.push(GameOp.RESIGN, { rs: '1-0' }, second);
  expect(ended).toHaveBeenCalledOnce();
});

describe('game 2', () => {
  // Without a drawing, so that its status request does not mix with the requests under test.
  const FIRST = { ...MATCH, drawLots: 0 };
  const SECOND = { ...FIRST, id: 'g2', gn: 2 };
  // cdt is what announces game 2. A test below drops it, and the match then ends at once.
  const END = { s: GameState.Ended, rs: '1-0', cdt: 30 };
  // Stands in for the HTTP query for a running game: it names the given game, or answers with
  // empty data when there is none. The spy is returned so that a test can see whether the query
  // was made.
  const serverNames = (gameId?: string) => {
    const data = gameId ? { type: GameKind.checkers, gameId } : {};
    return vi.spyOn(LHttpAPI, 'getGaming').mockResolvedValue({ ok: true, data, reply: { code: 1, result: data } });
  };

  it('is not asked for while the socket lives', async () => {
    const { table, game } = paired(FIRST);
    const asked = serverNames();
    table.push(GameOp.RESIGN, END);
    // A whole minute without word of game 2 leads neither to the query nor to a socket request,
    // and the wait is not given up.
    await vi.advanceTimersByTimeAsync(60_000);
    expect([asked.mock.calls, table.sentOps(), game.twoGames.isInVain]).toEqual([[], [], false]);
  });

  // Each row holds a label, the game id the server names, the state of game 2, and the flags
  // expected. Only a game that is being played ends the interval, and only a missing id makes the
  // wait vain.
  it.each([
    ['running', 'g2', GameState.Playing, { isInterval: false, isInVain: false }],
    ['waiting', 'g2', GameState.Waiting, { isInterval: true, isInVain: false }],
    ['gone', undefined, GameState.Ended, { isInterval: true, isInVain: true }],
  ])('is found %s when a login brings the end of game 1', async (_, gameId, s, expected) => {
    const { table, game } = paired(FIRST);
    vi.spyOn(uicenter, 'hold', 'get').mockReturnValue(Hold.game);
    serverNames(gameId);
    table.login();
    table.push(GameOp.CHECK_GAME_END, END);
    // No time passes, but the mocked query's promise settles before the record of game 2 is
    // pushed.
    await vi.advanceTimersByTimeAsync(0);
    table.push(GameOp.GAME, table.record({ ...SECOND, s }), { group_id: 'g2' });
    const { isInterval, isInVain } = game.twoGames;
    expect({ isInterval, isInVain }).toEqual(expected);
    // The room must still be a match on screen after all this, and the user has the turn only
    // where game 2 is running.
    expect([DRoom.roomType, game.isSelfTurn(), game.isOnScreen]).toEqual([RoomType.MATCH, !isInterval, true]);
  });

  it('is not waited for when the end of game 1 does not announce it', () => {
    const { table, game } = paired(FIRST);
    const ended = vi.fn();
    game.events.on('ended', table, ended);
    table.push(GameOp.GAME_END, { ...END, cdt: undefined });
    expect([ended.mock.calls.length, game.twoGames.isInterval]).toEqual([1, false]);
  });

  it('is taken while game 1 is still held', () => {
    const { table, game } = paired(FIRST);
    // No end of game 1 has been pushed, so the arrangement itself has to displace it.
    table.push(GameOp.JOIN_MATCH_ARRANGE, table.record(SECOND), { group_id: 'g2' });
    expect(game.gameId).toBe('g2');
  });

  it('shows a viewer the interval while it waits', () => {
    const { table, game } = paired(FIRST);
    const halfEnded = vi.fn();
    game.events.on('halfEnded', table, halfEnded);
    game.entry.startWatch('g2', false);
    // A viewer hears no end of game 1. Its result comes inside the waiting record of game 2, as
    // lg, and is joined with cdt into the one object that halfEnded carries.
    const waiting = { ...SECOND, s: GameState.Waiting, pp: [{ id: 'a' }, { id: 'b' }], lg: { rs: '1-0' }, cdt: 9 };
    table.push(GameOp.GAME, table.record(waiting), { group_id: 'g2' });
    expect(halfEnded.mock.calls).toEqual([[{ rs: '1-0', cdt: 9 }, ServerColor.Black]]);
  });
});
