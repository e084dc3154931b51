/*
 * Shapes a stored player into what goes out to clients. The narrow form serves lists seen by
 * others, and the full form serves the owner. Both compute their level fields through
 * `rankFields`, and the full one adds the contact list and the equipped skins, which are turned
 * from a table per game into one flat object.
 */
import { GameKind } from '#protocol/kinds.ts';
import type { PlayerProps, PlayerRecord } from '#protocol/replies/player.ts';
import { rankFields } from './levels.ts';
import type { Player } from './player.ts';

export const ABOUT = [
  { title: '微信公众号', content: '枰澜棋院', icon: '' },
  { title: '官方网站', content: 'www.pinglan.example', icon: '' },
  { title: '客服电话', content: '400-000-0000', icon: '' },
  { title: '官方微博', content: '@枰澜棋院', icon: '' },
];

/** What anyone may see of a player; spread it into the rows of lists. */
export function publicRecord(player: Player) {
  // Fields are named one by one, so a new field of `Player` stays out of lists until it is added
  // here.
  const { playerId, uid, nickName, avatar, avatarBox, sex, province, city } = player;
  return { playerId, uid, nickName, avatar, avatarBox, sex, province, city, ...rankFields(player) };
}

/** The whole record, for its owner only. */
export function ownRecord(player: Player): PlayerRecord {
  // Works the other way round: whatever is not taken out here reaches the owner, so a new internal
  // field of `Player` must be named beside these three.
  const { ratings, skins, house, ...fields } = player;
  return {
    ...fields,
    ...rankFields(player),
    type: 'PLAYER',
    auth: player.authStatus === 1,
    qrcode: '',
    list: ABOUT,
    props: equipped(player),
  };
}

export function equipped({ avatarBox, skins }: Player): Required<PlayerProps> {
  return {
    avatarBox,
    goPiectNum: skins[GameKind.go].piectNum,
    goBoardNum: skins[GameKind.go].boardNum,
    cnchessPiectNum: skins[GameKind.cchess].piectNum,
    cnchessBoardNum: skins[GameKind.cchess].boardNum,
    chessPiectNum: skins[GameKind.chess].piectNum,
    chessBoardNum: skins[GameKind.chess].boardNum,
    checkersPiectNum: skins[GameKind.checkers].piectNum,
    checkersBoardNum: skins[GameKind.checkers].boardNum,
    gobangPiectNum: skins[GameKind.gobang].piectNum,
    gobangBoardNum: skins[GameKind.gobang].boardNum,
    sudokuPiectNum: skins[GameKind.sudoku].piectNum,
    sudokuBoardNum: skins[GameKind.sudoku].boardNum,
  };
}
