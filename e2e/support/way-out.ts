import type { Page } from '@playwright/test';
import type { Harness } from '#server/testing/harness.ts';
import { look } from './inspect.ts';
import type { Stage } from './stage.ts';

const TRIES = 24;
const LONGEST_EXAM_MS = 60 * 60_000;

export const atLobby = (screens: string[]) => screens.at(-1) === 'HallScene';

/**
 * Leaves screens as a player would, until `isOut`: by the back key, then by the buttons of a dialog that wants an
 * answer, then by waiting. Answers whether it got out.
 */
export async function findWayOut(
  page: Page,
  advance: (ms: number) => Promise<void>,
  isOut: (screens: string[]) => boolean,
): Promise<boolean> {
  const visits = new Map<string, number>();
  for (let tries = 0; tries < TRIES * 2; tries++) {
    const screens = (await page.evaluate(look)).screens.filter((name) => name !== 'UICommonWaitBox');
    if (isOut(screens)) return true;
    const visit = visits.get(screens.join()) ?? 0;
    visits.set(screens.join(), visit + 1);
    if (visit === TRIES) break;
    await page.evaluate(press, { visit, seen: screens.length });
    if (visit > 0) await advance(visit < 6 ? 400 : 4000);
  }
  return false;
}

/** An `advance` for `findWayOut`. An exam has no exit but the end of its time, and the search itself may resume one. */
export function outwaitingExams(page: Page, stage: Stage, server: Harness): (ms: number) => Promise<void> {
  return async (ms) => {
    const { screens } = await page.evaluate(look);
    if (screens.at(-1)?.endsWith('ExamGame')) server.advance(LONGEST_EXAM_MS);
    await stage.advance(ms);
  };
}

/** Runs in the page. A question that leaving has raised is answered by its last button, which is the "yes". */
async function press({ visit, seen }: { visit: number; seen: number }): Promise<void> {
  const open = [...document.querySelectorAll('[data-screen]:not([data-screen="UICommonWaitBox"])')];
  // A late answer has closed the screen meanwhile: the press would close the one under it.
  if (open.length < seen) return;
  const top = open.at(-1);
  const buttons = [...(top?.querySelectorAll<HTMLElement>('button:enabled') ?? [])].reverse();
  const leaves = (button: HTMLElement) =>
    /返回|关闭|离开|退出|取消|跳过|解散/.test(button.ariaLabel ?? button.textContent);
  const ways = buttons.filter((button) => leaves(button) || button.closest('[role="dialog"]'));
  const asks = top?.matches('[data-screen$="Box"], [data-screen="UISystemMessage"]');
  const button = asks ? ways[visit % ways.length] : visit % 2 ? ways[(visit >> 1) % ways.length] : undefined;
  // The lock stops a finger, but not the back key.
  if (button && !document.querySelector('[data-name="busy"]')) button.click();
  else dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }));
  await new Promise((resolve) => setTimeout(resolve));
}
