// @vitest-environment happy-dom
import { expect, it } from 'vitest';
import { DUser } from '#core/user.ts';
import { SmsCodes } from '#server/accounts/sms.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { World } from '../world.ts';

async function type(world: World, name: string, text: string): Promise<void> {
  const input = world.controls.find(({ dataset }) => dataset.name === name);
  if (!(input instanceof HTMLInputElement)) throw new Error(`No field ${name}`);
  input.value = text;
  input.dispatchEvent(new Event('input', { bubbles: true }));
  await world.pass(100);
}

it('a number that was bound without an answer counts as bound', async () => {
  const world = await World.open({ mobile: '' });
  const mobile = '13900000009';
  uicenter.show('BindPhoneMessage', UILayer.sceneTop);
  await world.pass(1000);
  await type(world, 'input_phone', mobile);
  await world.tap('button_code');
  await world.pass(1000);
  await type(world, 'input_code', world.service(SmsCodes).lastCode(mobile) ?? '');
  world.line.doom('api/player/bindMobile', 'answer lost');
  await world.tap('btn_commit');
  await world.until(() => world.screens.at(-1) === 'BindPhoneSuccess');
  expect([DUser.bindPhone, world.me.player.mobile]).toEqual([mobile, mobile]);
});
