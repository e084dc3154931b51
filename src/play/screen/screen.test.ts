// @vitest-environment happy-dom
import { expect, it, onTestFinished, vi } from 'vitest';
import { switches } from '#core/storage/switches.ts';
import { serverNow, setServerTime } from '#core/time/time.ts';
import { Owner } from '#engine/owner.ts';
import { ChatType, MsgType } from '#protocol/chat.ts';
import '#net/messages/chat.ts';
import { ClockType, type DGameEnd, ServerColor } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { GameLine } from '../model/line.ts';
import { GameResult, getResultByDGameEnd, scoreChange } from '../model/result.ts';
import { Seats } from '../online/seats.ts';
import { GAME_ID, RIVAL, TestTable } from '../testing/table.ts';
import { Bubbles } from './bubbles.ts';
import { playerClock } from './clock-line.ts';
import { showAwards } from './end-chain.ts';
import { seatStatus } from './panel-players.ts';
import { Review, type Segments } from './review.ts';

const { Black, White } = ServerColor;

// A part of -1 is left out, while 0 is still written. `left` is the step time if there is one,
// then the game time, then the byo-yomi seconds; with none of them there is no clock at all.
it.each([
  [1200, 30, -1, -1, '局时 20:00 步时 00:30', 30],
  [3725, 0, -1, -1, '局时 01:02:05 步时 00:00', 0],
  [600, -1, 3, 30, '局时 10:00 3次 30秒', 600],
  [-1, -1, 2, 25, '2次 25秒', 25],
  [-1, -1, 0, 0, undefined, undefined],
])('writes the clock %i, %i, %i x %i', (gameTime, stepTime, secondsCnt, seconds, text, left) => {
  const clock = playerClock({ tp: ClockType.GameTime, gameTime, stepTime, secondsCnt, seconds });
  // `parts` holds pairs of label and value, flattened here to compare them as one string.
  expect([clock?.parts.flat().join(' '), clock?.left]).toEqual([text, left]);
});

// `sc` lists Black's score before White's, so '-7.5,12' gives White 12. In the last row the `tgs`
// text overrides a decisive `rs`, and the score goes with it.
it.each<[DGameEnd, ServerColor, GameResult, number | undefined]>([
  [{ rs: '1-0', sc: '-7.5,12' }, White, GameResult.WIN, 12],
  [{ rs: '1-0', sc: '-7.5,12' }, Black, GameResult.LOSS, -7.5],
  [{ rs: '1/2-1/2', sc: '0,0' }, Black, GameResult.DRAW, 0],
  [{ rs: '0-1', tgs: '无效对局', sc: '5' }, Black, GameResult.UNKNOWN, undefined],
])('reads the end %o for colour %i', (end, color, result, score) => {
  expect([getResultByDGameEnd(end, color), scoreChange(end, color)]).toEqual([result, score]);
});

// The last row has one entry known and the other not, which suppresses the mark; with both unknown
// it appears.
it.each([
  [undefined, undefined, '离线'],
  [true, true, '离线'],
  [false, true, '未进入'],
  [true, undefined, undefined],
])('marks an offline seat whose entry is %s and the other %s', (entered, other, status) => {
  const seats = new Seats();
  seats.top.online = false;
  seats.top.entered = entered;
  seats.bottom.entered = other;
  expect(seatStatus(seats.top, seats)).toBe(status);
});

it('follows a growing game from its last move only, and steps across segments', () => {
  const line = (start: string, moves: string): GameLine => ({ start, moves: [...moves], turn: White, text: '' });
  let segments: Segments = [line('one', 'ab')];
  // The closure reads the variable, so assigning `segments` below acts as a new state of the
  // record.
  const review = new Review(() => segments);
  const shown = () => `${review.line.start}:${review.line.moves.join('')}`;
  segments = [line('one', 'abc')];
  // Nothing is held yet, so the cursor moved along from 2 to 3.
  expect(shown()).toBe('one:abc');
  review.transStep(2);
  segments = [line('one', 'abc'), line('two', 'de')];
  // Held at 2 while the total grows to 3 + 2 = 5. Taking one move off a line where White is to
  // play leaves Black to play.
  expect([shown(), review.line.turn, review.maxStep]).toEqual(['one:ab', Black, 5]);
  // Step 4 uses up the three moves of the first segment and leaves one for the second.
  review.transStep(4);
  expect(shown()).toBe('two:d');
  segments = [line('one', 'xyzxyz')];
  // The new moves do not continue the held line, so the held step 4 is dropped and the cursor goes
  // to the end.
  expect(review.curStep).toBe(6);
});

