import { GameUtils } from '#core/text/game-text.ts';
import { ServerColor, TWO_GAME_MATCH, VOID_GAME } from '#protocol/game.ts';
import type { RoomType } from '#protocol/kinds.ts';
import type { DGame } from '../model/game.ts';
import { GameResult } from '../model/result.ts';

/** The `tg` of a game whose note stands in for its result. */
const NOTE_AS_RESULT = -4;

/** The rules box of the games that have step time but no byo-yomi. */
export function timeRuleLines({ tm, st, pst, at }: DGame, roomType: RoomType | undefined): string[] {
  const rule = { gameMinute: tm, stepSecond: st, preStepTime: pst, addSeconds: at };
  return GameUtils.getRuleDesc(rule, roomType).split('\n').filter(Boolean);
}

/** The rules box of go and gobang. `opening` names the moves that run on the first step time. */
export function byoyomiRuleLines({ tm, st, pst, byo, tms }: DGame, opening: string): string[] {
  return [
    `局时：${tm ? `${Math.floor(tm / 60)}分钟` : '不限时'}`,
    `步时：${st ? GameUtils.getTimeDes(st) : '无'}${pst ? ` （${opening}${pst}秒）` : ''}`,
    `读秒：${(byo ? `${byo}秒` : '') + (tms ? `${tms}次` : '') || '无'}`,
  ];
}

/** Only a record fetched after the game's end has one. */
export function resultTitle({ rh, tg, tgs }: DGame): string | undefined {
  return rh && tg === NOTE_AS_RESULT ? tgs : rh;
}

/** Names the winner, given the result for the player of `color`. */
export function winnerText(result: GameResult, color: ServerColor): string {
  if (result === GameResult.UNKNOWN) return VOID_GAME;
  if (result === GameResult.DRAW) return '和局';
  return (result === GameResult.WIN) === (color === ServerColor.White) ? '白胜' : '黑胜';
}

export function roundText({ gameRule, gn }: DGame): string | undefined {
  return gameRule === TWO_GAME_MATCH && gn ? `第${gn}/2局` : undefined;
}
