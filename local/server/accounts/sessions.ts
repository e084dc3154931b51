import { HttpCode } from '#protocol/http.ts';
import { DAY, HOUR } from '../calendar.ts';
import { fingerprint, md5, randomText } from '../cipher.ts';
import { type Context, Hook, Service } from '../context.ts';
import { refuse } from '../reply.ts';

export interface Tokens {
  access_token: string;
  refresh_token: string;
  salt: string;
}

/** Later tokens have a higher `serial`. */
export type TokenCheck =
  { state: 'valid' | 'expired'; playerId: string; salt: string; serial: number } | { state: 'unknown' };

export type HeaderReader = (name: string) => string | undefined;

const ACCESS_LIFE = 12 * HOUR;
/** Counted from its last use. */
const REFRESH_LIFE = 180 * DAY;

/** A session is one refresh token with its salt, and one access token: a renewal voids the one before. */
export class Sessions extends Service {
  readonly revoked = new Hook<[playerId: string]>();

  constructor(ctx: Context) {
    super(ctx);
    this.db.schema(`
      CREATE TABLE IF NOT EXISTS sessions (id TEXT PRIMARY KEY, playerId TEXT, salt TEXT, expiresAt INTEGER);
      CREATE TABLE IF NOT EXISTS access_tokens (id TEXT PRIMARY KEY, playerId TEXT, salt TEXT, expiresAt INTEGER);
    `);
    this.db.run('DELETE FROM sessions WHERE expiresAt < ?', this.clock.now());
    this.db.run('DELETE FROM access_tokens WHERE expiresAt < ?', this.clock.now() - REFRESH_LIFE);
  }

  open(playerId: string): Tokens {
    const token = randomText(48);
    const expiresAt = this.clock.now() + REFRESH_LIFE;
    this.db.run('INSERT INTO sessions VALUES (?, ?, ?, ?)', fingerprint(token), playerId, randomText(16), expiresAt);
    return { ...this.refresh(token), refresh_token: token };
  }

  refresh(refreshToken: string): Omit<Tokens, 'refresh_token'> {
    const id = fingerprint(refreshToken);
    const now = this.clock.now();
    const { playerId, salt } =
      this.db.get<{ playerId: string; salt: string }>(
        'SELECT * FROM sessions WHERE id = ? AND expiresAt > ?',
        id,
        now,
      ) ?? refuse('用户认证已过期，请重新登录', HttpCode.authExpired);
    const token = randomText(48);
    this.db.run('UPDATE sessions SET expiresAt = ? WHERE id = ?', now + REFRESH_LIFE, id);
    this.db.run('UPDATE access_tokens SET expiresAt = ? WHERE salt = ? AND expiresAt >= ?', now - 1, salt, now);
    this.db.run('INSERT INTO access_tokens VALUES (?, ?, ?, ?)', fingerprint(token), playerId, salt, now + ACCESS_LIFE);
    return { access_token: token, salt };
  }

  check(accessToken: string): TokenCheck {
    const row = this.db.get<{ playerId: string; salt: string; serial: number; expiresAt: number }>(
      'SELECT *, rowid AS serial FROM access_tokens WHERE id = ?',
      fingerprint(accessToken),
    );
    if (!row) return { state: 'unknown' };
    const { expiresAt, ...token } = row;
    return { state: expiresAt > this.clock.now() ? 'valid' : 'expired', ...token };
  }

  /** The player behind a request's token and signature. */
  authenticate(header: HeaderReader): string {
    const token = this.check(bearer(header('Authorization')));
    if (token.state === 'unknown') refuse('请先登录', HttpCode.notLoggedIn);
    if (token.state === 'expired') refuse('登录已过期', HttpCode.tokenExpired);
    checkSignature(header, [token.salt]);
    return token.playerId;
  }

  /** Before a login the signature has no salt; a client that holds a token signs with that token's. */
  checkOpenSignature(header: HeaderReader): void {
    const accessToken = bearer(header('Authorization'));
    const token = this.check(accessToken);
    if (token.state !== 'unknown') checkSignature(header, [token.salt]);
    else if (header('s') === md5(header('t') ?? '')) return;
    // A client keeps its salt after a logout, and its token after the server has forgotten it.
    else checkSignature(header, this.allSalts());
  }

  /** The player's next request is answered "token expired". */
  expireAccess(playerId: string): void {
    this.db.run('UPDATE access_tokens SET expiresAt = ? WHERE playerId = ?', this.clock.now() - 1, playerId);
  }

  /** The player's next request is answered "not logged in". */
  forgetAccess(playerId: string): void {
    this.db.run('DELETE FROM access_tokens WHERE playerId = ?', playerId);
  }

  /** Ends every session of the player: each device has to log in again. */
  revoke(playerId: string): void {
    this.expireAccess(playerId);
    this.db.run('DELETE FROM sessions WHERE playerId = ?', playerId);
    this.revoked.fire(playerId);
  }

  private allSalts(): string[] {
    const rows = this.db.all<{ salt: string }>('SELECT salt FROM sessions UNION SELECT salt FROM access_tokens');
    return rows.map((row) => row.salt);
  }
}

export function bearer(header: string | undefined): string {
  return header?.replace(/^Bearer /, '') ?? '';
}

function checkSignature(header: HeaderReader, salts: readonly string[]): void {
  const time = header('t');
  if (!time || !salts.some((salt) => header('s') === md5(time + salt))) refuse('签名错误');
}
