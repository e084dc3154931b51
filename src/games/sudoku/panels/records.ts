/*
 * Turns sudoku record rows, from the history or the favourites, into the view the records panel
 * shows. Speed games go through speedGame and have one side with a time; the others get two sides
 * built by side, with correct counts.
 */
import { GameUtils } from '#core/text/game-text.ts';
import { formatSeconds } from '#core/time/time.ts';
import { DUser } from '#core/user.ts';
import {
  BADGES,
  ownBadge,
  type RecordReader,
  type RecordSide,
  type RecordView,
  type SideBadges,
  sideBadge,
} from '#halls/records/record-view.ts';
import { ServerColor } from '#protocol/game.ts';
import { GameGt } from '#protocol/kinds.ts';
import { type SeatFigures, SPEED_ROW } from '#protocol/replies/game-lists.ts';

const BLUE_INK = '#2C7EDA';
const RED_INK = '#E3272C';
const SIDE_BADGES: SideBadges = { lightWon: '红胜', darkWon: { text: '蓝胜', tone: 'drawn' }, unlisted: BADGES.drawn };

function side(nickName: string | undefined, color: ServerColor | undefined, correctCount = 0): RecordSide {
  return { nickName, color, detail: `正确数:${correctCount}`, ink: color === ServerColor.Black ? BLUE_INK : RED_INK };
}

/**
 * A missing or zero playTime reads as unknown, and a result other than 'complete' counts as lost.
 */
function speedGame(time: number, nickName: string | undefined, { rt, playTime }: SeatFigures): RecordView {
  const detail = `${GameUtils.getSudokuResultName(rt)} 耗时${playTime ? formatSeconds(playTime) : '未知'}`;
  return { time, sides: [{ nickName, detail }], badge: rt === 'complete' ? BADGES.won : BADGES.lost };
}

export const SUDOKU_RECORDS: RecordReader = {
  history(row) {
    const { crt: time, pp = [], gt, mode } = row;
    const [first, second] = pp;
    if (first && !second && mode === SPEED_ROW) return speedGame(time, first.nickName, first);
    const sides = pp.slice(0, 2).map(({ nickName, color, correctCount }) => side(nickName, color, correctCount));
    // Read from pp, as sides is reversed below. When neither seat is the player's, the first
    // stands in.
    const own = second?.playerId === DUser.playerId ? second : first;
    // Coins need an opponent and a gold or friend game. A missing score then gives 0, while
    // undefined means the row has no coins at all.
    const forCoins = second && (gt === GameGt.GOLD || gt === GameGt.FRIEND);
    return { time, sides: sides.reverse(), badge: ownBadge(row), coins: forCoins ? (own?.score ?? 0) : undefined };
  },

  favourite(row) {
    const { createAt: time, playerBlack, playerWhite } = row;
    // Here the result and time lie on the row itself; in the history they lie on the seat.
    if (row.mode === SPEED_ROW) return speedGame(time, playerBlack, row);
    const sides = [
      side(playerBlack, ServerColor.Black, row.bcorrectCount),
      side(playerWhite, ServerColor.White, row.wcorrectCount),
    ];
    return { time, sides, badge: sideBadge(row, SIDE_BADGES) };
  },
};
