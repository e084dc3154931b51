import { ifSet, post } from './endpoint.ts';

/** Logins and account security. */
export const accountEndpoints = {
  sendCode_APi: post('api/torvel/sendCode', (mobile: string) => ({ mobile })),
  loginByVerifyCode_API: post(
    'api/login/loginByVerifyCode',
    (mobile: string, verifyCode: string, deviceUUID: string) => ({ mobile, verifyCode, deviceUUID }),
  ),
  loginByUsernameAndPassword_API: post(
    'api/login/loginByUsernameAndPassword',
    (account: string, password: string, deviceUUID: string) => ({ account, password, deviceUUID }),
  ),
  loginByChannel_API: post('api/login/othersLogin', (uuid: string, channel: string) => ({ uuid, channel })),
  loginByWxH5: post('api/login/wxauth/login', (_appId: string, code: string) => ({ code })),
  forgetPassword_API: post('api/login/forgetPassword', (mobile: string, password: string, verifyCode: string) => ({
    mobile,
    password,
    verifyCode,
  })),
  setAccountAndPassword_API: post(
    'api/player/setAccountAndPassword',
    (hasAccount: boolean, account: string, oldPassword: string, password: string, rePassword: string) => ({
      ...(hasAccount ? { password, rePassword } : { account, password }),
      oldPassword: ifSet(oldPassword),
    }),
  ),
  bindMobile_API: post('api/player/bindMobile', (mobile: string, verifyCode: string) => ({ mobile, verifyCode })),
  validBindMobile_API: post('api/player/validBindMobile', (mobile: string, verifyCode: string) => ({
    mobile,
    verifyCode,
  })),
  /** Deletes the account; signing out is the login manager's job. */
  logout: post('api/player/logoff', () => ({ tag: '' })),
};
