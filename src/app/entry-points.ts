/*
 * Answers the calls that the phone shell makes with text. sendToJS parses a message, looks its
 * command up in the table and gives the handler the data both as a record and raw; answers go back
 * through native. Handlers that need later code await secondStage, so they may act well after the
 * call has returned. Messages from web pages come in through methodFromWeb, where an invitation is
 * first checked with the server.
 */
import { DNetCfg } from '#core/config/config.ts';
import { Dispatcher, UI_EVENT } from '#core/events.ts';
import { Logger } from '#core/log/log.ts';
import { FNative, native } from '#core/native/native.ts';
import type { EntryPoints } from '#core/native/runtime.ts';
import { asRecord, parseShellRecord } from '#core/native/shell-json.ts';
import { asText } from '#core/util/objects.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { tellFailure } from '#net/http/failure.ts';
import { LoginMgr } from '#net/session/login.ts';
import { secondStage } from './code-stages.ts';
import { lifecycle } from './lifecycle.ts';
import { onVekuMessage } from './partner-messages.ts';

type Fields = Record<string, unknown>;

const LOG = 'NativeModule';
/**
 * The value of the reply's "as" field at which an invitation may still be shared.
 */
const COLLECTING_CARDS = 0;

/** The shell's messages by command. Any other is ignored. */
const SHELL_MESSAGES = new Map<string, (fields: Fields, data: unknown) => unknown>([
  ['enterBackground', () => lifecycle.appDidEnterBackground()],
  ['enterForeground', () => lifecycle.appWillEnterForeground()],
  ['nativeCallBack', (reply) => native.handleNativeCallBack(reply)],
  [
    'channelLoginSuccess',
    ({ uid, type, nickName }) =>
      LoginMgr.channelLogin({ uid: asText(uid), type: asText(type), nickName: asText(nickName) }),
  ],
  ['channelLoginEvent', ({ code, msg }) => LoginMgr.channelLoginEvent({ code: Number(code), msg: asText(msg) })],
  ['routCfg', async (link) => (await secondStage()).FRout.webReq(link)],
  ['httpReq', requestForShell],
  ['keyboardEvent', () => native.event('keyboardEvent', 'open')],
  ['downLoadProgress', (_, percent) => Dispatcher.dispatch(UI_EVENT.DOWNLOAD_APK_PROGERESS, Number(percent))],
]);

async function requestForShell({ url, param, method, cmd }: Fields): Promise<void> {
  // Whatever is not some spelling of "get", a missing method included, is sent as a POST.
  const verb = asText(method).toLowerCase() === 'get' ? 'get' : 'post';
  const result = await LHttpAPI.httpReq(asText(url), asText(param) || undefined, verb);
  // The shell matches the answer to its request by cmd. It gets the bare data for a successful
  // GET, and otherwise the full reply with code and message.
  native.sendNative(`httpResp-${asText(cmd)}`, result.ok && verb === 'get' ? result.data : result.reply);
}

/** A web page of the card activity asks to invite a friend. */
async function checkCard({ activityId, url, title, description }: Fields): Promise<void> {
  const reply = await LHttpAPI.getDeadLind(asText(activityId));
  if (!reply.ok) return tellFailure(reply);
  // The comparison is strict, so a missing field or the text "0" also counts as ended.
  if (asRecord(reply.data)?.as !== COLLECTING_CARDS) return FNative.showToast('集卡阶段已结束，无法邀请好友');
  FNative.nativeUIShare(() => {}, DNetCfg.share + asText(url), asText(title), asText(description), 'WEIXIN,QQ');
}

/**
 * Wraps a handler so that its text is logged before it runs. Without a handler the call is just
 * logged, and a promise from the handler is not awaited.
 */
function logged(marker: string, take?: (text: string) => unknown) {
  return (text: string) => {
    Logger.debug(LOG, marker, text);
    take?.(text);
  };
}

/** What the phone shell may call. It is published on this window only, and no message from another one reaches it. */
export const entryPoints: EntryPoints = {
  sendToJS(text) {
    const message = parseShellRecord(text);
    if (!message) return Logger.debug(LOG, '原生消息解析失败:', text);
    const command = asText(message.command);
    Logger.debug(LOG, `req.jsonStr:${command}`);
    // Data that is no record becomes an empty one, so handlers can destructure it; those that want
    // the original take the second argument.
    SHELL_MESSAGES.get(command)?.(asRecord(message.data) ?? {}, message.data);
  },
  // If the second stage cannot be fetched, this promise stays pending and the prompt to reload
  // takes over.
  IPAPay: async (text) => (await secondStage()).CMall.onIPAPay(text),
  callBackPay: (text) => native.event('callBackPay', text),
  keyboardEvent: (text) => native.event('keyboardEvent', text),
  receviePush: logged('JS=======onReceviePush==>', async (text) =>
    (await secondStage()).FPushMessage.onReceiveMessage(text),
  ),
  setNativeBuild: logged('原生返回的数据是:', (text) => native.setNativeBuild(text)),
  setNativeLocal: logged('原生返回的数据是:', (text) => native.setNativeLocale(text)),
  setUa: logged('原生返回的数据是:', (text) => (native.NativeSystemProperty = text)),
  methodFromWeb(text) {
    const message = parseShellRecord(text);
    if (message?.method === 'collectionInvite') void checkCard(asRecord(message.data) ?? {});
  },
  uploadcid: (cid) => void LoginMgr.uploadcid(cid),
  onVekuMessage,
  liveNetworkQuality: logged('===liveNetworkQuality==='),
  onRemoteVideoStateChanged: logged('===onRemoteVideoStateChanged==='),
  onRemoteAudioStateChanged: logged('===onRemoteAudioStateChanged==='),
};
