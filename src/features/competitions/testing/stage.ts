import { beforeEach, vi } from 'vitest';
import { DUser } from '#core/user.ts';
import { fakeFetch } from '#net/testing/fake-fetch.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { DMatchRule } from '#protocol/replies/competitions.ts';
import { uicenter } from '#ui/uicenter.ts';

export const settle = () => vi.advanceTimersByTimeAsync(0);

export const ruleOf = (more: Partial<DMatchRule> = {}) => ({
  competitionCode: 'A',
  title: '杯赛',
  type: GameKind.chess,
  showLayout: 1,
  ...more,
});

/** Answers by the end of the path; anything else has no result. Gives the requests. */
export function serve(results: Record<string, unknown>) {
  const sent = fakeFetch((line) => {
    const [, result] = Object.entries(results).find(([path]) => new RegExp(`${path}([? ]|$)`).test(line)) ?? [];
    return result instanceof Error ? { code: 0, msg: result.message } : { code: 1, result };
  });
  return () => sent.map(({ line }) => line);
}

/** Gives the names of the screens that were opened since it was last asked. */
export function watchScreens() {
  const show = vi.spyOn(uicenter, 'show').mockReturnValue(undefined);
  return () => show.mock.calls.splice(0).map(([name]) => name);
}

/** Each test of the file runs with fake timers, as the player "me". */
export function asPlayer(): void {
  beforeEach(() => {
    vi.restoreAllMocks();
    vi.useFakeTimers();
    DUser.playerId = 'me';
  });
}
