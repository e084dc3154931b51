// @vitest-environment happy-dom
import { describe, expect, it, vi } from 'vitest';
import { Logger } from './log.ts';
import { FLog } from './stored-log.ts';

/**
 * Returns the text of the latest `console.log` call. Using `lastCall` keeps earlier writes out of
 * the result when one test calls this several times.
 */
function lineOf(write: () => void): string {
  const log = vi.spyOn(console, 'log').mockImplementation(() => {});
  write();
  return String(log.mock.lastCall?.[0]);
}

describe('Logger', () => {
  it('writes one line with time, owner, level and data', () => {
    // The extra arguments form the inner array. Without any, the data part is still written, as
    // `[[]]`.
    expect(lineOf(() => Logger.debug({ name: 'Splash' }, 'go', 3, true))).toMatch(
      /^\[\d\d:\d\d:\d\d:\d{3}\]\(Splash\)\[DEBUG\] go, data -> \[\[3,true\]\]$/,
    );
    expect(lineOf(() => Logger.error(undefined, 'x'))).toContain('()[ERR] x, data -> [[]]');
  });

  // Each value carries the marker `S3CRET` where something private would stand. The quotes in `a
  // "b" S3CRET` check that masking does not stop at an escaped quote, and nesting JSON in JSON
  // adds a further level of escaping.
  it.each<[string, unknown]>([
    ['a nested field', { player: { idCard: 'S3CRET' }, list: [{ refreshToken: 'S3CRET' }] }],
    ['a session key, a salt and an SMS code', { ak: 'S3CRET', apiSalt: 'S3CRET', code: 'S3CRET' }],
    ['JSON text', JSON.stringify({ password: 'a "b" S3CRET', verifyCode: 'S3CRET' })],
    ['JSON inside JSON', JSON.stringify({ body: JSON.stringify({ pwd: 'S3CRET' }) })],
    ['a private message', { op: 203, body: JSON.stringify({ id: 1, content: 'a "b" S3CRET' }) }],
    ['a word in a game', { op: 201, body: JSON.stringify({ c: 1, ct: 'S3CRET' }) }],
    ['an address', 'url: http://host/?account=a&password=S3CRET&code=S3CRET&type=1'],
    ['the real-name form', 'ct=2&id=S3CRET&name=a&urgent=0'],
    ['a delivery', { receiverName: 'S3CRET', tel: 'S3CRET', address: 'S3CRET', activationCode: 'S3CRET' }],
    ['a header', 'sent Bearer S3CRET'],
    ['a picture', `data:image/png;base64,${'S3CRET'.repeat(50)}`],
    ['an error', new Error('refused token=S3CRET')],
  ])('hides the secret in %s', (_case, value) => {
    expect(lineOf(() => Logger.info('net', 'sent', value))).not.toContain('S3CRET');
    // A string is tried twice because it takes two routes: as data it is encoded as JSON, as the
    // message it is written as text.
    if (typeof value === 'string') expect(lineOf(() => Logger.info('net', value))).not.toContain('S3CRET');
  });

  it('hides a bare identity or phone number, and keeps reply codes and room codes', () => {
    const line = lineOf(() =>
      Logger.info('net', '11010519491231002X 13812345678 {"code":1011}', { code: 9, roomCode: '123456' }),
    );
    // The two numbers are masked by their shape, as no key names them. A numeric `code` stays
    // readable, unlike the text one in the table above.
    expect(line).toContain('*** *** {"code":1011}, data -> [[{"code":9,"roomCode":"123456"}]]');
  });

  it('survives a record that refers to itself', () => {
    const room: Record<string, unknown> = { id: 7 };
    // `JSON.stringify` throws on such a cycle, so the logger needs its own way to write the
    // record.
    room.self = room;
    expect(lineOf(() => Logger.warn('room', 'state', room))).toContain('"id":7');
  });
});

it('stores lines, reads the last ones past gaps, and clears them', () => {
  localStorage.setItem('FLog_idx', 'damaged');
  // Despite the damaged index, the four lines land in slots 0 to 3, so removing `Flog_2` takes out
  // `c`.
  for (const line of ['a', 'b', 'c', 'd']) FLog.record(line);
  localStorage.removeItem('Flog_2');
  // The count covers slots, not lines found: the last three are `b`, the gap and `d`, and `a` is
  // not fetched to make up for it.
  expect(FLog.getLastLog(3)).toEqual(['b', 'd']);
  expect(FLog.getLastLog(200)).toEqual(['a', 'b', 'd']);
  FLog.clearRecord();
  // The index has to go too, not just the lines.
  expect(localStorage).toHaveLength(0);
});
