import { Logger } from '../log/log.ts';
import { answered, NONE, plain } from './direct-call.ts';
import { type Answer, currentPlatform } from './runtime.ts';
import type { PlatformType } from './values.ts';

const openAndroidWeb = answered<[url: string, title: string, done?: Answer]>('openWeb', NONE);
const openIosWeb = answered<[url: string, done?: Answer]>(NONE, 'openWeb:');
const openIosApp = plain<[url: string]>(NONE, 'open2OtherApp:');
const openAndroidBrowser = plain<[url: string]>('openBrowser', NONE);
const share = answered<[string, string, string, string, done?: Answer]>('shareLink', 'shareLink:url:title:desc:');

/** Any web address will do: it only lets a path of our own pass for one. */
const SOME_PAGE = 'https://localhost/';

const WEB_PAGE = /^https?:$/;
/** Anything that does not run in the page or read the device: store and app links too. */
const SHELL_LINK = /^(?!(?:javascript|vbscript|data|blob|file|filesystem|content|about):)./;

function schemeOf(url: string): string {
  try {
    return url && new URL(url, SOME_PAGE).protocol;
  } catch {
    return '';
  }
}

/** Addresses come from servers and advertisers. */
function mayOpen(url: string, allowed: RegExp): boolean {
  const isAllowed = allowed.test(schemeOf(url));
  if (!isAllowed) Logger.warn('FNative', 'openWeb refused', url);
  return isAllowed;
}

/** The page gets no hold on the app's window. */
function openWindow(url: string): void {
  if (mayOpen(url, WEB_PAGE)) window.open(new URL(url, location.href).href, '_blank', 'noopener');
}

function openWeb(url: string, title = '', done?: Answer): void {
  if (!mayOpen(url, SHELL_LINK)) return;
  const platform = currentPlatform();
  if (platform === 'android') openAndroidWeb(url, title || ' ', done);
  else if (platform === 'ios') openIosWeb(url, done);
  else openWindow(url);
}

/** Web pages, other apps and shared links. */
export const WEB_CALLS = {
  openWeb,
  open2OtherApp(url: string): void {
    if (currentPlatform() === 'android') openWeb(url);
    else openIosApp(url);
  },
  openBrowser(url: string): void {
    if (currentPlatform() === 'ios') openWindow(url);
    else openAndroidBrowser(url);
  },
  /** `done` is called only when the link was shared. */
  shareLink(url: string, title: string, description: string, platform: PlatformType, done?: Answer): void {
    if (currentPlatform() === 'ios') share(platform, url, title, description, done);
    else share(url, title, description, platform, done);
  },
};
