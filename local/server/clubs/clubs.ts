/*
 * Stores clubs, requests to join them and a history with one entry per reader, and fires hooks so
 * that other services can follow. Looking a club up through find, get or ofKind can also write,
 * because survives dissolves one that has been idle too long. Changes of membership pass through
 * touch, which renews the club's activity, and then through record, which tells those concerned.
 * Founding and dissolving run in a transaction that includes the hooks' listeners.
 */
import { GameKind } from '#protocol/kinds.ts';
import { type ClubKind, ClubOp, type DClubHistory, MAX_CLUB_TITLE } from '#protocol/replies/clubs.ts';
import { DMallSignType } from '#protocol/spending.ts';
import { DAY } from '../calendar.ts';
import { Hook, Service } from '../context.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';

export const CLUB_KINDS = [GameKind.cchess, GameKind.chess] as const;
export const FOUNDING_FEE = 1000;
const TITLE_SUFFIX = '的棋社';
const LONGEST_IDLE = 30 * DAY;
/** A club's number begins with its game's. */
const NUMBERS_A_KIND = 100_000;

export enum Role {
  owner = 0,
  member = 1,
  stranger = 2,
}

export interface Club {
  id: number;
  kind: ClubKind;
  title: string;
  notice: string;
  ownerId: string;
  /** The owner first. */
  members: string[];
  /** Takes members without review. */
  open: boolean;
  /** Owned by a house player, who never lets it go idle. */
  house: boolean;
  /**
   * Renewed by touch. It decides when a club without a house owner is dissolved.
   */
  activeAt: number;
}

export interface JoinRequest {
  id: number;
  clubId: number;
  playerId: string;
}

/**
 * The owner's and the concerned player's ids stand beside the event so that forget can find the
 * entries that name a deleted player.
 */
interface HistoryEntry {
  id: number;
  readerId: string;
  kind: ClubKind;
  ownerId: string;
  concernedId: string;
  event: DClubHistory;
}

/**
 * The name is cut and the suffix is not: with its 3 characters, MAX_CLUB_TITLE minus 3 are left
 * for the name.
 */
export const titleAfter = (nickName: string) => nickName.slice(0, MAX_CLUB_TITLE - TITLE_SUFFIX.length) + TITLE_SUFFIX;

/**
 * A number such as 300001 gives 3, which is returned if it is one of the club kinds; otherwise the
 * result is undefined.
 */
export const kindOfNumber = (clubId: number) => CLUB_KINDS.find((kind) => kind === Math.floor(clubId / NUMBERS_A_KIND));

/**
 * The owner is among the members too, so he must be tested for first.
 */
export function roleIn({ ownerId, members }: Club, playerId: string): Role {
  if (ownerId === playerId) return Role.owner;
  return members.includes(playerId) ? Role.member : Role.stranger;
}

/**
 * Hands the club back, so that a check can stand inside a larger expression.
 */
export const checkOwner = (club: Club, playerId: string): Club =>
  club.ownerId === playerId ? club : refuse('暂无权限');

export const checkMember = (club: Club, playerId: string): Club =>
  club.members.includes(playerId) ? club : refuse('不是本棋社成员无法使用');

/** The clubs, who belongs to them, and how that came about. */
export class Clubs extends Service {
  readonly founded = new Hook<[club: Club]>();
  /**
   * Fired when the club's own row and requests are already removed, so listeners must work from
   * the club they are given.
   */
  readonly dissolving = new Hook<[club: Club]>();
  readonly applied = new Hook<[request: JoinRequest]>();
  readonly memberLeft = new Hook<[club: Club, playerId: string]>();

  private readonly clubs = this.db.collection<Club>('clubs');
  private readonly requests = this.db.collection<JoinRequest>('club_requests');
  private readonly history = this.db.collection<HistoryEntry>('club_history');

  find(id: number): Club | undefined {
    const club = this.clubs.get(id);
    return club && this.survives(club) ? club : undefined;
  }

