/*
 * Importing this module registers the dialogs, so it can be imported for that effect alone.
 */
import { registerScreens } from '../registry.ts';
import { UINotice } from './notice.tsx';
import type { NoticeData } from './notice-data.ts';
import type { CallBackWaitData, ConfirmData, SelectorOptions, SystemTipOptions, TimedBoxData } from './options.ts';
import { UIDialogConfirm, UISelectorCommon, UISystemMessage } from './questions.tsx';
import { UICallBackWaitBox, UICommonWaitBox, UINotify } from './wait-boxes.tsx';

/**
 * Merges into the registry's interface and exists for the types only; a new dialog needs an entry
 * here and one in the call below.
 */
declare module '#ui/registry.ts' {
  interface Screens {
    UICommonWaitBox: TimedBoxData;
    Notice: NoticeData;
    UINotify: TimedBoxData;
    UICallBackWaitBox: CallBackWaitData;
    UICommonSelectorBox: SelectorOptions;
    UISystemMessage: SystemTipOptions;
    UIDialogConfirm: ConfirmData;
  }
}

// The keys are the names used to show a screen. Two differ from their classes: Notice and
// UICommonSelectorBox.
registerScreens({
  UICommonWaitBox,
  Notice: UINotice,
  UINotify,
  UICallBackWaitBox,
  UICommonSelectorBox: UISelectorCommon,
  UISystemMessage,
  UIDialogConfirm,
});
