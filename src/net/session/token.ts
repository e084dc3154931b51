/*
 * Gets the session's tokens from the token service, either for an identity or with a refresh
 * token, and puts them into the shared `credentials`. `getToken` seals a signed payload, adopts
 * the tokens and then stores the player that came with them; `updateToken` needs only a refresh
 * token and brings no player. Both return failures as results, and adopt nothing unless the answer
 * holds an access token.
 */
import { DSecret } from '#core/config/config.ts';
import { Logger } from '#core/log/log.ts';
import { native } from '#core/native/native.ts';
import type { IssuedTokens, RenewedToken } from '#protocol/replies/player.ts';
import { LHttpAPI } from '../http/api.ts';
import { failure, type HttpResult } from '../http/result.ts';
import type { HttpHeaders } from '../http/transport.ts';
import { PlayerMgr } from './accounts.ts';
import { PCrypto } from './cipher.ts';
import { credentials } from './credentials.ts';

const CONTENT_TYPE = 'application/json; charset=utf-8';

/** The token service is told "Android" on every platform. */
function device(): { dt: string; ot: string } {
  const { MODEL, VERSION_RELEASE } = native.getNativeBuild();
  return { dt: MODEL, ot: `Android ${VERSION_RELEASE}` };
}

/** Obtains and renews the session's tokens. A failed request leaves them as they were. */
export class L_TokenLoader {
  /** Under way, and shared by all who ask meanwhile: a second renewal may void the token of the first. */
  private readonly renewals = new Map<string, Promise<HttpResult<RenewedToken>>>();

  get accessToken(): string | undefined {
    return credentials.accessToken;
  }

  get refreshToken(): string | undefined {
    return credentials.refreshToken;
  }

  get apiSalt(): string | undefined {
    return credentials.apiSalt;
  }

  /** Exchanges the user id and channel of an identity step for tokens. */
  async getToken(userId?: string, channel?: string, nickName?: string): Promise<HttpResult<IssuedTokens>> {
    // One timestamp serves the signature inside the sealed payload, the body and the headers.
    const t = Date.now();
    // Sealing fails when its code cannot be fetched, or the deployment's keys are not set.
    const tk = await this.simulateRsaToken(t, userId, channel, nickName).catch((error: unknown) => {
      Logger.error('LTokenLoader', 'the token request cannot be sealed', error);
    });
    if (!tk) return failure();
    const body = JSON.stringify({ a: DSecret.KORVEN_APP_ID, ...device(), t, tk });
    const result = await LHttpAPI.getToken_APi(this.getAuthTokenHeader(t), body);
    if (!result.ok) return result;
    // When a user id was sent, an answer without a player is a failure too, and is turned down
    // before anything has been stored.
    if (!result.data?.access_token || (userId && !result.data.player?.uid)) return failure();
    // Has to come before `savePlayerLocalCache`, which reads the refresh token from `credentials`
    // to save it with the account.
    credentials.adopt(result.data.access_token, result.data.refresh_token, result.data.salt);
    if (userId) {
      PlayerMgr.setPlayer(result.data.player);
      PlayerMgr.savePlayerLocalCache();
    }
    return result;
  }

  /** A given refresh token becomes the current one once it has worked. */
  async updateToken(given?: string): Promise<HttpResult<RenewedToken>> {
    // An empty text counts as none given and falls back to the current token.
    const refreshToken = given || this.refreshToken;
    if (!refreshToken) return failure();
    // With the era in the key, a renewal begun before a session ended is not shared with requests
    // made after it.
    const key = `${credentials.era} ${refreshToken}`;
    const renewal = this.renewals.get(key) ?? this.renew(refreshToken).finally(() => this.renewals.delete(key));
    // Nothing is awaited between the lookup and this line, so two callers cannot both start a
    // renewal. The entry goes once the request settles, and the next call then asks the server
    // anew.
    this.renewals.set(key, renewal);
    return renewal;
  }

  private async renew(refreshToken: string): Promise<HttpResult<RenewedToken>> {
    const result = await LHttpAPI.refreshToken_APi(this.getRefreshTokenHeader(refreshToken));
    // Passing the same refresh token to `adopt` keeps the era; another account's token raises it,
    // as the session changes.
    if (!result.ok) Logger.debug('LTokenLoader', 'updateToken error:', result.reply);
    else if (result.data?.access_token) credentials.adopt(result.data.access_token, refreshToken, result.data.salt);
    else return failure();
    return result;
  }

  async simulateRsaToken(time: number, userId?: string, channel?: string, nickName?: string): Promise<string> {
    // `JSON.stringify` drops undefined fields, so an empty id, channel or nickname is left out of
    // the payload altogether.
    const payload = JSON.stringify({
      u: userId || undefined,
      t: channel || undefined,
      n: nickName || undefined,
      s: this.getSignature(time),
      d: native.getDeviceConfig().guid,
      a: DSecret.AppSignature,
    });
    // AES goes first and its Base64 output is what RSA seals, so opening takes the reverse order.
    return PCrypto.RSA_encode(PCrypto.aesEncode(payload, DSecret.aesSec), DSecret.rsaPubKey);
  }

  getSignature(time: number): string {
    const { dt, ot } = device();
    const { KORVEN_APP_ID, initSec } = DSecret;
    // The digest covers this exact string, so the order of the fields and the missing separators
    // matter.
    return PCrypto.md5(`device_type=${dt}os_type=${ot}app_id=${KORVEN_APP_ID}timestamp=${time}${initSec}`);
  }

  /**
   * Before the first login there is no access token: the header then reads "Bearer null", and `t`
   * and `s` are left out.
   */
  getAuthTokenHeader(time: number): HttpHeaders {
    return {
      ...LHttpAPI.getPlainHeader(CONTENT_TYPE),
      Authorization: `Bearer ${this.accessToken ?? null}`,
      ...(this.accessToken && { t: String(time), s: LHttpAPI.getBaseSign(time, this.apiSalt) }),
    };
  }

  getRefreshTokenHeader(refreshToken: string): HttpHeaders {
    const t = String(Date.now());
    return {
      ...LHttpAPI.getPlainHeader(CONTENT_TYPE),
      RAuthorization: `Bearer ${refreshToken}`,
      t,
      s: PCrypto.md5(refreshToken + PCrypto.PSW_AES_KEY + t),
    };
  }
}

export const LTokenLoader = new L_TokenLoader();
