import { observable } from '#engine/observable.ts';
import { Owner } from '#engine/owner.ts';
import { uiloading } from '#ui/busy-lock.ts';
import type { SystemTipOptions } from '#ui/dialogs/options.ts';
import { Hold, UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';

/** He goes at once, is asked now or once he is free, or is told that his game runs; or it is declined for him. */
type Fate = 'go' | 'ask' | 'wait' | 'tell' | 'decline';

/** What becomes of a call, by how firmly the player is held. */
export const FATES = {
  'own game': { [Hold.none]: 'go', [Hold.search]: 'go', [Hold.place]: 'ask', [Hold.game]: 'wait' },
  'own game put off': { [Hold.none]: 'go', [Hold.search]: 'go', [Hold.place]: 'wait', [Hold.game]: 'wait' },
  round: { [Hold.none]: 'ask', [Hold.search]: 'wait', [Hold.place]: 'ask', [Hold.game]: 'wait' },
  invitation: { [Hold.none]: 'ask', [Hold.search]: 'wait', [Hold.place]: 'ask', [Hold.game]: 'decline' },
  link: { [Hold.none]: 'go', [Hold.search]: 'go', [Hold.place]: 'tell', [Hold.game]: 'tell' },
} satisfies Record<string, Record<Hold, Fate>>;

export interface Call {
  kind: keyof typeof FATES;
  /** The same call may come twice. */
  id: string;
  /** Asked before it is put to him, as it may have waited. */
  stands(): Promise<boolean>;
  ask(answers: Partial<SystemTipOptions>): void;
  /** He agrees. Gives the way there; false once he has been told that it is over; nothing without an answer. */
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
    const callAll = () => this.waiting.forEach((call) => void this.call(call));
    this.watch(
      () => [uicenter.hold, this.isBusy],
      () => this.after(SETTLING_MS, callAll),
    );
  }

  put(call: Call): void {
    this.waiting.set(call.id, call);
    void this.call(call);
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
    return this.isBusy ? 'wait' : FATES[kind][uicenter.hold];
  }

  private async call(call: Call): Promise<void> {
    const stands = this.fateOf(call) === 'wait' || (await this.own(call.stands()));
    const fate = this.fateOf(call);
    if (fate === 'wait' || this.waiting.get(call.id) !== call) return;
    if (stands && fate === 'ask') return this.ask(call);
    this.withdraw(call.id);
    if (stands) void (fate === 'go' ? this.follow(call) : call.decline?.());
  }

  /** The call waits on until he answers, so whatever else closes the question only puts it off. */
  private ask(call: Call): void {
    this.asked = call;
    const settle = (answer?: () => unknown) => () => {
      this.withdraw(call.id);
      void answer?.();
    };
    call.ask({
      okCall: settle(() => this.follow(call)),
      cancelCall: settle(call.decline),
      backCall: settle(),
      isOver: () => this.asked !== call || FATES[call.kind][uicenter.hold] !== 'ask',
      overCall: () => this.asked === call && this.put(call),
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
