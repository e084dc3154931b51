/*
 * Follows one applicant through bad forms, a refusal, a second application and its approval, with
 * a second player as a bystander. The steps build on each other, since each application depends on
 * the status the last one left.
 */
import { expect, test } from 'vitest';
import { GameKind } from '#protocol/kinds.ts';
import { AuditStatus, IDENTITY_REFUSED } from '#protocol/replies/certification.ts';
import { Inbox } from '../inbox/inbox.ts';
import { Pictures } from '../pictures/pictures.ts';
import { REVIEW_MS } from '../review.ts';
import { testServer } from '../testing/server.ts';

const type = GameKind.cchess;

test('a refused applicant may apply again, passes in time, and alone hears of it', async () => {
  const server = await testServer();
  const me = server.login();
  const other = server.login();
  // The slashes are sent escaped, so the picture is found only if the route unescapes the address.
  const certificatePic = server.service(Pictures).drawn('<svg/>').replaceAll('/', '%2F');
  const form = { authType: 1, certificatePic, idCard: '33010219900101123X', mobile: '13800000000', name: '李青' };
  const apply = (changes = {}) =>
    me.send('POST', 'api/playerCertification/audit', JSON.stringify({ ...form, rank: '一级棋士', type, ...changes }));
  const audit = () => me.get('api/playerCertification/getLastAuditStatus', { type });
  const inbox = server.service(Inbox);
  // Both inboxes are read first, so the counts at the end cover only what happens from here on.
  for (const { playerId } of [me, other]) inbox.read(playerId, type);

  expect(await apply({ idCard: '123' })).toMatchObject({ code: IDENTITY_REFUSED });
  expect(await apply({ certificatePic: 'undefined' })).toMatchObject({ msg: '请上传证书' });
  await apply();
  expect(await apply()).toMatchObject({ msg: '您的申请正在审核中' });

  // The second application is made a second after the first, so their reviews would end at
  // different times.
  server.advance(1000);
  await server.control('review-certification', { playerId: me.playerId, type, reason: '照片模糊' });
  await apply();
  // One millisecond short of the second review. A timer left from the first would have been due
  // 999 ms ago and would show as passed here.
  server.advance(REVIEW_MS - 1);
  expect(await audit()).toMatchObject({ status: AuditStatus.inReview });
  server.advance(1);
  expect(await audit()).toMatchObject({ status: AuditStatus.passed, remind: 0 });
  expect(await me.get('api/playerCertification/getRank', { type })).toEqual({ rank: '一级棋士' });
  expect(await me.get('api/playerCertification/getRank', { type: GameKind.chess })).toEqual({ rank: '' });
  // One message for the refusal and one for the approval; the other player gets none.
  expect([inbox.unread(me.playerId, type), inbox.unread(other.playerId, type)]).toEqual([2, 0]);
});
