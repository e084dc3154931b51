import { CSocket } from '#net/socket/socket.ts';
import type { GameSetup } from '#protocol/game.ts';
import { RoomType } from '#protocol/kinds.ts';
import type { GameController } from '../controller.ts';
import { type CGameKindMgr, NO_COMPETITION } from '../kind-manager.ts';
import { DRoom } from '../model/room.ts';
import type { BoardKind } from './adapter.ts';
import type { CGameOnline } from './controller.ts';

/** The rooms of which the player has one at most. */
type Slot = 'fast' | 'match';

const SLOT_OF_ROOM: Partial<Record<RoomType, Slot>> = {
  [RoomType.FAST]: 'fast',
  [RoomType.RANK]: 'fast',
  [RoomType.SOLVE]: 'fast',
  [RoomType.MATCH]: 'match',
  [RoomType.SERVER_AI]: 'match',
};

/** A controller is always ended when it is replaced or dropped: an orphan would go on listening and polling. */
class Controllers<Key, Controller extends CGameOnline> extends Map<Key, Controller> {
  put(key: Key, controller: Controller): Controller {
    this.end(key);
    this.set(key, controller);
    return controller;
  }

  end(key: Key): void {
    this.get(key)?.end();
    this.delete(key);
  }

  endAll(): void {
    for (const key of this.keys()) this.end(key);
  }
}

/** The manager of a board game: it makes one controller for each room, and files it by the way the room was entered. */
export class BoardGameMgr<Controller extends CGameOnline> implements CGameKindMgr {
  private readonly slots = new Controllers<Slot, Controller>();
  /** By game id. */
  private readonly watched = new Controllers<string, Controller>();
  /** By room code. */
  private readonly joined = new Controllers<string, Controller>();
  private created: readonly Controller[] = [];

  constructor(
    private readonly kind: BoardKind,
    private readonly create: () => Controller,
  ) {}

  startWatch(gameId: string, isReconnect = false): void {
    this.watched.put(gameId, this.create()).entry.startWatch(gameId, isReconnect);
  }

  getWatchGame(gameId: string): Controller | undefined {
    return this.watched.get(gameId);
  }

  isShowing(gameId: string): boolean {
    const shown = DRoom.rule?.game;
    return this.watched.has(gameId) || (shown?.gameId === gameId && shown.isOnScreen);
  }

  clearWatch(gameId: string): void {
    const game = this.watched.get(gameId);
    this.watched.end(gameId);
    // The end of his own has said so.
    if (game && !game.isSelfGame()) CSocket.reqLeave(gameId, this.kind);
  }

  /** A screen that no controller follows any more would show a game that stands still. */
  clearAllWatch(): void {
    for (const [gameId, controller] of this.watched) {
      this.clearWatch(gameId);
      if (controller.isOnScreen) controller.leaveGameUI();
    }
  }

  watch2Play(gameId: string, roomType: RoomType): void {
    // A rematch of the game that he looked at has another id.
    const [watchedId, controller] = [...this.watched].find(([, held]) => held.gameId === gameId) ?? [];
    if (!watchedId || !controller) return;
    this.watched.delete(watchedId);
    this.clearAllWatch();
    const slot = SLOT_OF_ROOM[roomType];
    if (slot) {
      this.slots.put(slot, controller);
    } else if (roomType === RoomType.CREATE) {
      this.clearAllCreate(controller);
      this.addCreated(controller);
    } else {
      this.clearAllJoin();
      this.joined.put(controller.roomCode ?? gameId, controller);
    }
  }

  join2Create(controller: GameController): void {
    for (const [roomCode, held] of this.joined) {
      if (held !== controller) continue;
      this.joined.delete(roomCode);
      this.addCreated(held);
    }
  }

  /** Quick and rated games share one controller, which is kept from the search until the player leaves. */
  getFastGame(): Controller {
    return this.slots.get('fast') ?? this.slots.put('fast', this.create());
  }

  startFast(): void {
    this.endIdle('match');
    this.getFastGame().entry.startMatching(false, NO_COMPETITION);
  }

  clearFastGame(): void {
    this.slots.end('fast');
  }

  getMatchGame(): Controller {
    return this.slots.get('match') ?? this.slots.put('match', this.create());
  }

  startMatch(arranged: boolean, competition?: number | string): void {
    this.endIdle('fast');
    this.getMatchGame().entry.startMatching(arranged, typeof competition === 'number' ? competition : NO_COMPETITION);
  }

  clearMatchGame(): void {
    this.slots.end('match');
  }

  startCreate(setup: GameSetup): void {
    this.addCreated(this.create()).room.startCreate(setup);
  }

  createRoomCode(): string | undefined {
    const [created] = this.created;
    return created ? created.roomCode : this.joinRoomCode();
  }

  dealCreate(): void {
    for (const { room } of this.created) room.delCreate();
    this.clearAllCreate();
  }

  /** `heir` may hold the same room, which is then not left. */
  clearAllCreate(heir?: Controller): void {
    for (const controller of this.created) {
      if (controller.gameId === heir?.gameId) controller.gameInfo = undefined;
      controller.end();
    }
    this.created = [];
  }

  inviteAgain(gameId: string, friendId: string): string {
    return CSocket.reqInviteAgain(gameId, friendId, this.kind);
  }

  joinRoom(roomCode: string): void {
    this.clearAllJoin();
    this.joined.put(roomCode, this.create()).room.startJoinRoom(roomCode);
  }

  joinRoomCode(): string {
    return [...this.joined.keys()].at(-1) ?? '';
  }

  agreeJoin(): void {
    for (const { room } of this.invitations()) room.onAgreeJoin();
  }

  rejectJoin(): void {
    for (const { room } of this.invitations()) room.onReject();
    this.clearAllJoin();
  }

  inviteRejectJoin(): void {
    for (const { room } of this.invitations()) room.onInviteReject();
    this.clearAllJoin();
  }

  /** An empty board would stay of a room in which nothing has begun. */
  clearAllJoin(): void {
    for (const controller of this.joined.values()) if (controller.isOnScreen) controller.leaveGameUI();
    this.joined.endAll();
  }

  refuseInvite(gameId: string): void {
    CSocket.reqRefuseInvite(gameId, this.kind);
  }

  drop(controller: GameController): void {
    for (const [slot, held] of this.slots) if (held === controller) this.slots.end(slot);
    for (const [roomCode, held] of this.joined) if (held === controller) this.joined.end(roomCode);
    if (this.created.some((held) => held === controller)) this.clearAllCreate();
  }

  private addCreated(controller: Controller): Controller {
    if (!controller.adapter.keepsCreatedRooms) this.clearAllCreate(controller);
    this.created = [...this.created, controller];
    return controller;
  }

  /** A cancelled search leaves its controller listening, and it would take the other slot's pairing too. */
  private endIdle(slot: Slot): void {
    if (!this.slots.get(slot)?.gameInfo) this.slots.end(slot);
  }

  private invitations(): Controller[] {
    const asked = this.created.filter(({ adapter, seats }) => adapter.creatorAnswers && seats.top.player);
    return [...this.joined.values(), ...asked];
  }
}
