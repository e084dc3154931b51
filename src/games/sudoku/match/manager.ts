import { CSocket } from '#net/socket/socket.ts';
import { DMatchDiffculty, enterWithDifficulty } from '#play/difficulty.ts';
import type { CGameKindMgr } from '#play/kind-manager.ts';
import { DRoom, enterRoom, setJoinRule } from '#play/model/room.ts';
import { CGameMgr } from '#play/router.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import type { GameSetup } from '#protocol/game.ts';
import { GameKind, RoomType } from '#protocol/kinds.ts';
import { MatchMode } from '#protocol/sudoku-match.ts';
import { SUDOKU_UI_TYPE } from '#rules/sudoku/model.ts';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { CSudoku } from './controller.ts';

const ENTERING_WAIT_TIME = 2;

/** Every way into a sudoku game. A start sets the room and opens a screen; the game screen then makes the controller. */
export class C_SudokuMgr implements CGameKindMgr {
  uitype = SUDOKU_UI_TYPE.NORMAL;
  /** The GAME_START message of the last game at a seat table. */
  seatStartData: DGameResp | undefined;
  /** The competition whose round the player awaits in the arena. */
  copetitionCode = '';
  game: CSudoku | undefined;

  /** When the game screen closes. */
  clearData(): void {
    this.copetitionCode = '';
    this.uitype = SUDOKU_UI_TYPE.NORMAL;
  }

  /** Until its record comes, a game that the user returns to counts as a quick one. */
  startWatch(gameId: string, isReconnect = false): void {
    this.startGameUI(gameId, isReconnect ? RoomType.FAST : RoomType.OBSERVAL);
  }

  startFast(): void {
    enterRoom(RoomType.FAST);
    this.startMatching();
  }

  startGold(): void {
    enterRoom(RoomType.GOLD);
    this.startMatching();
  }

  startMatch(arranged: boolean, competition?: number | string, isSpeed = false): void {
    enterRoom(RoomType.MATCH, { isArrange: arranged, isSpeed });
    if (arranged) this.startGameUI(competition?.toString());
    else this.startMatching();
  }

  /** Waits in the arena until the competition's round begins. */
  startSpeedMatch(competitionCode: string): void {
    enterRoom(RoomType.MATCH, { isArrange: true, isSpeed: true });
    this.openScreen(SUDOKU_UI_TYPE.JJC, competitionCode);
  }

  startSeatGame(message: DGameResp): void {
    this.seatStartData = message;
    this.openScreen(SUDOKU_UI_TYPE.SEAT);
  }

  startCreate(createInfo: GameSetup): void {
    enterRoom(RoomType.CREATE, { joinRule: { ...DRoom.joinRule, createInfo } });
    this.startGameUI();
  }

  joinRoom(roomCode: string): void {
    setJoinRule({ ...DRoom.joinRule, roomCode });
    this.startGameUI(undefined, RoomType.JOIN);
  }

  /** Enters a competition. A speed competition whose `difficulty` is 1 may have the player choose from `list` first. */
  async startSudokuMatch(
    showLayout: number,
    mode: MatchMode,
    difficulty: number,
    code: string,
    kind: GameKind,
    list: string,
  ): Promise<void> {
    const isSpeed = mode === MatchMode.Speed && (difficulty === 0 || difficulty === 1);
    const enter = (afterChoice = false) => {
      if (!afterChoice && (isSpeed || showLayout)) uicenter.createWaitBox('正在进入对局', ENTERING_WAIT_TIME);
      return CGameMgr.startMatchNew(!!showLayout, kind, code, isSpeed);
    };
    if (!isSpeed || difficulty === 0) return enter();
    const need = await DMatchDiffculty.getIsNeedDifficulty(code);
    if (need.ok) enterWithDifficulty(code, need.data, enter, list);
  }

  startMatching(): void {
    uicenter.show('MatchGame', UILayer.sceneTop, { data: { gameType: GameKind.sudoku }, group: uiCreateGroup.match });
  }

  startGameUI(idOrCode?: string, roomType = DRoom.nextType): void {
    this.openScreen(SUDOKU_UI_TYPE.NORMAL, idOrCode);
    this.game?.enterGame(roomType, idOrCode);
  }

  /** It may be open already, so nothing of the game before is left to its closing. */
  private openScreen(uitype: SUDOKU_UI_TYPE, idOrCode?: string): void {
    this.clearData();
    this.uitype = uitype;
    uicenter.show('SudokuGame', UILayer.sceneTop, { data: idOrCode, group: uiCreateGroup.sudoku, tween: false });
  }

  getWatchGame(): CSudoku | undefined {
    return this.game;
  }

  isShowing(gameId: string): boolean {
    const { game } = this;
    return uicenter.checkShowUI('SudokuGame') && game?.gameId === gameId && !game.isPlayRecord;
  }

  createRoomCode(): string | undefined {
    return this.game?.roomCode;
  }

  inviteAgain(gameId: string, friendId: string): string {
    return CSocket.reqInviteAgain(gameId, friendId, GameKind.sudoku);
  }

  refuseInvite(gameId: string): void {
    CSocket.reqRefuseInvite(gameId, GameKind.sudoku);
  }

  agreeJoin(): void {
    this.game?.room.onAgreeJoin();
  }

  rejectJoin(): void {
    this.game?.room.onReject();
  }

  inviteRejectJoin(): void {
    this.game?.room.onInviteReject();
  }

  clearWatch(): void {
    this.game?.reqClearWatch();
    this.game?.end();
  }

  clearAllWatch(): void {
    this.clearWatch();
    if (uicenter.checkShowUI('SudokuGame')) this.game?.leaveGameUI();
  }

  dealCreate(): void {
    this.game?.reqDelCreate();
    this.game?.end();
  }

  clearAllCreate(): void {
    this.dealCreate();
  }

  clearFastGame(): void {
    this.game?.end();
  }

  clearMatchGame(): void {
    this.game?.end();
  }

  clearAllJoin(): void {
    this.game?.end();
  }
}

export const CsudokuMgr = new C_SudokuMgr();
