// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest';
import { GameKind } from '#protocol/kinds.ts';
import { uicenter } from '#ui/uicenter.ts';
import { checkManual } from './check-manual.ts';

// Otherwise calls from an earlier case could stay on the spy, and the test reads the first one.
afterEach(() => vi.restoreAllMocks());

// Gobang has no reader, so even a well-formed record gets the other message.
it.each([
  ['(;SZ[9];B[ee])', GameKind.go, undefined],
  ['1. e4 e5', GameKind.chess, undefined],
  ['1. H2-E2 H9-G7', GameKind.cchess, undefined],
  ['不是棋谱', GameKind.go, '棋谱有误，请检查'],
  ['[Event 1] 1. e4', GameKind.chess, '棋谱有误，请检查'],
  ['1. e4 e5', GameKind.cchess, '棋谱有误，请检查'],
  ['1. H2-E2 H9-G7', GameKind.chess, '棋谱有误，请检查'],
  ['(;B[hh])', GameKind.gobang, '敬请期待'],
])('checks %s', (text, kind, message) => {
  const shown = vi.spyOn(uicenter, 'createWaitBox');
  expect(checkManual(text, kind)).toBe(message === undefined);
  // With no box shown there is no first call, and undefined matches undefined.
  expect(shown.mock.calls[0]?.[0]).toBe(message);
});
