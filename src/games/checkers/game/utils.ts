import { DCache, UserCacheType } from '#core/storage/cache.ts';
import { svrColor } from '#play/model/colors.ts';
import { type GameResult, getResultByDGameEnd } from '#play/model/result.ts';
import type { RoomRule } from '#play/model/room.ts';
import { ServerColor } from '#protocol/game.ts';
import { CK_COLOR } from '#rules/checkers/model.ts';
import { CHECKERS_COLORS } from '../line.ts';

export const CheckersUtils = {
  randomColor: (): CK_COLOR => (Math.random() >= 0.5 ? CK_COLOR.BLACK : CK_COLOR.WHITE),

  reverseColor: (color: CK_COLOR): CK_COLOR => (color === CK_COLOR.BLACK ? CK_COLOR.WHITE : CK_COLOR.BLACK),

  /** The unfinished game against the computer, as the rule of the room that resumes it. */
  getCacheGame: (): RoomRule | undefined => DCache.getLocalDataByJson<RoomRule>(UserCacheType.checkersLocalData),

  /** Reads a result such as "1-0" for the player of that colour. The note may say that the game is void. */
  getResultByEndStr: (rs: string, color: CK_COLOR, tgs = ''): GameResult =>
    getResultByDGameEnd({ rs, tgs }, svrColor(CHECKERS_COLORS, color) ?? ServerColor.White),
};
