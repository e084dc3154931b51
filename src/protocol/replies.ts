/**
 * The `result` of each HTTP method, keyed by the method's name. The files in replies/ extend it with
 * `declare module '#protocol/replies.ts'`; the client's methods and the local server's routes both read it.
 */
// biome-ignore lint/suspicious/noEmptyInterface: only an interface can be extended from other files
export interface Replies {}

/** `unknown` until somebody declares it. */
export type ReplyOf<Method> = Method extends keyof Replies ? Replies[Method] : unknown;
