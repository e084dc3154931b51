import { UIGameResult } from '#play/dialogs/result.tsx';

export class UIGoBangResult extends UIGameResult {
  protected override showsTitle(): boolean {
    return true;
  }

  protected override scoreText(): string | undefined {
    return this.data.sc === 0 ? '+0' : super.scoreText();
  }
}
