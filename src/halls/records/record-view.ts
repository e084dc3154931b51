import { DUser } from '#core/user.ts';
import { ServerColor } from '#protocol/game.ts';
import { GameGt } from '#protocol/kinds.ts';
import { type FavouriteRow, type GameRow, type ListedPlayer, VOID_TAG } from '#protocol/replies/game-lists.ts';

export interface RecordSide {
  nickName?: string;
  /** Where the game shows the players' heads. */
  head?: { avatar: string | undefined };
  /** The level, or whatever else the game says of a player. */
  detail?: string;
  color?: ServerColor;
  /** The colour of both texts, where the game writes each side in its own. */
  ink?: string;
}

export interface RecordBadge {
  text: string;
  tone: 'won' | 'lost' | 'drawn' | 'dark';
}

/** What a game draws in the row of a record. */
export interface RecordView {
  time: number;
  /** Follows the time. */
  note?: string;
  sides: readonly RecordSide[];
  badge?: RecordBadge;
  /** What the player won or lost. */
  coins?: number;
}

export interface RecordReader {
  history(row: GameRow): RecordView;
  favourite(row: FavouriteRow): RecordView;
}

export const BADGES = {
  won: { text: '胜', tone: 'won' },
  lost: { text: '负', tone: 'lost' },
  drawn: { text: '和', tone: 'drawn' },
  bothLost: { text: '双负', tone: 'lost' },
  void: { text: '无效', tone: 'lost' },
  blackWon: { text: '黑胜', tone: 'dark' },
} as const satisfies Record<string, RecordBadge>;

/** How a game went for the logged-in player. A bye counts as won. */
export function ownBadge({ tg, rh, pp = [] }: GameRow): RecordBadge | undefined {
  if (pp.length < 2) return pp.length ? BADGES.won : undefined;
  if (tg === VOID_TAG) return BADGES.void;
  if (rh === '双方缺席') return BADGES.bothLost;
  if (rh === '平局') return BADGES.drawn;
  const own = pp.find(({ playerId }) => playerId === DUser.playerId) ?? pp[0];
  return own?.result === '负' ? BADGES.lost : BADGES.won;
}

/** The badges that differ between the games' collections. */
export interface SideBadges {
  lightWon: string;
  darkWon: RecordBadge;
  /** For a result that is none of the listed ones, such as "1/2-1/2". */
  unlisted: RecordBadge | undefined;
}

/** Which side won a collected game. */
export function sideBadge(
  { tg, result = '' }: FavouriteRow,
  { lightWon, darkWon, unlisted }: SideBadges,
): RecordBadge | undefined {
  if (tg === VOID_TAG) return BADGES.void;
  const badges: Record<string, RecordBadge> = {
    双负: BADGES.bothLost,
    平局: BADGES.drawn,
    '1-0': { text: lightWon, tone: 'won' },
    '0-1': darkWon,
  };
  return badges[result] ?? unlisted;
}

type LevelKey = Extract<keyof ListedPlayer, `${string}Rank`>;

/** For the games that count moves and have two ladders. */
export function twoLadderRecords(
  game: { ability: LevelKey; points: LevelKey } & Omit<SideBadges, 'darkWon'>,
): RecordReader {
  return {
    history(row) {
      const { gt, pp = [], crt, stp = 0 } = row;
      const rated = gt === GameGt.MATCH || (gt === GameGt.RANK && pp.length > 1);
      const sides = pp.slice(0, 2).map((player) => ({
        nickName: player.nickName,
        detail: player[rated ? game.ability : game.points],
        color: player.color,
      }));
      return { time: crt, note: `${stp}步`, sides: sides.reverse(), badge: ownBadge(row) };
    },
    favourite: (row) => ({
      time: row.createAt,
      note: `${row.stp}步`,
      sides: [
        { nickName: row.playerBlack, detail: row.playerBlackRank, color: ServerColor.Black },
        { nickName: row.playerWhite, detail: row.playerWhiteRank, color: ServerColor.White },
      ],
      badge: sideBadge(row, { ...game, darkWon: BADGES.blackWon }),
    }),
  };
}
