import { batch } from '@preact/signals';
import { DUser } from '#core/user.ts';
import { calculate } from '#net/analytics/analytics.ts';
import { BehaviorArea, BoardPlay } from '#net/analytics/analytics-events.ts';
import { CSocket } from '#net/socket/socket.ts';
import { GameRespCode } from '#protocol/codes.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import { GameState } from '#protocol/game.ts';
import { GameGt, RoomType } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { checkOtherGame, type DGame } from '../model/game.ts';
import { DRoom } from '../model/room.ts';
import { CGameMgr } from '../router.ts';
import type { CGameOnline } from './controller.ts';
import { restoreJoinRule } from './join-rule.ts';
import { awaitOwnGame, seekOwnGame } from './own-game.ts';
import { isSecondOfTwo } from './two-game-match.ts';

const WATCHING_NOTICE = '对局已开始，进入观战';

const ROOM_OF_START_TYPE: Partial<Record<GameGt, RoomType>> = {
  [GameGt.FAST]: RoomType.FAST,
  [GameGt.RANK]: RoomType.RANK,
  [GameGt.MATCH]: RoomType.MATCH,
  [GameGt.SOLVE]: RoomType.SOLVE,
  [GameGt.SERVER_AI]: RoomType.SERVER_AI,
};

/** The room that a watcher belongs in when the game is his own, or a friend room that he can still join. */
function ownRoomOf({ gt = GameGt.UNKNOW, s, crb, pp }: DGame): RoomType | undefined {
  if (gt !== GameGt.FRIEND) return ROOM_OF_START_TYPE[gt];
  const isWaitingCreator = s === GameState.Waiting && (crb ? crb === DUser.playerId : pp?.length === 1);
  return isWaitingCreator ? RoomType.CREATE : RoomType.JOIN;
}

/** How a controller comes by a game: a pairing, a record it asked for, or the start of a friend's game or rematch. */
export class Entry {
  /** The watch was started to bring the player back into his own game. */
  private isReconnect = false;
  /** The server's word that the game that he plays is gone, until it has said whether it knows of an end. */
  private gone: DGameResp | undefined;

  constructor(private readonly game: CGameOnline) {}

  start(): void {
    const { game } = this;
    this.isReconnect = false;
    this.gone = undefined;
    game.hear(GameOp.QUICK_JOIN, (record, message) => this.onPaired(message, record, { competition: false }));
    const asked = game.arrange ? GameOp.JOIN_MATCH_ARRANGE : GameOp.JOIN_MATCH;
    for (const op of [GameOp.JOIN_MATCH, GameOp.JOIN_MATCH_ARRANGE] as const) {
      game.hear(op, (record, message) => {
        // A player who came back by the game's id does not know how his match was paired.
        if (op === asked || this.isNextGame(record)) this.onPaired(message, record, { competition: true });
      });
    }
    game.hear(GameOp.GAME, (record, message) => this.onGameResp(message, record));
    game.hear(GameOp.CHECK_GAME_END, (end, message) => end || !game.checkGame(message) || this.leaveGone());
    if (game.adapter.relays !== 'none') game.hear(GameOp.LIVE, (record, message) => this.onGameResp(message, record));
    // No screen waits for an arranged game.
    if (game.arrange) awaitOwnGame(game);
  }

  hearStart(): void {
    this.game.hear(GameOp.START, (record, message) => this.onAgainStart(message, record));
  }

  /** The matchmaking screen sends the request; an arranged game is asked for by the competition's screens. */
  startMatching(arranged: boolean, competitionType: number): void {
    const { game } = this;
    game.arrange = arranged;
    game.enterRoom(DRoom.nextType);
    // The screen listens first: it has to hear a refusal before the controller closes it.
    const data = { gameType: game.gameKind, competitionType };
    if (!arranged) uicenter.show('MatchFight', UILayer.sceneTop, { data, group: uiCreateGroup.match });
    game.start();
  }

