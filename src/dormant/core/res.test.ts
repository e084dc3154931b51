// @vitest-environment happy-dom
import { expect, it } from 'vitest';
import { DCache } from '#core/storage/cache.ts';
import { DRes } from './res.ts';

// A stored 2 makes an entry true and a 1 makes it false; objects taken before `getSetting` show
// what it read.
it('tells what the device holds', () => {
  DCache.setGlobalDataByJson('settingConfig', { bgMusic: 2, promptBgm: 1, goChatOff: 2 });
  const { sound, chat, TurnOff } = DRes;
  TurnOff.getSetting();
  expect([sound.TurnOff.bgm, sound.TurnOff.tip, chat.TurnOff.go]).toEqual([true, false, true]);
});
