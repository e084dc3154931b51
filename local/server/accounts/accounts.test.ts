/*
 * Checks the ways to prove an identity: SMS code, the fixed test code, password and channel, and
 * then the token service's refusals. Each test starts its own server, so codes, accounts and moved
 * time stay apart. A refusal is read from the reply's message where the request goes through
 * `send`, and caught as an error where it goes through `post`.
 */
import { expect, test } from 'vitest';
import { Secrets } from '../secrets.ts';
import { testServer } from '../testing/server.ts';
import { Accounts, type Identity } from './accounts.ts';
import { SmsCodes } from './sms.ts';

const mobile = '13812345678';
const BY_CODE = 'api/login/loginByVerifyCode';

test('an SMS code works once, for a while, and cannot be guessed at length', async () => {
  const server = await testServer();
  const send = async () => {
    await server.guest.post('api/torvel/sendCode', { mobile });
    return server.service(SmsCodes).lastCode(mobile);
  };
  const login = async (verifyCode?: string) => (await server.guest.send('POST', BY_CODE, { mobile, verifyCode })).msg;

  const used = await send();
  await expect(send()).rejects.toThrow('请稍后再试');
  // Run in order: one wrong guess leaves the code valid, the right code uses it up, and its repeat
  // finds none waiting.
  expect([await login('x'), await login(used), await login(used)]).toEqual(['验证码错误', '成功', '请先获取验证码']);

  const stale = await send();
  // One second more than five minutes.
  server.advance(301_000);
  expect(await login(stale)).toContain('已失效');

  const guessedAt = await send();
  // Five wrong guesses void the code, so even the right one is refused as the sixth.
  for (let guess = 0; guess < 5; guess++) await login('x');
  expect(await login(guessedAt)).toContain('已失效');
});

test('the fixed code opens only test numbers', async () => {
  const server = await testServer();
  const verifyCode = server.service(Secrets).shared.testLoginCode;
  // 13800000000 ends in eight zeros and so counts as a test number; 13812345678 does not.
  expect(await server.guest.send('POST', BY_CODE, { mobile: '13800000000', verifyCode })).toMatchObject({ code: 1 });
  expect(await server.guest.send('POST', BY_CODE, { mobile, verifyCode })).toMatchObject({ code: 2 });
});

test('a password proves an identity that is good for one token request', async () => {
  const server = await testServer();
  const accounts = server.service(Accounts);
  const { playerId } = accounts.provide('kiosk', 'open sesame');
  const login = (password: string) =>
    server.guest.post<Identity>('api/login/loginByUsernameAndPassword', { account: 'kiosk', password });

  await expect(login('open barley')).rejects.toThrow('账号或密码错误');
  const identity = await login('open sesame');
  expect(accounts.redeem(identity).playerId).toBe(playerId);
  expect(() => accounts.redeem(identity)).toThrow('登录已失效');
  expect(JSON.stringify(server.ctx.db.all('SELECT * FROM passwords'))).not.toContain('sesame');
  expect(() => accounts.setPassword(server.login().playerId, 'another', 'kiosk')).toThrow('已被使用');
});

test('the token service refuses what it cannot open or check', async () => {
  const server = await testServer();
  const { guest } = server;
  const headers = { RAuthorization: `Bearer ${server.login().tokens.refresh_token}` };
  expect(await guest.send('POST', 'auth/register', '{"tk":"AAAA"}')).toMatchObject({ msg: '签名错误' });
  expect(await guest.send('GET', 'auth/refresh', {}, headers)).toMatchObject({ msg: '签名错误' });
});

// `undefined` stands for a refused name, which leaves the player with a default one. Spaces,
// dashes, invisible characters and accents do not hide 官方客服, whereas the reversed text passes once
// its direction marks are gone.
test.each([
  ['听\n雨 👨‍🎓', '听 雨 👨🎓'],
  ['\u202e服客方官\u202c', '服客方官'],
  ['官 方-客\u200b服', undefined],
  ['官\u0300方|客服', undefined],
  ['\u3164\u2800 ', undefined],
])('another app’s name %j becomes %j', async (given, shown) => {
  const accounts = (await testServer()).service(Accounts);
  const { nickName } = accounts.redeem(accounts.byChannel('QQ', '1'), given);
  expect(nickName).toEqual(shown ?? expect.stringMatching(/^棋友/));
});
