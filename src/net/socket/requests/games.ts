/*
 * Turns calls from the game screens into `ask` calls, each with an operation, a game kind and the
 * parts of one message. The factories at the top cover the common shapes, and requests with a
 * shape of their own are written out below them. Argument order differs from one factory to
 * another, so check the factory before moving a request to a different one. The result is whatever
 * `ask` returns: an id, or empty text when nothing went out.
 */
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { Ask, Body, Id, Receivers } from './ask.ts';

/** Matchmaking, game rooms, moves, counting, sudoku and drawing lots. The group is the game or its competition. */
export function gameRequests(ask: Ask) {
  // The three matchmaking requests differ only in `gt`: `reqRankMatch(kind, 3)` sends `{ r: 3, gt:
  // GameGt.RANK }`.
  const match = (gt: GameGt) => (kind: GameKind, ruleId: Id) =>
    ask(GameOp.QUICK_JOIN, kind, { body: { r: ruleId, gt } });
  const gameKind = (op: GameOp) => (groupId: Id, kind: GameKind) => ask(op, kind, { groupId });
  // For callers that may not have a game yet. An empty or undefined id gives empty text without
  // reaching `ask`, the same result as a request that could not go out.
  const knownGameKind = (op: GameOp) => (groupId: string | undefined, kind: GameKind) =>
    groupId ? ask(op, kind, { groupId }) : '';
  // The room is optional; left out, it stays undefined in the parts.
  const kindGameRoom = (op: GameOp) => (kind: GameKind, groupId: string, roomId?: Id) =>
    ask(op, kind, { groupId, roomId });
  const kindGame = (op: GameOp) => (kind: GameKind, groupId: string) => ask(op, kind, { groupId });
  const kindBody = (op: GameOp) => (kind: GameKind, body: Body) => ask(op, kind, { body });
  const bodyKindGame = (op: GameOp) => (body: Body, kind: GameKind, groupId: string) =>
    ask(op, kind, { body, groupId });
  const sudokuAnswer = (op: GameOp) => (answer: unknown, operation: unknown, kind: GameKind, groupId: string) =>
    ask(op, kind, { body: { answer, operation }, groupId });

  return {
    reqQuickJoin: match(GameGt.FAST),
    reqRankMatch: match(GameGt.RANK),
    reqSolveMatch: match(GameGt.SOLVE),
    // Goes by the id of the earlier request alone. The caller names no game, so the kind is
    // `unknown`.
    reqCancel: (requestId: string) => ask(GameOp.CANCEL, GameKind.unknown, { body: { id: requestId } }),
    reqJoinMatch: gameKind(GameOp.JOIN_MATCH),
    reqJoinMatchArrange: gameKind(GameOp.JOIN_MATCH_ARRANGE),
    reqNew: kindBody(GameOp.NEW),
    // Uses the same operation as `reqGame`, but finds the game by a room code in the body instead
    // of by a group.
    reqJoinCode: (kind: GameKind, roomCode: Id) =>
      ask(GameOp.GAME, kind, { body: { ri: roomCode, gt: GameGt.FRIEND } }),
    reqGame: knownGameKind(GameOp.GAME),
    reqConfimRule: gameKind(GameOp.START),
    reqDel: gameKind(GameOp.DEL),
    reqLeave: gameKind(GameOp.LEAVE),
    reqViewCount: knownGameKind(GameOp.VIEW_COUNT),
    reqViewExit: gameKind(GameOp.VIEW_COUNT),
    reqInviteAgain: (groupId: string, toId: string, kind: GameKind) =>
      ask(GameOp.FIGHT_INVITE, kind, { groupId, toId }),
    reqRefuseInvite: gameKind(GameOp.REFUSE_INVITE),
    reqRestartGame: gameKind(GameOp.AGAIN),
    // The answer is the whole body here, not a field in it. `reqCountingResp` does the same but
    // takes its arguments in another order: answer, kind, group, receiver.
    reqRestartResp: (groupId: string, kind: GameKind, answer: Body, toId: string) =>
      ask(GameOp.CNF_AGAIN, kind, { body: answer, groupId, toId }),
    reqClubRestartGame: gameKind(GameOp.CLUB_AGAIN),
    reqSvrAi: kindBody(GameOp.SERVER_AI),

    reqMove: bodyKindGame(GameOp.MOVE),
    reqGiveUp: kindGameRoom(GameOp.RESIGN),
    reqDraw: kindGame(GameOp.DRAW),
    reqDrawResp: bodyKindGame(GameOp.CNF_DRAW),
    reqJudge: bodyKindGame(GameOp.JUDGE),
    reqSmartJudge: gameKind(GameOp.SMART_JUDGE),
    reqCheckGameEnd: kindGame(GameOp.CHECK_GAME_END),
    reqSyncGame: bodyKindGame(GameOp.SNAPSHOT),
    // Callers may pass null for no receiver, but the request parts allow only undefined, hence the
    // conversion. An empty string is kept as it is.
    reqChat: (message: Body, toId: Receivers | null | undefined, groupId: string) =>
      ask(GameOp.MSG, GameKind.unknown, { body: message, groupId, toId: toId ?? undefined }),
    // Leaving out the kind means gobang; other games must pass theirs.
    reqHitCount: (groupId: string, hitCount: number, kind = GameKind.gobang) =>
      ask(GameOp.HIT_COUNT, kind, { body: { hitCount }, groupId }),
    reqChange: (groupId: string) => ask(GameOp.GOBANG_CHANGE, GameKind.gobang, { groupId }),
    reqHitPoint: (groupId: string, dotPosition: unknown) =>
      ask(GameOp.HIT_POINT, GameKind.gobang, { body: { dotPosition }, groupId }),

    reqCounting: kindGameRoom(GameOp.COUNTING),
    reqCountingResp: (answer: Body, kind: GameKind, groupId: string, toId: string) =>
      ask(GameOp.CNF_COUNTING, kind, { body: answer, groupId, toId }),
    reqNeedCnfCounting: bodyKindGame(GameOp.NEED_CNF_COUNTING),
    reqTerritory: bodyKindGame(GameOp.TERRITORY),
    // Sends the game record as text under `bk` and is fixed to go, while `reqTerritory` takes any
    // body and kind.
    reqTerritoryBySgf: (groupId: string, sgf: string) =>
      ask(GameOp.TERRITORY, GameKind.go, { body: { bk: sgf }, groupId }),

    reqJoinSudokuSpeed: gameKind(GameOp.SUDO_SPEED_JOIN),
    reqSudokuWatch: kindGame(GameOp.SUDO_WATCH),
    reqSudoSpeedMove: bodyKindGame(GameOp.SUDO_SPEED_MOVE),
    reqSudoClearMove: bodyKindGame(GameOp.SUDO_CLEAR_MOVE),
    reqSudoConfirmAnswer: sudokuAnswer(GameOp.SUDO_CONFIRM),
    reqSudoCancelOpt: kindGame(GameOp.SUDO_CANCEL_OPT),
    // Zero is a real value for `num`, so the test is `>= 0` and not truthiness: 0 sends `num: 0`,
    // while the default -1 spreads `false`, which adds no key.
    reqSudokuUpdate: (answer: unknown, operation: unknown, kind: GameKind, groupId: string, num = -1) =>
      ask(GameOp.SUDO_UPDATE_INFO, kind, { body: { answer, operation, ...(num >= 0 && { num }) }, groupId }),
    reqSpecialMove: bodyKindGame(GameOp.SUDO_SPECIAL_MOVE),
    reqSpecialSubmit: sudokuAnswer(GameOp.SUDO_SPECIAL_SUBMIT),

    reqDrawLotsStatus: gameKind(GameOp.DRAW_LOTS_STATUS),
    reqDrawLots: gameKind(GameOp.DRAW_LOTS),
  };
}
