import { PassType } from '#protocol/kinds.ts';
import { wholeLevel } from '#protocol/level-code.ts';
import type { DEndgameLevel } from '#protocol/replies/levels.ts';
import { uicenter } from '#ui/uicenter.ts';
import { PAGE_SIZE } from './endless.ts';
import { UIComEndgameLevel } from './list.tsx';
import type { MapData } from './model.ts';
import { pageData } from './page.tsx';
import type { Stack } from './stack.tsx';

const REFRESH_SIZE = 20;
const MOVE_SIZE = 30;

/** The list of the fast levels, which moves on by a page when it is let go at either end. */
export class UIComEndgameFastLevel extends UIComEndgameLevel {
  private page = 1;

  override onLoadCompleted(data: MapData): void {
    this.page = data.endGameLevel.page ?? 1;
    super.onLoadCompleted(data);
  }

  private get firstPage(): number {
    return Math.max(1, this.page - 1);
  }

  /** A reply's pages are longer than the drawn ones and need not hold their levels, so the cells go by number. */
  protected override stackOf(levels: DEndgameLevel): Stack {
    const { bigPointCode, totalCount } = this.data.typeData;
    const smallPoints = Array.from({ length: totalCount }, (_, index) => ({ smallPointCode: String(index + 1) }));
    const { firstPage } = this;
    const page = Math.max(1, this.page);
    const inView = wholeLevel(levels.currentPoint) || PAGE_SIZE * page;
    return {
      pages: Array.from({ length: page + 2 - firstPage }, (_, index) =>
        pageData(bigPointCode, firstPage - 1 + index, { ...levels, smallPoints }),
      ),
      focus: Math.max(0, inView - 1 - PAGE_SIZE * (firstPage - 1)),
    };
  }

  protected override reload(): Promise<DEndgameLevel | undefined> {
    return this.request(PassType.QUICK, this.page, REFRESH_SIZE);
  }

  protected override async onPanelRelease(end: 1 | -1): Promise<void> {
    if (end > 0 && PAGE_SIZE * this.page > this.data.typeData.totalCount) return uicenter.createWaitBox('到达底关');
    this.page += end;
    if (this.page < 0) {
      this.page = 1;
      return;
    }
    const levels = await this.request(PassType.QUICK, this.firstPage, MOVE_SIZE);
    if (!levels) return;
    this.show(levels);
    this.stack = { ...this.stack, focus: PAGE_SIZE * (Math.max(1, this.page) - this.firstPage + 1) - 1 };
  }
}