  get(id: number): Club {
    return this.find(id) ?? refuse('棋社不存在');
  }

  ofKind(kind: ClubKind): Club[] {
    return this.clubs.where('kind', kind).filter((club) => this.survives(club));
  }

  /** Stores a new club under the next number of its game. */
  add(fields: Omit<Club, 'id' | 'activeAt'>): Club {
    const counter = `lastClub:${fields.kind}`;
    // The first club of kind 3 would get 300001. The last number is stored apart from the clubs,
    // so a dissolved club's number is not given out again.
    const id = (this.db.setting<number>(counter) ?? fields.kind * NUMBERS_A_KIND) + 1;
    this.db.setSetting(counter, id);
    return this.clubs.put(id, { ...fields, id, activeAt: this.clock.now() });
  }

  /** Any change, even none, counts as activity, but makes it no older while the machine's clock is behind. */
  touch(club: Club, changes: Partial<Club> = {}): Club {
    const activeAt = Math.max(club.activeAt, this.clock.now());
    return this.clubs.put(club.id, { ...club, ...changes, activeAt });
  }

  found(ownerId: string, kind: ClubKind, title: string): Club {
    // Fee, club and history entry stand or fall together, so a failure in a listener also gives
    // the founder his gold back.
    return this.db.transaction(() => {
      const cause = { type: DMallSignType.ROOM_COIN, chessType: kind };
      this.ctx.service(Players).debit(ownerId, 'goldCoin', FOUNDING_FEE, cause);
      const club = this.add({ kind, title, notice: '', ownerId, members: [ownerId], open: false, house: false });
      this.record(club, ClubOp.founded, ownerId, ownerId);
      this.founded.fire(club);
      return club;
    });
  }

  /** Whether he is in at once. */
  join(club: Club, playerId: string): boolean {
    if (club.members.includes(playerId)) refuse('您已是该棋社成员');
    // An open club admits him right away. In a closed one a second application changes nothing,
    // and the answer is false again.
    if (club.open) {
      this.admit(club, playerId);
    } else if (!this.requestOf(club, playerId)) {
      this.record(club, ClubOp.applied, playerId, playerId);
      this.applied.fire(this.requests.add((id) => ({ id, clubId: club.id, playerId })));
    }
    return club.open;
  }

  admit(club: Club, playerId: string): void {
    // A request can still be waiting if the club was opened after he applied. When decide calls
    // this, it has already removed the request.
    const request = this.requestOf(club, playerId);
    if (request) this.requests.remove(request.id);
    // The list is built from the club passed in, so that must be its current state, or members
    // added since would be lost.
    this.touch(club, { members: [...club.members, playerId] });
    this.record(club, ClubOp.joined, playerId, playerId);
  }

  allRequests(): JoinRequest[] {
    return this.requests.all();
  }

  requestsTo(club: Club): JoinRequest[] {
    return this.requests.where('clubId', club.id);
  }

  findRequest(id: number): JoinRequest | undefined {
    return this.requests.get(id);
  }

  decide(ownerId: string, { id, clubId, playerId }: JoinRequest, answer: ClubOp.approved | ClubOp.refused): void {
    // Ownership is checked before anything is removed, so a refused caller leaves the request in
    // place.
    const club = checkOwner(this.get(clubId), ownerId);
    this.requests.remove(id);
    // An approval's sentence names only the applicant, so he reads of his joining instead.
    this.record(club, answer, ownerId, playerId, answer === ClubOp.approved ? [ownerId] : undefined);
    if (answer === ClubOp.approved) this.admit(club, playerId);
  }

  /** An owner takes his club with him. */
  exit(club: Club, playerId: string): void {
    // The membership check comes first, so a stranger is refused before either branch is taken.
    if (checkMember(club, playerId).ownerId === playerId) this.dissolve(club);
    else this.dropMember(club, playerId, ClubOp.left, playerId);
  }

