import { PAY_CHANNELS } from '#protocol/pay.ts';
import { Sheet } from '#ui/kit/dialog.tsx';
import { Screen } from '#ui/screen.ts';
import { ChannelChoice } from '#ui/widgets/order.tsx';

/** Stays open while the payment runs: `CMall` closes it. */
export class UIPayChannel extends Screen<(channel: number) => void> {
  render() {
    return (
      <Sheet title="选择支付方式" onClose={() => this.close()}>
        <ChannelChoice of={{ channels: PAY_CHANNELS, channel: undefined }} onChoose={this.data} />
      </Sheet>
    );
  }
}
