// @vitest-environment happy-dom

import { expect, test } from 'vitest';
import { fakeFetch } from '#net/testing/fake-fetch.ts';
import { GameKind } from '#protocol/kinds.ts';
import { legacyEscape } from '#protocol/legacy-escape.ts';
import { submitApplication } from './application.ts';

// A unit above 0xFF becomes %u with four hex digits, as 证 gives %u8BC1. A lower one takes two, as
// é gives %E9, while the slash and @*_+-. pass unchanged.
test('a link is escaped by 16-bit units', () => {
  expect(legacyEscape('http://a/证é ~@*_+-.png')).toBe('http%3A//a/%u8BC1%E9%20%7E@*_+-.png');
});

// The one recorded request is the upload; a second would mean that the form was sent without a
// picture address.
test.each([{ code: 0, msg: '图片过大' }, { code: 1 }])('no application follows the upload reply %o', async (reply) => {
  const sent = fakeFetch(() => reply);
  const form = { authType: 1, name: '李青', mobile: '1', idCard: '1', rank: '一级' };
  expect(await submitApplication(GameKind.cchess, form, 'data:,')).toMatchObject({ ok: false, msg: '图片上传错误' });
  expect(sent).toHaveLength(1);
});
