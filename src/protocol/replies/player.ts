/**
 * Types the replies about a player's sign-in, record, phone binding, identity check and floating
 * adverts. The module block at the end merges them into `Replies`, so each is looked up by its
 * method name. `PlayerRecord` extends `PersonalData`, and smaller replies are picked from it, so
 * renaming a field there reaches them too. Skin keys multiply: six owners by two suffixes give
 * twelve optional keys, such as `goPiectNum`.
 */
type SkinOwner = 'go' | 'cnchess' | 'chess' | 'checkers' | 'gobang' | 'sudoku';

/** What a player has equipped. */
export type PlayerProps = { avatarBox?: string } & { [Key in `${SkinOwner}${'PiectNum' | 'BoardNum'}`]?: string };

export interface PersonalData {
  nickName?: string;
  avatar?: string;
  sex?: string;
  birthday?: string;
  city?: string;
  province?: string;
}

/** Of another player only the public fields come. */
export interface PlayerRecord extends PersonalData {
  uid: string;
  playerId: string;
  createAt?: number;
  type?: string;
  channel?: string;
  goldCoin?: number;
  goldIngot?: number;
  diamond?: number;
  feather?: number;
  existPasswd?: number;
  mobile?: string;
  auth?: boolean | number;
  authStatus?: number;
  name?: string;
  idCard?: string;
  /** 1 when the player accepts friend requests. */
  allowFriend?: number;
  hide?: number;
  accessCombat?: number;
  accessLowPlayer?: number;
  screen?: number;
  hallBgm?: number;
  /** The go level. */
  rank?: string;
  chessRank?: string;
  chessPositionRank?: string;
  cnChessRank?: string;
  cnchessPositionRank?: string;
  checkersRank?: string;
  checkersPositionRank?: string;
  gobangRank?: string;
  gobangPositionRank?: string;
  sudokuRank?: string;
  /** Four characters of level name, then the score in brackets. */
  sudokuPositionRank?: string;
  noComment?: number;
  noPlay?: number;
  noMessage?: number;
  qrcode?: string;
  guideState?: number;
  /** The About entries: official account, web site, service phone, microblog. */
  list?: readonly { content?: string; title?: string; icon?: string }[];
  props?: PlayerProps;
}

/**
 * A renewal has no `refresh_token` field, so code that renews cannot take a new one from this
 * reply.
 */
export interface RenewedToken {
  access_token: string;
  salt: string;
}

export interface IssuedTokens extends RenewedToken {
  refresh_token: string;
  player: PlayerRecord;
}

export interface FloatingAdvert {
  id: number;
  cover: string;
  title?: string;
  link?: string;
}

declare module '#protocol/replies.ts' {
  interface Replies {
    getToken_APi: IssuedTokens;
    refreshToken_APi: RenewedToken;
    getPlayerDetail_API: PlayerRecord;
    getPlayerInfo: PlayerRecord;
    playerUpdate_API: PersonalData;
    bindMobile_API: Pick<PlayerRecord, 'mobile'>;
    /**
     * Null is a valid reply, and even an object may lack any of the three fields, because `Pick`
     * keeps them optional.
     */
    validId_API: Pick<PlayerRecord, 'name' | 'idCard' | 'goldCoin'> | null;
    floatDetail_API: readonly FloatingAdvert[] | null;
  }
}