  startWatch(gameId: string, isReconnect: boolean): void {
    const { game } = this;
    game.start();
    game.enterRoom(RoomType.OBSERVAL);
    game.gameInfo = { t: game.gameKind, id: gameId };
    this.isReconnect = isReconnect;
    game.reqGame();
  }

  takePairing(record: DGame): void {
    const { game } = this;
    CGameMgr.clearVisits();
    game.takeRecord(record);
    game.openScreen();
    game.events.event('started', record);
    game.twoGames.takeRecord(record);
  }

  private isNextGame(record: DGame | undefined): boolean {
    const { twoGames, adapter } = this.game;
    return twoGames.isInterval || (adapter.secondGameDisplaces && !!record && isSecondOfTwo(record));
  }

  /** A pairing that is sent again knows nothing of the moves made since. */
  private isRepeated({ id, s }: DGame): boolean {
    return id === this.game.gameId && s === this.game.gameStatus;
  }

  private onPaired(message: DGameResp, record: DGame | undefined, { competition }: { competition: boolean }): void {
    const { game } = this;
    // Whoever is still on his way back into a game is given it by its record.
    if (game.isOBServal() || (!game.checkGame(message, true) && !this.isNextGame(record))) return;
    if (!game.checkCode(message)) {
      if (!competition && game.adapter.leavesRefusedMatch) game.leaveGameUI();
      else game.end();
    } else if (record && this.isOwnKind(record) && !this.isRepeated(record)) {
      if (competition) calculate.sendApiEvent('MATCHING_SUCCESS', BehaviorArea.competitions, 1, game.gameKind);
      else calculate.sendApiEvent('MATCHING_SUCCESS', BehaviorArea.boardGames, BoardPlay.match);
      this.takePairing(record);
    } else {
      return;
    }
    uicenter.clearGroup(uiCreateGroup.match);
  }

  private onGameResp(message: DGameResp, record: DGame | undefined): void {
    const { game } = this;
    const isFirst = game.gameStatus === GameState.Unloaded;
    // The answer to a room code may name the game, whose id the joiner does not know yet.
    const answersCode = !!game.roomCode && !game.gameId && (!record || record.ri === game.roomCode);
    if (!game.checkGame(message) && !answersCode) return;
    if (game.roomType !== RoomType.SOLVE) uicenter.hideWaitBox();
    this.gone = undefined;
    if (message.code !== GameRespCode.SUCCESS) {
      this.onRefused(message, isFirst);
      return;
    }
    if (!record || !this.isOwnKind(record) || this.otherGameBegin(record)) return;

    game.takeRecord(record);
    const wasWatching = game.isOBServal();
    if (wasWatching) this.obSelft2play(record);
    if (wasWatching || game.isPlay) game.openScreen();
    game.twoGames.takeRecord(record);
    if (record.s === GameState.Waiting && game.isFriendRoom) {
      game.room.show(record);
    } else if (record.s === GameState.Playing && !game.isPlay) {
      if (game.isJoinRoom()) this.watchInstead(record.id);
      else if (isFirst) uicenter.createWaitBox(WATCHING_NOTICE);
    } else if (record.s === GameState.Ended) {
      // A player who has missed the end, or comes back to it, is still owed its result.
      if ((this.isReconnect || (!isFirst && !wasWatching)) && game.isSelfGame())
        CSocket.reqCheckGameEnd(game.gameKind, message.group_id ?? '');
      else game.settle();
      // The game that he was led back to has ended meanwhile, and the next of its match may have begun.
      if (this.isReconnect && game.isSelfGame()) void seekOwnGame();
    }
  }

