/*
 * Turns game rows of go and gobang into what a record list shows: a time, two sides and a result
 * badge. stoneRecords builds a reader from two functions, one for a player's level and one for a
 * result text, since the games differ in these alone. A history row carries a result for each
 * player, while a favourite has one text for the whole game.
 */
import { DUser } from '#core/user.ts';
import { ServerColor } from '#protocol/game.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { type GameRow, type ListedPlayer, VOID_TAG } from '#protocol/replies/game-lists.ts';
import { BADGES, type RecordBadge, type RecordReader } from '../records/record-view.ts';

const WHITE_WON: RecordBadge = { text: '白胜', tone: 'drawn' };
const VOID: RecordBadge = { text: '无效对局', tone: 'lost' };
const BOTH_ABSENT: RecordBadge = { text: '双方缺席', tone: 'lost' };

/**
 * Any colour but black, a missing one included, counts as white.
 */
const colorOf = ({ color }: ListedPlayer) => (color === ServerColor.Black ? color : ServerColor.White);

/**
 * The order decides: a lone player is shown as having no opponent this round, a void game hides
 * any winner, and `rh` is used only when nobody has won.
 */
function historyBadge({ pp = [], tg, rh }: GameRow): RecordBadge | undefined {
  if (pp.length < 2) return pp.length ? { text: '本轮轮空', tone: 'lost' } : undefined;
  if (tg === VOID_TAG) return VOID;
  const winner = pp.find(({ result }) => result === '胜');
  if (winner) return colorOf(winner) === ServerColor.Black ? BADGES.blackWon : WHITE_WON;
  return rh ? { text: rh, tone: 'lost' } : undefined;
}

/** A margin may follow the winner's words. */
function goBadge(result: string): RecordBadge | undefined {
  // Leaves only the Chinese characters, so '黑胜3又3/4子' becomes '黑胜又子' and is matched by its
  // beginning. 'B+R' becomes empty and matches nothing.
  const words = result.replace(/[^\u4e00-\u9fa5]/g, '');
  // Whoever is absent, out of time or gone loses, so '黑超时' is a win for white.
  if (/^(白(中盘)?胜|黑(缺席|超时|逃跑))/.test(words)) return WHITE_WON;
  if (/^(黑(中盘)?胜|白(缺席|超时|逃跑))/.test(words)) return BADGES.blackWon;
  return /^(平局|和棋?)$/.test(words) ? BADGES.drawn : undefined;
}

/**
 * White's score stands first: '1-0' is a win for white.
 */
const GOBANG_BADGES = new Map<string, RecordBadge>([
  ['1-0', WHITE_WON],
  ['0-1', BADGES.blackWon],
  ['1/2-1/2', BADGES.drawn],
]);

function stoneRecords(
  levelOf: (player: ListedPlayer, row: GameRow) => string | undefined,
  badgeOf: (result: string) => RecordBadge | undefined,
): RecordReader {
  return {
    history(row) {
      const players = row.pp?.slice(0, 2) ?? [];
      // Puts the player himself first. slice has made a copy, so reversing leaves the row's own
      // list alone.
      if (players[0]?.playerId !== DUser.playerId) players.reverse();
      const sides = players.map((player) => ({
        nickName: player.nickName,
        head: { avatar: player.avatar },
        detail: levelOf(player, row),
        color: colorOf(player),
      }));
      return { time: row.stt ?? row.crt, sides, badge: historyBadge(row) };
    },
    // Black comes first here, whoever is reading. A result that badgeOf can't read, an empty one
    // included, ends as both absent.
    favourite: (row) => ({
      time: row.createAt,
      sides: [
        {
          nickName: row.playerBlack,
          head: { avatar: row.playerBlackAvatar },
          detail: row.playerBlackRank,
          color: ServerColor.Black,
        },
        {
          nickName: row.playerWhite,
          head: { avatar: row.playerWhiteAvatar },
          detail: row.playerWhiteRank,
          color: ServerColor.White,
        },
      ],
      badge: row.tg === VOID_TAG ? VOID : (badgeOf(row.result ?? '') ?? BOTH_ABSENT),
    }),
  };
}

/**
 * Gobang shows gobangRank for a game of two or a match, and gobangPositionRank otherwise.
 */
export const STONE_RECORDS = {
  [GameKind.go]: stoneRecords(({ rank }) => rank, goBadge),
  [GameKind.gobang]: stoneRecords(
    (player, { pp = [], gt }) => (pp.length > 1 || gt === GameGt.MATCH ? player.gobangRank : player.gobangPositionRank),
    (result) => GOBANG_BADGES.get(result),
  ),
};
