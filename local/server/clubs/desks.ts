import type { GameRespCode } from '#protocol/codes.ts';
import type { ClubKind, ClubSeat, TableRule } from '#protocol/replies/clubs.ts';
import { DMallSignType } from '#protocol/spending.ts';
import { DAY } from '../calendar.ts';
import { Service } from '../context.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';
import type { Club } from './clubs.ts';

/** Gold for one table for one day. */
export const TABLE_FEE = 10;
const MOST_DESKS = 200;
/** A desk's id is its club's number followed by three digits. */
const IDS_A_CLUB = 1000;

export interface Sitter {
  playerId: string;
  side: ClubSeat;
  since: number;
  ready: boolean;
  house: boolean;
  /** A house player who waits here for whoever comes. */
  host?: boolean;
}

/** A club's table; a `Table` is the game that is played at it. */
export interface Desk {
  id: number;
  clubId: number;
  kind: ClubKind;
  serial: number;
  description: string;
  /** Kept as it was typed, because the owner reads it back. */
  password: string;
  provider?: string;
  providerId?: string;
  expiresAt?: number;
  /** The first-seated player first. */
  sitters: Sitter[];
  rule?: TableRule;
  book?: { id: number; start: string };
  /** The running game, or the last one. */
  gameId?: string;
  playing?: boolean;
}

export const clubNumberOf = (deskId: number) => Math.floor(deskId / IDS_A_CLUB);

export const sitterOf = ({ sitters }: Desk, playerId: string) => sitters.find((sitter) => sitter.playerId === playerId);

/** The clubs' tables as they are stored, bought and locked. */
export class Desks extends Service {
  private readonly desks = this.db.collection<Desk>('club_desks');
  /** The password that a player has last shown for a desk, so that a new one locks him out again. */
  private readonly shown = this.db.collection<string>('club_desk_keys');

  find(id: number): Desk | undefined {
    const desk = this.desks.get(id);
    return desk && this.survives(desk) ? desk : undefined;
  }

  get(id: number): Desk {
    return this.find(id) ?? refuse('棋桌不存在');
  }

  /** In the order of their numbers. */
  of(clubId: number): Desk[] {
    const desks = this.desks.where('clubId', clubId).filter((desk) => this.survives(desk));
    return desks.sort((a, b) => a.serial - b.serial);
  }

  occupied(): Desk[] {
    return this.desks.all().filter(({ sitters }) => sitters.length > 0);
  }

  seatOf(playerId: string): Desk | undefined {
    return this.occupied().find((desk) => sitterOf(desk, playerId));
  }

  freeCount(clubId: number): number {
    return this.of(clubId).filter(({ sitters }) => sitters.length === 0).length;
  }

  save(desk: Desk): Desk {
    return this.desks.put(desk.id, desk);
  }

  /** They take the lowest numbers that are free. */
  add({ id: clubId, kind }: Club, count: number, fields: Partial<Desk> = {}): Desk[] {
    const taken = new Set(this.of(clubId).map(({ serial }) => serial));
    const free = Array.from({ length: MOST_DESKS }, (_, index) => index + 1).filter((serial) => !taken.has(serial));
    if (free.length < count) refuse('棋桌数量已达上限');
    const blank = { clubId, kind, description: '', password: '', sitters: [] };
    return free
      .slice(0, count)
      .map((serial) => this.save({ ...blank, id: clubId * IDS_A_CLUB + serial, serial, ...fields }));
  }

  buy(club: Club, playerId: string, count: number, days: number): void {
    this.db.transaction(() => {
      const cause = { type: DMallSignType.ROOM_COIN, chessType: club.kind };
      const { nickName } = this.ctx.service(Players).debit(playerId, 'goldCoin', count * days * TABLE_FEE, cause);
      const gift = playerId === club.ownerId ? {} : { provider: nickName, providerId: playerId };
      this.add(club, count, { ...gift, expiresAt: this.clock.now() + days * DAY });
    });
  }

  /** Puts a player's present name on the desks that he has given. */
  rename(playerId: string): void {
    const provider = this.ctx.service(Players).get(playerId).nickName;
    for (const desk of this.desks.where('providerId', playerId)) this.save({ ...desk, provider });
  }

  removeAll(clubId: number): void {
    this.desks.removeWhere('clubId', clubId);
  }

  unlock({ id, password }: Desk, playerId: string, typed = ''): void {
    if (!password) return;
    if (typed !== password) refuse('密码错误');
    this.shown.put(`${id}:${playerId}`, typed);
  }

  /** For the requests that carry no password. */
  checkUnlocked(desk: Desk, playerId: string, code?: GameRespCode): void {
    const isLocked = desk.password && this.shown.get(`${desk.id}:${playerId}`) !== desk.password;
    if (isLocked && !sitterOf(desk, playerId)) refuse('请先输入棋桌密码', code);
  }

  /** A desk whose time is up goes once nobody sits at it. */
  private survives({ id, expiresAt, sitters }: Desk): boolean {
    if (!expiresAt || this.clock.now() < expiresAt || sitters.length > 0) return true;
    this.desks.remove(id);
    return false;
  }
}
