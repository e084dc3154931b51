/** What the token service has handed out. Only it writes here; requests read the values at each call. */
class Credentials {
  accessToken: string | undefined;
  refreshToken: string | undefined;
  apiSalt: string | undefined;
  /** Goes up whenever a session ends, so that its late answers can be told from the next session's. */
  era = 0;

  adopt(accessToken: string, refreshToken: string, apiSalt: string): void {
    if (this.refreshToken && this.refreshToken !== refreshToken) this.era++;
    this.accessToken = accessToken;
    this.refreshToken = refreshToken;
    this.apiSalt = apiSalt;
  }

  clear(): void {
    this.era++;
    this.accessToken = undefined;
    this.refreshToken = undefined;
  }
}

export const credentials = new Credentials();
