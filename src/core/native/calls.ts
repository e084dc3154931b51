import { answered, NONE, plain } from './direct-call.ts';
import type { Answer } from './runtime.ts';
import type { PayChannel, ScreenRatios, ShellLoginChannel, UIKeyBoardType } from './values.ts';

/** The shell calls whose arguments travel as they are given: arguments, Android method, iOS selector. */
export const SHELL_CALLS = {
  // Payments
  pay: answered<[done: Answer, payInfo: string, channel: PayChannel]>('pay', 'pay:channel:'),
  startIAP: plain(NONE, 'startIAP'),
  alipayAuth: answered<[done: Answer, authInfo: string]>('alipayAuth', 'alipayAuth:'),

  // Logins and sharing
  channelLogin: answered<[channel: ShellLoginChannel, done?: Answer]>('channelLogin', 'channelLogin:'),
  checkLoginAppleId: answered(NONE, 'checkLoginAppleId'),
  nativeUIShare: answered<[done: Answer, url: string, title: string, description: string, platforms: string]>(
    'nativeUIShare',
    'nativeUIShare:title:des:platform:',
  ),

  // Photos
  showPhotoPicker: answered('showPhotoPicker'),
  showPhotoPickerAndMoveToCache: answered('showPhotoPickerAndMoveToCache'),
  imgTransBase64: answered<[path: string, done: Answer]>('imgTransBase64', 'imgTransBase64:'),
  savePhotoBase64: answered<[base64: string, done: Answer]>('savePhotoBase64', 'savePhotoBase64:'),
  savePhotoToGallery: answered<[urlOrPath: string, done: Answer]>('savePhotoToGallery', 'savePhotoToGallery:'),

  // Web view and downloads
  showWeb: plain('showWeb'),
  hideWeb: plain('hideWeb'),
  downLoadApk: plain<[url: string, name: string]>('downLoadApk', NONE),

  // Video and screen
  playVideoInfo: answered<[info: string, done?: Answer]>('playVideoInfo', 'playVideoInfo:'),
  showVideoDialog: plain('showVideoDialog'),
  hideVideoDialog: plain('hideVideoDialog'),
  landscapeScreen: plain('landscapeScreen'),
  verticalScreen: plain('verticalScreen'),

  // Live class
  isInitOk: answered('isInitOk'),
  startLive: answered('startLive'),
  checkPermission: answered('clickCheckPermission', NONE),
  studentOnMic: answered('studentOnMic'),
  studentOffMic: answered('studentOffMic'),
  leaveChannel: plain('leaveChannel'),

  // Whiteboard
  initWhiteBoard: plain<[roomId: string, roomToken: string, role: string, ...place: ScreenRatios]>(
    'initWhiteBoard',
    'initWhiteBoard:roomToken:role:rateWidth:rateHeight:xRate:yRate:',
  ),
  joinWhiteBoardRoom: plain('joinWhiteBoardRoom'),
  setTool: plain<[tool: string]>('setTool', 'setTool:'),
  setColor: plain<[colour: number | string]>('setColor', 'setColor:'),
  clearWhiteBoard: plain('clearWhiteBoard'),
  leaveRoom: plain('leaveRoom'),

  // Pushes
  getCid: plain('getCid'),
  isHasNotifyPermission: answered('isHasNotifyPermission', NONE),
  getNotifyPermission: plain('getNotifyPermission', NONE),

  // Partner platform
  showVekuLogin: plain('showVekuLogin', NONE),
  exitVekuLogin: plain('vekuLoginOut', NONE),
  vekuMatchSign: plain<[url: string]>('vekuMatchSign', NONE),
  sendVekuLoginResult: plain<[text: string]>('sendLoginResult', NONE),
  reportGamedata: plain<[string | number, string | number, string | number, string | number]>('vekuReportData', NONE),
  sendVekuMessgae: plain<[resultJson: string, challengeJson: string]>('vekuLightSportsData', NONE),
  sendVekuOtherMessage: plain<[json: string]>('vekuSendMessageData', NONE),
  sendVekuTest: plain<[text: string]>('vekuTestVeku', NONE),

  // Device and app
  initNativeData: plain('initNativeData'),
  enterGame: plain('enterGame'),
  delayCheck: plain('delayCheck'),
  getUmChannel: answered('getUmChannel', NONE),
  setIosItemData: answered<[done: Answer, key: string, value: string]>(NONE, 'setIosItemData:value:'),
  getIosItemData: answered<[done: Answer, key: string]>(NONE, 'getIosItemData:'),
  setKeyBoardType: plain<[type: UIKeyBoardType]>(NONE, 'setKeyBoardType:'),
  closeEdit: plain('closeEdit'),
  showToast: answered<[text: string, done?: Answer]>('showToast', 'showToast:'),
  scanQRcode: answered('scanQRcode'),
  exitApp: plain('exitApp'),
  clearCache: plain('clearCache', NONE),
};
