// @vitest-environment happy-dom
import { render } from 'preact';
import { expect, test } from 'vitest';
import { GameKind } from '#protocol/kinds.ts';
import { WatchFightItem } from './live-item.tsx';

// Renders a live row with one player for the colours 0, 1 and 2 and compares the labels of the
// colour marks found. Go and gobang list two labels because their third colour gets no mark.
test.each([
  [GameKind.go, ['黑方', '白方']],
  [GameKind.gobang, ['黑方', '白方']],
  [GameKind.cchess, ['黑方', '红方', '红方']],
  [GameKind.chess, ['黑方', '白方', '黑方']],
  [GameKind.checkers, ['黑方', '白方', '黑方']],
  [GameKind.sudoku, ['蓝方', '红方', '蓝方']],
] as const)('the hall of game %i marks the colours 0, 1 and 2 in its own way', (kind, marks) => {
  const page = document.createElement('div');
  const shown = [0, 1, 2].flatMap((c) => {
    render(
      <WatchFightItem kind={kind} game={{ id: 'g', crt: 0, on: 2, rn: 0, pp: [{ nn: '听雨', c }] }} onTap={() => {}} />,
      page,
    );
    // A missing mark yields an empty array, which `flatMap` drops, so the result is shorter
    // instead of holding a blank.
    return page.querySelector('[aria-label$="方"]')?.getAttribute('aria-label') ?? [];
  });
  expect(shown).toEqual(marks);
});
