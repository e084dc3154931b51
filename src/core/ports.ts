/** What core/ needs of code that comes after it. app/ fills these at start. */
export interface CorePorts {
  toast(text: string): void;
  /** The logged-in user's `uid`. */
  ownUid(): string;
  /** Whether the shell is new enough to answer `isEMUI`. */
  shellKnowsEmui(): boolean;
  /** The address of the game socket's next connection. */
  setSocketUrl(url: string): void;
}

export const corePorts: CorePorts = {
  toast: () => {},
  ownUid: () => '',
  shellKnowsEmui: () => false,
  setSocketUrl: () => {},
};
