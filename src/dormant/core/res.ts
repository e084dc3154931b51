import { Sounds } from '#core/sound/sounds.ts';
import { switches } from '#core/storage/switches.ts';

/** `Sounds` and `switches` by their name in the fixed interface. The app itself reads those two. */
export const DRes = {
  sound: { ...Sounds, TurnOff: switches.sound },
  chat: { TurnOff: switches.chat },
  TurnOff: {
    Gift: switches.gift,
    Go: switches.go,
    sudoku: switches.sudoku,
    getSetting: () => switches.getSetting(),
    setSettingConfig: switches.setSettingConfig.bind(switches),
    updateSetting: () => switches.updateSetting(),
  },
};
