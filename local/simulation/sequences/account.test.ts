// @vitest-environment happy-dom
import { expect, it } from 'vitest';
import { DUser } from '#core/user.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { credentials } from '#net/session/credentials.ts';
import { LoginMgr } from '#net/session/login.ts';
import { SmsCodes } from '#server/accounts/sms.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { World } from '../world.ts';

/**
 * Fills a field as a person would. Setting the value from code fires no event, so the input event
 * is sent by hand, and it bubbles so that listeners further up hear it too.
 */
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
  // Set before the tap, so that it is in place when the request goes out.
  world.line.doom('api/player/bindMobile', 'answer lost');
  await world.tap('btn_commit');
  await world.until(() => world.screens.at(-1) === 'BindPhoneSuccess');
  // Both sides are compared: what the client believes and what the server has stored.
  expect([DUser.bindPhone, world.me.player.mobile]).toEqual([mobile, mobile]);
});

it('an answer that outlives its session changes nothing in the next account', async () => {
  const world = await World.open();
  world.line.doom('api/player/update', 6000);
  // Not awaited, because its answer is meant to arrive only after the next account has logged in.
  void LHttpAPI.playerUpdate_API({ nickName: '第一人' });
  await world.pass(300);
  LoginMgr.exitSucc();
  uicenter.removeShowUI([]);
  const { tokens } = world.server.login({ nickName: '第二人' });
  // The second account's tokens have to be in place before autoLogin, which is given none itself.
  credentials.adopt(tokens.access_token, tokens.refresh_token, tokens.salt);
  void LoginMgr.autoLogin();
  await world.until(() => uicenter.checkShowUI('HallScene'));
  // The first answer is due 6000 ms after its request; 300 ms passed before the exit, so another
  // 6000 ms from the hall is surely beyond it.
  await world.pass(6000);
  expect(DUser.nickName).toBe('第二人');
});
