/*
 * Runs the account changes through real requests and then asks the services what is left: which
 * password holds, which session still renews, which player an identity leads to. The codes come
 * straight from SmsCodes, whose send returns them. The order of steps matters, because codes are
 * used up, proofs of a number are remembered and a password change ends the sessions opened before
 * it.
 */
import { expect, test } from 'vitest';
import { testServer } from '../testing/server.ts';
import { Accounts } from './accounts.ts';
import { Sessions } from './sessions.ts';
import { SmsCodes } from './sms.ts';

const MOBILE = '13812345678';

test('a new password needs the old one or a code, and ends every session', async () => {
  const server = await testServer();
  const first = server.login({ mobile: MOBILE });
  const path = 'api/player/setAccountAndPassword';
  await first.post(path, { password: 'secret1', rePassword: 'secret1' });
  expect(() => server.service(Sessions).refresh(first.tokens.refresh_token)).toThrow();

  const change = { password: 'secret2', rePassword: 'secret2' };
  // The first change revoked the old tokens, so each attempt logs in anew. An undefined
  // oldPassword reaches the check as ''.
  for (const oldPassword of [undefined, 'wrong'])
    await expect(server.loginAs(first.playerId).post(path, { ...change, oldPassword })).rejects.toThrow('旧密码错误');

  const reset = (verifyCode: string) =>
    server.guest.post('api/login/forgetPassword', { mobile: MOBILE, password: 'a.b,c!', verifyCode });
  const code = server.service(SmsCodes).send(MOBILE);
  // A wrong code costs one of five tries but stays stored, so the right one still works next.
  await expect(reset('x')).rejects.toThrow('验证码错误');
  await reset(code);
  expect(['secret1', 'a.b,c!'].map((text) => server.service(Accounts).hasPassword(first.playerId, text))).toEqual([
    false,
    true,
  ]);
});

test('rebinding needs the own old number, survives a mistyped new code and takes no one else’s number', async () => {
  const server = await testServer();
  const [me, other] = [server.login({ mobile: MOBILE }), server.login()];
  const coded = (mobile: string) => ({ mobile, verifyCode: server.service(SmsCodes).send(mobile) });
  const [old, taken, fresh] = [coded(MOBILE), coded(other.player.mobile), coded('13700000001')];
  const prove = (fields: typeof old) => me.post('api/player/validBindMobile', fields);
  const bind = (fields: typeof old) => me.post('api/player/bindMobile', fields);

  // Refused before the new number's code is looked at, so that code keeps all its tries.
  await expect(bind(fresh)).rejects.toThrow('请先验证原手机号');
  await expect(prove(fresh)).rejects.toThrow('不是当前绑定的手机号');
  await prove(old);
  await expect(bind({ ...fresh, verifyCode: 'x' })).rejects.toThrow('验证码错误');
  // The code for the taken number is correct and gets used up; the refusal comes after it, and the
  // proof of the old number stays.
  await expect(bind(taken)).rejects.toThrow('该手机号已被绑定');
  // The first proof used this code up in SmsCodes. It passes again because Security remembers it
  // for five minutes.
  await prove(old);
  expect(await bind(fresh)).toEqual({ mobile: fresh.mobile });
  // The successful binding deleted the proof, so a further change has to start with the number
  // bound now.
  await expect(bind(coded(MOBILE))).rejects.toThrow('请先验证原手机号');
});

test('no way leads back into a deleted account', async () => {
  const server = await testServer();
  const accounts = server.service(Accounts);
  const { playerId } = accounts.redeem(accounts.byChannel('QQ', 'q1'));
  const me = server.loginAs(playerId);
  // An account without a number can bind one with no earlier proof.
  await me.post('api/player/bindMobile', { mobile: MOBILE, verifyCode: server.service(SmsCodes).send(MOBILE) });
  accounts.setPassword(playerId, 'secret1', 'player001');

  await me.post('api/player/logoff');
  expect(() => server.service(Sessions).refresh(me.tokens.refresh_token)).toThrow();
  expect(() => accounts.byPassword('player001', 'secret1')).toThrow();
  // The same channel identity now yields a new player instead of the deleted one.
  expect(accounts.redeem(accounts.byChannel('QQ', 'q1')).playerId).not.toBe(playerId);
  expect(accounts.redeem(accounts.byMobile(MOBILE)).playerId).not.toBe(playerId);
});