  expel(club: Club, ownerId: string, playerId: string): void {
    // Refuses strangers and also the owner himself, whose departure would have to dissolve the
    // club.
    if (roleIn(checkOwner(club, ownerId), playerId) !== Role.member) refuse('无法删除该成员');
    this.dropMember(club, playerId, ClubOp.removed, ownerId);
  }

  /** Newest first. */
  historyOf(playerId: string, kind: ClubKind): DClubHistory[] {
    // Looking at the clubs dissolves the idle ones, which is news for this list.
    this.ofKind(kind);
    const entries = this.history.where('readerId', playerId).filter((entry) => entry.kind === kind);
    // Newest first holds as long as the collection returns entries in the order they were added.
    return entries.map(({ event }) => event).reverse();
  }

  forget(playerId: string): void {
    // Leaving writes new history entries, some addressed to him, so it has to come before his
    // history is removed.
    for (const club of this.clubs.all()) if (club.members.includes(playerId)) this.exit(club, playerId);
    this.requests.removeWhere('playerId', playerId);
    this.history.removeWhere('readerId', playerId);
    // Others' histories name him too, and a club is at first called after its founder.
    const nobody = this.ctx.service(Players).get(playerId);
    // Changes the named fields within the stored events and leaves the rest of each entry as it
    // was.
    const rewrite = (field: 'concernedId' | 'ownerId', changes: Partial<DClubHistory>) => {
      for (const entry of this.history.where(field, playerId))
        this.history.put(entry.id, { ...entry, event: { ...entry.event, ...changes } });
    };
    rewrite('concernedId', { playerIdName: nobody.nickName });
    rewrite('ownerId', { title: titleAfter(nobody.nickName) });
  }

  private requestOf(club: Club, playerId: string): JoinRequest | undefined {
    return this.requestsTo(club).find((request) => request.playerId === playerId);
  }

  private dropMember(club: Club, playerId: string, op: ClubOp, actorId: string): void {
    this.touch(club, { members: club.members.filter((member) => member !== playerId) });
    this.record(club, op, actorId, playerId);
    // Listeners receive the club as it was before, with the player still among its members.
    this.memberLeft.fire(club, playerId);
  }

  /** An idle club is dissolved when it is next looked at. */
  private survives(club: Club): boolean {
    // A club last active on day 0 survives until day 30. If it is next looked at on day 40, its
    // end is still dated day 30.
    const idleAt = club.activeAt + LONGEST_IDLE;
    if (club.house || this.clock.now() < idleAt) return true;
    this.dissolve(club, { opBy: 'system', createTime: idleAt });
    return false;
  }

  private dissolve(club: Club, how?: Partial<DClubHistory>): void {
    this.db.transaction(() => {
      // The row goes first, so a listener that looks the club up finds nothing and cannot set off
      // a second dissolution. The entry below is written from the copy in hand and reaches all its
      // members.
      this.clubs.remove(club.id);
      this.requests.removeWhere('clubId', club.id);
      this.record(club, ClubOp.dissolved, club.ownerId, club.ownerId, club.members, how);
      this.dissolving.fire(club);
    });
  }

  private record(
    { id: roomId, kind, title, ownerId }: Club,
    op: ClubOp,
    fromPlayerId: string,
    concernedId: string,
    readers = [ownerId, concernedId],
    how: Partial<DClubHistory> = {},
  ): void {
    const playerIdName = this.ctx.service(Players).get(concernedId).nickName;
    // The extra fields are spread last, so a given createTime replaces the present one.
    const event = { op, fromPlayerId, playerIdName, title, roomId, createTime: this.clock.now(), ...how };
    // The set keeps an owner who acts on himself from getting the same entry twice.
    for (const readerId of new Set(readers))
      this.history.add((id) => ({ id, readerId, kind, ownerId, concernedId, event }));
  }
}
