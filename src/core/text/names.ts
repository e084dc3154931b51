/*
 * Gives screens the Chinese names and pictures for games, levels, currencies, cards and rewards.
 * The level lists are built once, when the module loads, and `ComSystemFun` joins the lookups with
 * the sudoku names and shared helpers. A key that the tables here do not hold gives an empty text
 * or list, so callers need no check for undefined.
 */
import { GameKind } from '#protocol/kinds.ts';
import { RewardType } from '#protocol/replies/events.ts';
import { EPayType } from '#protocol/replies/shop.ts';
import { gameKindOfName, gameName } from '../games.ts';
import { canvasArrows } from '../util/arrow.ts';
import { getNumFromCnnum } from './numerals.ts';
import { SUDOKU_NAMES } from './sudoku-names.ts';

/**
 * `Partial` makes each lookup possibly undefined, so the compiler asks for the fallback.
 */
type ByNumber<T> = Partial<Record<number, T>>;

const CARD_PERIODS: ByNumber<string> = { 1: '月卡', 2: '季卡', 4: '半年卡', 8: '年卡' };

const CURRENCIES: ByNumber<string> = {
  [EPayType.MONEY]: '金币',
  [EPayType.INGOT]: '元宝',
  [EPayType.RMB]: '元',
  [EPayType.PLAY]: '枰券',
  [EPayType.FEATHER]: '羽毛',
  [EPayType.INTEGRATE]: '积分',
  [EPayType.KIT]: '锦囊',
  [EPayType.DIAMOND]: '钻石',
};

const countUp = (count: number) => Array.from({ length: count }, (_, index) => index + 1);
/**
 * Runs from '十五级棋士' down to '一级棋士', so that a later place means a stronger player.
 */
const PLAYER_GRADES = countUp(15)
  .reverse()
  .map((grade) => `${getNumFromCnnum(grade)}级棋士`);

// The level names of the teaching data, weakest first.
export const GORANK: readonly string[] = [
  ...countUp(32)
    .reverse()
    .map((kyu) => `${kyu}级`),
  ...countUp(9).map((dan) => `业余${dan}段`),
  ...countUp(9).map((dan) => `职业${getNumFromCnnum(dan)}段`),
];
/**
 * The fifteen grades fill indexes 0 to 14 and the titles follow from 15; an entry put in between
 * shifts those after it.
 */
export const CCRANK: readonly string[] = [...PLAYER_GRADES, '国家大师', '棋协大师', '特级大师', '国际特级大师'];
export const WCRANK: readonly string[] = [
  ...PLAYER_GRADES,
  ...['候补棋协大师', '棋协大师', '女子国际大师', '女子特级大师', '棋联大师', '国际大师', '特级大师'],
];

/**
 * A game needs an entry here to have a teaching picture and levels.
 */
const TAUGHT_GAMES: ByNumber<{ picture: string; levels: readonly string[] }> = {
  [GameKind.go]: { picture: 'teachlive/hall/img_img129.png', levels: GORANK },
  [GameKind.cchess]: { picture: 'teachlive/hall/img_img130.png', levels: CCRANK },
  [GameKind.chess]: { picture: 'teachlive/hall/img_img131.png', levels: WCRANK },
};

/** The names and pictures that many screens share. */
export const ComSystemFun = {
  ...SUDOKU_NAMES,
  canvasArrows,
  getNumFromCnnum,
  getNumFromCnnum2: getNumFromCnnum,
  getGameKindFromTypeStr: gameKindOfName,
  getTypeStrFromGameKing: (kind: GameKind): string => gameName(kind),
  getCardStrFromCardType: (period: number): string => CARD_PERIODS[period] ?? '',
  getBuyTypeName: (type: EPayType): string => CURRENCIES[type] ?? '',
  getTypeImgFromGameKing: (kind: GameKind): string => TAUGHT_GAMES[kind]?.picture ?? '',
  getLevelFromGameKin: (kind: GameKind): readonly string[] => TAUGHT_GAMES[kind]?.levels ?? [],

  // Props and exchange coins show the picture passed in, and `url` shows none. Other types ignore
  // `picture` and take the shared image with the type in its name.
  getRewardSkinByPrizeType(picture: string, type: RewardType): string {
    if (type === RewardType.prop || type === RewardType.exchangeCoin) return picture;
    return type === RewardType.url ? '' : `hall/img_reward_${type}.png`;
  },
};
