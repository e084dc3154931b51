/*
 * Builds exam requests on top of the `ask` it is given, which sends them and returns the request's
 * id. Small local factories fix the operation and the order of arguments, and several public names
 * share one factory, so a change to a factory reaches all of them. Nothing is kept between calls:
 * the caller passes rank, record and game kind each time.
 */
import type { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { Ask, Body, Id } from './ask.ts';

/** Exams and capture exercises. The group is the exam's record; each game has its own name for the same request. */
export function examRequests(ask: Ask) {
  const begin = (rank: Id, kind: GameKind) => ask(GameOp.EXAM_BEGIN, kind, { body: { rank } });
  const question = (num: number, groupId: Id, kind: GameKind) =>
    ask(GameOp.EXAM_QUESTION, kind, { body: { num }, groupId });
  const reconnect = (kind: GameKind) => ask(GameOp.EXAM_RECONNECTION, kind);
  // The operation is fixed first and the rest comes with the call: `reqGoBangExamMove(2, a, kind,
  // g)` sends the body `{ num: 2, submitAnswer: a }` to group g.
  const answer = (op: GameOp) => (num: number, submitAnswer: unknown, kind: GameKind, groupId: Id) =>
    ask(op, kind, { body: { num, submitAnswer }, groupId });
  const kindRecord = (op: GameOp) => (kind: GameKind, groupId: Id) => ask(op, kind, { groupId });
  // The caller's record becomes the whole body unchanged, so its keys must already be the ones
  // that the server reads.
  const bodyKindRecord = (op: GameOp) => (body: Body, kind: GameKind, groupId?: Id) => ask(op, kind, { body, groupId });

  return {
    // Without a suite code the key is undefined and drops out of the JSON text, which leaves the
    // same body as `begin`.
    reqStartExamine: (rank: Id, kind: GameKind, suiteCode?: Id) =>
      ask(GameOp.EXAM_BEGIN, kind, { body: { rank, suiteCode } }),
    reqGoBangExamBegin: begin,
    reqCheckersExamBegin: begin,
    reqFindQuestion: question,
    reqGoBangExamQuestion: question,
    reqCheckersExamQuestion: question,
    reqQuestion: bodyKindRecord(GameOp.EXAM_QUESTION),
    reqGoBangExamMove: answer(GameOp.EXAM_MOVE),
    reqCheckersExamMove: answer(GameOp.EXAM_MOVE),
    reqExamMove: bodyKindRecord(GameOp.EXAM_MOVE),
    reqGoBangTheorySubmit: answer(GameOp.EXAM_THEORY_SUBMIT),
    reqGoBangExamHitPoint: (groupId: Id, dotPosition: unknown, kind: GameKind) =>
      ask(GameOp.HIT_POINT, kind, { body: { dotPosition }, groupId }),
    reqGoBangExamCreateAI: kindRecord(GameOp.EXAM_CREATE_AI),
    reqCheckersExamCreateAI: kindRecord(GameOp.EXAM_CREATE_AI),
    reqSubmitQuestion: kindRecord(GameOp.EXAM_SUBMIT),
    reqGoBangExamEnd: kindRecord(GameOp.EXAM_SUBMIT),
    reExamSubmit: bodyKindRecord(GameOp.EXAM_SUBMIT),
    reqExamineEnd: kindRecord(GameOp.EXAM_END),
    reqReconnect: reconnect,
    reqGoBangExamReconnection: reconnect,
    reqCheckersExamReconnection: reconnect,
    // Carries a body, where `reconnect` sends only operation and kind. Neither names a group.
    reqExamReconnection: (body: Body, kind: GameKind) => ask(GameOp.EXAM_RECONNECTION, kind, { body }),
    reqSudokuSubmitMove: (
      x: number,
      y: number,
      number: Id,
      num: number,
      kind: GameKind,
      groupId: Id,
      operation: unknown,
      answer: unknown,
    ) => ask(GameOp.SUDO_UPDATE_INFO, kind, { body: { x, y, number, num, operation, answer }, groupId }),
  };
}
