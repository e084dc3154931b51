/*
 * Pins the order of the password form's checks: empty inputs are named before badly formed ones,
 * the account before the password. An absent input is skipped, and `undefined` means no fault.
 */
import { expect, it } from 'vitest';
import { passwordFormFault } from './password-rules.ts';

it.each([
  [{ account: '', oldPassword: '', password: '' }, '请输入账号'],
  [{ account: 'x', oldPassword: '', password: '' }, '请输入旧密码'],
  [{ account: 'x', password: '' }, '请输入密码'],
  [{ account: 'abcdefgh', password: 'x' }, '请输入8-18位字母和数字组合的账号'],
  [{ password: 'abc.def' }, '请输入6-18位字符的密码'],
  [{ password: 'abc_12' }, undefined],
  [{ account: 'abcdefg1', oldPassword: '!', password: 'a'.repeat(18) }, undefined],
])('names the first fault of %j', (form, fault) => {
  expect(passwordFormFault(form)).toBe(fault);
});
