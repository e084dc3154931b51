import type { Cancel } from '../clock.ts';
import { Service } from '../context.ts';
import { SEAT_KEPT_MS } from '../seats/seats.ts';
import { Hub } from '../socket/hub.ts';
import type { Message } from '../socket/message.ts';
import { Presence } from '../socket/presence.ts';
import { type Desk, sitterOf } from './desks.ts';

const keysOf = (places: ReadonlyMap<string, number>, place: number) =>
  [...places].flatMap(([playerId, at]) => (at === place ? [playerId] : []));

/** Who hears of a club and of a desk. Clients do not check where a message belongs, so none may go astray. */
export class Audience extends Service {
  private readonly hub = this.ctx.service(Hub);
  private readonly presence = this.ctx.service(Presence);
  /** The club that each player last came into, and the desk whose screen he has open. */
  private readonly inClub = new Map<string, number>();
  private readonly atDesk = new Map<string, number>();
  /** Who has lost his connection and has not come back to his place, with the end of his time. */
  private readonly away = new Map<string, Cancel>();

  comeIn(playerId: string, clubId: number): void {
    this.inClub.set(playerId, clubId);
    this.stepAway(playerId);
  }

  stepUp(playerId: string, desk: Desk): void {
    this.atDesk.set(playerId, desk.id);
  }

  stepAway(playerId: string): void {
    this.atDesk.delete(playerId);
  }

  isAtDesk(playerId: string): boolean {
    return this.atDesk.has(playerId);
  }

  isAway(playerId: string): boolean {
    return this.away.has(playerId);
  }

  keepPlace(playerId: string, giveUp: () => void): void {
    this.welcome(playerId);
    const release = () => {
      this.away.delete(playerId);
      this.stepAway(playerId);
      giveUp();
    };
    this.away.set(playerId, this.clock.after(SEAT_KEPT_MS, release));
  }

  welcome(playerId: string): void {
    this.away.get(playerId)?.();
    this.away.delete(playerId);
  }

  watchers(desk: Desk): string[] {
    return this.onlookers(desk).filter((playerId) => this.presence.isThere(playerId));
  }

  /** With those whose connection is lost, who may be back at any moment. */
  onlookers(desk: Desk): string[] {
    return keysOf(this.atDesk, desk.id).filter((playerId) => !sitterOf(desk, playerId));
  }

  /** Its players and watchers. */
  around(desk: Desk): string[] {
    return [...desk.sitters.map(({ playerId }) => playerId), ...this.watchers(desk)];
  }

  tellDesk(desk: Desk, message: Message): void {
    this.hub.push(this.around(desk), { kind: desk.kind, groupId: String(desk.clubId), ...message });
  }

  /** `others` need not have come in: an invited player goes straight to his seat. */
  tellClub(clubId: number, message: Message, others: readonly string[]): void {
    this.hub.push([...keysOf(this.inClub, clubId), ...others], { groupId: String(clubId), ...message });
  }
}
