/*
 * Keeps friendships as two directed links, one under each player's id, and a request as a single
 * directed record. A request, an accepted answer and the welcome all end in befriend, which writes
 * both links and clears the requests between the two in one transaction. Because the links come
 * and go in pairs, looking at one direction is enough to tell whether two players are friends.
 */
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
  private readonly welcomed = this.db.collection<boolean>('friend_welcomed');

  of(playerId: string): string[] {
    return this.links.where('from', playerId).map(({ to }) => to);
  }

  are(one: string, other: string): boolean {
    return this.links.get(`${one}:${other}`) !== undefined;
  }

  /** Who waits for this player's answer. */
  applicants(playerId: string): string[] {
    return this.requests.where('to', playerId).map(({ from }) => from);
  }

  /** A house player agrees at once, and so does one who has asked the same. */
  request(from: string, to: string): void {
    const other = this.ctx.service(Players).get(to);
    if (from === to) refuse('不能添加自己为好友');
    if (this.are(from, to)) refuse('对方已经是您的好友');
    if (!other.allowFriend) refuse('对方不允许他人加好友');
    // Asking someone whose own request is still waiting counts as accepting it. Asking twice
    // writes to the same key, so a second request adds no record.
    if (other.house || this.applicants(from).includes(to)) this.befriend(from, to);
    else this.requests.put(`${from}:${to}`, { from, to });
  }

  answer(playerId: string, applicant: string, accepted: boolean): void {
    // Without this check a player could befriend anyone by accepting a request that was never made
    // or has been dealt with.
    if (!this.applicants(playerId).includes(applicant)) refuse('该好友申请已失效');
    if (accepted) this.befriend(playerId, applicant);
    else this.requests.remove(`${applicant}:${playerId}`);
  }

  /** Ends the friendship for both. */
  part(one: string, other: string): void {
    if (!this.are(one, other)) refuse('对方不是您的好友');
    this.db.transaction(() => {
      this.links.remove(`${one}:${other}`);
      this.links.remove(`${other}:${one}`);
    });
  }

  /** Once for each player: whoever has no friend yet gets a house player to challenge. */
  welcome(playerId: string): void {
    if (this.welcomed.get(playerId)) return;
    // Set before looking for friends, so a player who already has some is marked too and gets no
    // house friend after deleting them later.
    this.welcomed.put(playerId, true);
    const [host] = this.ctx.service(Players).house();
    if (host && this.of(playerId).length === 0) this.befriend(playerId, host.playerId);
  }

  /**
   * Clears both directions, or the others would keep a link to a player who is gone.
   */
  forget(playerId: string): void {
    for (const records of [this.links, this.requests]) {
      records.removeWhere('from', playerId);
      records.removeWhere('to', playerId);
    }
  }

  befriend(one: string, other: string): void {
    this.db.transaction(() => {
      this.link(one, other);
      this.link(other, one);
    });
  }

  private link(from: string, to: string): void {
    // As befriend calls this once for each direction, requests that crossed each other both
    // disappear.
    this.requests.remove(`${from}:${to}`);
    this.links.put(`${from}:${to}`, { from, to });
  }
}
