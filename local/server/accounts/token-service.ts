/*
 * Hands out tokens in two ways. Registering opens a sealed payload, checks its signature against
 * the plain parameters, turns the identity inside into a player and opens a session. Refreshing
 * takes a refresh token signed with a shared key and lets Sessions issue the next access token.
 */
import { HttpCode } from '#protocol/http.ts';
import { rsaOpen } from '#protocol/rsa.ts';
import { aesDecode, md5 } from '../cipher.ts';
import { Service } from '../context.ts';
import { parseInput } from '../json.ts';
import { Params } from '../params.ts';
import { ownRecord } from '../players/replies.ts';
import { refuse } from '../reply.ts';
import type { OpenCall } from '../router.ts';
import { Secrets } from '../secrets.ts';
import { Accounts } from './accounts.ts';
import { bearer, Sessions } from './sessions.ts';

/** The two requests that hand out tokens. Each is signed in a way of its own. */
export class TokenService extends Service {
  private readonly secrets = this.ctx.service(Secrets);
  private readonly sessions = this.ctx.service(Sessions);

  register({ params }: OpenCall) {
    const { KORVEN_APP_ID, AppSignature, initSec } = this.secrets.shared;
    const payload = this.unseal(params.text('tk'));
    const device = `device_type=${params.raw('dt')}os_type=${params.raw('ot')}`;
    // Names and values are joined without separators in a fixed order: dt 1 and ot 2 begin
    // "device_type=1os_type=2". Client and server must build the same text.
    const signature = md5(`${device}app_id=${KORVEN_APP_ID}timestamp=${params.int('t')}${initSec}`);
    if (params.text('a') !== KORVEN_APP_ID || payload.raw('a') !== AppSignature || payload.raw('s') !== signature) {
      refuse('签名错误');
    }
    // The identity is redeemed only after the signature matched, so a refused request creates no
    // session.
    const identity = { uuid: payload.text('u'), channel: payload.text('t') };
    const player = this.ctx.service(Accounts).redeem(identity, payload.optionalText('n'));
    return { ...this.sessions.open(player.playerId), player: ownRecord(player) };
  }

  refresh({ header }: OpenCall) {
    // bearer gives '' for a missing header, so a missing and an empty token get the same answer.
    const token = bearer(header('RAuthorization')) || refuse('用户认证已过期，请重新登录', HttpCode.authExpired);
    if (header('s') !== md5(token + this.secrets.shared.aesKey + header('t'))) refuse('签名错误');
    return this.sessions.refresh(token);
  }

  private unseal(sealed: string): Params {
    const { aesSec, aesIv } = this.secrets.shared;
    // A failure to decrypt or to parse is answered like a wrong signature.
    try {
      return new Params(parseInput(aesDecode(rsaOpen(sealed, this.secrets.rsaPrivateKey), aesSec, aesIv)));
    } catch {
      return refuse('签名错误');
    }
  }
}
