/** The player's place in the online school. */
export interface SchoolRole {
  role?: number;
  /** Not 0 for a teacher on trial. */
  trialRole?: number;
  systemIntroUrl?: string;
  openFlag?: number;
}

declare module '#protocol/replies.ts' {
  interface Replies {
    isTeacherStudent: SchoolRole | null;
    getKnowledge: object[] | null;
    getEducationUnreadMsgCount: { number?: number } | null;
  }
}
