/** What a phone shell puts on the page, as `nativeRuntime`, before the app's code loads. */

export type ShellValue = string | number | boolean;
export type Answer = (text: string) => void;

export interface NativeClass {
  call(method: string, ...args: ShellValue[]): string | undefined;
  callWithAnswer(answer: Answer, method: string, ...args: ShellValue[]): void;
}

export interface NativeFiles {
  cacheFolder: string;
  exists(path: string): boolean;
  write(path: string, data: string | ArrayBuffer): boolean;
  readText(path: string, encoding: string): string | undefined;
}

export interface NativeRuntime {
  os: string;
  nativeClass(name: string): NativeClass | undefined;
  /** JSON text with at least a `guid`. */
  deviceInfo(): string;
  files?: NativeFiles;
  /** Type 0 is no network. Without this, the page's own online state is watched. */
  network?: { type(): number; onChange(handler: (type: number) => void): void };
  /** Android only. */
  onBackKey?(handler: () => void): void;
  /** Android only: the ids under which the shell caches the app's resources. */
  resourceIds?: { get(name: string): string; set(name: string, id: string): void };
}

/** What the app publishes, as `NativeModule`, for the shell to call. */
export type EntryPoints = Record<
  | 'sendToJS'
  | 'IPAPay'
  | 'callBackPay'
  | 'keyboardEvent'
  | 'receviePush'
  | 'setNativeBuild'
  | 'setNativeLocal'
  | 'setUa'
  | 'methodFromWeb'
  | 'uploadcid'
  | 'onVekuMessage'
  | 'liveNetworkQuality'
  | 'onRemoteVideoStateChanged'
  | 'onRemoteAudioStateChanged',
  (text: string) => void
>;

declare global {
  var nativeRuntime: NativeRuntime | undefined;
  var NativeModule: EntryPoints | undefined;
}

export type Platform = 'ios' | 'android' | 'pc';

export function currentPlatform(): Platform {
  const os = globalThis.nativeRuntime?.os;
  return os === 'ios' || os === 'android' ? os : 'pc';
}

export function nativeClass(): NativeClass | undefined {
  const platform = currentPlatform();
  if (platform === 'pc') return undefined;
  return globalThis.nativeRuntime?.nativeClass(platform === 'android' ? 'common.NativeModule' : 'NativeModule');
}
