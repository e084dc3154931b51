import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import type { Owner } from '#engine/owner.ts';
import { type DGuidance, type DGuidanceClick, UIGuidance } from '#ui/widgets/guidance.tsx';

const DELAY_MS = 100;

/** Points a newcomer at the controls that start a game. */
export class NewcomerGuide {
  @observable private step: DGuidance | undefined;

  constructor(private readonly owner: Owner) {}

  /** At each showing of the owner. */
  offer(arrClick: readonly DGuidanceClick[]): void {
    this.step = undefined;
    if (DUser.guidance !== 0) return;
    this.owner.after(DELAY_MS, () => {
      this.step = { arrClick, text: '点击立即开始对弈', bgAlpha: 0.7, hintBelowAll: true };
    });
  }

  /** A link may lead past the guide to a first game, after which nobody is a newcomer. */
  render() {
    return this.step && DUser.guidance === 0 && <UIGuidance step={this.step} onClose={() => (this.step = undefined)} />;
  }
}
