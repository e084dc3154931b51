import { DCache, UserCacheType } from '#core/storage/cache.ts';
import { svrColor } from '#play/model/colors.ts';
import { GameResult, getResultByDGameEnd } from '#play/model/result.ts';
import type { RoomRule } from '#play/model/room.ts';
import { ServerColor } from '#protocol/game.ts';
import { ICColor } from '#rules/chess/piece.ts';
import { CHESS_COLORS } from '../line.ts';

export { GameResult as ChessResult };

export const ChessUtils = {
  randomColor: (): ICColor => (Math.random() >= 0.5 ? ICColor.BLACK : ICColor.WHITE),

  reverseColor: (color: ICColor): ICColor => (color === ICColor.BLACK ? ICColor.WHITE : ICColor.BLACK),

  /** The unfinished game against the computer, as the rule of the room that resumes it. */
  getCacheGame: (): RoomRule | undefined => DCache.getLocalDataByJson<RoomRule>(UserCacheType.chessLocalData),

  /** Reads a result such as "1-0" for the player of that colour. The note may say that the game is void. */
  getResultByEndStr: (rs: string, color: ICColor, tgs = ''): GameResult =>
    getResultByDGameEnd({ rs, tgs }, svrColor(CHESS_COLORS, color) ?? ServerColor.White),
};
