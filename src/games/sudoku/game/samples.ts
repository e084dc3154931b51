/*
 * Opens the sudoku screens directly with sample input, without the usual way through the hall. The
 * game and the friend room go through the real router and fetch their join rule over HTTP, so they
 * need a server. The result screen is shown from made-up data and a fresh controller.
 */
import { SOCKET_EVENT } from '#core/events.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { CSocket } from '#net/socket/socket.ts';
import { nothing } from '#play/dialogs/sample-answers.ts';
import { GameResult } from '#play/model/result.ts';
import { setJoinRule } from '#play/model/room.ts';
import { CGameMgr } from '#play/router.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import { UISudokuBoard } from '../board/board.ts';
import { CSudoku } from '../match/controller.ts';

const { sudoku } = GameKind;

/**
 * Gives undefined both when the request fails and when no sudoku rule has this gt, so callers must
 * cope with a missing rule.
 */
async function ruleOf(gt: GameGt) {
  const reply = await LHttpAPI.reqJoinRule();
  return reply.ok ? reply.data.find((rule) => rule.type === sudoku && rule.gt === gt) : undefined;
}

/** The address may name a speed `competition`; else it seeks a duel. */
async function enterGame(): Promise<void> {
  // A speed match needs no join rule and returns before one is fetched.
  const competition = new URLSearchParams(location.search).get('competition');
  if (competition) return CGameMgr.startSpeedMatch(sudoku, competition);
  setJoinRule(await ruleOf(GameGt.FAST));
  // A search is sent only once, and the lobby may have opened before the socket.
  if (CSocket.checkLoginOff())
    await new Promise<void>((resolve) => CSocket.once(SOCKET_EVENT.LOGIN_SUCCESS, samples, resolve));
  await CGameMgr.startFast(sudoku);
}

async function createRoom(): Promise<void> {
  // When no rule is found the room is still requested, with an undefined ruleId.
  const rule = await ruleOf(GameGt.FRIEND);
  await CGameMgr.startCreate({ t: sudoku, gt: GameGt.FRIEND, tm: 900, ruleId: rule?.id });
}

export const samples: Samples = {
  SudokuGame: enterGame,
  SudokuResult() {
    // Because sc is set, the screen shows the message and score and also asks for the player's
    // balance.
    const outcome = { result: GameResult.WIN, sc: 12, dgameEnd: { rr: '比分 210:170，蓝胜' }, subimtAnswer: '' };
    const data = {
      ...outcome,
      game: new CSudoku(new UISudokuBoard()),
      backCallBack: nothing,
      fightAgainCallBack: nothing,
    };
    uicenter.show('SudokuResult', UILayer.sceneTop, { data });
  },
  SudokuCreateRoomSuccess: createRoom,
};
