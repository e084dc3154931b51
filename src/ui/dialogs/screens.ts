import { registerScreens } from '../registry.ts';
import type { CallBackWaitData, ConfirmData, SelectorOptions, SystemTipOptions, TimedBoxData } from './options.ts';
import { UIDialogConfirm, UISelectorCommon, UISystemMessage } from './questions.tsx';
import { UICallBackWaitBox, UICommonWaitBox, UINotify } from './wait-boxes.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    UICommonWaitBox: TimedBoxData;
    UINotify: TimedBoxData;
    UICallBackWaitBox: CallBackWaitData;
    UICommonSelectorBox: SelectorOptions;
    UISystemMessage: SystemTipOptions;
    UIDialogConfirm: ConfirmData;
  }
}

registerScreens({
  UICommonWaitBox,
  UINotify,
  UICallBackWaitBox,
  UICommonSelectorBox: UISelectorCommon,
  UISystemMessage,
  UIDialogConfirm,
});
