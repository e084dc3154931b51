/*
 * Holds the state of one sudoku room and turns each change into pushes. Two things are kept apart:
 * the members, who receive the room's messages, and the sitters at the desks, who may have left
 * the room and still hold a seat. Methods that change something first update this state and then
 * send records built from it, except where the old state decides who must hear. Whether a move is
 * allowed is mostly left to the caller.
 */
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { JoinRule } from '#protocol/replies/game-lists.ts';
import { type Desk, LEFT_ROOM, PLAYING, type RoomPlayer, type TableRoom } from '#protocol/tables.ts';
import type { Context } from '../context.ts';
import { meetsMinimum } from '../game/join-rules.ts';
import { levelIndex } from '../players/levels.ts';
import type { Player } from '../players/player.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';
import { Hub } from '../socket/hub.ts';

const FIRST_DESKS = 8;
const SEATS = 2;
const kind = GameKind.sudoku;

export interface Sitter {
  playerId: string;
  house: boolean;
  ready: boolean;
}

export interface RoomDesk {
  id: number;
  sitters: Sitter[];
  /**
   * Present only while a game is on; the desk's state and the players' status are both derived
   * from it.
   */
  gameId?: string;
  /** Games that the present pair has played here. */
  rounds: number;
}

export const isFull = ({ sitters }: RoomDesk): boolean => sitters.length >= SEATS;

/** The desks of one rule and the players around them. Every change is told to all who are in the room. */
export class SeatRoom {
  readonly desks: RoomDesk[] = [];
  /**
   * Those who receive the room's pushes, whether or not they sit at a desk.
   */
  private readonly members = new Set<string>();
  private readonly hub: Hub;
  private readonly players: Players;

  constructor(
    ctx: Context,
    readonly rule: JoinRule,
  ) {
    this.hub = ctx.service(Hub);
    this.players = ctx.service(Players);
    while (this.desks.length < FIRST_DESKS) this.addDesk();
  }

  /**
   * A rule of any type other than GOLD is reported as FAST.
   */
  get gt(): GameGt {
    return this.rule.gt === GameGt.GOLD ? GameGt.GOLD : GameGt.FAST;
  }

  has(playerId: string): boolean {
    return this.members.has(playerId);
  }

  desk(deskId: number): RoomDesk {
    return this.desks.find(({ id }) => id === deskId) ?? refuse('该桌不存在');
  }

  /**
   * Returns the first match, so a player must not sit at two desks of the room at once.
   */
  deskOf(playerId: string): RoomDesk | undefined {
    return this.desks.find(({ sitters }) => sitters.some((sitter) => sitter.playerId === playerId));
  }

  /** The room grows rather than turn anybody away. */
  emptyDesk(): RoomDesk {
    const empty = this.desks.find(({ sitters }) => sitters.length === 0);
    if (empty) return empty;
    // With all eight first desks in use this makes desk 9. It is added before the push, so that
    // the list sent out already holds it.
    const added = this.addDesk();
    this.tell(this.members, GameOp.DESK_LIST_REFRESH, this.record());
    return added;
  }

  /** Why a player may not play here, if so. Nobody is too strong or too rich for a room. */
  objectionTo(player: Player): string | undefined {
    if (meetsMinimum(player, this.rule)) return undefined;
    return this.gt === GameGt.GOLD ? `金币不足${this.rule.mic}，无法入座` : '积分未达到本场次的要求';
  }

  enter(playerId: string): void {
    // Told before he is added, so the news goes to those already there and not to the newcomer.
    this.showPlayer(playerId);
    this.members.add(playerId);
  }

  exit(playerId: string): void {
    // Removing him first keeps him out of the receivers, and a second call tells nobody anything.
    // His seat, if he has one, stays.
    if (!this.members.delete(playerId)) return;
    this.tell(this.members, GameOp.ROOM_CHANGE, { ...this.playerRecord(playerId), online: LEFT_ROOM });
  }

