import type { ChannelCallback } from '#core/native/bridge.ts';
import { FNative, native } from '#core/native/native.ts';
import { Owner } from '#engine/owner.ts';
import type { ICColor, Piece } from '#rules/chess/piece.ts';

const CHANNEL = 'FClocal';
/** After this, a command that the engine has not answered no longer holds the next one up. */
const PATIENCE_MS = 60_000;

/** What each command that is answered sends. Squares are native numbers. */
interface Commands {
  start: { level: number; playerColor: ICColor; pgn: string };
  play: { from: number; to: number; promotionTo: Piece };
  aiPlay: Record<string, never>;
  getCanMoves: { point: number };
  undoMove: Record<string, never>;
}

/** The phone's chess engine. The bridge keeps one callback for the whole channel, so commands go one at a time. */
export class NativeEngine {
  private queue: Promise<unknown> = Promise.resolve();

  /** The payload of the reply; nothing when the command failed. */
  callNative<Command extends keyof Commands>(command: Command, data: Commands[Command]): Promise<string | undefined> {
    const reply = this.queue.then(() => this.send(command, data));
    this.queue = reply;
    return reply;
  }

  exitGame(): void {
    if (!FNative.isAndroid) return;
    this.queue = this.queue.then(() => native.sendNative(CHANNEL, { command: 'exitGame', data: {} }));
  }

  private send(command: string, data: object): Promise<string | undefined> {
    const wait = new Owner();
    return new Promise<string | undefined>((resolve) => {
      const hear: ChannelCallback = ({ errorCode, data: text = '' }) => {
        const [name, payload = ''] = text.split('|');
        if (name && name !== command) native.expectReply(CHANNEL, hear);
        else resolve(errorCode === 0 ? payload : undefined);
      };
      wait.after(PATIENCE_MS, () => resolve(undefined));
      native.sendNative(CHANNEL, { command, data }, hear);
    }).finally(() => wait.release());
  }
}
