import { DCache } from '#core/storage/cache.ts';
import { unverifiedReceipts } from '#net/pay/receipts.ts';
import { Question } from '#ui/kit/dialog.tsx';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';

export class UICleanCache extends Screen {
  private clean(): void {
    // What has been paid for is still owed, also to the other accounts of this device.
    DCache.clear(unverifiedReceipts.areAt);
    uicenter.createWaitBox('清理成功');
    this.close();
  }

  render() {
    return (
      <Question
        title="清理缓存"
        refuse={{ name: 'btn_cancel', onTap: () => this.close() }}
        agree={{ name: 'btn_confirm', onTap: () => this.clean() }}
      >
        将清除本机保存的账号、设置、聊天记录和未下完的人机对局，确定吗？
      </Question>
    );
  }
}
