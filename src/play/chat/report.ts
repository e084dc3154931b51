/*
 * Puts a question to the player, sends the report if he agrees, and then confirms it in a second
 * dialog of the same kind and layer.
 */
import type { Owner } from '#engine/owner.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { tellFailure } from '#net/http/failure.ts';
import type { SystemTipOptions } from '#ui/dialogs/options.ts';
import type { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';

/** Asks before reporting a chat message. Without an id the message is one that cannot be reported. */
export function offerReport(
  owner: Owner,
  layer: UILayer,
  type: number,
  msgId: string | undefined,
  onReported?: () => unknown,
): void {
  if (!msgId) {
    uicenter.createWaitBox('该消息不支持举报');
    return;
  }
  const tell = (words: SystemTipOptions) =>
    uicenter.show('UISystemMessage', layer, { data: { title: '举报', ...words } });
  const okCall = async () => {
    // The request belongs to the caller's owner, not to the dialog that started it.
    const reply = await owner.own(LHttpAPI.sendReport(type, msgId));
    // A failure is told and ends here, so onReported runs only after an accepted report.
    if (!reply.ok) return tellFailure(reply);
    tell({ tip: '举报已受理', okTxt: '确定', onlyConfirm: true });
    onReported?.();
  };
  tell({ tip: '是否举报该聊天内容？', okTxt: '举报', cancelTxt: '取消', okCall });
}
