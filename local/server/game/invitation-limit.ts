import { Service } from '../context.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';

const MOST_UNACCEPTED = 3;
const WINDOW = 60_000;

/** Each invitation opens a dialog on the guest's screen, so nobody may send one player many in a row. */
export class InvitationLimit extends Service {
  private sent: { hostId: string; guestId: string; at: number }[] = [];

  /** Counts an invitation that is about to be sent, or refuses it. */
  count(hostId: string, guestId: string): void {
    if (this.ctx.service(Players).get(guestId).house) return;
    const now = this.clock.now();
    this.sent = this.sent.filter(({ at }) => at > now - WINDOW);
    const earlier = this.sent.filter((each) => each.hostId === hostId && each.guestId === guestId);
    if (earlier.length >= MOST_UNACCEPTED) refuse('邀请过于频繁，请稍后再试');
    this.sent.push({ hostId, guestId, at: now });
  }

  accepted(hostId: string, guestId: string): void {
    this.sent = this.sent.filter((each) => each.hostId !== hostId || each.guestId !== guestId);
  }
}
