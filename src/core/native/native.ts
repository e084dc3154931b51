/*
 * Joins the call tables of the shell, file, media and web modules into one object and adds calls
 * that need a choice of their own. Each read of a platform getter asks for the platform anew, and
 * answers reach the caller through `done`, not as return values. The object's own methods stand
 * after the spreads, so they win over a spread-in call of the same name.
 */
import { corePorts } from '../ports.ts';
import { SHELL_CALLS } from './calls.ts';
import { NativeBridge } from './channel.ts';
import { answered, NONE, plain } from './direct-call.ts';
import { FILE_CALLS } from './files.ts';
import { MEDIA_CALLS } from './media.ts';
import { type Answer, currentPlatform } from './runtime.ts';
import { WEB_CALLS } from './web.ts';

const BROWSER_VERSION = '3.0.2';

const askVersion = answered('getAppVersion');
const askEmui = answered('isEMUI', NONE);
const sendMobEvent = plain<[id: string, json: string]>('sendMobEvent', 'sendMobEvent:jsonStr:');

export const native = new NativeBridge();

/** The services of the phone shell. In a browser a call does nothing and never answers, unless it says otherwise. */
export const FNative = {
  get isIos(): boolean {
    return currentPlatform() === 'ios';
  },
  get isAndroid(): boolean {
    return currentPlatform() === 'android';
  },
  get isMobile(): boolean {
    return currentPlatform() !== 'pc';
  },

  ...SHELL_CALLS,
  ...FILE_CALLS,
  ...MEDIA_CALLS,
  ...WEB_CALLS,

  /** A browser answers at once. */
  getAppVersion(done: Answer): void {
    if (!FNative.isMobile) done(BROWSER_VERSION);
    else if (FNative.isIos && native.NativeBuild) done(native.NativeBuild.VERSION_RELEASE);
    else askVersion(done);
  },

  isEMUI(done: Answer): void {
    // If the port says no, nothing is asked and `done` is never called, so no caller may wait for
    // it. The port says no until app/ fills it.
    if (corePorts.shellKnowsEmui()) askEmui(done);
  },

  sendMobEvent(id: string, json = ''): void {
    sendMobEvent(id, json);
  },
};
