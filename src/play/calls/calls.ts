import { SOCKET_EVENT } from '#core/events.ts';
import { observable } from '#engine/observable.ts';
import { Owner } from '#engine/owner.ts';
import { CSocket } from '#net/socket/socket.ts';
import { uiloading } from '#ui/busy-lock.ts';
import type { SystemTipOptions } from '#ui/dialogs/options.ts';
import { Hold, UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';

/** What becomes of a call: he is led there at once, or asked; all else is for one who is not free. */
type Fate = 'led there' | 'asked' | 'afterwards' | 'told' | 'declined';

/** By how firmly the player is held: by nothing, a search, a place or a game. */
const fates = (none: Fate, search: Fate, place: Fate, game: Fate): Record<Hold, Fate> => ({
  [Hold.none]: none,
  [Hold.search]: search,
  [Hold.place]: place,
  [Hold.game]: game,
});

export const FATES = {
  'his own game': fates('led there', 'led there', 'asked', 'afterwards'),
  'his own game, put off': fates('led there', 'led there', 'afterwards', 'afterwards'),
  'a round': fates('asked', 'afterwards', 'asked', 'afterwards'),
  'an invitation': fates('asked', 'afterwards', 'asked', 'declined'),
  'a link': fates('led there', 'led there', 'told', 'told'),
};

export interface Call {
  kind: keyof typeof FATES;
  /** The same call may come twice. */
  id: string;
  /** Asked before it is put to him. What it is about may have gone while it waited. */
  stands(hasWaited: boolean): Promise<boolean>;
  ask(answers: Partial<SystemTipOptions>): void;
  /** He agrees. Gives the way there; false if he stays, as when he is told that it is over; nothing without an answer. */
  look(): Promise<(() => unknown) | false | undefined>;
  decline?(): unknown;
}

/** Screens settle first: between a search and its game, or two games of a match, nothing is open for a moment. */
export const SETTLING_MS = 500;

/** The one way for all that calls the player away from where he is. One call at a time is put to him. */
class Calls extends Owner {
  private readonly waiting = new Map<string, Call>();
  @observable private asked: Call | undefined = undefined;

  constructor() {
    super();
    this.forget();
  }

  /** They were another account's. */
  forget(): void {
    this.release();
    this.waiting.clear();
    this.asked = undefined;
    const callAll = () => {
      for (const call of this.waiting.values()) this.consider(call, true);
    };
    this.watch(
      () => [uicenter.hold, this.isBusy],
      () => this.after(SETTLING_MS, callAll),
    );
    this.listen(CSocket, SOCKET_EVENT.LOGIN_SUCCESS, () => this.after(SETTLING_MS, callAll));
  }

  put(call: Call): void {
    this.waiting.set(call.id, call);
    this.consider(call, false);
  }

  withdraw(id: string): void {
    this.waiting.delete(id);
    if (this.asked?.id === id) this.asked = undefined;
  }

  /** Something is under way, or he is reading a question: its dialog may also have been closed with all others. */
  private get isBusy(): boolean {
    const isAsking = !!this.asked && uicenter.open.some(({ layer }) => layer === UILayer.dialog);
    return isAsking || uiloading.locked || uicenter.isPreloading;
  }

  private fateOf({ kind }: Call): Fate {
    // Offline he could not go anywhere, and the question would cover the way back.
    return this.isBusy || CSocket.checkLoginOff() ? 'afterwards' : FATES[kind][uicenter.hold];
  }

  /** Without an answer whether it stands, each change around him would ask once more. */
  private consider(call: Call, hasWaited: boolean): void {
    void this.oneAtATime(() => this.call(call, hasWaited), call);
  }

  private async call(call: Call, hasWaited: boolean): Promise<void> {
    const stands = this.fateOf(call) === 'afterwards' || (await this.own(call.stands(hasWaited)));
    const fate = this.fateOf(call);
    if (fate === 'afterwards' || this.waiting.get(call.id) !== call) return;
    if (stands && fate === 'asked') return this.ask(call);
    this.withdraw(call.id);
    if (stands) void (fate === 'led there' ? this.follow(call) : call.decline?.());
  }

  /** The call waits on until he answers, so whatever else closes the question only puts it off. */
  private ask(call: Call): void {
    this.asked = call;
    const settle = (answer?: () => unknown) => () => {
      this.withdraw(call.id);
      void answer?.();
    };
    call.ask({
      note: uicenter.open.findLast(({ screen }) => screen.hold)?.screen.leavingNote,
      okCall: settle(() => this.follow(call)),
      cancelCall: settle(call.decline),
      backCall: settle(),
      isOver: () => this.asked !== call || FATES[call.kind][uicenter.hold] !== 'asked',
      overCall: () => {
        if (this.asked !== call) return;
        this.asked = undefined;
        this.put(call);
      },
    });
  }

  /** Look, then leave, then go: until it is known that the call takes him, he has lost nothing. */
  private async follow(call: Call): Promise<void> {
    const go = await uicenter.lockWhile(this, call.look());
    if (go === false) return;
    // He is asked again, or once the game is over that has begun meanwhile.
    if (!go || uicenter.hold === Hold.game) return this.put(call);
    uicenter.letGo();
    go();
  }
}

export const calls = new Calls();