  private onRefused(message: DGameResp, isFirst: boolean): void {
    const { game } = this;
    if (message.code === GameRespCode.GAME_GONE && game.gameId && game.isBeingPlayed) {
      this.gone = message;
      CSocket.reqCheckGameEnd(game.gameKind, game.gameId);
      return;
    }
    game.checkCode(message);
    if (message.code === GameRespCode.WATCH_ONLY) this.watchInstead(message.group_id);
    else if (message.code === GameRespCode.GAME_GONE) game.leaveGameUI();
    else if (isFirst) game.end();
  }

  private leaveGone(): void {
    if (!this.gone) return;
    this.game.checkCode(this.gone);
    this.game.leaveGameUI();
  }

  /** A rematch has a new id, so START is not matched to the held game. */
  private onAgainStart(message: DGameResp, record: DGame | undefined): void {
    const { game } = this;
    // A controller left over from a cancelled search must not take the game of a friend room.
    if (game.gameStatus === GameState.Playing || !(game.gameInfo || game.isOnScreen)) return;
    if (message.code !== GameRespCode.SUCCESS) {
      this.onStartRefused(message);
      return;
    }
    if (!record || game.isForOthers(record) || this.otherGameBegin(record)) return;
    const { roomCreated, confirmJoin, result } = game.adapter.screens;
    batch(() => {
      game.start();
      game.takeRecord(record);
    });
    // He came back to a game that had ended, as a watcher, and plays again.
    if (game.isOBServal()) this.obSelft2play(record, true);
    uicenter.hideWaitBox();
    uicenter.closeIfOpen(roomCreated, confirmJoin, result);
    if (!game.isPlay && game.isJoinRoom()) {
      this.watchInstead(record.id);
      return;
    }
    if (!game.isPlay) uicenter.createWaitBox(record.tg ? '直播开始' : WATCHING_NOTICE);
    game.openScreen();
    game.events.event('started', record);
  }

  private onStartRefused({ code, msg, group_id }: DGameResp): void {
    const { game } = this;
    // It may speak of a room that the player has left for this one, whose id is not known yet.
    if (group_id && group_id !== game.gameId) return;
    if (code === GameRespCode.WATCH_ONLY) {
      game.leaveGameUI();
      this.watchInstead(group_id);
      return;
    }
    if (code === GameRespCode.GAME_GONE) {
      CGameMgr.getMgrByGameType(game.gameKind)?.clearAllJoin();
      game.leaveGameUI();
    }
    if (msg) uicenter.createWaitBox(msg);
  }

  /** Also for a friend room's visitor who has come too late: his room is still a player's. */
  private watchInstead(gameId: string | undefined): void {
    this.game.end();
    if (gameId) CGameMgr.startWatch(gameId, this.game.gameKind);
  }

  private obSelft2play(record: DGame, isReconnect = this.isReconnect): void {
    const { game } = this;
    const isFriendRoom = record.gt === GameGt.FRIEND;
    const roomType = ownRoomOf(record);
    if (!record.id || !roomType || !(game.isPlay || (isFriendRoom && record.s === GameState.Waiting))) return;
    game.enterRoom(roomType);
    if (record.gt === GameGt.MATCH) void this.restoreMatch(record);
    else if (isReconnect && !isFriendRoom) void restoreJoinRule(record);
    CGameMgr.watch2play(record.id, roomType, game.gameKind);
  }

  /** Only the competition says whether its games are arranged. */
  private async restoreMatch(record: DGame): Promise<void> {
    const { game } = this;
    await restoreJoinRule(record);
    if (game.gameInfo?.rc === record.rc) game.arrange = !!DRoom.matchInfo?.showLayout;
  }

  private isOwnKind({ t }: DGame): boolean {
    return t === undefined || t === this.game.gameKind;
  }

  /** A competition may start the player's next game while he is still in this one. */
  private otherGameBegin(record: DGame): boolean {
    const held = this.game.gameInfo;
    if (!held || record.id === held.id || checkOtherGame(held, record)) return false;
    uicenter.createSelectorBox(`对局 ${record.tt ?? ''} 已经开始,请退出当前游戏前往赛事参加`);
    return true;
  }
}
