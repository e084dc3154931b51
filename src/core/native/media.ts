/*
 * Turns calls for video, screen light and the live class into the argument lists the two phone
 * shells expect. The senders at the top hold each platform's method name and selector, and the
 * functions below fill in defaults and convert values first. A sender with no name for the current
 * platform does nothing, which lets one function address both platforms in turn.
 */
import { Logger } from '../log/log.ts';
import { corePorts } from '../ports.ts';
import { answered, NONE, plain } from './direct-call.ts';
import { type Answer, currentPlatform, type ShellValue } from './runtime.ts';
import type { ScreenRatios } from './values.ts';

/**
 * Shared by the three dialog functions, so calls without an id all mean the same video.
 */
const DEFAULT_VIDEO = 'plxt';

type Values = (ShellValue | Answer | undefined)[];

const playVideo = plain<[url: string, seconds: string]>('playVideo', 'playVideo:time:');
const playInDialog = answered<[done: Answer, url: string, ...place: ScreenRatios, videoId: string]>(
  'playVideoInDialog',
  'playVideoInDialog:rateWidth:rateHeight:rateLeft:rateTop:videoId:',
);
const videoTime = answered<[done: Answer, videoId: string]>('getVideoCurrentTime', 'getVideoCurrentTime:');
const toggleDialog = plain<[state: string, videoId: string]>('videoDialogToogle', 'videoDialogToogle:videoId:');
const screenLight = answered<[lit: string, done?: Answer]>('screenLight', 'screenLight:');
const initAndroidLive = answered<Values>('initLive', NONE);
const initIosLive = answered<Values>(NONE, 'initLive:teacherUid:role:tokens:uid:rateWidth:rateHeight:xRate:yRate:');

function mute(method: string) {
  const send = answered<[done: Answer, flag: ShellValue]>(method, `${method}:`);
  return (done: Answer, muted: boolean) => {
    // iOS would otherwise receive the boolean as the text `true` or `false`. Muting sends `OK`
    // there and unmuting `NO`, while Android gets the boolean itself.
    const iosFlag = muted ? 'OK' : 'NO';
    send(done, currentPlatform() === 'ios' ? iosFlag : muted);
  };
}

export interface LiveClass {
  channel: string;
  teacherUid: string;
  role?: string;
  tokens: readonly string[];
  /** Handed to the Android service as it is. */
  extra: ShellValue;
  place: ScreenRatios;
}

/** Video, the screen and the live class. */
export const MEDIA_CALLS = {
  // Converted here because Android receives values unchanged, and a number would arrive there as a
  // number.
  playVideo: (url: string, startSeconds: number) => playVideo(url, String(startSeconds)),
  setVideo(done: Answer, url: string, width: number, height: number, left: number, top: number, id = DEFAULT_VIDEO) {
    playInDialog(done, url, width, height, left, top, id);
  },
  getVideoCurrentTime: (done: Answer, videoId = DEFAULT_VIDEO) => videoTime(done, videoId),
  setVideoToogle: (state: 'show' | 'hide', videoId = DEFAULT_VIDEO) => toggleDialog(state, videoId),
  screenLight(lit: 'true' | 'false', done?: Answer): void {
    Logger.debug('FNative', `screenLight:${lit}`);
    // Calls the sender declared above, not this method: a method's name is no variable inside its
    // own body.
    screenLight(lit, done);
  },
  initLive({ channel, teacherUid, role = 'audience', tokens, extra, place }: LiveClass, done?: Answer): void {
    const uid = corePorts.ownUid();
    // Both lines run, but only the one for the current platform sends anything. Android gets all
    // tokens as one JSON text, plus `extra`.
    initAndroidLive(channel, teacherUid, role, JSON.stringify(tokens), extra, uid, ...place, done);
    // iOS takes only the first token, or an empty text when there is none. The order must follow
    // the parts of the selector.
    initIosLive(channel, teacherUid, role, tokens[0] ?? '', uid, ...place, done);
  },
  muteVideo: mute('muteVideo'),
  muteAudio: mute('muteAudio'),
};
