/*
 * Holds the switches as observable flags and keeps them in two places: single keys per player, and
 * one JSON record for the device. A setter changes its flag, stores it under the player and then
 * has `updateSetting` rewrite the device record from the current flags. At login `getSetting` goes
 * the other way, from the stored record through the same setters. The sudoku options stay out of
 * the device record and are read from the player's keys.
 */
import { observable } from '#engine/observable.ts';
import { DCache } from './cache.ts';

const SETTING_KEY = 'settingConfig';

/** The device's record. Sounds and blocked chats: 2 yes, 1 no. `showHand`: 0 shown. `giftEffect`: 1 on. */
const DEFAULT_SETTING = {
  showHand: 0,
  bgMusic: 1,
  dropPiece: 1,
  promptBgm: 1,
  teach: 1,
  goChatOff: 1,
  cchessChatOff: 1,
  chessChatOff: 1,
  giftEffect: 1,
};

export type SettingConfig = Record<keyof typeof DEFAULT_SETTING, number>;

/**
 * With nobody logged in, the player scope drops this write; the device record that `save` writes
 * next is still kept.
 */
function storeFlag(key: string, on: boolean): void {
  DCache.user.setItem(key, on ? '1' : '0');
}

/**
 * Call this after the flag has changed: `updateSetting` reads the flags themselves, not `on`, so
 * an earlier call would store the old value. It reaches `switches`, created at the end of the
 * module, so no setter may run while the module is still loading.
 */
function save(key: string, on: boolean): void {
  storeFlag(key, on);
  switches.updateSetting();
}

/** True: the sound is on. */
class SoundSwitches {
  @observable bgm = true;
  @observable piece = true;
  @observable tip = true;
  @observable teach = true;

  /**
   * Arrow fields keep their `this`, so a screen can hand a setter over as a bare callback.
   */
  setBgm = (on: boolean) => this.set('bgm', on);
  setPiece = (on: boolean) => this.set('piece', on);
  setTip = (on: boolean) => this.set('tip', on);
  setTeach = (on: boolean) => this.set('teach', on);

  private set(flag: 'bgm' | 'piece' | 'tip' | 'teach', on: boolean): void {
    this[flag] = on;
    save(flag, on);
  }
}

export type ChatSwitch = 'go' | 'cchess' | 'chess' | 'checkers' | 'sudoku';

/** True: another player's message shows only as an unread mark. */
class ChatSwitches {
  @observable go = false;
  @observable cchess = false;
  @observable chess = false;
  @observable checkers = false;
  @observable sudoku = false;

  setGo = (blocked: boolean) => this.set('go', blocked);
  setCChess = (blocked: boolean) => this.set('cchess', blocked);
  setChess = (blocked: boolean) => this.set('chess', blocked);
  setCheckers = (blocked: boolean) => this.set('checkers', blocked);
  setSudoku = (blocked: boolean) => this.set('sudoku', blocked);

  /**
   * Open to callers, unlike the setter in `SoundSwitches`, so that a game's name can choose the
   * flag. The name also becomes part of the key: 'go' is stored under `DRes.chat.go`.
   */
  set(game: ChatSwitch, blocked: boolean): void {
    this[game] = blocked;
    save(`DRes.chat.${game}`, blocked);
  }
}

class GiftSwitches {
  @observable effect = true;

  setGiftEffect = (on: boolean) => {
    this.effect = on;
    save('gift.effect', on);
  };
}

class GoSwitches {
  /** Move numbers on the stones. */
  @observable showHand = true;

  setShowHand = (on: boolean) => {
    this.showHand = on;
    save('go.showHand', on);
  };
}

/** Kept per player, not in the device's record. */
class SudokuSwitches {
  /** 1: the cells that hold the chosen number light up. */
  @observable isLight = 0;
  /** 0 cell first, 1 number first, 2 automatic. */
  @observable optType = 2;
  /** 0: an entry must be confirmed. */
  @observable isNeed = 1;
  /** The number pad: 0 one row along the bottom, 1 raised. */
  @observable isNum = 0;

