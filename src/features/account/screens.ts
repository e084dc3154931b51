/*
 * Ties the account feature's screen names to their classes, once for the compiler and once at run
 * time. Importing this module has the side effect of registering them, after which code such as
 * `uicenter.show('Auth', ...)` can refer to a screen by name. A new screen needs an entry in both
 * lists under the same key.
 */
import { registerScreens } from '#ui/registry.ts';
import { UIBindPhone, UIBindPhoneSuccess, UIChangeBindPhone } from './phone/bound-phone.tsx';
import { UIBindPhoneMessage, UIChangeBindPhoneMsg } from './phone/code-steps.tsx';
import { type DatePickerData, UIScrollView_Birthday } from './pickers/date-picker.tsx';
import { type OptionPickerData, UIScrollSelector } from './pickers/option-picker.tsx';
import { type RegionPickerData, UIScrollView_City } from './pickers/region-picker.tsx';
import { UIChangeName } from './profile/change-name.tsx';
import { UIJLCommitCode } from './profile/entry-code.tsx';
import { UIMineMessage } from './profile/profile.tsx';
import { UISelectHeads } from './profile/select-heads.tsx';
import { UIAuthFeedBack } from './real-name/appeal.tsx';
import { type AuthData, UIAuth } from './real-name/form.tsx';
import { type AuthResultData, UIAuthResult } from './real-name/result.tsx';
import { UIChangeAccount } from './security/change-account.tsx';
import { UILogout } from './security/delete-account.tsx';
import { UISettingPwd } from './security/set-password.tsx';

declare module '#ui/registry.ts' {
  // Merges into the registry's own interface. The value type is the data a screen is opened with:
  // `undefined` means none, a union with `undefined` makes it optional, and `ScrollSelector` alone
  // must be given some.
  interface Screens {
    BindPhone: undefined;
    BindPhoneMessage: undefined;
    BindPhoneSuccess: undefined;
    ChangeBindPhone: undefined;
    ChangeBindPhoneMsg: undefined;
    ChangeAccount: undefined;
    SettingPwd: undefined;
    Logout: undefined;
    Auth: AuthData | undefined;
    AuthResult: AuthResultData | undefined;
    AuthFeedBack: undefined;
    MineMessage: undefined;
    ChangeNickName: undefined;
    UIJLCommitCode: undefined;
    SelectHeads: undefined;
    ScrollSelector: OptionPickerData;
    ScrollViewBirthday: DatePickerData | undefined;
    ScrollViewCity: RegionPickerData | undefined;
  }
}

// The keys are the names used for opening and may differ from the class, as `ChangeNickName` does
// from `UIChangeName`. Renaming a class is harmless here, but renaming a key breaks its callers.
registerScreens({
  BindPhone: UIBindPhone,
  BindPhoneMessage: UIBindPhoneMessage,
  BindPhoneSuccess: UIBindPhoneSuccess,
  ChangeBindPhone: UIChangeBindPhone,
  ChangeBindPhoneMsg: UIChangeBindPhoneMsg,
  ChangeAccount: UIChangeAccount,
  SettingPwd: UISettingPwd,
  Logout: UILogout,
  Auth: UIAuth,
  AuthResult: UIAuthResult,
  AuthFeedBack: UIAuthFeedBack,
  MineMessage: UIMineMessage,
  ChangeNickName: UIChangeName,
  UIJLCommitCode,
  SelectHeads: UISelectHeads,
  ScrollSelector: UIScrollSelector,
  ScrollViewBirthday: UIScrollView_Birthday,
  ScrollViewCity: UIScrollView_City,
});
