/*
 * Registers the four login screens and declares the data each takes; only UILogin needs any. A
 * name can differ from its class: PasswordLogin shows UIPwdLogin.
 */
import { registerScreens } from '#ui/registry.ts';
import { UICommitSuccess, UIFindPwd } from './find-password.tsx';
import { type LoginData, UILogin } from './login.tsx';
import { UIPwdLogin } from './password-login.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    UILogin: LoginData;
    PasswordLogin: undefined;
    FindPwd: undefined;
    CommitSuccess: undefined;
  }
}

registerScreens({ UILogin, PasswordLogin: UIPwdLogin, FindPwd: UIFindPwd, CommitSuccess: UICommitSuccess });
