import { expect, it } from 'vitest';
import { LatestAnswer } from './latest-answer.ts';

it.each([
  ['drops an answer that a later one has overtaken', true, undefined],
  ['takes it if the later one has failed', false, { ok: true }],
])('%s', async (_, laterOk, expected) => {
  const latest = new LatestAnswer();
  const answers: ((reply: { ok: boolean }) => void)[] = [];
  const ask = () => latest.of(new Promise<{ ok: boolean }>((resolve) => answers.push(resolve)));
  const [slow, quick] = [ask(), ask()];
  answers[1]?.({ ok: laterOk });
  expect(await quick).toEqual({ ok: laterOk });
  answers[0]?.({ ok: true });
  expect(await slow).toEqual(expected);
});
