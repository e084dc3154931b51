import { Service } from '../context.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';

interface Link {
  from: string;
  to: string;
}

/** Friendships and the requests for them. */
export class Friends extends Service {
  private readonly links = this.db.collection<Link>('friend_links');
  private readonly requests = this.db.collection<Link>('friend_requests');

  of(playerId: string): string[] {
    return this.links.where('from', playerId).map(({ to }) => to);
  }

  /** Who waits for this player's answer. */
  applicants(playerId: string): string[] {
    return this.requests.where('to', playerId).map(({ from }) => from);
  }

  /** A house player agrees at once, and so does one who has asked the same. */
  request(from: string, to: string): void {
    const other = this.ctx.service(Players).get(to);
    if (from === to) refuse('不能添加自己为好友');
    if (this.of(from).includes(to)) refuse('对方已经是您的好友');
    if (!other.allowFriend) refuse('对方不允许他人加好友');
    if (other.house || this.applicants(from).includes(to)) this.befriend(from, to);
    else this.requests.put(`${from}:${to}`, { from, to });
  }

  befriend(one: string, other: string): void {
    this.db.transaction(() => {
      this.link(one, other);
      this.link(other, one);
    });
  }

  private link(from: string, to: string): void {
    this.requests.remove(`${from}:${to}`);
    this.links.put(`${from}:${to}`, { from, to });
  }
}
