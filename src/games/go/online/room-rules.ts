/*
 * Turns a game's settings into the lines that describe its rules to the invited player. The `tms`
 * line is left out when that value is zero or missing.
 */
import { type DGame, getTimeDes } from '#play/model/game.ts';
import { getSecondsDes } from '#play/stones/online.ts';
import { DRAWN_COLOR, ServerColor } from '#protocol/game.ts';

/** `c` is the creator's colour, and the reader is the other player. */
function getColorDes({ c }: DGame): string {
  if (c === DRAWN_COLOR) return '猜先';
  return c === ServerColor.Black ? '你执白' : '你执黑';
}

/**
 * Handicap is looked at first: `ha` 2 with `km` 5 gives 让2子/黑贴5目.
 */
function getHandiAndKomiDes({ ha, km }: DGame): string {
  if (ha) return km ? `让${ha}子/黑贴${km}目` : '';
  if (km === 7.5) return '分先/黑贴7.5目';
  return km ? '' : '让先/黑贴0目';
}

export function roomRules(game: DGame): string[] {
  const { bs, tm, st, pst, tms } = game;
  return [
    `棋盘：${bs}路盘`,
    `局时：${getTimeDes(tm)}`,
    `步时：${st || '无'}${pst ? `(第一手${pst}秒)` : ''}`,
    `黑白选择：${getColorDes(game)}`,
    ...(tms ? [`读秒：${getSecondsDes(game)}`] : []),
    `贴目设置：${getHandiAndKomiDes(game)}`,
  ];
}
