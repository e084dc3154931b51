/** Who has just passed a login's identity step; tokens are then asked for in this name. */
export interface Identity {
  uuid: string;
  channel: string;
}

declare module '#protocol/replies.ts' {
  interface Replies {
    loginByVerifyCode_API: Identity;
    loginByUsernameAndPassword_API: Identity;
    loginByChannel_API: Identity;
    loginByWxH5: Identity;
  }
}