  /** A house player is always ready. */
  seat(playerId: string, desk: RoomDesk): void {
    // Checks neither for a free place nor for a seat elsewhere; the caller must have done both.
    const { house } = this.players.get(playerId);
    desk.sitters.push({ playerId, house, ready: house });
    // A newcomer makes a new pair, so the count starts again. Leaving need not reset it, since the
    // next to sit down does.
    desk.rounds = 0;
    this.showDesk(desk);
  }

  unseat(playerId: string): void {
    const desk = this.deskOf(playerId);
    if (!desk) return;
    // Sent while he is still among the sitters, so that he gets the message too; after the filter
    // only the one who stays would.
    this.tellDesk(desk, GameOp.LEAVE_TABLE, { deskId: desk.id }, playerId);
    desk.sitters = desk.sitters.filter((sitter) => sitter.playerId !== playerId);
    this.showDesk(desk);
  }

  setReady(desk: RoomDesk, sitter: Sitter, ready: boolean): void {
    sitter.ready = ready;
    this.tellDesk(desk, GameOp.PLAYER_READY, { isReady: Number(ready) }, sitter.playerId);
    this.showDesk(desk);
  }

  /** With no id, the desk's game is over. */
  setGame(desk: RoomDesk, gameId?: string): void {
    // Must come before the loop, because showPlayer reads the game from the desk to work out each
    // player's status.
    desk.gameId = gameId;
    if (!gameId) desk.rounds++;
    for (const sitter of desk.sitters) {
      // Readiness is used up both when a game starts and when it ends, so people must declare it
      // again for the next one.
      sitter.ready = sitter.house;
      // A sitter who has left the room is skipped; a record of him would show him as present.
      if (this.has(sitter.playerId)) this.showPlayer(sitter.playerId);
    }
    this.showDesk(desk);
  }

  /** Clients ignore most of these messages unless they are named as receivers. */
  tell(playerIds: Iterable<string>, op: GameOp, body: unknown, fromId?: string): void {
    // One copied list serves as the receivers of the push and as the names in the message, so the
    // two cannot differ.
    const toId = [...playerIds];
    this.hub.push(toId, { op, kind, body, fromId, toId });
  }

  tellDesk({ sitters }: RoomDesk, op: GameOp, body: unknown, fromId?: string): void {
    const playerIds = sitters.map(({ playerId }) => playerId);
    this.tell(playerIds, op, body, fromId);
  }

  record(): TableRoom {
    return { ruleId: this.rule.id, type: kind, deskDtoList: this.desks.map((desk) => this.deskRecord(desk)) };
  }

  deskRecord({ id, gameId, sitters }: RoomDesk): Desk {
    // Here status is the ready flag, whereas in playerRecord it says whether the player is in a
    // game.
    const playerDTOList = sitters.map(({ playerId, ready }) => {
      const player = this.players.get(playerId);
      const { nickName, avatar, avatarBox, goldCoin } = player;
      return {
        playerId,
        nickName,
        avatar,
        avatarBox,
        goldCoin,
        level: levelIndex(player, kind),
        status: Number(ready),
      };
    });
    const { id: ruleId, si } = this.rule;
    return { deskId: id, ruleId, si, gt: this.gt, gameId, state: gameId ? PLAYING : 0, playerDTOList };
  }

  playerRecords(): RoomPlayer[] {
    return [...this.members].map((playerId) => this.playerRecord(playerId));
  }

  private playerRecord(playerId: string): RoomPlayer {
    const { uid, nickName, avatar, goldCoin } = this.players.get(playerId);
    return { playerId, uid, nickName, avatar, goldCoin, status: this.deskOf(playerId)?.gameId ? PLAYING : 0 };
  }

  private showPlayer(playerId: string): void {
    this.tell(this.members, GameOp.ROOM_CHANGE, this.playerRecord(playerId));
  }

  private showDesk(desk: RoomDesk): void {
    this.tell(this.members, GameOp.DESK_CHANGE, this.deskRecord(desk));
  }

  private addDesk(): RoomDesk {
    // Ids run from 1 without gaps, which holds only as long as no desk is taken out of the list.
    const desk = { id: this.desks.length + 1, sitters: [], rounds: 0 };
    this.desks.push(desk);
    return desk;
  }
}
