import { Logger } from '../log.ts';
import { answered, NONE, plain } from './direct-call.ts';
import { type Answer, currentPlatform } from './runtime.ts';
import type { PlatformType } from './values.ts';

const openAndroidWeb = answered<[url: string, title: string, done?: Answer]>('openWeb', NONE);
const openIosWeb = answered<[url: string, done?: Answer]>(NONE, 'openWeb:');
const openIosApp = plain<[url: string]>(NONE, 'open2OtherApp:');
const openAndroidBrowser = plain<[url: string]>('openBrowser', NONE);
const share = answered<[string, string, string, string, done?: Answer]>('shareLink', 'shareLink:url:title:desc:');

/** Addresses come from servers and advertisers: only web pages open, and they get no hold on the app's window. */
function openWindow(url: string): void {
  const page = URL.canParse(url, location.href) ? new URL(url, location.href) : undefined;
  if (url && page && ['http:', 'https:'].includes(page.protocol)) window.open(page.href, '_blank', 'noopener');
  else Logger.warn('FNative', 'openWeb refused', url);
}

function openWeb(url: string, title = '', done?: Answer): void {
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
