/*
 * Carries out what the app asks of the phone. `serve` in `phone.ts` finds a service by name in
 * `SERVICES` and passes it the arguments as texts. `JSSendToNative` opens a second channel inside
 * the first: `runCommand` parses its message, runs an entry of `COMMANDS` and replies with an
 * event. Some services answer by their result, others by events such as the download's progress.
 * Both game engines are created once and shared by all calls.
 */
import { dataUrlOf } from '#core/util/data-url.ts';
import { createChessOpponent } from '#play/opponents.ts';
import { callApp, sendToApp } from './app-link.ts';
import { ChessEngine } from './chess-engine.ts';
import { device, turn } from './device.ts';
import { cachedFile, files, keep } from './files.ts';
import { GoEngine } from './go-engine.ts';
import { keychain } from './keychain.ts';
import { toast } from './overlay.tsx';
import { alipayAuth, pay, startIAP } from './pay.tsx';
import { pickPhoto, pickRecordFile, scan } from './pickers.tsx';
import { channelLogin, partnerGame, share } from './social.tsx';
import { openWeb, playVideo, webHidden } from './viewers.tsx';

const DOWNLOAD_STEP_MS = 200;

/** A text result is the answer to the app; any other result leaves the call unanswered. */
export type Service = (...args: string[]) => unknown;

async function download(url: string): Promise<void> {
  // A network failure and an error status end alike, with a progress of -1.
  const response = await fetch(url).catch(() => undefined);
  if (!response?.ok) return sendToApp('downLoadProgress', -1);
  // The progress is played, not measured: ten steps of 200 ms, from 10 to 100, take about two
  // seconds after the response has arrived, whatever the size of the file.
  for (let percent = 10; percent <= 100; percent += 10) {
    await new Promise((resolve) => setTimeout(resolve, DOWNLOAD_STEP_MS));
    sendToApp('downLoadProgress', percent);
  }
  toast('下载完成，等待安装');
}

async function savePhoto(source: string): Promise<string> {
  // A cached file goes before the network. `fetch` also reads data URLs, which is how
  // `savePhotoBase64` can hand its picture over here.
  const response = cachedFile(source) ? new Response(cachedFile(source)) : await fetch(source).catch(() => undefined);
  if (!response?.ok) return 'NO';
  const picture = await response.blob();
  // Only SVG keeps its own ending; a picture of any other type is named `.png`.
  keep(`pinglan-${Date.now()}.${picture.type.includes('svg') ? 'svg' : 'png'}`, picture);
  return 'OK';
}

async function pickPhotoToCache(): Promise<string | undefined> {
  const photo = await pickPhoto();
  if (!photo) return undefined;
  const path = `${files.cacheFolder}/photo_${Date.now()}.png`;
  // Fetching the data URL turns it back into bytes. The app gets the path and not the picture, and
  // nothing at all when no photo was picked.
  files.write(path, await (await fetch(photo)).arrayBuffer());
  return path;
}

async function partnerLogin(): Promise<void> {
  const matchInfo = {
    matchType: 1,
    matchId: `${Date.now()}`,
    versionCode: 1,
    quickBattle: 1,
    typesCard: partnerGame(),
  };
  // The match goes out before the login sheet opens, so the app is told of it even if the login is
  // then refused or fails.
  callApp('onVekuMessage', JSON.stringify({ matchInfo }));
  await channelLogin('VEKU');
}

const goEngine = new GoEngine();

const chessEngine = new ChessEngine(createChessOpponent());

/** The commands of the JSON channel. A command's result is the `data` of its reply. */
const COMMANDS: Record<string, (data: Record<string, string>) => unknown> = {
  copyText: ({ text = '' }) => navigator.clipboard?.writeText(text).catch(() => toast('浏览器未允许写入剪贴板')),
  callPhone: ({ phoneNumber }) => toast(`正在呼叫 ${phoneNumber}`),
  openWeb: ({ url = '' }) => openWeb(url),
  getVersionInfo: () => device.version,
  FClocal: ({ command = '', data }) => chessEngine.answer(command, data),
  FGlocal: (request) => goEngine.answer(request),
};

