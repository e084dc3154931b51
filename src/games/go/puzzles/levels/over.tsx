/*
 * Shows how a level ended and leads on from there. The figures come from the game screen's data,
 * and both ways out act on that game screen or replace its level through `playLevel`.
 */
import { formatSeconds } from '#core/time/time.ts';
import { BgmType } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { PuzzleResult } from '../result.tsx';
import { type GoLevelResult, playLevel } from './game.tsx';

export class UIGoEndgameOver extends Screen<GoLevelResult> {
  override bgmType(): BgmType {
    return BgmType.go;
  }

  override onBackPress(): void {
    // Going back leaves the level as well, not just its result.
    this.data.gameScene.close();
    this.close();
  }

  private onNextClick(): void {
    const { isWin, code, nextLevel, maxLevel, gameScene } = this.data;
    this.close();
    if (isWin) playLevel({ code, nowNum: nextLevel, allNum: maxLevel });
    else gameScene.onStartplayClick();
  }

  render() {
    const { isWin, levelNum, nextLevel, maxLevel, passTime, rank } = this.data;
    // Of 25 levels, a lost level 3 can be retried, and a won one leads on only with a `nextLevel`
    // above 0. Level 25 offers no button either way.
    const leadsOn = maxLevel > levelNum && (!isWin || nextLevel > 0);
    return (
      <PuzzleResult
        isWin={isWin}
        lines={{
          label_time: typeof passTime === 'number' && `所用时间:${formatSeconds(passTime)}`,
          label_rank: typeof rank === 'number' && `当前排名:${rank}`,
        }}
        onNext={leadsOn ? () => this.onNextClick() : undefined}
        onBack={() => this.onBackPress()}
      />
    );
  }
}
