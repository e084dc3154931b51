/*
 * Passes requests about passwords, bound numbers and account deletion to Security, which makes the
 * checks apart from the one on the repeated password. The forgotten-password route alone is open,
 * as a code sent to the number stands in for a login.
 */
import type { Context } from '../context.ts';
import { refuse } from '../reply.ts';
import type { Routes } from '../router.ts';
import { Security } from './security.ts';

export function securityRoutes(routes: Routes, ctx: Context): void {
  const security = () => ctx.service(Security);

  routes.openPost('api/login/forgetPassword', ({ params }) =>
    security().resetPassword(params.text('mobile'), params.text('verifyCode'), params.text('password')),
  );

  routes.post('api/player/setAccountAndPassword', ({ player, params }) => {
    const password = params.text('password');
    const account = params.optionalText('account');
    // rePassword is read only when no account is named, so a request with an account may leave it
    // out.
    if (!account && params.text('rePassword') !== password) refuse('两次输入的密码不一致');
    // A missing oldPassword becomes '', which is enough as long as the player has no password yet.
    security().changePassword(player, password, String(params.raw('oldPassword') ?? ''), account);
  });

  routes.post('api/player/validBindMobile', ({ player, params }) =>
    security().proveBoundMobile(player, params.text('mobile'), params.text('verifyCode')),
  );

  routes.post('api/player/bindMobile', ({ player, params }) => {
    const { mobile } = security().bindMobile(player, params.text('mobile'), params.text('verifyCode'));
    return { mobile };
  });

  routes.post('api/player/logoff', ({ player }) => security().deleteAccount(player.playerId));
}
