/*
 * Fills the server with house clubs, so that a game has clubs, furnished desks and played games
 * before any player founds one. Seeding runs per game when its clubs are first needed: for each of
 * six shapes it picks members from the house players, adds the club, furnishes its desks and, for
 * the two largest, plays sample games. These go through the ordinary game service with start times
 * in the past. Lookups by club number come through here as well, so they seed first.
 */
import { ServerColor } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { ClubKind, TableRule } from '#protocol/replies/clubs.ts';
import { DAY, MINUTE } from '../calendar.ts';
import type { Context } from '../context.ts';
import { Games } from '../game/games.ts';
import type { SampleGame } from '../game/plugin.ts';
import { pluginOf } from '../game/plugins.ts';
import { playSample } from '../game/seed.ts';
import { Players } from '../players/players.ts';
import { termsAt } from './club-games.ts';
import { type Club, Clubs, kindOfNumber } from './clubs.ts';
import { type Desk, Desks, type Sitter } from './desks.ts';

const STUDY_PASSWORD = '246810';
const QUICK: TableRule = { gameTime: 600, stepTime: 60, awardTime: 3, showType: 1 };
const SLOW: TableRule = { gameTime: 1800, stepTime: 180, awardTime: 0, showType: 0 };

/** The same six sizes for each game, the largest first. */
const SHAPES = [
  { members: 25, desks: 24, open: true, hasGames: true },
  { members: 21, desks: 12, open: false, hasGames: true },
  { members: 17, desks: 10, open: true },
  { members: 14, desks: 8, open: false },
  { members: 11, desks: 8, open: true },
  { members: 8, desks: 6, open: true },
];

const NAMES: Record<ClubKind, readonly (readonly [title: string, notice: string])[]> = {
  [GameKind.cchess]: [
    ['松风棋社', '以棋会友，来者是客。每晚八点快棋，周六下午慢棋。'],
    ['橘中雅集', '本社专研古谱残局，入社请稍候审核。'],
    ['楚河茶馆', '一壶清茶一盘棋，观棋不语真君子。'],
    ['过河卒俱乐部', '只进不退！本月主题：中炮对屏风马。'],
    ['槐树下棋摊', '街坊棋友天天见，输赢都不许急眼。'],
    ['少年象棋营', '写完作业再来下棋，下完记得复盘。'],
  ],
  [GameKind.chess]: [
    ['黑白格俱乐部', '欢迎各路棋友。每晚八点快棋，周日下午慢棋。'],
    ['王翼研究会', '本社每周研究一个开局，入社请稍候审核。'],
    ['骑士咖啡馆', '咖啡续杯，棋局不断，新朋友随时入座。'],
    ['升变棋社', '每个小兵都能成后！本月主题：车兵残局。'],
    ['海风国象角', '午休一盘棋，下午有精神。'],
    ['小棋手之家', '先出子，再易位，下完记得握手。'],
  ],
};

function sitter(ctx: Context, playerId: string | undefined, first: boolean): Sitter {
  // The first sat down two minutes ago and the second one minute ago, which keeps their order
  // clear.
  const since = ctx.clock.now() - (first ? 2 : 1) * MINUTE;
  return { playerId: playerId ?? '', side: first ? 'LEFT' : 'RIGHT', since, ready: false, house: true, host: first };
}

/** Two members play a sample at the desk. If it ends, the club's list has it as it has any other. */
function playAt(ctx: Context, club: Club, free: Desk, sample: SampleGame, pair: number, createdAt: number): void {
  const games = ctx.service(Games);
  // Pair 2 takes members 5 and 4: Number(true) is 1, so the host is the one with the higher index.
  const sitters = [true, false].map((first) => sitter(ctx, club.members[2 * pair + Number(first)], first));
  const desk = { ...free, rule: SLOW, sitters };
  const seats = sitters.map(({ playerId, host }) => ({
    playerId,
    color: host ? ServerColor.White : ServerColor.Black,
  }));
  const table = games.begin(games.open(termsAt(club, desk), seats, { createdAt }));
  // Saved with its game id before the moves are played, because the handler for ended games finds
  // the desk by that id.
  ctx.service(Desks).save({ ...desk, gameId: table.id, playing: true });
  playSample(table, sample);
  // Puts the desk back as it was before the game, with the host who was waiting there, if it had
  // one.
  if (!table.isPlaying) ctx.service(Desks).save(free);
}

