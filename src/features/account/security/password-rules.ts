import { FRegex } from '#core/text/validate.ts';

/** An input that the account is not asked for is absent. */
export interface PasswordForm {
  account?: string;
  oldPassword?: string;
  password: string;
}

export function passwordFormFault({ account, oldPassword, password }: PasswordForm): string | undefined {
  if (account === '') return '请输入账号';
  if (oldPassword === '') return '请输入旧密码';
  if (!password) return '请输入密码';
  if (account && !FRegex.verifyAccountRegex(account)) return '请输入8-18位字母和数字组合的账号';
  return FRegex.verifyPwdRegex(password) ? undefined : '请输入6-18位字符的密码';
}
