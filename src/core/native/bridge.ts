/*
 * Connects the game with the phone shell that hosts it, and stands in with fixed values where
 * there is none. Device facts are asked for directly and kept once a usable answer has come.
 * Commands go out as JSON text instead, and their replies come back separately through
 * `handleNativeCallBack`, matched to the waiting callback by command name. The platform and the
 * shell class are read once, at construction, so the runtime has to be in place before an instance
 * is made.
 */
import { Emitter } from '#engine/emitter.ts';
import { Logger } from '../log/log.ts';
import { asText } from '../util/objects.ts';
import { type Answer, currentPlatform, nativeClass } from './runtime.ts';
import { parseShellRecord } from './shell-json.ts';

export interface ChannelReply {
  backCommand?: string;
  /** 0 is success. */
  errorCode: number;
  errorMessage: string;
  data?: string;
}

export type ChannelCallback = (reply: ChannelReply) => void;

export interface NativeBuild {
  MODEL: string;
  VERSION_RELEASE: string;
}

export interface NativeLocale {
  language: string;
  country: string;
}

interface BridgeEvents {
  callBackPay: [result: string];
  keyboardEvent: [state: string];
}

const PLATFORM_NAMES = { ios: 'Ios', android: 'Android', pc: 'pc' } as const;
const BROWSER_BUILD: NativeBuild = { MODEL: 'Generic Phone', VERSION_RELEASE: '3.0.1' };
const BROWSER_LOCALE: NativeLocale = { language: 'zh', country: 'CN' };
const BROWSER_DEVICE = { guid: '02:00:00:00:00:01' };

/** The platform, the device's facts and the JSON command channel. */
export class BaseNativeBridge extends Emitter<BridgeEvents> {
  readonly platformStr = currentPlatform();
  /**
   * Has to follow `platformStr`, since fields are set in the order they are written.
   */
  readonly isMobile = this.platformStr !== 'pc';
  NativeBuild: NativeBuild | undefined;
  NativeLocale: NativeLocale | undefined;
  NativeSystemProperty: string | undefined;
  private devConf: { guid: string } | undefined;
  private readonly bridge = nativeClass();
  /**
   * Callbacks that wait for a reply, by command name. An entry leaves the map when its reply
   * arrives.
   */
  private readonly cmap = new Map<string, ChannelCallback>();

  get isInWeiXin(): boolean {
    return navigator.userAgent.toLowerCase().includes('micromessenger');
  }

  getNativePlatform(): 'Ios' | 'Android' | 'pc' {
    return PLATFORM_NAMES[this.platformStr];
  }

  getNativeBuild(): NativeBuild {
    if (!this.NativeBuild) this.setNativeBuild(this.sendNativeNow('getNativeBuild'));
    // The fallback is not stored, so the next call asks the shell again.
    return this.NativeBuild ?? BROWSER_BUILD;
  }

  setNativeBuild(text: string | undefined): void {
    const build = parseShellRecord(text);
    // A text that yields no record leaves the earlier value in place.
    if (build) this.NativeBuild = { MODEL: asText(build.MODEL), VERSION_RELEASE: asText(build.VERSION_RELEASE) };
  }

  getNativeLocale(): NativeLocale {
    if (!this.NativeLocale) this.setNativeLocale(this.sendNativeNow('getNativeLocale'));
    return this.NativeLocale ?? BROWSER_LOCALE;
  }

  setNativeLocale(text: string | undefined): void {
    const locale = parseShellRecord(text);
    if (locale) this.NativeLocale = { language: asText(locale.language), country: asText(locale.country) };
  }

  /** Only "http.agent" is ever asked, so one value is kept whatever the key. */
  getNativeSystemProperty(key: string): string {
    // An empty answer is kept too, because only null and undefined count as not yet asked. Without
    // any answer the key itself is returned.
    this.NativeSystemProperty ??= this.sendNativeNow('getNativeSystemProperty', key);
    return this.NativeSystemProperty ?? key;
  }

  getDeviceConfig(): { guid: string } {
    if (this.isMobile && !this.devConf) {
      const device = parseShellRecord(globalThis.nativeRuntime?.deviceInfo());
      if (device) this.devConf = { guid: asText(device.guid) };
    }
    return this.devConf ?? BROWSER_DEVICE;
  }

  sendNativeNow(method: string, argument?: string): string | undefined {
    // The iOS name takes its colon only when an argument goes along: `getNativeBuild` stays bare,
    // while `getNativeSystemProperty` becomes `getNativeSystemProperty:`.
    return argument === undefined ? this.bridge?.call(method) : this.bridge?.call(this.selector(method), argument);
  }

  send2nativeNoArg(method: string, answer: Answer): void {
    this.bridge?.callWithAnswer(answer, method);
  }

  /** One callback is pending per command: a newer one replaces an older one that is still unanswered. */
  sendNative(command: string, data?: unknown, callback?: ChannelCallback): void {
    if (!this.bridge) {
      // The refusal comes synchronously, before `sendNative` returns, and carries neither
      // `backCommand` nor `data`.
      callback?.({ errorCode: -1, errorMessage: '此功能只有在移动设备上开放' });
      return;
    }
    // Registered before the message leaves, so a reply that arrives during the call finds its
    // callback. Sending without a callback leaves an older one waiting, and that one then takes
    // the next reply.
    if (callback) this.expectReply(command, callback);
    // `data` is encoded on its own and then again as a string inside the message: `{ a: 1 }`
    // travels as the text `{"a":1}`. Undefined data drops the member altogether.
    const message = JSON.stringify({ command, data: JSON.stringify(data) });
    this.bridge.callWithAnswer(() => {}, this.selector('JSSendToNative'), message);
    // The data can be a server reply or what the player copied, so it stays out of the log.
    Logger.debug('FNative', '请求原生', command);
  }

  /** Waits for the next reply of a command without sending it again. */
  expectReply(command: string, callback: ChannelCallback): void {
    this.cmap.set(command, callback);
  }

  handleNativeCallBack(reply: Record<string, unknown>): void {
    const backCommand = asText(reply.backCommand);
    const callback = this.cmap.get(backCommand);
    // Removed before the call, so the callback can send the same command again without losing its
    // new entry. A second reply to one request finds nothing and is dropped.
    this.cmap.delete(backCommand);
    callback?.({
      backCommand,
      errorCode: Number(reply.errorCode),
      errorMessage: asText(reply.errorMessage),
      data: asText(reply.data),
    });
  }

  private selector(method: string): string {
    return this.platformStr === 'ios' ? `${method}:` : method;
  }
}
