/*
 * Plays one level of the endgame puzzles on the shared level screen. The level's data gives the
 * position and book to a CChessPuzzle, and the number of hints to the bags. The table sets how the
 * shared screen treats leaving, time and reports, and opens the result when the level is over.
 * Hints join the two halves: the puzzle plays the move and the bags pay for it.
 */
import { Trophy } from 'lucide-preact';
import { HintBags } from '#modes/levels/hint-bags.ts';
import { showPassReward } from '#modes/levels/rewards.tsx';
import { type LevelLabels, LevelPlay, type LevelTable } from '#modes/puzzles/level-play.tsx';
import type { GameAction } from '#play/screen/layout.tsx';
import { ServerColor } from '#protocol/game.ts';
import type { DEndgameGame } from '#protocol/replies/levels.ts';
import { CCColor } from '#rules/cchess/model.ts';
import { BgmType, UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { group, kind } from './challenge.ts';
import { type CChessPosition, CChessPuzzle, readBook } from './game.tsx';

/** The player has red whatever the level says. */
function readLevel({ chessBook }: DEndgameGame): CChessPosition {
  // The book's moves are kept, so hints and replies can follow them and playing them to the end
  // wins.
  return { ...readBook(chessBook), color: CCColor.RED };
}

export class UIEndgameGame extends LevelPlay {
  protected readonly game = new CChessPuzzle(readLevel);
  private readonly bags = new HintBags(this, kind, 'EndgameShopBuyItem');

  protected readonly table: LevelTable = {
    music: BgmType.cchess,
    backKey: 'closes',
    leaveName: 'btn_leave',
    losesAtZero: true,
    beforeReport: undefined,
    reportsAgain: true,
    progressKey: undefined,
    // The result opens before the reward is shown, and both belong to the puzzles' group.
    showResult(data, pass) {
      uicenter.show('UICChessEndgameOver', UILayer.sceneTop, { data, group, tween: false });
      showPassReward(pass, data.smallPointCode, group);
    },
  };

  override onLoadCompleted(level: DEndgameGame): void {
    // Set before the parent takes over, so the hint button has its number when the level begins.
    this.bags.count = level.tips;
    super.onLoadCompleted(level);
  }

  /**
   * The step counter takes in both sides' moves, so a move and its reply raise it by two.
   */
  protected labels(): LevelLabels {
    const { bigPointTitle, smallPointCode, playerColor } = this.data;
    const side = playerColor === ServerColor.White ? '红' : '黑';
    return {
      title: `${bigPointTitle}-${smallPointCode}关`,
      notes: [`执${side}棋，${side}先行`],
      counters: { label_right_step: `步数：${this.game.steps}` },
    };
  }

  protected override actions(): GameAction[] {
    // The ranking screen expects the level's code under the name smallCode.
    const data = { bigPointCode: this.data.bigPointCode, smallCode: this.data.smallPointCode };
    // Opens over the running level, which is neither closed nor stopped here.
    const onTap = () => uicenter.show('EndgameSmallRank', UILayer.sceneTop, { data, group });
    return [
      this.bags.button(() => this.game.hint(() => this.bags.spend(this.code))),
      { name: 'btn_rank', icon: Trophy, label: '排行榜', onTap },
    ];
  }
}
