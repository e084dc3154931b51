import type { UI_EVENT } from '#core/events.ts';

export type HideEvent = UI_EVENT.HIDE_WAITBOX | UI_EVENT.HIDE_NOTIFY | UI_EVENT.HIDE_CALL_BACK_WAITBOX;

export interface TimedBoxData {
  title?: string;
  content: string;
  /** Seconds; 0 for a short message that blocks nothing. */
  waitTime: number;
  overCallBack?: () => unknown;
  isAutoHide?: boolean;
}

export interface CallBackWaitData {
  content: string;
  overCondition?: () => boolean;
  overCallBack?: (timedOut: boolean) => unknown;
  /** Milliseconds; under 100 there is none. */
  timeOut: number;
}

export interface SelectorOptions {
  content: string;
  title?: string;
  leftCallBack?: () => unknown;
  rightCallBack?: () => unknown;
  /** Only the right button. */
  isSingle?: boolean;
  refuseText?: string;
  agreeText?: string;
  /** The left button is drawn as the main action. */
  leftIsMain?: boolean;
}

export interface Settlement {
  /** What is asked has been settled without an answer: the question closes, and `overCall` runs. */
  isOver?: () => boolean;
  overCall?: () => unknown;
}

export interface SystemTipOptions extends Settlement {
  tip: string;
  /** What he gives up by agreeing. */
  note?: string;
  title?: string;
  okTxt?: string;
  cancelTxt?: string;
  onlyConfirm?: boolean;
  okCall?: () => unknown;
  cancelCall?: () => unknown;
  /** Runs when the back key closes the tip. */
  backCall?: () => unknown;
}

export interface ConfirmData {
  content: string;
  callback?: () => unknown;
}