function seedGames(ctx: Context, club: Club, desks: readonly Desk[], index: number): void {
  const samples = pluginOf(club.kind).samples ?? [];
  const now = ctx.clock.now();
  // The first three desks get past games by pairs 3 to 5, begun 407, 814 and 1221 minutes ago. For
  // the second club, index 1, they use samples 4, 5 and 6.
  for (const [place, desk] of desks.slice(0, 3).entries()) {
    const sample = samples[3 + place + index];
    if (sample) playAt(ctx, club, desk, { ...sample, resigned: true }, 3 + place, now - (place + 1) * 407 * MINUTE);
  }
  // The fourth desk has no host, so it can hold the game begun five minutes ago. A missing desk or
  // sample just means no game.
  const [live, sample] = [desks[3], samples[index]];
  if (live && sample) playAt(ctx, club, live, sample, 2, now - 5 * MINUTE);
}

/**
 * Members have separate parts, so nobody sits twice: 0 owns the club, 1 and 2 host desks, 3 lends
 * his name as provider, 4 and 5 play the recent game, and 6 to 11 the earlier ones.
 */
function furnish(ctx: Context, club: Club, count: number): Desk[] {
  const desks = ctx.service(Desks);
  const provider = ctx.service(Players).get(club.members[3] ?? club.ownerId).nickName;
  const hosted = (member: number, rule: TableRule) => ({ rule, sitters: [sitter(ctx, club.members[member], true)] });
  const special: Partial<Desk>[] = [
    {},
    { description: '十分钟快棋', ...hosted(1, QUICK) },
    { description: '慢棋细品', ...hosted(2, SLOW) },
    { description: '擂台桌' },
    { description: '研究室', password: STUDY_PASSWORD },
    { provider, expiresAt: ctx.clock.now() + 30 * DAY },
  ];
  // Desks beyond the sixth have no special entry, and spreading undefined leaves them plain.
  return desks.add(club, count).map((desk, index) => desks.save({ ...desk, ...special[index] }));
}

/** Call it when a game's clubs are first looked for, which keeps a start quick. */
export function seedClubs(ctx: Context, kind: ClubKind): void {
  // The key contains the kind, so seeding one game's clubs leaves the other's to be done in their
  // turn.
  ctx.db.seed(`clubs:${kind}`, () => {
    const house = ctx
      .service(Players)
      .house()
      .map(({ playerId }) => playerId);
    for (const [index, shape] of SHAPES.entries()) {
      const [title = '', greeting] = NAMES[kind][index] ?? [];
      // The club at index 3 starts 15 + kind places into the house list and wraps round to its
      // front. Neighbouring clubs thus share some members, and the first one taken is the owner.
      const first = 5 * index + kind;
      const members = [...house.slice(first), ...house.slice(0, first)].slice(0, shape.members);
      // The notice names the fifth desk, which is the fifth special entry in furnish; moving that
      // entry means changing this text.
      const notice = `${greeting}\n5号桌密码：${STUDY_PASSWORD}`;
      const ownerId = members[0] ?? '';
      const club = ctx.service(Clubs).add({ kind, title, notice, ownerId, members, open: shape.open, house: true });
      const desks = furnish(ctx, club, shape.desks);
      if (shape.hasGames) seedGames(ctx, club, desks, index);
    }
  });
}

/** The club of a number from outside, which may be the first that anybody asks for. */
export function clubByNumber(ctx: Context, id: number): Club {
  const kind = kindOfNumber(id);
  // A number that belongs to no game seeds nothing and goes straight to the lookup.
  if (kind) seedClubs(ctx, kind);
  return ctx.service(Clubs).get(id);
}
