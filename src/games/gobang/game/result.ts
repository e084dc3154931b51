import { UIGameInterval } from '#play/dialogs/interval.tsx';
import { UIGameResult } from '#play/dialogs/result.tsx';
import { BgmType } from '#ui/layers.ts';
import { gobangAdapter } from '../online/adapter.ts';

export class UIGoBangResult extends UIGameResult {
  protected readonly adapter = gobangAdapter;
  protected readonly showsRankChange = false;

  override bgmType(): BgmType {
    return BgmType.gobang;
  }

  protected override showsTitle(): boolean {
    return true;
  }

  protected override message() {
    const { sc, dgameEnd } = this.data;
    return sc === undefined ? undefined : dgameEnd?.rr;
  }

  protected override scoreText(): string | undefined {
    return this.data.sc === 0 ? '+0' : super.scoreText();
  }
}

export class UIGoBangHalf extends UIGameInterval {
  override bgmType(): BgmType {
    return BgmType.gobang;
  }
}
