/*
 * Ends a level with a result card, to which it adds a heading, a share button and, where there is
 * a level to go on with, a main button. That button goes through openLevel, and the card closes
 * only once the level has opened, so a failed request leaves it up for another tap.
 */
import type { ResultButton } from '#play/dialogs/result.tsx';
import type { PassType } from '#protocol/kinds.ts';
import { levelCode, wholeLevel } from '#protocol/level-code.ts';
import { SoloResult, type SoloResultData } from '../result.tsx';
import { openLevel } from './open.ts';
import { shareLevel } from './share.ts';

export interface DSudokuEndgameResult extends SoloResultData {
  bigPointCode: string;
  bigName: string;
  levelNum: number | string;
  levelName: string;
  /** 0 when the pass has named none. */
  nextLevel?: number;
  maxLevel: number;
  passType: PassType;
}

export class UISudokuEndgameOver extends SoloResult<DSudokuEndgameResult> {
  protected heading(): string {
    const { bigName = '', levelNum = 0 } = this.data;
    return `${bigName}  第${levelNum}关`;
  }

  protected buttons(): ResultButton[] {
    const { isWin, levelNum, nextLevel, maxLevel } = this.data;
    const share = { name: 'btn_share', text: '分享', onTap: () => this.onShareClick() };
    const level = wholeLevel(levelNum);
    // After a win on level 3 of 110, a nextLevel of 4 gives 4. A nextLevel of 0 or a maxLevel of 3
    // gives a falsy value, which leaves the share button alone. After a loss it is the same level
    // again.
    const nowNum = isWin ? maxLevel > level && nextLevel : level;
    if (!nowNum) return [share];
    const onTap = () => this.oneAtATime(() => this.onLevelClick(nowNum));
    return [{ name: 'btn_next', text: isWin ? '下一关' : '再试一次', main: true, onTap }, share];
  }

  private async onLevelClick(nowNum: number): Promise<void> {
    const { bigPointCode: code, maxLevel: allNum, passType } = this.data;
    if (await openLevel(this, { code, nowNum, allNum, passType }, { tween: false })) this.close();
  }

  private onShareClick(): void {
    const { isWin, bigPointCode, levelNum, bigName = '', levelName = '' } = this.data;
    shareLevel(levelCode(bigPointCode, levelNum), {
      title: isWin ? '【枰澜】这关都过了，我也太厉害了吧' : '【枰澜】我竟然过不了这关残局',
      desc: `${bigName}-${levelName}`,
    });
  }
}
