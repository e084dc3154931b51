import { batch } from '@preact/signals';
import { GAMES } from '#core/games.ts';
import { type D_LocalUser, DAccount, DCache, GlobalCacheType } from '#core/storage/cache.ts';
import { DUser } from '#core/user.ts';
import { DEFAULT_HEAD_FRAME } from '#protocol/replies/backpack.ts';
import type { PersonalData, PlayerProps, PlayerRecord } from '#protocol/replies/player.ts';
import { credentials } from './credentials.ts';

export const SEEN_PARTNER_STATUS = 'PromotionAuthStatus';

// Each row is a field of `DUser` and the key of the server's record that it comes from.
const TEXTS = [
  ['avatar', 'avatar'],
  ['accountType', 'type'],
  ['qrcode', 'qrcode'],
  ['goRank', 'rank'],
  ['chessRank', 'chessRank'],
  ['cnchessRank', 'cnChessRank'],
  ['checkersRank', 'checkersRank'],
  ['gobangRank', 'gobangRank'],
  ['chessPositionRank', 'chessPositionRank'],
  ['cnchessPositionRank', 'cnchessPositionRank'],
  ['checkersPositionRank', 'checkersPositionRank'],
  ['gobangPositionRank', 'gobangPositionRank'],
  ['sudokuPositionRank', 'sudokuPositionRank'],
] as const;

const COUNTS = [
  ['goldCoin', 'goldCoin'],
  ['gem', 'goldIngot'],
  ['diamondNum', 'diamond'],
  ['feather', 'feather'],
  ['existPasswd', 'existPasswd'],
  ['guideState', 'guideState'],
] as const;

const OPTIONAL_NUMBERS = [
  ['createTime', 'createAt'],
  ['authStatus', 'authStatus'],
  ['hallHide', 'hide'],
  ['hallAccessCombat', 'accessCombat'],
  ['hallAccessLowerPlayer', 'accessLowPlayer'],
  ['hallBgm', 'hallBgm'],
  ['screenLight', 'screen'],
  ['noComment', 'noComment'],
  ['noPlay', 'noPlay'],
  ['noMessage', 'noMessage'],
] as const;

/** In the order of the record's `list`: the field for the content, and the stem of those for title and icon. */
const ABOUT = [
  ['wxOfficial', 'wx'],
  ['officialWeb', 'web'],
  ['servicePhone', 'phone'],
  ['sina', 'sina'],
] as const;

/** Moves the server's player record into `DUser`, and keeps the accounts saved on this device. */
export class LPlayerMgr {
  setPlayer(player: PlayerRecord): void {
    batch(() => {
      if (DUser.uid && DUser.uid !== player.uid) this.forgetPartnerStatus();
      if (DUser.uid !== player.uid) DUser.resetAccount();
      DUser.uid = player.uid;
      DUser.playerId = player.playerId;
      for (const [field, key] of TEXTS) DUser[field] = player[key] ?? '';
      for (const [field, key] of COUNTS) DUser[field] = player[key] ?? 0;
      for (const [field, key] of OPTIONAL_NUMBERS) DUser[field] = player[key];
      DUser.isRealAuth = Boolean(player.auth);
      this.updatePlayerPersonalData(player);
      this.updateBindPhone(player);
      this.updateIdentify(player);
      if (player.channel) DUser.loginChannel = player.channel;
      if (player.list) this.setAbout(player.list);
      if (player.props) this.setEquipment(player.props);
    });
  }

  updateBindPhone({ mobile }: Pick<PlayerRecord, 'mobile'>): void {
    DUser.bindPhone = mobile ?? '';
  }

  updateIdentify({ name, idCard }: Pick<PlayerRecord, 'name' | 'idCard'>): void {
    DUser.IdentifyName = name ?? '';
    DUser.IdentifyCode = idCard ?? '';
  }

  updatePlayerPersonalData(data: PersonalData): void {
    for (const field of ['nickName', 'sex', 'birthday', 'city', 'province'] as const) DUser[field] = data[field] ?? '';
  }

  clearPlayerData(): void {
    this.forgetPartnerStatus();
    DUser.reset();
  }

  /** The status that the lobby last showed is kept once for the device. */
  private forgetPartnerStatus(): void {
    DCache.setNativeDataByString(SEEN_PARTNER_STATUS, '');
  }

  /** What the next start logs in with; the empty text makes it ask. */
  storeRefreshToken(token = credentials.refreshToken ?? ''): void {
    DCache.setNativeDataByString(GlobalCacheType.refreshToken, token);
  }

  /** An account that is saved already keeps its place and gets the new token. */
  savePlayerLocalCache(): void {
    this.storeRefreshToken();
    const entry = { playerId: DUser.uid, nickName: DUser.nickName, refreshToken: credentials.refreshToken ?? '' };
    const saved = DCache.getLocalUsers();
    const place = saved.findIndex(({ playerId }) => playerId === entry.playerId);
    if (place < 0) saved.unshift(entry);
    else saved[place] = entry;
    this.store(saved.slice(0, DAccount.limitSaveAccountCount));
  }

  /** After a change of nickname, so that the list of saved accounts does not go on showing the old one. */
  renamePlayerLocalCache(): void {
    const { uid, nickName } = DUser;
    this.store(DCache.getLocalUsers().map((entry) => (entry.playerId === uid ? { ...entry, nickName } : entry)));
  }

  /** The saved accounts other than the current one. */
  getHistoryPlayerLocalCache(): D_LocalUser[] {
    return DCache.getLocalUsers().filter(({ playerId }) => playerId !== DUser.uid);
  }

  /** Whoever tidies up the accounts on a device is asked to log in at the next start, whichever one was removed. */
  removePlayerLocalCache(uid: string): void {
    this.storeRefreshToken('');
    this.store(DCache.getLocalUsers().filter(({ playerId }) => playerId !== uid));
  }

  private store(saved: readonly D_LocalUser[]): void {
    DCache.setGlobalDataByJson(GlobalCacheType.localUsers, saved);
  }

  setAbout(list: NonNullable<PlayerRecord['list']>): void {
    for (const [index, [field, stem]] of ABOUT.entries()) {
      const entry = list[index];
      if (!entry) continue;
      DUser[field] = entry.content ?? '';
      DUser[`${stem}AboutTitle`] = entry.title ?? '';
      DUser[`${stem}AboutImg`] = entry.icon ?? '';
    }
  }

  private setEquipment(props: PlayerProps): void {
    DUser.headBox = props.avatarBox || DEFAULT_HEAD_FRAME;
    for (const { piecesField, piecesProp, boardField, boardProp } of Object.values(GAMES)) {
      DUser[piecesField] = props[piecesProp] || DUser[piecesField];
      DUser[boardField] = props[boardProp] || DUser[boardField];
    }
  }
}

export const PlayerMgr = new LPlayerMgr();
