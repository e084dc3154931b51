import type { Context } from '../context.ts';
import { Players } from '../players/players.ts';
import type { Edition } from './editions.ts';
import { Entries } from './entries.ts';
import { Rounds } from './rounds.ts';

const SMALLEST_FIELD = 8;
const TEAMS = ['西湖棋社', '锦官棋院', '姑苏弈苑', '岭南棋会', '江城棋社', '长安棋馆'];
const NAMES = `沈松年 陆一苇 赵闲之 柳青衫 苏半清 江若雨 罗无悔 云启明 祝横川 鞠仲叟 廷雨轩 卓小河 南樵生 岳思文 宫飞星
  白鹭汀 柯知远 徐清风 连子骏 奚行山 邓花落 守拙生 星少游 梅雪寻 常思远 鹿小枰 沧以宁 温晚晴 舒海贝 关弈然`.split(
  /\s+/,
);

/** In a past edition: the entrant who was banned, and the table of round 2 to which nobody came. */
const BANNED = 11;
const ABSENTEES = 6;

const detailsOf = (index: number) => ({ answers: { name: NAMES[index] ?? '' }, team: TEAMS[index % TEAMS.length] });

/** House players make the field up to eight, and to an even number. */
export function fillField(ctx: Context, { code, createdAt }: Edition): void {
  const entries = ctx.service(Entries);
  const house = ctx.service(Players).house();
  const people = entries.field(code).length;
  const wanted = Math.max(SMALLEST_FIELD - people, people % 2);
  for (let count = 0; count < wanted; count++) {
    const index = (createdAt + count * 7) % house.length;
    entries.addHouse(code, house[index]?.playerId ?? '', detailsOf(index));
  }
}

/** Plays a past edition among all house players, in two groups, when it is first looked at. */
export function playPast(ctx: Context, edition: Edition): void {
  ctx.db.seed(`competition:${edition.code}`, () => {
    const rounds = ctx.service(Rounds);
    const house = ctx.service(Players).house();
    for (const [index, { playerId }] of house.entries()) {
      const group = index < house.length / 2 ? 1 : 2;
      ctx.service(Entries).addHouse(edition.code, playerId, { ...detailsOf(index), group, banned: index === BANNED });
    }
    for (const [index, { startAt }] of edition.rounds.entries()) {
      rounds.open(edition, index + 1, startAt, index === 1 ? ABSENTEES : undefined);
      rounds.close(edition, index + 1);
    }
  });
}
