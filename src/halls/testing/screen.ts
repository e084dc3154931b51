import { render } from 'preact';
import { onTestFinished, vi } from 'vitest';
import type { Screen } from '#ui/screen.ts';

const settle = () => vi.advanceTimersByTimeAsync(0);

/** For tests with fake timers: shows one screen by itself, until the test ends. */
export async function open<Data>(screen: Screen<Data>, data: Data) {
  const root = document.createElement('div');
  const control = (name: string) => {
    render(screen.render(), root);
    return root.querySelector<HTMLElement>(`[data-name="${name}"]`);
  };
  onTestFinished(() => {
    screen.end();
    render(null, root);
  });
  screen.begin(data);
  await settle();
  const tap = async (name: string) => {
    control(name)?.click();
    await settle();
  };
  return { control, tap };
}
