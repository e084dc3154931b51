/*
 * Shows a prize that has just been won. celebrate() opens the pop-up and then calls
 * reloadPlayer(); the button and the back press both leave through closeAfter() with blackCall.
 */
import { reloadPlayer } from '#net/pay/balance.ts';
import { Button } from '#ui/kit/button.tsx';
import { UILayer } from '#ui/layers.ts';
import { Prize, PrizePicture } from '#ui/popups/rewards.tsx';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';

export interface ClaimedReward {
  rewardImg: string;
  rewardName: string;
  /** Runs when the pop-up is dismissed. */
  blackCall?: () => unknown;
}

export function celebrate(data: ClaimedReward): void {
  uicenter.show('ComClaimReward', UILayer.sceneTop, { data });
  reloadPlayer();
}

export class UIComClaimReward extends Screen<ClaimedReward> {
  /**
   * Back counts as taking the prize, so the caller's blackCall isn't lost.
   */
  override onBackPress(): void {
    this.closeAfter(this.data.blackCall);
  }

  render() {
    const { rewardImg, rewardName, blackCall } = this.data;
    return (
      <Prize label="恭喜获得" prize={<PrizePicture skin={rewardImg} />}>
        <p data-name="label_reward">{rewardName}</p>
        <Button name="btn_get" onTap={() => this.closeAfter(blackCall)}>
          收下
        </Button>
      </Prize>
    );
  }
}
