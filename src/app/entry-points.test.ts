// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { DNetCfg } from '#core/config/config.ts';
import { FNative, native } from '#core/native/native.ts';
import { fakeFetch } from '#net/testing/fake-fetch.ts';
import { entryPoints } from './entry-points.ts';

// The purchase module takes the place of the whole second stage, which lets IPAPay find CMall
// without loading the rest of the code.
vi.mock('./second-stage.ts', () => import('#net/pay/mall.ts'));

const TAKEN = { code: 1, result: { n: 7 } };
const REFUSED = { code: 2, msg: '不存在' };

// A successful GET hands over the bare result. A refused GET and a POST hand over the whole reply,
// so that the shell can read its code and message.
it.each([
  ['GET', TAKEN, 'GET api/x?a=1', TAKEN.result],
  ['get', REFUSED, 'GET api/x?a=1', REFUSED],
  ['post', TAKEN, 'POST api/x a=1', TAKEN],
])('makes a %s for the shell, and hands it what it needs of %j', async (method, reply, line, handed) => {
  const sent = fakeFetch(() => reply);
  const toShell = vi.spyOn(native, 'sendNative').mockReturnValue();
  entryPoints.sendToJS(JSON.stringify({ command: 'httpReq', data: { url: 'api/x', param: 'a=1', method, cmd: 'c9' } }));
  // sendToJS returns before the request is done, so the answer has to be polled for. The cmd "c9"
  // comes back in the name httpResp-c9.
  await expect.poll(() => toShell.mock.calls).toEqual([['httpResp-c9', handed]]);
  expect(sent.map((request) => request.line)).toEqual([line]);
});

it('has a purchase verified that the shell delivers by itself', async () => {
  const sent = fakeFetch(() => REFUSED);
  await entryPoints.IPAPay('{"receiptData":"r"}');
  expect(sent.map(({ line }) => line)).toEqual(['POST api/player/appleVerify receiptData=r']);
});

// Three messages meet two stages: "other" must ask the server nothing, the first invitation gets
// stage 0 and is shared, and the second gets stage 1 and ends in the toast.
it('shares a web page’s invitation only while cards are being collected', async () => {
  const stages = [0, 1];
  fakeFetch(() => ({ code: 1, result: { as: stages.shift() } }));
  const share = vi.spyOn(FNative, 'nativeUIShare').mockReturnValue();
  const toast = vi.spyOn(FNative, 'showToast').mockReturnValue();
  const data = { activityId: 3, url: 'card/3', title: '集卡', description: '一起来' };
  for (const method of ['other', 'collectionInvite', 'collectionInvite']) {
    entryPoints.methodFromWeb(JSON.stringify({ method, data }));
  }
  await expect.poll(() => toast.mock.calls).toEqual([['集卡阶段已结束，无法邀请好友']]);
  expect(share.mock.calls).toEqual([[expect.any(Function), `${DNetCfg.share}card/3`, '集卡', '一起来', 'WEIXIN,QQ']]);
});
