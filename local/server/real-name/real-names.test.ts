/*
 * Checks the review times, the masking, the rule of one account per number and the refusals, with
 * the server's clock moved by hand so that nothing has to wait.
 */
import { expect, test } from 'vitest';
import { testServer } from '../testing/server.ts';

const FORM = { ct: 0, id: '11010119900307001X', name: '林青山', urgent: 0 };

test('a review passes in time, sooner when urgent, and a number serves one account', async () => {
  const server = await testServer();
  const [me, other] = [server.login(), server.login()];
  const info = (urgent: number) => me.get('api/player/auth/info', { urgent });
  await me.post('api/player/valid_id', FORM);
  // Hurried at minute 3, the review falls due at minute 5 instead of 10: still pending now, passed
  // two minutes later.
  server.advance(3 * 60_000);
  expect(await info(1)).toEqual({ auth: 0, authStatus: 0, name: '**山', idCard: '110*************1X' });
  server.advance(2 * 60_000);
  expect(await info(0)).toMatchObject({ auth: 1, authStatus: 1 });

  expect(await other.send('POST', 'api/player/valid_id', { ...FORM, id: FORM.id.toLowerCase() })).toMatchObject({
    code: 262,
  });
  // Logging off frees the number for the other account.
  await me.post('api/player/logoff');
  await other.post('api/player/valid_id', FORM);
});

test.each([
  [{ id: '123' }, '姓名与身份证号不匹配'],
  [{ ct: 2 }, '缺少参数'],
  [{ ct: 2, cardFrontImg: 'https://elsewhere.example/a.png', cardReverseImg: 'b' }, '图片不存在'],
])('a submission with %j is refused', async (fields, msg) => {
  const me = (await testServer()).login();
  await expect(me.post('api/player/valid_id', { ...FORM, ...fields })).rejects.toThrow(msg);
  expect(me.player.authStatus).toBe(-1);
});