  setLight = (value: number) => this.set('isLight', value);
  setIsNeed = (value: number) => this.set('isNeed', value);
  setIsNum = (value: number) => this.set('isNum', value);
  /**
   * Has three values, so it is written as a number; `storeFlag` would turn 2 into '1'.
   */
  setOptType = (value: number) => {
    this.optType = value;
    DCache.user.setItem('sudoku.optType', String(value));
  };

  setFromCache(): void {
    const stored = (option: string, fallback: number) => {
      // A key that was never written gives '', which parses to NaN and takes the fallback. A
      // stored '0' is a real choice and must survive, hence the NaN test instead of `||`.
      const value = Number.parseInt(DCache.user.item(`sudoku.${option}`) ?? '', 10);
      return Number.isNaN(value) ? fallback : value;
    };
    this.isLight = 0;
    this.optType = stored('optType', 2);
    this.isNeed = stored('isNeed', 1);
    this.isNum = stored('isNum', 1);
  }

  private set(option: 'isLight' | 'isNeed' | 'isNum', value: number): void {
    this[option] = value;
    storeFlag(`sudoku.${option}`, value !== 0);
  }
}

/**
 * An empty text is read as 'null', so a device without a record gets the defaults, as does one
 * whose text cannot be parsed. A record without `giftEffect` counts as on, because the spread
 * comes second and overrides the 1 only where the field is stored.
 */
function storedSetting(): Partial<SettingConfig> {
  try {
    const record: unknown = JSON.parse(DCache.getGlobalDataByString(SETTING_KEY) || 'null');
    return typeof record === 'object' && record !== null ? { giftEffect: 1, ...record } : DEFAULT_SETTING;
  } catch {
    return DEFAULT_SETTING;
  }
}

/** The player's switches. Read the flags anywhere; change them through the setters, which save them. */
class Switches {
  readonly sound = new SoundSwitches();
  readonly chat = new ChatSwitches();
  readonly gift = new GiftSwitches();
  readonly go = new GoSwitches();
  readonly sudoku = new SudokuSwitches();

  /** At every login: applies the device's record and the player's sudoku options. */
  getSetting(): void {
    this.setSettingConfig(storedSetting());
    this.sudoku.setFromCache();
  }

  /**
   * Without a record the flags stay as they are. With one, a missing field fails its comparison
   * and switches that flag off. Each setter saves, so the device record is rewritten nine times
   * and matches `record` only after the last; read the stored text before calling this, not in
   * between.
   */
  setSettingConfig(record?: Partial<SettingConfig>): void {
    if (!record) return;
    this.sound.setBgm(record.bgMusic === 2);
    this.sound.setPiece(record.dropPiece === 2);
    this.sound.setTip(record.promptBgm === 2);
    this.sound.setTeach(record.teach === 2);
    this.chat.setGo(record.goChatOff === 2);
    this.chat.setCChess(record.cchessChatOff === 2);
    this.chat.setChess(record.chessChatOff === 2);
    this.go.setShowHand(record.showHand === 0);
    this.gift.setGiftEffect(record.giftEffect === 1);
  }

  /**
   * Must mirror the comparisons in `setSettingConfig`. A sound that is on becomes 2 and is read
   * back by `=== 2`, while `showHand` on becomes 0 and `giftEffect` on becomes 1.
   */
  updateSetting(): void {
    const level = (flag: boolean) => (flag ? 2 : 1);
    const record: SettingConfig = {
      showHand: this.go.showHand ? 0 : 1,
      bgMusic: level(this.sound.bgm),
      dropPiece: level(this.sound.piece),
      promptBgm: level(this.sound.tip),
      teach: level(this.sound.teach),
      goChatOff: level(this.chat.go),
      cchessChatOff: level(this.chat.cchess),
      chessChatOff: level(this.chat.chess),
      giftEffect: Number(this.gift.effect),
    };
    DCache.setGlobalDataByString(SETTING_KEY, JSON.stringify(record));
  }
}

export const switches = new Switches();
