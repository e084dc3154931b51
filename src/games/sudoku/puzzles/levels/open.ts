import { LHttpAPI } from '#net/http/api.ts';
import { telling } from '#net/http/failure.ts';
import { CGameMgr } from '#play/router.ts';
import { GameKind, type PassType } from '#protocol/kinds.ts';
import { levelCode } from '#protocol/level-code.ts';
import type { DEndgameGame } from '#protocol/replies/levels.ts';
import { uiloading } from '#ui/busy-lock.ts';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import type { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';

export interface DSudokuEndgamePlay {
  /** The stage's code. */
  code: string;
  nowNum: number;
  /** The number of levels in the stage. */
  allNum: number;
  dendGame: DEndgameGame;
  passType: PassType;
}

/** Fetches a level and starts the play screen on it, afresh if it is open. Says whether it has. */
export async function openLevel(
  from: Pick<Screen, 'busy'>,
  level: Omit<DSudokuEndgamePlay, 'dendGame'>,
  { tween = true } = {},
): Promise<boolean> {
  const request = LHttpAPI.reqCheckPointInfo(levelCode(level.code, level.nowNum), GameKind.sudoku, level.passType);
  const reply = await from.busy(uiloading.hearOut(telling(request)));
  // A game may have begun meanwhile, which the level would cover.
  if (!reply.ok || !reply.data || !CGameMgr.checkFree()) return false;
  const data = { ...level, dendGame: reply.data };
  uicenter.show('SudokuEndgameGame', UILayer.sceneTop, { data, group: uiCreateGroup.sudoku, tween });
  return true;
}
