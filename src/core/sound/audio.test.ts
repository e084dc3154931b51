// @vitest-environment happy-dom
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { sound } from '#engine/sound.ts';
import { DCache } from '../storage/cache.ts';
import { switches } from '../storage/switches.ts';
import { DUser } from '../user.ts';
import { Audio, BgmType } from './audio.ts';
import { Sounds } from './sounds.ts';

beforeEach(() => {
  DCache.clear();
  // The cache's player scope is keyed by this id and stays closed without one.
  DUser.playerId = '7';
});

describe('switches', () => {
  it.each(['', '{damaged'])('start with all sounds off when the device holds %j', (stored) => {
    DCache.setGlobalDataByString('settingConfig', stored);
    switches.getSetting();
    // `getSetting` writes the defaults back, so the whole text is compared, key order included.
    // For the sounds 1 is off and 2 is on: the next test reads `bgMusic` 2 as true and `promptBgm`
    // 1 as false.
    expect(DCache.getGlobalDataByString('settingConfig')).toBe(
      '{"showHand":0,"bgMusic":1,"dropPiece":1,"promptBgm":1,"teach":1,"goChatOff":1,"cchessChatOff":1,"chessChatOff":1,"giftEffect":1}',
    );
    expect(switches.sound.bgm).toBe(false);
  });

  it('come back at the next login, but for the sudoku highlight', () => {
    DCache.setGlobalDataByJson('settingConfig', { showHand: 1, bgMusic: 2, promptBgm: 1, goChatOff: 2 });
    switches.sudoku.setOptType(0);
    switches.sudoku.setLight(1);
    // Set directly, the 2 reaches only the running value, so `getSetting` brings back the 0 that
    // `setOptType` stored. The highlight set above is not restored and reads 0.
    switches.sudoku.optType = 2;
    switches.getSetting();
    const { sound, chat, go, gift, sudoku } = switches;
    expect([sound.bgm, sound.tip, chat.go]).toEqual([true, false, true]);
    expect([go.showHand, gift.effect]).toEqual([false, true]);
    expect([sudoku.optType, sudoku.isLight, sudoku.isNum]).toEqual([0, 0, 1]);
  });
});

describe('audio', () => {
  function listen() {
    const channels: { volume: number; stop: () => void; end?: () => void }[] = [];
    // Each fake channel keeps its `end` callback, so a test can finish a sound by hand. The caller
    // gets the same object that `channels` holds, which makes its volume changes visible here.
    vi.spyOn(sound, 'play').mockImplementation((_source, _loops, end) => {
      channels.push({ volume: 1, stop: vi.fn(), end });
      return channels.at(-1);
    });
    switches.getSetting();
    return { audio: new Audio(), channels };
  }

  it('runs one track, silently until the switch is turned on', () => {
    const { audio, channels } = listen();
    // Three requests start one channel: the second `go` is already the current track, and `ignore`
    // changes nothing.
    for (const type of [BgmType.go, BgmType.go, BgmType.ignore]) audio.playBgmType(type);
    expect(channels).toMatchObject([{ volume: 0 }]);
    switches.sound.setBgm(true);
    expect(channels).toMatchObject([{ volume: 1 }]);
    audio.playBgmType(BgmType.no);
    // Stopping also forgets the current track; otherwise this request would count as a repeat and
    // start nothing.
    audio.playBgmType(BgmType.go);
    expect(channels[0]?.stop).toHaveBeenCalled();
    expect(channels).toHaveLength(2);
  });

  it('keeps effects behind their switches, but not a voice', () => {
    const { audio, channels } = listen();
    const onEnd = vi.fn();
    // With their switches off, these two open no channel, so `channels[0]` below is the first
    // voice.
    audio.playPiece(Sounds.piece.go_move);
    audio.playTip(Sounds.tip.exam_right);
    audio.playVoice('/first.wav', 1, onEnd);
    audio.playVoice('/second.wav');
    // A finished voice leaves the pool, so `stopVoice` reaches only the second one: 0 stops and 1
    // stop.
    channels[0]?.end?.();
    audio.stopVoice();
    expect(onEnd).toHaveBeenCalledOnce();
    expect(channels.map(({ stop }) => vi.mocked(stop).mock.calls.length)).toEqual([0, 1]);
  });
});
