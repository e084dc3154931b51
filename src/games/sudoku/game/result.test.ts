// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { open } from '#halls/testing/screen.ts';
import { GameResult } from '#play/model/result.ts';
import { DRoom, setJoinRule } from '#play/model/room.ts';
import { CGameMgr } from '#play/router.ts';
import { TestTable } from '#play/testing/table.ts';
import { GameState } from '#protocol/game.ts';
import { GameGt, GameKind, RoomType } from '#protocol/kinds.ts';
import { UISudokuBoard } from '../board/board.ts';
import { CSudoku } from '../match/controller.ts';
import { CsudokuMgr } from '../match/manager.ts';
import { UISudokuGameResult } from './result.tsx';

// The join rule starts without a gameMinute, so the 900 checked at the end must come from the
// finished game's tm. The 5 likewise travels from dgameEnd.ctp into the search.
it('leads from an open competition’s result to the search for its next game, with the same game time', async () => {
  const table = new TestTable(GameKind.sudoku);
  const game = new CSudoku(new UISudokuBoard());
  CsudokuMgr.startGameUI();
  game.gameInfo = table.record({ gt: GameGt.MATCH, tm: 900 });
  game.enterRoom(RoomType.MATCH);
  // showLayout 0 marks the competition as open; with another value the result offers no next-game
  // button to tap.
  setJoinRule({}, { joinRule: {}, showLayout: 0 });
  // Stubbed so that no real search starts and its arguments can be checked.
  const startMatch = vi.spyOn(CGameMgr, 'startMatch').mockResolvedValue();
  const { tap } = await open(new UISudokuGameResult(), {
    game,
    dgameEnd: { s: GameState.Ended, ctp: 5 },
    result: GameResult.WIN,
    subimtAnswer: '',
    backCallBack: vi.fn(),
    fightAgainCallBack: vi.fn(),
  });
  await tap('btn_nextMatch');
  expect(startMatch).toHaveBeenCalledWith(false, GameKind.sudoku, 5);
  // An empty screen set shows that the old game was left before the search took over.
  expect([table.screens.size, DRoom.joinRule?.gameMinute]).toEqual([0, 900]);
});
