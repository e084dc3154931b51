/** The address of an audio file that speaks the text. */
export type SpeechUrl = string;

declare module '#protocol/replies.ts' {
  interface Replies {
    reqSpeechUrl: SpeechUrl;
  }
}