it('can keep the step that it showed, even the last, when a longer record takes the place of the game', () => {
  const line = (moves: string): GameLine => ({ start: '', moves: [...moves], turn: White, text: '' });
  let shown = line('ab');
  const review = new Review(() => [shown]);
  const refresh = (moves: string) => {
    const earlier = shown;
    shown = line(moves);
    review.keepStepOf(earlier);
    return review.curStep;
  };
  // The cursor starts on the last move, 2, and `keepStepOf` holds it there in the record of four.
  // It stays at 2 even though the next moves differ, and a record of one move brings it down to 1.
  expect(['abcd', 'xyzxyz', 'x'].map(refresh)).toEqual([2, 2, 1]);
});

it('gives each fresh message of this game its own five seconds, and only a dot while chat is blocked', () => {
  // The phone is a minute ahead.
  setServerTime(Date.now() - 60_000);
  const table = new TestTable(GameKind.unknown);
  const [owner, bubbles] = [new Owner(), new Bubbles()];
  onTestFinished(() => {
    owner.release();
    // Puts the server clock back so that the shift does not reach later tests.
    setServerTime(Date.now());
  });
  bubbles.start(owner, 'cchess', () => GAME_ID);
  const say = (ct: string, age = 0, group_id = GAME_ID) =>
    table.push(
      GameOp.MSG,
      { ct, c: ChatType.PUBLIC, t: MsgType.TEXT, d: serverNow() - age },
      { op: GameOp.MSG, group_id },
    );
  // One millisecond too old: the message aged 6000 further down is still shown.
  say('旧', 6001);
  say('别处', 0, 'other');
  expect(bubbles.textOf(RIVAL)).toBeUndefined();
  say('你好');
  vi.advanceTimersByTime(3000);
  say('好棋', 6000);
  vi.advanceTimersByTime(3000);
  // Six seconds after the first message its time is over, but the second one's five seconds began
  // three seconds ago.
  expect(bubbles.textOf(RIVAL)).toBe('好棋');
  // Now 5.1 seconds after the second message, so its bubble is gone before chat is blocked.
  vi.advanceTimersByTime(2100);
  switches.chat.setCChess(true);
  say('在吗');
  expect([bubbles.textOf(RIVAL), bubbles.unread]).toEqual([undefined, true]);
});

it("shows the player's own prize, then his last card, and only then the result", () => {
  const { screens } = new TestTable(GameKind.cchess);
  // The mocked tip never closes by itself, so the test calls `backCall` by hand to move the chain
  // on.
  const tip = vi.spyOn(uicenter, 'showSystemTip').mockReturnValue();
  const result = vi.fn();
  const end = {
    zgh: [{ c: White, hs: 1, am: 100 }],
    nar: [1, 2].map((ct) => ({ c: White, t: 1, ct })),
  };
  showAwards(end, White, result);
  // While the prize is announced, the card's screen must not be open yet.
  expect([tip.mock.lastCall?.[0].tip, screens.size]).toEqual(['恭喜您获得100元', 0]);
  tip.mock.lastCall?.[0].backCall?.();
  // Of the two cards only the one with `ct` 2 is shown, and the result is handed to it as the
  // callback.
  expect(screens.get('CardRecive')?.data).toMatchObject({ cardType: 2, callBack: result });
  expect(result).not.toHaveBeenCalled();
  showAwards(end, Black, result);
  // Black has no prize or card in `end`, so the result comes at once; a count of one also shows
  // that White's chain had not called it.
  expect(result).toHaveBeenCalledOnce();
});
