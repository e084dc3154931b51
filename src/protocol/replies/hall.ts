import type {} from '../replies.ts';

export interface AboutEntry {
  title: string;
  content: string;
  icon?: string;
}

declare module '#protocol/replies.ts' {
  interface Replies {
    getGameMarquee: readonly { content: string }[] | null;
    /** Official account, web site, service phone, microblog, deletion agreement. */
    getAboutPL: readonly AboutEntry[] | null;
    /** The gold still owed for the hint bags of the old endgame challenge. */
    reqEndGameRefundableCoin: number;
    /** The player's highest role in the clubs of a game, and the clubs he owns. */
    reqOwnClubs: { role: number; roomIds?: readonly (string | number)[] };
  }
}
