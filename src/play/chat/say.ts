import { getTimeStampBySecond } from '#core/time/time.ts';
import { Owner } from '#engine/owner.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { untilAnswered } from '#net/http/failure.ts';
import { answerTo } from '#net/socket/said.ts';
import { CSocket } from '#net/socket/socket.ts';
import { ChatType, type DMsg } from '#protocol/chat.ts';
import { GameRespCode } from '#protocol/codes.ts';
import { GameOp } from '#protocol/operations.ts';
import { uicenter } from '#ui/uicenter.ts';
import { type ChatRow, rowOfRecord } from './chat-row.ts';

/**
 * Says something in a game's chat, where it shows when the server pushes it back. Resolves to whether it has arrived,
 * and tells if not. After a lost answer the history knows: `isIt` finds the line there.
 */
export async function sayInGame(
  gameId: string,
  line: Omit<DMsg, 'c' | 'd'>,
  isIt: (row: ChatRow) => boolean,
): Promise<boolean> {
  const message: DMsg = { ...line, c: ChatType.PUBLIC, d: getTimeStampBySecond() };
  const requestId = CSocket.reqChat(message, undefined, gameId);
  if (requestId) {
    const answer = await answerTo(GameOp.MSG, requestId);
    // A refusal is told where all chat messages are heard.
    if (answer) return answer.code === GameRespCode.SUCCESS || !answer.msg;
    const history = await untilAnswered(new Owner(), () => LHttpAPI.reqGameChat(gameId, ChatType.PUBLIC));
    if (history.ok && history.data?.map(rowOfRecord).some(isIt)) return true;
  }
  uicenter.createWaitBox('网络连接失败，请稍后再试');
  return false;
}
