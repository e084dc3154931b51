import { GameRespCode } from '#protocol/codes.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import { uicenter } from '#ui/uicenter.ts';

/** Whether a reply is good. The player is told of any other; `leave` closes the screen of an exam that is over. */
export function checkCode({ code, msg }: DGameResp, leave: () => void, tip = '考核已经结束,请去考核纪录查看'): boolean {
  if (code === GameRespCode.EXAM_OVER) {
    uicenter.showSystemTip({ tip, okTxt: '确定', onlyConfirm: true, okCall: leave, backCall: leave });
  } else if (code !== GameRespCode.SUCCESS && msg) {
    uicenter.createWaitBox(msg);
  }
  return code === GameRespCode.SUCCESS;
}
