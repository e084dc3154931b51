/*
 * Words a club event as a sentence made of runs, so that the caller can highlight times, clubs and
 * names without any markup. Who acted is settled first, since the same event reads differently to
 * the one who did it.
 */
import { dateTimeText } from '#core/time/time.ts';
import { ClubOp, type DClubHistory } from '#protocol/replies/clubs.ts';

/** Plain text with line breaks, or a highlighted part. Titles and nicknames are never markup. */
export type Run = string | { accent: string };

const UNKNOWN = '未知';

/** One event of a membership, as told to the player `readerId`. */
export function historySentence(event: DClubHistory, readerId: string): Run[] {
  const isOwnAct = event.fromPlayerId === readerId;
  // In an act of the reader towards somebody else, this is the other one's name.
  const name = event.playerIdName || UNKNOWN;
  const actor = isOwnAct ? '你于' : `${name}于`;
  const time = { accent: dateTimeText(event.createTime) };
  const club = { accent: event.title || UNKNOWN };
  const other = { accent: name };
  const number = `(棋社号：${event.roomId})`;
  // Ends the sentence with the club's number on a line of its own.
  const numbered = (...runs: Run[]) => [...runs, `\n${number}`];

  switch (event.op) {
    case ClubOp.applied:
      return numbered(actor, time, '\n申请加入', club);
    case ClubOp.approved:
      return numbered(actor, time, '同意', other, '\n加入', club, '请求');
    case ClubOp.joined:
      return numbered(actor, time, '\n加入', club);
    case ClubOp.left:
      return numbered(actor, time, '\n退出', club);
    case ClubOp.removed:
      // The reader who removed somebody is told whom. Otherwise the named member is the one
      // removed, in the passive.
      return isOwnAct ? numbered(actor, time, '将', other, '\n踢出', club) : numbered(actor, time, '被踢出', club);
    case ClubOp.founded:
      return numbered('你于', time, '\n创建', club);
    case ClubOp.refused:
      if (isOwnAct) return numbered(actor, time, '拒绝', other, '\n加入', club);
      return numbered(time, '你的加入', club, '申请', { accent: '被拒绝了' });
    case ClubOp.dissolved:
      // Nobody acted here, so there is neither actor nor time, and the number stays on the same
      // line.
      if (event.opBy === 'system') return ['棋社', club, '因30天无人活跃被解散了', number];
      return numbered(actor, time, '\n解散了棋社', club);
    default:
      // An unknown kind of event gives an empty sentence instead of an error.
      return [];
  }
}
