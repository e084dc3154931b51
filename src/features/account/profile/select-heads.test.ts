// @vitest-environment happy-dom
import { render } from 'preact';
import { expect, it, onTestFinished, vi } from 'vitest';
import { LHttpAPI } from '#net/http/api.ts';
import { failure } from '#net/http/result.ts';
import { UISelectHeads } from './select-heads.tsx';

// The avatar request stays open until `answer` is called, while the frame request fails. The late
// avatars arrive with the frame tab in view and must not replace its retry button.
it('does not take the late answer of the other tab for its own', async () => {
  let answer = () => {};
  vi.spyOn(LHttpAPI, 'getSelectHeads_API').mockReturnValue(
    new Promise((resolve) => (answer = () => resolve({ ok: true, data: ['a'], reply: { code: 1, result: ['a'] } }))),
  );
  vi.spyOn(LHttpAPI, 'getSelectHeadBoxs').mockResolvedValue(failure());
  const screen = new UISelectHeads();
  screen.begin(undefined);
  onTestFinished(() => screen.end());
  const root = document.createElement('div');
  // Renders before each query, so that the selector meets the present state of the screen.
  const find = (selector: string) => {
    render(screen.render(), root);
    return root.querySelector<HTMLElement>(selector);
  };
  find('[role=tab]:last-child, [role=radio]:last-child')?.click();
  await vi.waitFor(() => expect(find('[data-name=btn_retry]')).not.toBeNull());
  answer();
  // A timer runs after the promise callbacks already waiting, so the late answer has been handled
  // by then.
  await new Promise((resolve) => setTimeout(resolve));
  expect(find('[data-name=btn_retry]')).not.toBeNull();
});
