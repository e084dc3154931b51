import type { DGameResp } from '#protocol/envelope.ts';

/** What net/ needs of code that comes after it. app/ fills these at start. */
export interface NetPorts {
  userAgent(): string;
  /** Renews the access token with the stored refresh token. */
  renewToken(): Promise<boolean>;
  isLoggedIn(): boolean;
  /** The automatic login with the stored refresh token, without the loading scene. It starts the socket again. */
  loginAgain(): Promise<boolean>;
  exitLogin(): void;
  enterSplashScene(): void;
  /** Tells the server to stop pushing to this device. */
  clearPushId(): void;
  /** Gets every FIGHT_INVITE message. */
  friendsInvite(message: DGameResp): void;
}

export const netPorts: NetPorts = {
  userAgent: () => '',
  renewToken: async () => false,
  isLoggedIn: () => false,
  loginAgain: async () => false,
  exitLogin: () => {},
  enterSplashScene: () => {},
  clearPushId: () => {},
  friendsInvite: () => {},
};
