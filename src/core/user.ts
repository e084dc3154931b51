import { batch } from '@preact/signals';
import { observable, watch } from '#engine/observable.ts';
import { GameKind } from '#protocol/kinds.ts';
import { Dispatcher, TEACH_LIVE_EVENT } from './events.ts';
import { FNative } from './native/native.ts';

export enum UserLoginChannel {
  APPLE = 'APPLE',
  WEIXIN = 'WEIXIN',
  QQ = 'QQ',
  MOBILE = 'MOBILE',
  WEIBO = 'SINA',
  GENERATOR = 'GENERATOR',
}

/** The channels that the login screens offer. */
export const LoginSupport: readonly string[] = [
  UserLoginChannel.MOBILE,
  UserLoginChannel.APPLE,
  UserLoginChannel.QQ,
  UserLoginChannel.WEIXIN,
  UserLoginChannel.WEIBO,
  UserLoginChannel.GENERATOR,
];

/** The channels whose accounts set a password without choosing an account name. */
export const PasswordSupport: readonly string[] = [UserLoginChannel.MOBILE, UserLoginChannel.GENERATOR];

/** @public */
export enum ETeachRole {
  VISITOR = 0,
  TEACHER = 1,
  STUDENT = 2,
}

export enum EClubRole {
  unknow = -1,
  master = 0,
  people = 1,
  other = 2,
}

export interface DClubRole {
  readonly role: EClubRole;
  /** The club rooms that the player owns. */
  readonly roomIds?: readonly (string | number)[];
}

export interface DPointsShopAddress {
  id?: number;
  /** 1 for the default address. */
  acquiescence: number;
  name: string;
  tel: string;
  address: string;
  room: string;
  /** 0 man, 1 woman. */
  sex: number;
}

export interface TeachInfo {
  /** The player's id in the course service. */
  uid: string;
}

export interface Advertisement {
  id: number;
  cover: string;
  link?: string;
  competitionCode?: string;
  title?: string;
  templateUrl?: string;
}

const DEFAULT_STYLE = 'style0';

/** Everything that belongs to one account. Every field is observable, which is also how `resetAccount` finds it. */
class AccountFields {
  @observable uid = '';
  @observable playerId = '';
  @observable nickName = '';
  @observable avatar = '';
  @observable headBox = '';
  @observable accountType = '';
  @observable sex = '';
  @observable birthday = '';
  @observable city = '';
  @observable province = '';
  /** 1 when the account has a password. */
  @observable existPasswd = 0;
  @observable bindPhone = '';
  @observable bindWx = '';
  @observable isRealAuth = false;
  /** The real-name review: -1 not asked, 0 under way, 1 passed, 2 refused. */
  @observable authStatus?: number;
  @observable IdentifyName = '';
  @observable IdentifyCode = '';
  @observable createTime?: number;
  @observable qrcode = '';

  @observable wxOfficial = '';
  @observable wxAboutTitle = '';
  @observable wxAboutImg = '';
  @observable officialWeb = '';
  @observable webAboutTitle = '';
  @observable webAboutImg = '';
  @observable servicePhone = '';
  @observable phoneAboutTitle = '';
  @observable phoneAboutImg = '';
  @observable sina = '';
  @observable sinaAboutTitle = '';
  @observable sinaAboutImg = '';

  @observable goldCoin = 0;
  /** Ingots. */
  @observable gem = 0;
  @observable diamondNum = 0;
  @observable feather = 0;
  @observable bonus = 0;
  @observable integral = 0;
  @observable alipayLoginId = '';
  @observable alipayUserId = '';
  @observable pointsAddress?: DPointsShopAddress;

  @observable goRank = '';
  @observable chessRank = '';
  @observable cnchessRank = '';
  @observable checkersRank = '';
  @observable gobangRank = '';
  @observable sudokuRank = '';
  @observable sudokuPositionRank = '';
  @observable chessPositionRank = '';
  @observable cnchessPositionRank = '';
  @observable checkersPositionRank = '';
  @observable gobangPositionRank = '';
  @observable isCchessAuth = false;
  @observable isChessAuth = false;

  @observable goPieces = DEFAULT_STYLE;
  @observable goBoard = DEFAULT_STYLE;
  @observable cchessPieces = DEFAULT_STYLE;
  @observable cchessBoard = DEFAULT_STYLE;
  @observable chessPieces = DEFAULT_STYLE;
  @observable chessBoard = DEFAULT_STYLE;
  @observable checkersPieces = DEFAULT_STYLE;
  @observable checkersBoard = DEFAULT_STYLE;
  @observable gobangPieces = DEFAULT_STYLE;
  @observable gobangBoard = DEFAULT_STYLE;
  @observable sudokuPieces = DEFAULT_STYLE;
  @observable sudokuBoard = DEFAULT_STYLE;

