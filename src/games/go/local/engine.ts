import { native } from '#core/native/native.ts';
import { observable } from '#engine/observable.ts';
import type { AiSettings } from '#play/kind-manager.ts';
import type { GoColor } from '#rules/go/model.ts';
import type { GoPlay } from '#rules/go/replay.ts';
import { isPass } from '#rules/sgf/plays.ts';

export interface EngineMove extends GoPlay {
  /** One digit for each point: the `GoColor` that stands there after the move. */
  readonly board: string;
  /** Likewise, the colour that each point counts for. */
  readonly influence: string;
}

/** The bridge keeps one pending answer for the channel, so commands go out one after another. */
let channel: Promise<unknown> = Promise.resolve();

/** Nothing for an error or an empty answer. */
function send(command: string, data: object): Promise<string | undefined> {
  const ask = (answer: (text: string | undefined) => void) =>
    native.sendNative('FGlocal', { command, data }, (reply) => {
      const [name, text] = reply.data?.split('|') ?? [];
      answer((reply.errorCode === 0 && name === command && text) || undefined);
    });
  const answer = channel.then(() => new Promise<string | undefined>(ask));
  channel = answer;
  return answer;
}

/** The phone's go engine, which keeps a position of its own. */
export class NativeEngine {
  /** The stones that it has been given, while it is known to be in this game. */
  private stones: number | undefined;
  private catchingUp: Promise<void> | undefined;
  /** The board text with which it began the game. */
  @observable startBoard = '';

  constructor(private readonly cfg: AiSettings) {}

  /** Brings it to the end of `plays`. It is never told of a pass. */
  follow(plays: readonly GoPlay[]): Promise<void> {
    const stones = plays.filter((play) => !isPass(play));
    this.catchingUp ??= this.replay(stones).finally(() => (this.catchingUp = undefined));
    return this.catchingUp;
  }

  /** Nothing for a move that it refuses. */
  async play({ pt, color }: GoPlay): Promise<EngineMove | undefined> {
    return this.take(await send('play', { ...pt, color }), color);
  }

  async aiPlay(color: GoColor): Promise<EngineMove | undefined> {
    return this.take(await send('aiPlay', { color }), color);
  }

  private async replay(stones: readonly GoPlay[]): Promise<void> {
    if (this.stones === stones.length) return;
    this.stones = undefined;
    const board = await send('start', this.cfg);
    if (!board) throw new Error('the go engine did not start');
    this.startBoard = board;
    for (const { pt, color } of stones) await send('play', { ...pt, color });
    this.stones = stones.length;
  }

  private take(answer: string | undefined, color: GoColor): EngineMove | undefined {
    if (!answer) return undefined;
    const [x, y, board = '', influence = ''] = answer.split(',');
    const move = { pt: { x: Number(x), y: Number(y) }, color, board, influence };
    if (this.stones !== undefined && !isPass(move)) this.stones++;
    return move;
  }
}