async function runCommand(message: string): Promise<void> {
  // `data` is JSON within JSON, a text that is parsed a second time below. Its default `{}` lets a
  // command without data still take its fields apart.
  const { command, data = '{}' } = JSON.parse(message);
  // The answer to a request that the shell itself asked for needs no reply.
  if (command.startsWith('httpResp-')) return;
  const run = COMMANDS[command];
  // A command without a result replies with an empty `data`: `copyText` gives '' while
  // `getVersionInfo` gives the version. An unknown command gets error code 1 and no `data`.
  const reply = run
    ? { errorCode: 0, errorMessage: '', data: (await run(JSON.parse(data))) ?? '' }
    : { errorCode: 1, errorMessage: `模拟手机不支持 ${command}` };
  sendToApp('nativeCallBack', { backCommand: command, ...reply });
}

/** By Android method name, which is also the first part of the iOS selector. Other calls are only recorded. */
export const SERVICES: Record<string, Service> = {
  getNativeBuild: () => JSON.stringify({ MODEL: device.model, VERSION_RELEASE: appOrOsVersion() }),
  getNativeLocale: () => JSON.stringify({ language: 'zh', country: 'CN' }),
  getNativeSystemProperty: () => `Pinglan/${device.version} (${device.model};${device.osVersion};zh-CN)`,
  getAppVersion: () => device.version,
  getUmChannel: () => device.channel,
  // Made a text because `serve` passes on any result but only texts are answered; a plain boolean
  // would leave the app waiting.
  isEMUI: () => String(device.channel === 'huawei'),
  JSSendToNative: runCommand,
  landscapeScreen: () => turn('landscape'),
  verticalScreen: () => turn('upright'),

  getIosItemData: keychain.get,
  // The answer waits until the keychain has finished writing.
  setIosItemData: (key, value) => keychain.set(key, value).then(() => 'OK'),

  pay,
  startIAP,
  alipayAuth,
  channelLogin,
  showVekuLogin: partnerLogin,
  vekuMatchSign: openWeb,
  nativeUIShare: share,
  // On iOS the platforms come first, before url, title and description; on Android they come last.
  // `share` expects them last, so the iOS arguments are moved round by one.
  shareLink: (first, second, third, fourth) =>
    device.os === 'ios' ? share(second, third, fourth, first) : share(first, second, third, fourth),

  showPhotoPicker: pickPhoto,
  showPhotoPickerAndMoveToCache: pickPhotoToCache,
  // The app wants only the part after the comma of `data:image/png;base64,...`. A path that is not
  // in the cache is read as an empty blob.
  imgTransBase64: async (path) => (await dataUrlOf(cachedFile(path) ?? new Blob())).split(',')[1] ?? '',
  savePhotoBase64: (base64) => (base64 ? savePhoto(`data:image/png;base64,${base64}`) : 'NO'),
  savePhotoToGallery: savePhoto,
  saveFile(name, content) {
    keep(name, new Blob([content]));
    return 'OK';
  },
  readFile: pickRecordFile,
  scanQRcode: scan,

  openWeb,
  openBrowser: openWeb,
  open2OtherApp: (url) => openWeb(url, 'App Store'),
  // The assignment's result is a boolean, so the app gets no answer to this call or the next.
  showWeb: () => (webHidden.value = false),
  hideWeb: () => (webHidden.value = true),
  playVideo,
  downLoadApk: download,
  showToast: toast,

  getCid: () => callApp('uploadcid', `cid-${device.guid}`),
  isHasNotifyPermission: () => String(device.notifications),
  getNotifyPermission() {
    device.notifications = true;
    toast('已允许通知');
  },
};

/** The iOS shell reports the app's version in its build record. */
function appOrOsVersion(): string {
  return device.os === 'ios' ? device.version : device.osVersion;
}
