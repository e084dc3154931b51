// @vitest-environment happy-dom
import { expect, it, onTestFinished, vi } from 'vitest';
import { audio } from '#core/sound/audio.ts';
import { Sounds } from '#core/sound/sounds.ts';
import { TimeLineEnum } from '#ui/anim/timeline.ts';
import { MoveFlash } from './flash.tsx';

// Both flashes list the same timeline, so `flash.show` takes it over from `beneath`, whose `clear`
// then returns early. `capture` is not listed, so that call leaves the check in place.
it('holds a flash between its appearing and its fading, on the board that asked for it alone', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  vi.spyOn(audio, 'playTip').mockReturnValue();
  const effects = { check: { sound: Sounds.tip.chess_check, timeline: TimeLineEnum.chess_general } };
  const [beneath, flash] = [new MoveFlash(effects), new MoveFlash(effects)];
  beneath.show('check');
  flash.show('check');
  flash.show('capture');
  beneath.clear();
  vi.advanceTimersByTime(250);
  expect([beneath.shown, flash.shown]).toMatchObject([
    undefined,
    { effect: 'check', timeline: { scale: 1, alpha: 1 } },
  ]);
  // 250 + 350 makes 600 ms, past the fade: the timeline has stopped playing, which empties `shown`
  // without a `clear`.
  vi.advanceTimersByTime(350);
  expect(flash.shown).toBeUndefined();
});
