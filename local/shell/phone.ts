/*
 * Joins the app's native calls to the simulated services, in both directions. A call on
 * `nativeModule` goes through `serve`, which checks the selector, records the call and runs the
 * entry of that name in `SERVICES`; a text result goes back to the app, at once or when its
 * promise settles. `phone` works the other way and raises in the app what a person or the system
 * would cause. `device.os` decides the class name, the form of selectors and whether back key and
 * resource ids exist.
 */
import type { NativeClass, NativeRuntime, ShellValue } from '#core/native/runtime.ts';
import { callApp, sendToApp } from './app-link.ts';
import { device } from './device.ts';
import { files } from './files.ts';
import { dismissTop } from './overlay.tsx';
import { SERVICES } from './services.ts';

export interface ShellCall {
  method: string;
  args: string[];
}

const CLASS_NAME = device.os === 'ios' ? 'NativeModule' : 'common.NativeModule';
const KEPT_CALLS = 500;

const calls: ShellCall[] = [];
const resourceIds = new Map<string, string>();
let backKeyHandler: (() => void) | undefined;

/** What a person does to the phone. The control sheet and the journeys both go through it, as `window.phone`. */
export const phone = {
  /** The latest calls from the app, oldest first. */
  calls,
  back(): void {
    // The app's own handler runs only when `dismissTop` reports that it had nothing to dismiss, so
    // one press never does both.
    if (!dismissTop()) backKeyHandler?.();
  },
  background: () => sendToApp('enterBackground'),
  foreground: () => sendToApp('enterForeground'),
  openLink: (url: string) => sendToApp('routCfg', { url }),
  push(payload: object): void {
    callApp('receviePush', JSON.stringify(device.os === 'ios' ? { aps: payload } : payload));
  },
  send: sendToApp,
  callApp,
};

declare global {
  interface Window {
    phone: typeof phone;
  }
}

/**
 * An iOS selector carries one colon per argument: `pay:channel:` splits into the method `pay` and
 * two parts, so it needs two values. On Android the selector is the bare method name, and any
 * colon in it is refused, however many values come along.
 */
function serve(selector: string, values: ShellValue[]): unknown {
  const [method = '', ...parts] = selector.split(':');
  if (parts.length !== (device.os === 'ios' ? values.length : 0)) {
    throw new Error(`${selector} does not take ${values.length} arguments on ${device.os}`);
  }
  const args = values.map(String);
  // `push` returns the new length, so the 501st call drops the oldest. The array has to be changed
  // in place, because `phone.calls` is this same array.
  if (calls.push({ method, args }) > KEPT_CALLS) calls.shift();
  return SERVICES[method]?.(...args);
}

const nativeModule: NativeClass = {
  call(method, ...args) {
    // A service that returns a promise gives no text here, so its answer can reach the app only
    // through `callWithAnswer`.
    const result = serve(method, args);
    return typeof result === 'string' ? result : undefined;
  },
  callWithAnswer(answer, method, ...args) {
    void Promise.resolve(serve(method, args)).then((result) => typeof result === 'string' && answer(result));
  },
};

const networkType = () => (navigator.onLine ? 1 : 0);

export const runtime: NativeRuntime = {
  os: device.os,
  nativeClass: (name) => (name === CLASS_NAME ? nativeModule : undefined),
  deviceInfo: () => JSON.stringify({ guid: device.guid }),
  files,
  network: {
    type: networkType,
    onChange: (handler) => {
      // Assigned as properties, so a later handler replaces the earlier one.
      window.ononline = window.onoffline = () => handler(networkType());
    },
  },
  ...(device.os === 'android' && {
    onBackKey: (handler) => (backKeyHandler = handler),
    resourceIds: { get: (name) => resourceIds.get(name) ?? '', set: (name, id) => resourceIds.set(name, id) },
  }),
};
