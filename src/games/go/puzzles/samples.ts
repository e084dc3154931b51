/*
 * Opens puzzle screens by name with sample data, so that each can be shown without playing up to
 * it. Plain entries hand fixed data to `uicenter`, while the hall borrows its chapters from a
 * shared helper and the level goes through `playLevel`. The contest needs more: a real controller
 * in a room, filled from a made-up record.
 */
import { SAMPLE_CHAPTER as code, withChapters } from '#modes/levels/samples.ts';
import { nothing } from '#play/dialogs/sample-answers.ts';
import { enterRoom } from '#play/model/room.ts';
import { GameState, ServerColor } from '#protocol/game.ts';
import { SolveState } from '#protocol/go-contest.ts';
import { GameGt, GameKind, RoomType } from '#protocol/kinds.ts';
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import { CGo } from '../online/controller.ts';
import { EEatPassItem } from './capture/rank.tsx';
import { playLevel } from './levels/game.tsx';

const layer = UILayer.sceneTop;
const bigCode = '1';
const title = '一击中的·杀棋';
/**
 * Set-up stones only, with no moves, on a 9 by 9 board. The contest and the single problem share
 * it.
 */
const sgf = '(;SZ[9]AB[ea][eb][ac][bc][cc][dc][ec]AW[da][ab][bb][cb][db])';

/** A finished one: a running contest would keep the player from every other game. */
function showContest(): void {
  const { Right, Failed } = SolveState;
  // Five problems, to agree with the `qn` of 5 below. Player a solves all five and b three, so
  // both marks appear in the progress strips.
  const subject = [Right, Right, Failed, Right, Failed].map((b) => ({ sgf, title, color: 0, status: { a: Right, b } }));
  const pp = [
    { id: 'a', nn: '听雨', r: '3段', c: ServerColor.Black },
    { id: 'b', nn: '青山', r: '2段', c: ServerColor.White },
  ];
  const game = new CGo();
  enterRoom(RoomType.OBSERVAL);
  // The record has to be taken before the screen opens, because the contest screen decides on
  // opening whether it is showing a review. The problems travel as JSON text in `b`.
  game.takeRecord({ gt: GameGt.SOLVE, s: GameState.Ended, st: 60, pp, b: JSON.stringify({ qn: 5, ci: {}, subject }) });
  game.openScreen();
}

export const samples: Samples = {
  GoEndgameHall: () => withChapters(GameKind.go, (data) => uicenter.show('GoEndgameHall', layer, { data })),
  // Only names the level; the game screen then asks for its contents as usual.
  GoEndgameGame: () => playLevel({ code, nowNum: 1, allNum: 25 }),
  GoEndgameOver() {
    // No level lies under this result, so its calls to the game screen do nothing.
    const gameScene = { close: nothing, onStartplayClick: nothing };
    // Level 1 of 25 with a next level of 2, so the button to go on is shown.
    const data = { code, isWin: true, levelNum: 1, nextLevel: 2, maxLevel: 25, passTime: 42, rank: 6, gameScene };
    uicenter.show('GoEndgameOver', layer, { data });
  },
  EatPassSmall: () =>
    uicenter.show('EatPassSmall', layer, { data: { bigCode, open: 1, stopPoint: 0, pointCount: 25 } }),
  // `Small` together with a chapter's code gives the table of levels, not that of chapters.
  EatRank: () => uicenter.show('EatRank', layer, { data: { eatType: EEatPassItem.Small, bigCode } }),
  EatGame: () => uicenter.show('EatGame', layer, { data: { bigCode, smallCode: '1-1' } }),
  EatOver: () =>
    uicenter.show('EatOver', layer, {
      data: { result: 1, captureNum: 2, passTime: 18_000, score: 262, lastSmallCode: '1-2' },
    }),
  GoSolveGame: showContest,
  GoSolveQuestion() {
    const data = { id: 0, title, subject: sgf, color: ServerColor.Black, updateTime: 0 };
    uicenter.show('GoSolveQuestion', layer, { data: { data, callBack: nothing } });
  },
};
