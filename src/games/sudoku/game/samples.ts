import { LHttpAPI } from '#net/http/api.ts';
import { GameResult } from '#play/model/result.ts';
import { DRoom } from '#play/model/room.ts';
import { CGameMgr } from '#play/router.ts';
import { GameGt, GameKind, RoomType } from '#protocol/kinds.ts';
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import { UISudokuBoard } from '../board/board.ts';
import { CSudoku } from '../match/controller.ts';

const nothing = () => {};

async function seekDuel(): Promise<void> {
  const reply = await LHttpAPI.reqJoinRule();
  if (!reply.ok) return;
  DRoom.joinRule = reply.data.find(({ type, gt }) => type === GameKind.sudoku && gt === GameGt.FAST);
  await CGameMgr.startFast(GameKind.sudoku);
}

export const samples: Samples = {
  SudokuGame: () => void seekDuel(),
  SudokuResult() {
    DRoom.roomType = RoomType.FAST;
    const outcome = { result: GameResult.WIN, sc: 12, dgameEnd: { rr: '比分 210:170，蓝胜' }, subimtAnswer: '' };
    const data = { ...outcome, game: new CSudoku(new UISudokuBoard()), backCallBack: nothing, fightAgainCallBack: nothing };
    uicenter.show('SudokuResult', UILayer.sceneTop, { data });
  },
  SudokuSummationApply: () => uicenter.show('SudokuSummationApply', UILayer.dialog, { data: { gameKind: GameKind.sudoku, name: '听雨', answer: nothing } }),
  SudokuCreateRoomSuccess: () =>
    uicenter.show('SudokuCreateRoomSuccess', UILayer.dialog, {
      data: { gameId: 'sample', gameKind: GameKind.sudoku, roomCode: '208816', time: 900 },
    }),
};
