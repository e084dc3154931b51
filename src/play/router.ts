import { Logger } from '#core/log/log.ts';
import { CNoticMgr } from '#net/messages/notices.ts';
import type { GameSetup } from '#protocol/game.ts';
import { GameKind, type PlayableKind, type RoomType } from '#protocol/kinds.ts';
import { HallResLoad } from '#ui/hall-table.ts';
import { uicenter } from '#ui/uicenter.ts';
import { FATES } from './calls/calls.ts';
import type { GameController } from './controller.ts';
import { type AiSettings, type CGameKindMgr, NO_COMPETITION } from './kind-manager.ts';
import { DRoom } from './model/room.ts';

/** The one way into an online game of any kind. It passes each request on to the manager of that kind. */
export class CGame_Mgr {
  /** The kind of the player's own game; watching does not change it. */
  curGameType: GameKind | undefined;
  /** The game was opened from a web page, which comes back when the player leaves it. */
  gameFromWeb = false;
  private readonly gameMgrList = new Map<GameKind, CGameKindMgr>();

  /** Each game calls it from its `setup.ts`. */
  register(kind: PlayableKind, manager: CGameKindMgr): void {
    this.gameMgrList.set(kind, manager);
  }

  getMgrByGameType(kind: GameKind): CGameKindMgr | undefined {
    return this.gameMgrList.get(kind);
  }

  clearAllGame(): void {
    // A result that no controller follows any more would hear of no rematch.
    const shown = DRoom.rule?.game;
    if (shown?.isOnScreen) shown.leaveGameUI();
    for (const manager of this.gameMgrList.values()) {
      manager.clearAllWatch();
      manager.clearAllCreate();
      manager.clearFastGame();
      manager.clearAllJoin();
      manager.clearMatchGame();
    }
  }

  /** Closes what he watches or has come to: nobody plays one game over another. */
  clearVisits(): void {
    for (const manager of this.gameMgrList.values()) {
      manager.clearAllWatch();
      manager.clearAllJoin();
    }
  }

  /** An open screen has that game, or is about to. */
  isShowing(gameId: string, kind: GameKind): boolean {
    return !!this.getMgrByGameType(kind)?.isShowing(gameId);
  }

  /** False, after telling the player, while another game would close or cover one that he is in the middle of. */
  checkFree(): boolean {
    const isFree = FATES['a link'][uicenter.hold] === 'led there';
    if (!isFree) uicenter.createWaitBox('您有尚未结束的对局');
    return isFree;
  }

  startWatch(gameId: string, kind: GameKind, isReconnect = false): void {
    Logger.debug('CGameMgr', `startWatch:${gameId}==>${kind}`);
    if (!this.checkFree()) return;
    if (kind !== this.curGameType) this.clearAllGame();
    this.getMgrByGameType(kind)?.startWatch(gameId, isReconnect);
  }

  getWatchGame(gameId: string, kind: GameKind): GameController | undefined {
    return this.getMgrByGameType(kind)?.getWatchGame(gameId);
  }

  watch2play(gameId: string, roomType: RoomType, kind: GameKind): void {
    this.getMgrByGameType(kind)?.watch2Play?.(gameId, roomType);
  }

  startFast(kind: GameKind): Promise<void> {
    return this.enter(kind, (manager) => manager.startFast());
  }

  startGold(kind: GameKind): Promise<void> {
    return this.enter(kind, (manager) => manager.startGold?.());
  }

  startMatch(arranged: boolean, kind: GameKind, competitionType = NO_COMPETITION): Promise<void> {
    return this.enter(kind, (manager) => manager.startMatch(arranged, competitionType));
  }

  startMatchNew(arranged: boolean, kind: GameKind, competitionCode: string, isSpeed = false): Promise<void> {
    return this.enter(kind, (manager) => manager.startMatch(arranged, competitionCode, isSpeed));
  }

  startSpeedMatch(kind: GameKind, gameId: string): Promise<void> {
    return this.enter(kind, (manager) => manager.startSpeedMatch?.(gameId));
  }

  startCreate(setup: GameSetup): Promise<void> {
    const kind = setup.t ?? GameKind.go;
    return this.enter(kind, (manager) => this.preloadUI(kind, () => manager.startCreate(setup)));
  }

  startJoin(roomCode: string, kind: GameKind): Promise<void> {
    return this.enter(kind, (manager) => {
      Logger.debug('CGameMgr', `startJoin:${roomCode}==>${kind}`);
      this.preloadUI(kind, () => manager.joinRoom(roomCode));
    });
  }

  startGameUI(kind: GameKind, gameId: string): void {
    this.curGameType = kind;
    this.getMgrByGameType(kind)?.startGameUI?.(gameId);
  }

  async startAi(kind: GameKind, settings: AiSettings): Promise<void> {
    if (!(await CNoticMgr.checkPreTip())) this.getMgrByGameType(kind)?.startAi?.(settings);
  }

  /** Gives the request's id, empty text when nothing was sent, or nothing once he has been told why. */
  async inviteAgain(kind: GameKind, gameId: string, friendId: string): Promise<string | undefined> {
    if (await CNoticMgr.checkPreTip()) return undefined;
    return this.getMgrByGameType(kind)?.inviteAgain(gameId, friendId);
  }

  async refuseInvite(kind: GameKind, gameId: string): Promise<void> {
    if (!(await CNoticMgr.checkPreTip())) this.getMgrByGameType(kind)?.refuseInvite(gameId);
  }

  createRoomCode(kind: GameKind): string | undefined {
    return this.getMgrByGameType(kind)?.createRoomCode();
  }

  /** Only ends the created room's controller; it is the manager's `dealCreate` that deletes a board game's room. */
  dealCreate(kind: GameKind): void {
    this.getMgrByGameType(kind)?.clearAllCreate();
  }

  agreeJoin(kind: GameKind): void {
    this.getMgrByGameType(kind)?.agreeJoin();
  }

  rejectJoin(kind: GameKind): void {
    this.getMgrByGameType(kind)?.rejectJoin();
  }

  inviteRejectJoin(kind: GameKind): void {
    this.getMgrByGameType(kind)?.inviteRejectJoin();
  }

  preloadUI(kind: GameKind, done: () => void): void {
    uicenter.showPreLoadUI(HallResLoad.getGameResType(kind), done);
  }

  /** No game starts while maintenance is announced or another one runs, and one of another kind ends all others. */
  private async enter(kind: GameKind, start: (manager: CGameKindMgr) => void): Promise<void> {
    if ((await CNoticMgr.checkPreTip()) || !this.checkFree()) return;
    if (kind !== this.curGameType) this.clearAllGame();
    this.curGameType = kind;
    this.clearVisits();
    const manager = this.getMgrByGameType(kind);
    if (manager) start(manager);
  }
}

export const CGameMgr = new CGame_Mgr();
