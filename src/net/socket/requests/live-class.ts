/*
 * Translates the actions of a live class into `ask` calls, with the class ids beside the body and
 * the action's own data inside it. Most requests come from five factories that differ in the order
 * of their arguments and in whether they take a body. Room and group share the type `Id`, so the
 * compiler does not notice when a caller swaps them. The result is spread last into the request
 * catalogue, so a name that is also used by another group of requests would replace that one.
 */
import type { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { Ask, Body, Id, Receivers } from './ask.ts';

/** Live classes. The group and the room are the class's own ids. */
export function liveClassRequests(ask: Ask) {
  // For requests that concern the room as a whole; no group is sent.
  const roomKind = (op: GameOp) => (roomId: Id, kind: GameKind) => ask(op, kind, { roomId });
  // Room, group, kind. `roomKindGroup` sends the same parts but takes the kind second, so the two
  // are not interchangeable at the call site.
  const roomGroupKind = (op: GameOp) => (roomId: Id, groupId: Id, kind: GameKind) => ask(op, kind, { groupId, roomId });
  // The body comes first and the group last. It is passed on whole, so the caller chooses its
  // keys.
  const bodyRoomKindGroup = (op: GameOp) => (body: Body, roomId: Id, kind: GameKind, groupId: Id) =>
    ask(op, kind, { body, groupId, roomId });
  const roomKindGroup = (op: GameOp) => (roomId: Id, kind: GameKind, groupId: Id) => ask(op, kind, { groupId, roomId });
  // Takes the group before the room, the reverse of the other factories that take both.
  const bodyGroupRoomKind = (op: GameOp) => (body: Body, groupId: Id, roomId: Id, kind: GameKind) =>
    ask(op, kind, { body, groupId, roomId });

  return {
    reqJoinOnLineClass: roomKind(GameOp.JOIN_ONLINE_CLASS),
    reqOnLineClassInfo: roomKind(GameOp.ONLINE_CLASS_INFO),
    // The text is wrapped as `{ content }`, and only the room is named.
    reqChangeBlackBoard: (content: string, roomId: Id, kind: GameKind) =>
      ask(GameOp.CHANGE_BLACK_BOARD, kind, { body: { content }, roomId }),
    reqStartOnlineClass: roomKind(GameOp.START_ONLINE_CLASS),
    reqCloseOnlineClass: roomKind(GameOp.CLOSE_ONLINE_CLASS),
    reqLeaveOnlineClass: roomKind(GameOp.LEAVE_ONLINE_CLASS),
    // Opening and closing share one operation and are told apart by `type`: 0 opens, 1 closes. The
    // sign-in text goes along in both cases.
    reqOpenSigin: (signContent: string, roomId: Id, kind: GameKind) =>
      ask(GameOp.OPEN_SIGIN, kind, { body: { type: 0, signContent }, roomId }),
    reqCloseSigin: (signContent: string, roomId: Id, kind: GameKind) =>
      ask(GameOp.OPEN_SIGIN, kind, { body: { type: 1, signContent }, roomId }),
    // Has an operation of its own and needs the group as well as the room, unlike opening and
    // closing.
    reqStudentSigin: (signContent: string, roomId: Id, groupId: Id, kind: GameKind) =>
      ask(GameOp.STUDENT_SIGIN, kind, { body: { signContent }, groupId, roomId }),
    reqSiginInfo: roomGroupKind(GameOp.SIGN_INFO),
    // Both the choices and the right answer travel in the body; a student's vote, below, carries
    // only `selected`.
    reqTeachVote: (selects: unknown, answer: unknown, roomId: Id, groupId: Id, kind: GameKind) =>
      ask(GameOp.TEACH_VOTE, kind, { body: { selects, answer }, groupId, roomId }),
    reqFindDropVote: roomGroupKind(GameOp.FIND_DROP_VOTE),
    reqEndDropVote: roomGroupKind(GameOp.END_DROP_VOTE),
    reqReconnVote: roomGroupKind(GameOp.RECONN_VOTE),
    reqReconnSign: roomGroupKind(GameOp.RECONN_SIGN),
    reqCondirmVote: (selected: unknown, roomId: Id, groupId: Id, kind: GameKind) =>
      ask(GameOp.CONDIRM_VOTE, kind, { body: { selected }, groupId, roomId }),
    // Same parts as `bodyRoomKindGroup`, but here the group comes before the kind.
    reqTeachFindManual: (body: Body, roomId: Id, groupId: Id, kind: GameKind) =>
      ask(GameOp.TEACH_FIND_MANUAL, kind, { body, groupId, roomId }),
    reqCancelCloseClass: roomGroupKind(GameOp.CANCEL_CLASS_CLOSE),
    // Receivers may be one id, a list or undefined, but the argument keeps its place before the
    // kind. The student variant below takes no receivers at all.
    reqTeachAni: (type: number, roomId: Id, groupId: Id, toId: Receivers | undefined, kind: GameKind) =>
      ask(GameOp.TEACH_ANI, kind, { body: { type }, groupId, toId, roomId }),
    reqTeachToStudentAni: (type: number, roomId: Id, groupId: Id, kind: GameKind) =>
      ask(GameOp.TEACH_TO_STUDENT_ANI, kind, { body: { type }, groupId, roomId }),
    reqTeachMove: bodyRoomKindGroup(GameOp.LIVE_MOVE_PIECE),
    reqTeachGameInfo: roomKindGroup(GameOp.TEACH_GAME_INFO),
    // The parameter's name is also the key in the message, through the shorthand. Renaming it
    // would change what the server receives.
    reqTeachGameOptionStatus: (opertionType: number, roomId: Id, kind: GameKind, groupId: Id) =>
      ask(GameOp.TEACH_GAME_OPTION, kind, { body: { opertionType }, groupId, roomId }),
    reqClearChess: roomKindGroup(GameOp.CLEAR_CHESS),
    reqClearMarks: roomKindGroup(GameOp.CLEAR_MARK),
    reqBackMove: bodyRoomKindGroup(GameOp.BACK_MOVE),
    reqStartConduct: roomKindGroup(GameOp.CONDUCT_START),
    reqEndConduct: roomKindGroup(GameOp.CONDUCT_END),
    reqStartTry: roomKindGroup(GameOp.TRY_START),
    reqEndTry: roomKindGroup(GameOp.TRY_END),
    reqStartOneAnswer: bodyRoomKindGroup(GameOp.ONE_ANSWER),
    reqEndOneAnswer: roomKindGroup(GameOp.END_ONE_ANSWER),
    reqStudentOneAnswer: bodyRoomKindGroup(GameOp.STUDENT_ONE_ANSWER),
    reqStartMoreAnswer: bodyRoomKindGroup(GameOp.START_MORE_HAND),
    reqEndMoreAnswer: roomKindGroup(GameOp.END_MORE_HAND),
    reqStudentSubmitMoreAnswer: bodyRoomKindGroup(GameOp.SUBMIT_MORE_HAND),
    reqTeachChat: bodyGroupRoomKind(GameOp.LIVE_MESSAGE),
    reqStudentState: bodyGroupRoomKind(GameOp.CHANGE_STUDENT_STATE),
    reqStudentSpeak: bodyGroupRoomKind(GameOp.CONFIRM_SPEAK),
    reqQuitJob: roomKind(GameOp.QUIT_JOB),
    // The value is passed on as given, so the caller must use the form that the server expects.
    reqShowHandCount: (displayHand: unknown, roomId: Id, kind: GameKind, groupId: Id) =>
      ask(GameOp.HAND_COUNT, kind, { body: { displayHand }, groupId, roomId }),
    reqClassPKInspect: (classGameId: Id, groupId: Id, kind: GameKind) =>
      ask(GameOp.CLASS_PK_END, kind, { body: { classGameId }, groupId }),
    // The room is sent twice, once inside the body and once beside it; the group is left out.
    reqClassPKEnd: (classGameId: Id, roomId: Id, kind: GameKind) =>
      ask(GameOp.CLASS_PK_END, kind, { body: { classGameId, roomId }, roomId }),
    reqStudentHandUp: roomKind(GameOp.STUDENT_HAND_UP),
    reqStudentOffMic: roomKind(GameOp.STUDENT_OFF_MIC),
    // As with `opertionType`, the spelling of this parameter is part of the message.
    reqChangeBoard: (boradSize: number, roomId: Id, groupId: Id, kind: GameKind) =>
      ask(GameOp.CHANGE_BOARD, kind, { body: { boradSize }, groupId, roomId }),
    startRecord: roomGroupKind(GameOp.CLASS_RECORD_START),
    endRecord: roomGroupKind(GameOp.CLASS_RECORD_END),
    reqAllowHandUp: bodyGroupRoomKind(GameOp.ALLOW_HANDUP),
    // Sends the caller's body with the room but without a group, which none of the factories above
    // does.
    reqAnswerCheck: (body: Body, roomId: Id, kind: GameKind) => ask(GameOp.ANSWER_CHECK, kind, { body, roomId }),
    // Only the flag is wrapped in a body; the manual itself is not part of this request.
    reqCnChessSetManual: (isStart: unknown, roomId: Id, kind: GameKind, groupId: Id) =>
      ask(GameOp.CNCHESS_SET_MANUAL, kind, { body: { isStart }, groupId, roomId }),
    reqCnChessMove: bodyRoomKindGroup(GameOp.CNCHESS_MOVE),
    reqCnChessInitBoard: roomKindGroup(GameOp.CNCHESS_INIT_BOARD),
    reqChessInitBoard: roomKindGroup(GameOp.CHESS_INIT_BOARD),
    reqGameRestart: roomKindGroup(GameOp.CHESS_COME_BACK),
    // Takes the kind first and the group before the room. `jd` is always sent as text, so 2
    // becomes "2", while `jds` goes out as it came.
    reqClassPkJudge: (kind: GameKind, groupId: Id, roomId: Id, jd: Id, jds: unknown) =>
      ask(GameOp.CLASS_PK_JUDGE, kind, { body: { jd: String(jd), jds }, groupId, roomId }),
    // The three teaching values form the body; room, kind and group follow in the order of
    // `bodyRoomKindGroup`.
    reqTryQuestion: (book: string, step: number, content: string, roomId: Id, kind: GameKind, groupId: Id) =>
      ask(GameOp.TRY_QUESTION, kind, { body: { book, step, content }, groupId, roomId }),
  };
}
