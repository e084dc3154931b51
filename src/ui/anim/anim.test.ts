/*
 * Tests the life of an animation from start to end: how sequences finish, loop, stop and run out
 * of time, and how the queue hands over from one entry to the next. Fake timers stand in for the
 * clock, so seconds of playing pass at once.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { Owner } from '#engine/owner.ts';
import { giftSkeletons } from './gift-skeletons.tsx';
import { CAnimationMgr } from './queue.ts';
import { AnimationBox, SkeletonMgr, skeletonAniManager } from './skeleton-manager.ts';
import { SkeAnimPath } from './skeletons.tsx';

const MIDDLE = { x: 0, y: 0 };

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

// The wrong name leaves an empty sequence, which ends through a timer of 0 ms, hence the one extra
// call. The 8000 ms must outlast the longest sequence, so a longer clip may need more.
it('ends every animation, also one asked for by a wrong name, and takes it away', () => {
  const box = new AnimationBox(new Owner());
  const all = [...Object.values(SkeAnimPath), ...Object.values(giftSkeletons(11) ?? {})];
  const onEnd = vi.fn();
  for (const skeleton of all)
    SkeletonMgr.play(skeleton, box, MIDDLE, { animations: Object.keys(skeleton.clips), onEnd });
  SkeletonMgr.play(SkeAnimPath.laba, box, MIDDLE, { animations: ['missing'], onEnd });
  vi.advanceTimersByTime(8000);
  expect(onEnd).toHaveBeenCalledTimes(all.length + 1);
  expect(box.armatures).toEqual([]);
});

// Both playings share `onEnd`. Stopping `a` reports once; releasing the owner must add no call and
// leave no timer running.
it('loops the last clip until it is stopped, and ends silently with its owner', () => {
  const box = new AnimationBox(new Owner());
  const onEnd = vi.fn();
  const options = { animations: ['weiqisb1', 'weiqisb2'], loop: true, onEnd };
  SkeletonMgr.play(SkeAnimPath.go_Lose, box, MIDDLE, { ...options, tag: 'a' });
  const second = SkeletonMgr.play(SkeAnimPath.go_Lose, box, MIDDLE, { ...options, tag: 'b' });
  vi.advanceTimersByTime(9000);
  expect(second.clip).toBe(SkeAnimPath.go_Lose.clips.weiqisb2);
  SkeletonMgr.stop(SkeAnimPath.go_Lose, 'a');
  expect(box.armatures).toEqual([second]);
  box.owner.release();
  expect(onEnd).toHaveBeenCalledOnce();
  expect(vi.getTimerCount()).toBe(0);
});

// With `seconds` set, running out of clips does not end the sequence; only the timer does. The
// checks fall at 8900 and 9100 ms, on either side of the 9 seconds.
it.each([true, false])('ends an animation after its seconds, neither sooner nor later (looping: %s)', (loop) => {
  const box = new AnimationBox(new Owner());
  const onEnd = vi.fn();
  skeletonAniManager.playSkeletonAni(box, SkeAnimPath.go_Lose, MIDDLE, { loop, seconds: 9, onEnd });
  vi.advanceTimersByTime(8900);
  expect(box.armatures).toHaveLength(1);
  vi.advanceTimersByTime(200);
  expect([box.armatures, onEnd.mock.calls.length]).toEqual([[], 1]);
});

it('runs queued animations in turn, and flushes each exactly once', () => {
  const queue = new CAnimationMgr();
  const steps: string[] = [];
  for (const name of 'abc') {
    // Reports its end while being flushed. If the entries were still queued then, clearing `b`
    // would start `c`.
    const clear = () => {
      steps.push(`clear ${name}`);
      queue.animationOver();
    };
    queue.addAnimation(() => steps.push(name), clear);
  }
  // Ends `a`, so `b` is running and `c` waiting when the flush comes. `a` is therefore not
  // cleared, and `d` finds the queue idle and starts at once.
  queue.animationOver();
  queue.endAnimations();
  queue.addAnimation(() => steps.push('d'));
  expect(steps).toEqual(['a', 'b', 'clear b', 'clear c', 'd']);
});
