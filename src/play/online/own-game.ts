import { SOCKET_EVENT } from '#core/events.ts';
import { DUser } from '#core/user.ts';
import { clock } from '#engine/clock.ts';
import { Owner } from '#engine/owner.ts';
import { isMissing, untilAnswered } from '#net/http/failure.ts';
import type { HttpResult } from '#net/http/result.ts';
import { hear } from '#net/socket/hear.ts';
import { CSocket } from '#net/socket/socket.ts';
import { GameRespCode } from '#protocol/codes.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import type { GameRecord } from '#protocol/game.ts';
import { GameGt, GameKind, isPlayableKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { UnfinishedGame } from '#protocol/replies/online-game.ts';
import { Hold, uiCreateGroup } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { type Call, calls } from '../calls/calls.ts';
import { DGameCheck } from '../model/checks.ts';
import { isPlayerIn } from '../model/game.ts';
import { playPorts } from '../ports.ts';
import { CGameMgr } from '../router.ts';

// The start of a game is pushed once. Usually the screen that waits for it opens the game. This is where the user is led
// into a game that no screen has taken, and where one is looked for whose start may have been lost.

const STARTS = [
  GameOp.QUICK_JOIN,
  GameOp.JOIN_MATCH,
  GameOp.JOIN_MATCH_ARRANGE,
  GameOp.START,
  GameOp.GAME_START,
  GameOp.SUDO_SPEED_JOIN,
] as const;
/** Refused, as those are, to a player who has a running game: his room cannot be deleted once a friend has started it. */
const OTHER_REQUESTS = [GameOp.NEW, GameOp.DEL, GameOp.JOIN_TABLE, GameOp.PLAYER_READY, GameOp.CLUB_SEAT] as const;
const SPEED_MODE = 1;

/** Holds what is asked for an account. */
const search = new Owner();

/** The user's running game, or the room in which he waits for one, if he has any. Asks until it is answered. */
export async function findOwnGame(owner: Owner): Promise<UnfinishedGame | undefined> {
  return gameOf(await untilAnswered(owner, DGameCheck.req));
}

function gameOf(reply: HttpResult<UnfinishedGame | undefined>): UnfinishedGame | undefined {
  const game = reply.ok ? reply.data : undefined;
  return game?.gameId && isPlayableKind(game.type) ? game : undefined;
}

/** Leads the user into his game, of whatever kind, or does so once he is free. If he is there already, nothing happens. */
export function enterOwnGame(game: UnfinishedGame): void {
  const { type = GameKind.unknown, gt, gameId = '', competitionCode = '' } = game;
  if (CGameMgr.isShowing(gameId, type)) {
    // A search may still cover it, and could no longer be cancelled.
    uicenter.closeIfOpen('MatchFight', 'MatchGame');
    return;
  }
  if (uicenter.hold >= Hold.place) return void calls.put(ownGame);
  // A question of what he leaves would lie over his game, and its answer act beneath it.
  uicenter.closeIfOpen('UICommonSelectorBox');
  uicenter.clearGroup(uiCreateGroup.match);
  CGameMgr.clearVisits();
  if (gt === GameGt.CLUB) playPorts.returnToClubTable(game);
  else if (type === GameKind.sudoku && gt === GameGt.MATCH && game.mode === SPEED_MODE)
    void CGameMgr.startSpeedMatch(type, competitionCode);
  else CGameMgr.startWatch(gameId, type, true);
}

/** Looks for the user's game where its start may have been lost, and leads him into it. Whether there is one. */
export async function seekOwnGame(owner: Owner = search): Promise<boolean> {
  const reply = await owner.own(DGameCheck.req());
  const game = gameOf(reply);
  if (game) enterOwnGame(game);
  // No other message would lead him there, and whoever has asked may be gone.
  else if (isMissing(reply)) calls.put(ownGame);
  return !!game;
}

/** The user waits for a game to start for as long as `owner` lives: every login looks whether it has. */
export function awaitOwnGame(owner: Owner): void {
  owner.listen(CSocket, SOCKET_EVENT.LOGIN_SUCCESS, () => void seekOwnGame(owner));
}

const seekOnce = () => void seekOwnGame();

/** For a game that may begin unheard: he has agreed to it, or left what leads to it while the line may be down. */
export function seekAfterLogin(): void {
  CSocket.once(SOCKET_EVENT.LOGIN_SUCCESS, search, seekOnce);
}

/** It has begun, or the player asks for a room, which the next login must not lead him into once he has left it. */
export function stopSeeking(): void {
  CSocket.off(SOCKET_EVENT.LOGIN_SUCCESS, search, seekOnce);
  calls.withdraw(ownGame.id);
}

export function forgetOwnGame(): void {
  search.release();
  stopSeeking();
}

/** It waits for the user, who was in the middle of something else. */
const ownGame: Call = {
  kind: 'his own game',
  id: 'own game',
  stands: async () => !!(await findOwnGame(search)),
  ask: (answers) =>
    uicenter.showSystemTip({
      tip: '您有正在进行中的对局，是否进入？',
      okTxt: '进入对局',
      cancelTxt: '稍后进入',
      ...answers,
      backCall: answers.cancelCall,
    }),
  async look() {
    const game = await findOwnGame(search);
    if (!game) uicenter.createWaitBox('对局已结束');
    return !!game && (() => enterOwnGame(game));
  },
  decline: () => calls.put({ ...ownGame, kind: 'his own game, put off' }),
};

/** Once, at start-up. */
export function hearOwnGames(): void {
  // For every account.
  const always = new Owner();
  for (const op of STARTS) {
    hear(always, op, (game, message, kind) => {
      // A recorded game is replayed as messages of no kind.
      if (isPlayableKind(kind)) onStart(op, game, message, kind);
    });
  }
  hear(always, GameOp.CLUB_GAME_START, onClubStart);
  // Another device has taken over, and a game may begin there.
  hear(always, GameOp.OFFLINE, seekAfterLogin);
  for (const op of OTHER_REQUESTS) hear(always, op, (_, message) => seekAfterRefusal(message));
}

function onStart(op: GameOp, game: GameRecord | undefined, message: DGameResp, kind: GameKind): void {
  seekAfterRefusal(message);
  const { id: gameId, gt, rc: competitionCode, md: mode, pp } = game ?? {};
  // Watchers are told of a friend game's start as well.
  if (!gameId || (op === GameOp.START && !isPlayerIn({ pp }, DUser.playerId))) return;
  stopSeeking();
  // By then every screen has heard the message.
  clock.once(0, message, () => enterOwnGame({ type: kind, gameId, gt, competitionCode, mode }));
}

/** It does not name the table. The open one takes it, but a player who sat there ready may have restarted the app. */
function onClubStart(game: GameRecord | undefined, message: DGameResp): void {
  if (game && isPlayerIn(game, DUser.playerId)) clock.once(0, message, () => calls.put(ownGame));
}

function seekAfterRefusal({ code }: DGameResp): void {
  if (code !== GameRespCode.SUCCESS) void seekOwnGame();
}
