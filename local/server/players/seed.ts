/*
 * Makes the starting data of the house players, one for each name. Everything is computed from the
 * index of the name, so the same `now` gives the same players again.
 */
import { DAY } from '../calendar.ts';
import { LADDERS, type Level } from './levels.ts';
import { type Player, perGame } from './player.ts';

const NAMES = `松间照 一苇渡江 闲敲棋子 青衫客 半盏清茶 江南烟雨 落子无悔 云起时 竹影横窗 橘中老叟
  听雨轩主 小卒过河 南山樵 月下推敲 九宫飞星 白鹭洲 烂柯人 清风徐来 连环马 溪山行旅
  灯花落 守拙斋 星位少年 踏雪寻梅 长考不语 纹枰小鹿 沧浪客 晚来天欲雪 数海拾贝 观棋柯烂`.split(/\s+/);

const HOMES = [
  ['浙江省', '杭州市'],
  ['四川省', '成都市'],
  ['江苏省', '苏州市'],
  ['广东省', '广州市'],
  ['湖北省', '武汉市'],
  ['陕西省', '西安市'],
  ['山东省', '青岛市'],
] as const;

/** Spreads the players over a ladder, in another order for each game. */
function scoreOn(levels: readonly Level[], index: number, shuffle: number): number {
  // With 30 names, a step of 7 shares no factor with the count, so each index gets a place of its
  // own; `shuffle` just rotates them. Index 2 with shuffle 1 gives 25, which on a ladder of 10
  // levels picks level 8 and adds 25 % 9 + 1 = 8 points.
  const place = (index * 7 + shuffle * 11) % NAMES.length;
  return Math.max(0, levels[Math.floor((place * levels.length) / NAMES.length)]?.from ?? 0) + (place % 9) + 1;
}

/**
 * Days of birth stay within 1 to 28, so that the date exists in every month: index 3 gives
 * 2009-4-16.
 */
export function housePlayers(now: number): Partial<Player>[] {
  return NAMES.map((nickName, index) => {
    const [province, city] = HOMES[index % HOMES.length] ?? HOMES[0];
    return {
      nickName,
      house: true,
      sex: index % 3 === 2 ? '女' : '男',
      birthday: `${1970 + ((index * 13) % 48)}-${1 + (index % 12)}-${1 + ((index * 5) % 28)}`,
      province,
      city,
      createAt: now - (60 + index * 17) * DAY,
      guideState: 2,
      goldCoin: 20_000 + ((index * 37) % 30) * 4300,
      ratings: perGame((kind) => ({
        ability: scoreOn(LADDERS[kind].ability, index, kind),
        position: scoreOn(LADDERS[kind].position, index, kind),
      })),
    };
  });
}
