/*
 * Checks the end time of one kind of ban on the user and opens a tip while it lasts. BANS ties
 * each type to its field and its words.
 */
import { dateTimeText, serverNow } from '#core/time/time.ts';
import { DUser } from '#core/user.ts';
import { uicenter } from './uicenter.ts';

export enum EBannedType {
  comment = 0,
  play = 1,
  message = 2,
}

const BANS = {
  [EBannedType.comment]: { field: 'noComment', words: '禁止评论！解封时间：' },
  [EBannedType.play]: { field: 'noPlay', words: '禁止对局！解封时间：' },
  [EBannedType.message]: { field: 'noMessage', words: '禁止消息！解封时间：' },
} as const;

const WARNING = ' 如果您再次违反游戏规则或服务条款， 您的账号将面临更长时间的封禁！';

/** Whether the player is banned from this just now. If so, he is told until when. */
export function isBanned(type: EBannedType): boolean {
  const { field, words } = BANS[type];
  const until = DUser[field];
  // A missing or zero end time means no ban, and a ban ends at the very moment it names.
  if (!until || until <= serverNow()) return false;
  const tip = `您的账号已被${words}${dateTimeText(until)}${WARNING}`;
  // Each check that finds a ban opens the tip, so call this when the player tries something, not
  // while rendering.
  uicenter.showSystemTip({ tip, onlyConfirm: true, okTxt: '确定' });
  return true;
}
