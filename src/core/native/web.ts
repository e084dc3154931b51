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

/** Addresses come from servers and advertisers, so only web pages open. */
function mayOpen(url: string): boolean {
  const isPage = url !== '' && URL.canParse(url, SOME_PAGE) && /^https?:$/.test(new URL(url, SOME_PAGE).protocol);
  if (!isPage) Logger.warn('FNative', 'openWeb refused', url);
  return isPage;
}

/** The page gets no hold on the app's window. */
function openWindow(url: string): void {
  if (mayOpen(url)) window.open(new URL(url, location.href).href, '_blank', 'noopener');
}

function openWeb(url: string, title = '', done?: Answer): void {
  if (!mayOpen(url)) return;
  const platform = currentPlatform();
  if (platform === 'android') openAndroidWeb(url, title || ' ', done);
  else if (platform === 'ios') openIosWeb(url, done);
  else openWindow(url);
}

/** Web pages, other apps and shared links. */
export const WEB_CALLS = {
  openWeb,
  open2OtherApp(url: string): void {
    if (currentPlatform() === 'android') openAndroidWeb(url, ' ');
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
