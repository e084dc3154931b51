import { GameKind, type PlayableKind } from '#protocol/kinds.ts';

export type Currency = 'goldCoin' | 'goldIngot' | 'diamond' | 'feather';
export type Wallet = Record<Currency, number>;

/** `ability` moves in rated games and competitions, `position` in the others. Go has only the first, sudoku the second. */
export interface Rating {
  ability: number;
  position: number;
}

export interface Skin {
  piectNum: string;
  boardNum: string;
}

/** A copy of what is stored: change a player through `Players`. */
export interface Player extends Wallet {
  playerId: string;
  /** The number shown as "ID", by which friends find each other. */
  uid: string;
  nickName: string;
  avatar: string;
  avatarBox: string;
  /** One of the invented players who fill lists and take empty seats. */
  house: boolean;
  /** All that is left of a deleted account is a nameless record. */
  deleted?: boolean;
  createAt: number;
  /** The channel of the latest login. */
  channel: string;
  mobile: string;
  existPasswd: 0 | 1;
  sex: '' | '男' | '女';
  birthday: string;
  province: string;
  city: string;
  /** Real-name review: -1 never sent, 0 under review, 1 verified, 2 rejected, 3 changed and under review. */
  authStatus: number;
  name: string;
  idCard: string;
  /** 1 when the player accepts friend requests. */
  allowFriend: number;
  /** The player's switches; 0 means on. */
  hide: number;
  accessCombat: number;
  accessLowPlayer: number;
  screen: number;
  hallBgm: number;
  /** 0 shows the newcomer guide, 1 the newcomer reward, 2 is done. */
  guideState: number;
  /** When each ban ends, in milliseconds since the epoch. */
  noComment: number;
  noPlay: number;
  noMessage: number;
  ratings: Record<PlayableKind, Rating>;
  skins: Record<PlayableKind, Skin>;
}

export type Ban = 'noComment' | 'noPlay' | 'noMessage';

export function perGame<T>(make: (kind: PlayableKind) => T): Record<PlayableKind, T> {
  const { go, cchess, chess, checkers, gobang, sudoku } = GameKind;
  return {
    [go]: make(go),
    [cchess]: make(cchess),
    [chess]: make(chess),
    [checkers]: make(checkers),
    [gobang]: make(gobang),
    [sudoku]: make(sudoku),
  };
}