  // In the server's switches 0 means on.
  @observable hallScreen?: number;
  @observable hallHide?: number;
  @observable hallAccessCombat?: number;
  @observable hallAccessLowerPlayer?: number;
  @observable hallBgm?: number;
  @observable goBgm = 0;
  @observable goDropPiece = 0;
  @observable goPromptBgm = 0;
  @observable goChatOff = 0;
  @observable goShowHand = 0;
  @observable cchessBgm = 0;
  @observable cchessDropPiece = 0;
  @observable cchessPromptBgm = 0;
  @observable cchessChatOff = 0;
  @observable chessBgm = 0;
  @observable chessDropPiece = 0;
  @observable chessPromptBgm = 0;
  @observable chessChatOff = 0;

  // When each ban ends, in milliseconds since the epoch.
  @observable noComment?: number;
  @observable noPlay?: number;
  @observable noMessage?: number;

  @observable guideState = 0;
  /** The newcomer state of this run: 0 shows the guide, 1 the reward, 2 nothing more. */
  @observable guidance = 0;

  @observable eatHp = 0;
  @observable eatMaxHp = 10;
  @observable goBangHp = 0;
  @observable goBangMaxHp = 6;
  @observable goBangHpTime = 0;
  @observable checkHp = 0;
  @observable cchessHp = 0;
  @observable chessHp = 0;

  @observable onlineClassState = ETeachRole.VISITOR;
  @observable systemIntroUrl = '';
  @observable isTeacherTest = false;
  @observable openFlag = 0;
  @observable teachInfo?: TeachInfo;
  /** 1 lets the player post in the forum. */
  @observable bbsPrivilege = 0;
  @observable protected schoolMessages = 0;
  @observable protected systemMessages = 0;

  @observable joinClubRole?: EClubRole;
  @observable cchessClubs?: DClubRole;
  @observable chessClubs?: DClubRole;
  @observable vekuMatchCode?: string;
}

const CLUB_FIELDS: Partial<Record<GameKind, 'cchessClubs' | 'chessClubs'>> = {
  [GameKind.cchess]: 'cchessClubs',
  [GameKind.chess]: 'chessClubs',
};

/** The logged-in player. A text that is not known is empty. */
export class D_User extends AccountFields {
  /** The login identity. It and the channel are written by a login before the player's record arrives. */
  @observable kwemId = '';
  /** A `UserLoginChannel` value. */
  @observable loginChannel = '';

  @observable openAdvertisingMsg?: Advertisement;
  @observable arrFloatAdvertisingMsg: readonly Advertisement[] = [];
  @observable floatAdvertisingMsg?: Advertisement;

  /** By hall: whether its resources were loaded in this run. */
  readonly loadedFlag: Partial<Record<number, boolean>> = {};

  get screenLight(): number | undefined {
    return this.hallScreen;
  }

  set screenLight(value: number | undefined) {
    this.hallScreen = value;
    FNative.screenLight(value === 0 ? 'true' : 'false');
  }

  get eduNetWorkMsgNum(): number {
    return this.schoolMessages;
  }

  set eduNetWorkMsgNum(unread: number) {
    this.schoolMessages = unread;
    Dispatcher.dispatch(TEACH_LIVE_EVENT.RED_DOT);
  }

  get eduSysMsgNum(): number {
    return this.systemMessages;
  }

  set eduSysMsgNum(unread: number) {
    this.systemMessages = unread;
    Dispatcher.dispatch(TEACH_LIVE_EVENT.RED_DOT);
  }

  /** For when another account logs in: it must inherit nothing. Works in place, so watchers stay. */
  resetAccount(): void {
    const blank = new AccountFields();
    batch(() => {
      for (const field of Object.keys(AccountFields.prototype)) Reflect.set(this, field, Reflect.get(blank, field));
    });
  }

  /** For a logout: forgets the account and how it logged in. */
  reset(): void {
    this.resetAccount();
    this.kwemId = '';
    this.loginChannel = '';
  }

  isClubBoss(kind = GameKind.unknown): boolean {
    return this.clubsOf(kind)?.role === EClubRole.master;
  }

  isClubBossFromId(roomId: string | number, kind: GameKind): boolean {
    return this.clubsOf(kind)?.roomIds?.some((id) => String(id) === String(roomId)) ?? false;
  }

  /** Becoming master adds the room to those owned; any other role takes it away, and holds once none is left. */
  refreshClubInfo(kind: GameKind, role: EClubRole, roomId: string | number): void {
    const field = CLUB_FIELDS[kind];
    if (!field) return;
    const roomIds = [...(this[field]?.roomIds ?? [])];
    const index = roomIds.findIndex((id) => String(id) === String(roomId));
    if (role === EClubRole.master) roomIds.push(roomId);
    else if (index >= 0) roomIds.splice(index, 1);
    this[field] = { role: roomIds.length > 0 ? EClubRole.master : role, roomIds };
  }

  private clubsOf(kind: GameKind): DClubRole | undefined {
    const field = CLUB_FIELDS[kind];
    return field && this[field];
  }
}

export const DUser = new D_User();

/** The one place to forget what is kept for an account: runs at a logout, a login and a switch. */
export function onAccountChange(forget: () => void): void {
  watch(() => DUser.uid, forget, { skipFirst: true });
}
