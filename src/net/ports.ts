/** What net/ needs of code that comes after it. app/ fills these at start. */
export interface NetPorts {
  userAgent(): string;
  /** Renews the access token with the stored refresh token, unless it is no longer the one that was refused. */
  renewToken(refused: string | undefined): Promise<boolean>;
  isLoggedIn(): boolean;
  /**
   * The automatic login with the stored refresh token, without the loading scene. It starts the socket again. Undefined
   * when nobody has answered.
   */
  loginAgain(): Promise<boolean | undefined>;
  /** The same login in two steps, so that a refused request can be repeated between them. */
  restoreSession(): Promise<boolean>;
  sessionRestored(): void;
  exitLogin(): void;
  forceExitLogin(): void;
  /** Resolves once the second stage of the code has arrived. */
  secondStage(): Promise<void>;
  /** Tells the monitoring client who has logged in. */
  tagMonitorUser(): void;
  enterSplashScene(): void;
  /** Tells the server to stop pushing to this device. */
  clearPushId(): void;
}

export const netPorts: NetPorts = {
  userAgent: () => '',
  renewToken: async () => false,
  isLoggedIn: () => false,
  loginAgain: async () => false,
  restoreSession: async () => false,
  sessionRestored: () => {},
  exitLogin: () => {},
  forceExitLogin: () => {},
  secondStage: async () => {},
  tagMonitorUser: () => {},
  enterSplashScene: () => {},
  clearPushId: () => {},
};
