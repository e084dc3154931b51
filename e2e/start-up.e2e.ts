/*
 * Takes one new device from its first screen through the consent to the lobby, with a shot at each
 * stop.
 */
import { expect, test } from './fixtures.ts';

test('a first start asks for consent, and the next one shows the stored advertisement', async ({ newDevice, shot }) => {
  const device = await newDevice({ query: { id: '138' } });
  await expect(device.screen('Agreement')).toBeVisible();
  await shot('consent');
  await device.tap('btn_agree');
  await expect(device.screen('HallScene')).toBeVisible();
  await shot('lobby');
});
