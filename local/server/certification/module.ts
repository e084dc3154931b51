/*
 * Connects the certification routes to their service and checks the application form on the way
 * in. Format errors are refused here, while the service decides whether the player may apply at
 * all. Players are taken from the session, except in the control route, which names the player to
 * decide on.
 */
import { GameKind } from '#protocol/kinds.ts';
import { legacyUnescape } from '#protocol/legacy-escape.ts';
import { CertifiedRole, IDENTITY_REFUSED } from '#protocol/replies/certification.ts';
import type { Context } from '../context.ts';
import type { Params } from '../params.ts';
import { PICTURES_PATH, Pictures } from '../pictures/pictures.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';
import type { Routes } from '../router.ts';
import { type ApplicationForm, Certifications } from './certifications.ts';

const kindOf = (params: Params) => params.oneOf('type', [GameKind.cchess, GameKind.chess]);

export default function certificationRoutes(routes: Routes, ctx: Context): void {
  const certifications = ctx.service(Certifications);
  ctx.service(Players).deleted.add((playerId) => certifications.forget(playerId));

  // All fields are read before the checks below, so a missing one is reported ahead of a malformed
  // one.
  function formOf(params: Params): ApplicationForm {
    const form = {
      authType: params.oneOf('authType', [CertifiedRole.coach, CertifiedRole.referee, CertifiedRole.athlete]),
      certificatePic: legacyUnescape(params.text('certificatePic')),
      idCard: params.text('idCard'),
      mobile: params.text('mobile'),
      name: params.text('name', 20),
      rank: params.text('rank', 20),
    };
    // Eleven digits, the first of them 1.
    if (!/^1\d{10}$/.test(form.mobile)) refuse('手机号格式不正确');
    // Eighteen characters: 17 digits, then a digit or an X in either case. This refusal carries
    // its own code, so a client can tell it from the others.
    if (!/^\d{17}[\dX]$/i.test(form.idCard)) refuse('身份证号不正确', IDENTITY_REFUSED);
    // The path is cut off to get the picture's name, which must belong to a stored picture; the
    // text "undefined" finds none and is refused.
    if (!ctx.service(Pictures).find(form.certificatePic.replace(`${PICTURES_PATH}/`, ''))) refuse('请上传证书');
    return form;
  }

  // The form is checked before the service is called, so a malformed form is reported even while
  // an application is in review.
  routes.post('api/playerCertification/audit', ({ player, params }) =>
    certifications.apply(player.playerId, kindOf(params), formOf(params)),
  );

  routes.get('api/playerCertification/getLastAuditStatus', ({ player, params }) => {
    const latest = certifications.latest(player.playerId, kindOf(params));
    // Only the verdict is sent, not the identity data stored with it; null means the player has
    // not applied.
    return latest ? { status: latest.status, reason: latest.reason, remind: latest.remind } : null;
  });

  routes.get('api/playerCertification/remindAuditStatus', ({ player, params }) =>
    certifications.acknowledge(player.playerId, kindOf(params)),
  );

  routes.get('api/playerCertification/getRank', ({ player, params }) => ({
    rank: certifications.rankOf(player.playerId, kindOf(params)),
  }));

  routes.control('review-certification', (params) =>
    certifications.review(params.text('playerId'), kindOf(params), params.optionalText('reason')),
  );
}
