/*
 * Opens the invitation dialog on fixed text, with callbacks that only show which answer was given
 * and send nothing.
 */
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

const says = (text: string) => () => uicenter.createWaitBox(text);
const data = { tip: '听雨正在邀请你对局\n是否同意邀请?', okCall: says('已同意'), cancelCall: says('已拒绝') };

export const samples: Samples = {
  UISudoSeatInviteTip: () => uicenter.show('UISudoSeatInviteTip', UILayer.dialog, { data }),
};
