/*
 * Puts chess levels on the shared level screens. The play screen runs a ChessLevelGame and gives
 * its base the settings and the result screen to show; that result screen uses the same challenge
 * as the chapter hall.
 */
import { LevelResult } from '#modes/levels/result.tsx';
import { type LevelLabels, LevelPlay, type LevelTable } from '#modes/puzzles/level-play.tsx';
import { ServerColor } from '#protocol/game.ts';
import { BgmType, UILayer, uiCreateGroup } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { challenge } from './chapters.ts';
import { ChessLevelGame, PROGRESS_KEY } from './level-game.ts';

/**
 * Any number other than Black's reads as White, which matches how the puzzle itself picks the
 * player's side.
 */
const sideName = (color: number) => (color === ServerColor.Black ? '黑' : '白');

export class UIChessEndgameGame extends LevelPlay {
  protected readonly game = new ChessLevelGame();

  protected readonly table: LevelTable = {
    music: BgmType.chess,
    backKey: 'closes',
    leaveName: 'btn_back',
    losesAtZero: true,
    beforeReport: undefined,
    reportsAgain: false,
    progressKey: PROGRESS_KEY,
    showResult: (data) =>
      uicenter.show('UIChessEndgameOver', UILayer.sceneTop, { data, group: uiCreateGroup.chess, tween: false }),
  };

  /**
   * The player's side and the first mover are named separately, because a player with Black may
   * face a line that White opens.
   */
  protected labels(): LevelLabels {
    const { bigPointTitle, smallPointCode, playerColor } = this.data;
    return {
      title: `${bigPointTitle} 第${smallPointCode}关`,
      notes: [`执${sideName(playerColor)}棋，${sideName(this.game.firstMover)}先行`],
      counters: { label_right_step: `步数：${this.game.steps}` },
    };
  }
}

export class UIChessEndgameOver extends LevelResult {
  protected readonly challenge = challenge;
}
