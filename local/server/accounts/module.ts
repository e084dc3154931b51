/*
 * Connects the account services to their HTTP routes. A login route checks a code, password or
 * channel id and answers an identity, which `auth/register` then takes to the token service.
 * Routes added with `post` work on the logged-in player, while the controls name their player in
 * the parameters and act on codes and sessions directly.
 */
import type { Context } from '../context.ts';
import { Players } from '../players/players.ts';
import { ok } from '../reply.ts';
import type { Routes } from '../router.ts';
import { Secrets } from '../secrets.ts';
import { Accounts } from './accounts.ts';
import { Logins } from './logins.ts';
import { securityRoutes } from './security-routes.ts';
import { Sessions } from './sessions.ts';
import { SmsCodes } from './sms.ts';
import { TokenService } from './token-service.ts';

/** The numbers that the test login makes of the address key `id`. */
const TEST_NUMBER = /^\d{1,8}0{8}$/;

export default function accountRoutes(routes: Routes, ctx: Context): void {
  const accounts = ctx.service(Accounts);
  const sessions = ctx.service(Sessions);
  const sms = ctx.service(SmsCodes);
  const pushIds = ctx.db.collection<{ cid: string; type?: number }>('push_ids');
  // Push ids are kept here and not by a service, so this is where a deleted player's row has to
  // go.
  ctx.service(Players).deleted.add((playerId) => pushIds.remove(playerId));

  // `localSms` is no part of the protocol: local/page/ shows it as the phone's notification.
  routes.openPost('api/torvel/sendCode', ({ params }) => {
    return ok(null, '验证码已发送', { localSms: { verifyCode: sms.send(params.text('mobile')) } });
  });

  routes.openPost('api/login/loginByVerifyCode', ({ params }) => {
    const mobile = params.text('mobile');
    const code = params.text('verifyCode');
    // Both halves are needed: 13800000000 fits the pattern as 138 and eight zeros, but with any
    // other code it still goes through the SMS check.
    const isTestLogin = TEST_NUMBER.test(mobile) && code === ctx.service(Secrets).shared.testLoginCode;
    // The result is not looked at: a wrong code gets no further because the check throws.
    if (!isTestLogin) sms.verify(mobile, code);
    return accounts.byMobile(mobile);
  });

  routes.openPost('api/login/loginByUsernameAndPassword', ({ params }) =>
    accounts.byPassword(params.text('account'), params.text('password')),
  );
  routes.openPost('api/login/othersLogin', ({ params }) =>
    accounts.byChannel(params.text('channel', 20), params.text('uuid', 200)),
  );
  // The code itself serves as the channel's id, so the same code finds the same player and another
  // one registers a new player.
  routes.openPost('api/login/wxauth/login', ({ params }) => accounts.byChannel('WEIXIN', params.text('code', 200)));

  routes.unsigned('POST', 'auth/register', (call) => ctx.service(TokenService).register(call));
  routes.unsigned('GET', 'auth/refresh', (call) => ctx.service(TokenService).refresh(call));

  routes.post('api/login/log', ({ player: { playerId }, params }) => {
    ctx.service(Logins).note(playerId, params.optionalText('loginType'));
  });
  routes.post('api/im/cid', ({ player, params }) => {
    // Stored under the player's id, so a later report replaces the earlier one.
    pushIds.put(player.playerId, { cid: params.optionalText('cid') ?? '', type: params.optionalInt('type') });
  });

  routes.control('sms', (params) => sms.lastCode(params.text('mobile')));
  routes.control('expire-token', (params) => sessions.expireAccess(params.text('playerId')));
  routes.control('forget-token', (params) => sessions.forgetAccess(params.text('playerId')));
  routes.control('revoke-sessions', (params) => sessions.revoke(params.text('playerId')));
  securityRoutes(routes, ctx);
}
