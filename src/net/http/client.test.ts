import { afterEach, expect, test, vi } from 'vitest';
import { fakeFetch } from '../testing/fake-fetch.ts';
import { L_HttpAPI } from './client.ts';

const client = new L_HttpAPI();

afterEach(() => vi.useRealTimers());

test('each request has its own time-out, also beside a twin that is answered', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
  const answers: ((response: Response) => void)[] = [];
  vi.spyOn(globalThis, 'fetch').mockImplementation(() => new Promise((resolve) => answers.push(resolve)));
  const unanswered = client.httpReq('api/twin');
  vi.advanceTimersByTime(4000);
  const [quick, slow] = [client.httpReq('api/twin'), client.httpReq('api/twin')];
  answers[1]?.(Response.json({ code: 1, result: 'quick' }));
  expect(await quick).toMatchObject({ data: 'quick' });

  vi.advanceTimersByTime(6000);
  expect(await unanswered).toMatchObject({ ok: false, code: 408, msg: '网络繁忙，请稍后再试' });
  answers[2]?.(Response.json({ code: 1, result: 'slow' }));
  expect(await slow).toMatchObject({ data: 'slow' });
});

test.each([
  ['a refusal', Response.json({ code: 2, msg: '不行' }), '不行'],
  ['a refusal without a text', Response.json({ code: 2 }), '请求失败，请稍后再试'],
  ['a garbled reply', new Response('<html>'), '网络连接失败，请稍后再试'],
  ['JSON that is no envelope', Response.json(null), '网络连接失败，请稍后再试'],
  ['an error status that claims success', Response.json({ code: 1 }, { status: 502 }), '网络连接失败，请稍后再试'],
])('%s fails with a message', async (_case, response, msg) => {
  fakeFetch(() => response);
  expect(await client.httpReq('api/any')).toMatchObject({ ok: false, msg });
});

test('a GET has a query only when it has parameters, and they are encoded', async () => {
  const sent = fakeFetch();
  await client.httpReq('api/any', client.prodeceParam({}), 'get');
  await client.httpReq('api/any', client.prodeceParam({ name: 'a&b=c', absent: undefined }), 'get');
  expect(sent.map(({ line }) => line)).toEqual(['GET api/any', 'GET api/any?name=a%26b%3Dc']);
});

test('a field that arrives as null is absent, and a list keeps its gaps', async () => {
  fakeFetch(() => ({ code: 1, msg: null, result: { name: null, rows: [null, { coins: null, id: 1 }] } }));
  const result = { rows: [null, { id: 1 }] };
  expect(await client.httpReq('api/any')).toEqual({ ok: true, data: result, reply: { code: 1, result } });
});
