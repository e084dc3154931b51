/*
 * Runs the replay players over a small recording, and checks which messages they raise, when, and
 * whether instantly. `replay` listens on the socket as a game would and collects the bodies, while
 * the timers are moved by hand. The last test covers the download and its cache instead.
 */
import { expect, it, onTestFinished, vi } from 'vitest';
import { Owner } from '#engine/owner.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { CSocket } from '#net/socket/socket.ts';
import { GameKind } from '#protocol/kinds.ts';
import { FConst, GameOp, localToSvrOp, svrToLocalOp } from '#protocol/operations.ts';
import { encodeRecording } from '#protocol/recording.ts';
import { TestTable } from '../testing/table.ts';
import { FRecordPlay, FStepRecordPlay } from './record-play.ts';
import { CRecordMgr } from './records.ts';

/**
 * The offset of 50 000 shows that times are counted from the first frame: `a` is stamped 51 000
 * and is due at 1000.
 */
const message = (op: GameOp, body: string, time: number) => ({
  op: localToSvrOp(op, GameKind.sudoku),
  code: 1,
  body,
  timestamp: 50_000 + time,
});
/**
 * The second GAME frame is dropped by the ordinary player, which keeps frames at 0, 1000 and 3000,
 * and is kept by the stepwise one.
 */
const MESSAGES = [
  message(GameOp.GAME, 'game', 0),
  message(GameOp.MOVE, 'a', 1000),
  message(GameOp.GAME, 'again', 1500),
  message(GameOp.MOVE, 'b', 3000),
];

/** `heard` gives the bodies delivered since its last call; those delivered instantly are in brackets. */
function replay(player = new FRecordPlay()) {
  new TestTable(GameKind.sudoku);
  const bodies: string[] = [];
  const listener = new Owner();
  for (const op of [GameOp.GAME, GameOp.MOVE] as const) {
    listener.listen(CSocket, FConst.gameEvent.get(op), ({ body = '' }, _, instant) =>
      bodies.push(instant ? `(${body})` : body),
    );
  }
  const refreshTime = vi.fn();
  const frames = MESSAGES.map((msg) => ({ op: svrToLocalOp(msg.op), msg }));
  player.init({ refreshTime }, frames);
  onTestFinished(() => {
    listener.release();
    player.clear();
  });
  return { player, refreshTime, heard: () => bodies.splice(0).join(' ') };
}

it('plays at the recorded pace, pauses at the end and then begins again', () => {
  const { player, heard } = replay();
  player.start();
  // After 29 ticks of 100 ms the time is 2900, just short of `b` at 3000. The next tick delivers
  // it and pauses, so `curTime` stays at 3000 though the timers run on.
  vi.advanceTimersByTime(2900);
  expect(heard()).toBe('game a');
  vi.advanceTimersByTime(1000);
  expect([heard(), player.playing, player.curTime]).toEqual(['b', false, 3000]);
  player.play();
  vi.advanceTimersByTime(100);
  expect(heard()).toBe('game');
});

// 2000 lies 1000 from both `a` and `b`, and the tie goes to the earlier. 2001 is 1001 from `a` but
// 999 from `b`. For 0 the search arrives at index -1, which is clamped to the first frame, and
// 9000 is past the end, so the last is taken.
it.each([
  [0, 'game', 0],
  [2000, '(game) a', 1],
  [2001, '(game) (a) b', 3],
  [9000, '(game) (a) b', 3],
])('seeks %i ms from the first frame', (time, delivered, seconds) => {
  const { player, heard, refreshTime } = replay();
  player.seek(time);
  // The clock is refreshed in a timer of 0 ms after the jump, so `refreshTime` has not been called
  // before this.
  vi.advanceTimersByTime(20);
  expect([heard(), player.curTime]).toEqual([delivered, seconds * 1000]);
  expect(refreshTime).toHaveBeenCalledExactlyOnceWith(seconds);
});

it('goes on after the frame jumped to, without delivering it twice', () => {
  const { player, heard } = replay();
  player.seek(1000);
  heard();
  player.play();
  vi.advanceTimersByTime(2000);
  expect(heard()).toBe('b');
  // Already at the last frame, `next` is clamped to it and still rebuilds the game from the start,
  // as `previous` does up to `a`.
  player.next();
  player.previous();
  expect(heard()).toBe('(game) (a) b (game) a');
});

it('keeps every frame and skips all effects when it steps', () => {
  const { player, heard } = replay(new FStepRecordPlay());
  // A jump delivers its frames at once, so no timers need to run here.
  player.seek(3000);
  expect(heard()).toBe('(game) (a) (again) (b)');
});

it('downloads a record once, and takes an empty one for a failure that can be tried again', async () => {
  const table = new TestTable(GameKind.sudoku);
  const answer = (record: string) => ({ ok: true as const, data: { record }, reply: { code: 1, msg: '', result: {} } });
  const download = vi.spyOn(LHttpAPI, 'getGameRecord').mockResolvedValue(answer(encodeRecording(MESSAGES)));
  // Used up by the first call, after which the full recording is returned.
  download.mockResolvedValueOnce(answer(''));
  const records = new CRecordMgr();
  const get = () => records.getRecord(GameKind.sudoku, 'g1');

  expect([(await get()).ok, table.toasts.length]).toEqual([false, 1]);
  // All four frames are here, since the second GAME frame is dropped by the player and not by the
  // download.
  expect(await get()).toMatchObject({ frames: { length: 4, 0: { op: { game: 8, op: 1007 }, msg: { op: 81007 } } } });
  await get();
  expect(download).toHaveBeenCalledTimes(2);
  records.clear();
  // The cache is empty again, so this makes the third download.
  await get();
  expect(download).toHaveBeenCalledTimes(3);
});
