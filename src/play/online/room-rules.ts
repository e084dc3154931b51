import { type DGame, getTimeDes } from '../model/game.ts';
import type { GameAdapter } from './adapter.ts';

/** The rules of a friend room in the games that have step time but no byo-yomi. */
export function stepTimeRules({ tm, st, pst }: DGame): string[] {
  const lines = [
    tm ? `局时:${getTimeDes(tm)}` : '',
    st ? `步时:${getTimeDes(st)}${pst ? `(前三步${pst}秒)` : ''}` : '',
    '步时、局时超时判负',
  ];
  return lines.filter(Boolean);
}

/** Chess and draughts always name the game time, and use full-width marks. */
export const FULL_WIDTH_INVITATION: Pick<GameAdapter, 'inviterName' | 'roomRules'> = {
  inviterName: (name, rank) => `${name}（${rank}）`,
  roomRules: ({ tm, st, pst }) => [`局时：${getTimeDes(tm)}`, ...stepTimeRules({ st, pst })],
};
