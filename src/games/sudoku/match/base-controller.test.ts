/*
 * Runs a bare subclass of CGameCtrl against a TestTable that plays the server: messages are pushed
 * in, and the held state or the requests sent are checked. The subclass stores a record only when
 * its code passes, and counts the ends it hears. Each test ends its game itself.
 */
import { expect, it, vi } from 'vitest';
import { LHttpAPI } from '#net/http/api.ts';
import { DRoom } from '#play/model/room.ts';
import { TestTable } from '#play/testing/table.ts';
import { GameRespCode } from '#protocol/codes.ts';
import { GameState } from '#protocol/game.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { CGameCtrl, type Heard } from './base-controller.ts';

class Puzzle extends CGameCtrl {
  readonly isBeingPlayed = true;
  ends = 0;

  protected override onGameResp(...[message, record]: Heard<GameOp.GAME>): void {
    if (this.checkCode(message)) this.gameInfo = record;
  }

  protected override onGameEnd(): void {
    this.ends++;
  }
}

function started(changes = {}) {
  const table = new TestTable(GameKind.sudoku);
  const game = new Puzzle();
  game.start();
  // The second start must not subscribe again, or the first test would count its ends twice.
  game.start();
  table.push(GameOp.GAME, table.record(changes));
  return { table, game };
}

it('hears each message once while it runs, and keeps nothing after its end', () => {
  const { table, game } = started();
  for (const op of [GameOp.RESIGN, GameOp.FLEE, GameOp.GAME_END]) table.push(op, {});
  game.end();
  // Comes after end() and is not counted, so ends stays at 3 for RESIGN, FLEE and GAME_END.
  table.push(GameOp.GAME_END, {});
  expect([game.ends, game.gameId]).toEqual([3, undefined]);
});

it('fetches the game again when it has fallen behind, and refuses an invitation only before the start', () => {
  const { table, game } = started();
  table.push(GameOp.GAME, undefined, { code: GameRespCode.PUZZLE_OUT_OF_STEP });
  // Sends nothing, as the held record is not Waiting; the one GAME comes from the out-of-step
  // code.
  game.reqRefuseInvite();
  expect(table.sentOps()).toEqual(['GAME']);
  table.push(GameOp.GAME, table.record({ s: GameState.Waiting }));
  game.reqRefuseInvite();
  expect(table.sentOps()).toEqual(['REFUSE_INVITE']);
  game.end();
});

it.each([
  [7, { id: 7, type: GameKind.sudoku }],
  [9, { id: 'g1', type: GameKind.sudoku }],
])('restores join rule %i from the sudoku rules, or keeps its own', async (ruleId, expected) => {
  const { game } = started({ gt: GameGt.FRIEND, ruleId });
  const times = { gt: 0, gameTime: 600, stepTime: 0, preStepTime: 0, awardTime: 0, byoyomi: 0, countdownCount: 0 };
  // Rule 9 belongs to go, so a sudoku game with ruleId 9 finds no match and keeps its own id,
  // 'g1'.
  const data = [
    { ...times, id: 9, type: GameKind.go },
    { ...times, id: 7, type: GameKind.sudoku },
  ];
  vi.spyOn(LHttpAPI, 'reqJoinRule').mockResolvedValue({ ok: true, data, reply: { code: 1, msg: '', result: data } });
  await game.getJoinRule();
  expect(DRoom.joinRule).toMatchObject(expected);
  game.end();
});
