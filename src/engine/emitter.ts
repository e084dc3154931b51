/*
 * Keeps a list of registrations for each event name and calls them when the event is raised. Every
 * change puts a new array in place of the old one, so `event` walks the list as it stood at the
 * start: a handler added meanwhile waits for the next event. An error thrown by a handler is not
 * caught; it reaches whoever raised the event, and the later handlers do not run.
 */
import { untracked } from '@preact/signals';

/** Event name to the arguments its handlers get. */
export type EventMap<Events> = { [Name in keyof Events]: unknown[] };

export type Handler<Args extends unknown[]> = (...args: Args) => unknown;

interface Registration<Args extends unknown[]> {
  caller: object;
  handler: Handler<Args>;
  once: boolean;
}

/** Handlers run at once, in the order of registration, on their caller. One caller and handler count once. */
export class Emitter<Events extends EventMap<Events>> {
  private readonly registrations: { [Name in keyof Events]?: readonly Registration<Events[Name]>[] } = {};
  private readonly names = new Set<keyof Events>();

  on<Name extends keyof Events>(name: Name, caller: object, handler: Handler<Events[Name]>): void {
    this.add(name, { caller, handler, once: false });
  }

  once<Name extends keyof Events>(name: Name, caller: object, handler: Handler<Events[Name]>): void {
    this.add(name, { caller, handler, once: true });
  }

  off<Name extends keyof Events>(name: Name, caller: object, handler: Handler<Events[Name]>): void {
    this.registrations[name] = this.listOf(name).filter((r) => r.caller !== caller || r.handler !== handler);
  }

  offAll(caller: object): void {
    for (const name of this.names) this.registrations[name] = this.listOf(name).filter((r) => r.caller !== caller);
  }

  event<Name extends keyof Events>(name: Name, ...args: Events[Name]): void {
    for (const registration of this.listOf(name)) {
      // An earlier handler may have taken this one away.
      if (!this.listOf(name).includes(registration)) continue;
      // Removed before the call, so a handler that raises the same event again is not run a second
      // time.
      if (registration.once) this.off(name, registration.caller, registration.handler);
      // Without this, an effect that raises an event would come to depend on every signal its
      // handlers read.
      untracked(() => registration.handler.apply(registration.caller, args));
    }
  }

  private add<Name extends keyof Events>(name: Name, registration: Registration<Events[Name]>): void {
    // Registering again moves the handler to the end of the order, and the new `once` replaces the
    // old.
    this.off(name, registration.caller, registration.handler);
    this.names.add(name);
    this.registrations[name] = [...this.listOf(name), registration];
  }

  private listOf<Name extends keyof Events>(name: Name): readonly Registration<Events[Name]>[] {
    return this.registrations[name] ?? [];
  }
}
