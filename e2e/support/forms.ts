/*
 * Fills in and sends the forms of one screen at a time. `formOf` looks up each control inside the
 * named screen, so a control of the same name on another open screen is not hit. The menu helpers
 * build on it: a setting is reached through the lobby's menu, then tapped on the settings screen.
 */
import { expect } from '@playwright/test';
import { SmsCodes } from '#server/accounts/sms.ts';
import type { Harness } from '#server/testing/harness.ts';
import type { Device } from './stage.ts';
import { expectToast } from './steps.ts';

const PICTURE = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mPcoK/9HwAFBQIL3yHkZQAAAABJRU5ErkJggg==';

/** The steps of one open screen. */
export function formOf(device: Device, name: string) {
  const screen = device.screen(name);
  const control = (controlName: string) => screen.getByTestId(controlName);
  return {
    screen,
    control,
    tap: (controlName: string) => control(controlName).click(),

    async fill(inputs: Record<string, string>): Promise<void> {
      for (const [input, text] of Object.entries(inputs)) await control(input).fill(text);
    },

    async tapFor(controlName: string, toast: string): Promise<void> {
      await control(controlName).click();
      await expectToast(device, toast);
    },

    /** Has a code sent to `mobile`, and types it in. */
    async enterCode(server: Harness, mobile: string, button = 'button_code', input = 'input_code'): Promise<void> {
      await control(button).click();
      // Waits for the click to take effect before the code is read on the next line, as an earlier
      // read could come too soon.
      await expect(control(button)).toBeDisabled();
      await control(input).fill(server.service(SmsCodes).lastCode(mobile) ?? '');
    },

    /** `content` is Base64. */
    async addPhoto(slot: number, content = PICTURE): Promise<void> {
      // Counted first, so that it also works beside earlier photos: with two there, it waits for
      // three remove buttons.
      const before = await control('btn_remove').count();
      const file = { name: 'a.png', mimeType: 'image/png', buffer: Buffer.from(content, 'base64') };
      await screen.locator('input[type=file]').nth(slot).setInputFiles(file);
      await expect(control('btn_remove')).toHaveCount(before + 1);
    },
  };
}

/** Opens an entry of the lobby's more menu, which stays open under what it has opened. */
export async function openFromMenu(device: Device, entry: string): Promise<void> {
  const lobby = formOf(device, 'HallScene');
  await expect(lobby.control('btn_more')).toBeVisible();
  // `isVisible` does not wait, hence the check above. The menu may still be open from an earlier
  // entry, and then needs no tap.
  if (!(await lobby.control('view_more').isVisible())) await lobby.tap('btn_more');
  await lobby.tap(entry);
}

export async function openSetting(device: Device, entry: string): Promise<void> {
  await openFromMenu(device, 'btn_setting');
  await formOf(device, 'Setting').tap(entry);
}
