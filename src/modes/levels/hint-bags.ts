/*
 * Keeps the number of hint bags for a level's play screen, draws the button that shows it and
 * spends a bag on request. Spending needs a positive count; otherwise the shop opens, and its
 * callback brings the new count. When the answer to a spending request is lost, the server's count
 * is compared with the one held here to find out what happened.
 */
import { Lightbulb } from 'lucide-preact';
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { settling } from '#net/http/failure.ts';
import { DKit } from '#play/gifts/requests.ts';
import type { GameAction } from '#play/screen/layout.tsx';
import { PassType, type PlayableKind } from '#protocol/kinds.ts';
import { DItemType } from '#protocol/replies/backpack.ts';
import { GAME_GROUPS, UILayer } from '#ui/layers.ts';
import type { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';

/** The hint bags of a level's play screen. */
export class HintBags {
  @observable count = 0;

  private readonly request = settling(LHttpAPI.reqCheckPointUseHelp, {
    readAgain: async () => {
      const kits = await DKit.reqKitCnt();
      if (!kits.ok) return kits;
      // With 3 held here and 2 on the server, the bag was spent. The count stays at 3, because
      // spend lowers it after a success; storing 2 here would end at 1.
      if (kits.data.count < this.count) return { ok: true, answer: null };
      this.count = kits.data.count;
      return kits;
    },
  });

  constructor(
    private readonly screen: Pick<Screen, 'own'>,
    private readonly kind: PlayableKind,
    private readonly shop: 'ComEndgameShopBuyItem' | 'EndgameShopBuyItem' | 'SudokuEndgameShopBuyItem',
  ) {}

  button(onTap: () => unknown): GameAction {
    return { name: 'img_kit', icon: Lightbulb, label: '锦囊', badge: Math.max(0, this.count), onTap };
  }

  /** Whether a bag was spent on that level. Without one the shop opens. */
  async spend(code: string): Promise<boolean> {
    // Written this way round, the test also stops a count that is not a number.
    if (!(this.count > 0)) {
      this.openShop();
      return false;
    }
    const { ok } = await this.screen.own(this.request(this.kind, DItemType.KIT, code, PassType.NORMAL));
    if (ok) this.count--;
    return ok;
  }

  openShop(closeCallFun?: () => unknown): void {
    const callFun = (count: number) => {
      uicenter.createWaitBox('购买成功');
      // A zero or missing count leaves the old one in place.
      if (count) this.count = count;
    };
    uicenter.show(this.shop, UILayer.dialog, {
      data: { type: this.kind, callFun, closeCallFun },
      group: GAME_GROUPS[this.kind],
    });
  }
}
