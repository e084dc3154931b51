/*
 * Keeps the best times of players on each chapter and mixes them with invented climbs for the
 * house players, so that rankings and neighbours are drawn from both. Real climbs are stored in
 * the database, while the house ones are computed from hashes and held in memory. Progress is not
 * stored separately: the number of times in a climb is the number of levels passed, and the lists,
 * counts and rankings rest on that.
 */
import { createHash } from 'node:crypto';
import { levelCode } from '#protocol/level-code.ts';
import type { DEndgamePlayerInfo, DEndgameRank } from '#protocol/replies/levels.ts';
import { Service } from '../context.ts';
import { Players } from '../players/players.ts';
import type { Place } from './ladders.ts';

const CHAPTER_PLACES = 100;
const LEVEL_PLACES = 20;

/**
 * Level n has its time at index n - 1, and the array has no gaps, so its length is the number of
 * levels passed.
 */
interface Climb {
  playerId: string;
  chapter: string;
  /** The best time on each level passed, in milliseconds. */
  times: number[];
}

interface Score {
  playerId: string;
  level?: number;
  time: number;
}

/**
 * The pass type is not part of the key, so chapter codes must differ between the ladders of one
 * kind.
 */
const keyOf = ({ ladder, chapter }: Place) => `${ladder.kind}${chapter.code}`;

/** From 0 to 1, and the same for the same text. */
const lot = (text: string) => createHash('sha1').update(text).digest().readUInt16BE() / 2 ** 16;

/** Fewer house players get through the later chapters, and they take longer. */
function houseClimb(playerId: string, place: Place): Climb {
  const chapter = keyOf(place);
  // indexOf compares by identity, so the place must hold the very chapter object that is in its
  // ladder.
  const hardness = place.ladder.chapters.indexOf(place.chapter);
  const { size } = place.chapter;
  // With 110 levels and a lot of 0.5, the first chapter gives 165 * 0.5 ** 1.3, so 67 levels; the
  // third has the exponent 2.5 and gives 29. The factor 1.5 lets high lots reach past the end,
  // where min turns them into a cleared chapter.
  const passed = Math.min(size, Math.floor(1.5 * size * lot(playerId + chapter) ** (1.3 + 0.6 * hardness)));
  const pace = place.ladder.housePace ?? 1;
  // A lot of 0.5 on the first level makes 40 seconds in the first chapter and 80 in the third,
  // before the ladder's pace is applied.
  const seconds = (index: number) => (10 + index + 60 * lot(playerId + chapter + index)) * (1 + hardness / 2);
  return {
    playerId,
    chapter,
    times: Array.from({ length: passed }, (_, index) => Math.round(1000 * pace * seconds(index))),
  };
}

/** How far and how fast everyone has climbed each chapter. */
export class Standings extends Service {
  private readonly climbs = this.db.collection<Climb>('level_climbs');
  private readonly houseClimbs = new Map<string, Climb[]>();
  private readonly players = this.ctx.service(Players);

  passed(playerId: string, place: Place): number {
    return this.climb(playerId, place).times.length;
  }

  /** The level that the player stands on; none in a chapter that he has cleared. */
  current(playerId: string, place: Place): number | undefined {
    const passed = this.passed(playerId, place);
    return passed < place.chapter.size ? passed + 1 : undefined;
  }

  /** The level is an open one. */
  record(playerId: string, place: Place, level: number, time: number): void {
    const climb = this.climb(playerId, place);
    // A slower repeat leaves the old time: 38000 stays when 41000 comes in. Passing the next open
    // level appends; a level beyond that would leave a hole and inflate the length.
    climb.times[level - 1] = Math.min(time, climb.times[level - 1] ?? time);
    this.climbs.put(`${playerId}:${climb.chapter}`, climb);
  }

  clearedBy(place: Place): number {
    const { size } = place.chapter;
    // Without the check for 0, everyone would count as having cleared an empty chapter.
    return size === 0 ? 0 : this.everyone(place).filter(({ times }) => times.length >= size).length;
  }

  othersOn(levels: readonly number[], place: Place, viewerId: string): DEndgamePlayerInfo[] {
    return this.everyone(place)
      .filter(({ playerId, times }) => playerId !== viewerId && levels.includes(times.length + 1))
      .map(({ playerId, times }) => {
        const { avatar, nickName } = this.players.get(playerId);
        return { playerId, avatar, nickName, currentPoint: levelCode(place.chapter.code, times.length + 1) };
      });
  }

  chapterRanking(place: Place, viewerId: string): DEndgameRank {
    // Climbs without a time must go first, since reduce has no starting value and throws on an
    // empty array.
    const scores = this.everyone(place)
      .filter(({ times }) => times.length > 0)
      .map(({ playerId, times }) => ({ playerId, level: times.length, time: times.reduce((a, b) => a + b) }));
    return this.ranking(scores, CHAPTER_PLACES, viewerId);
  }

  levelRanking(place: Place, level: number, viewerId: string): DEndgameRank & { myPlace: number } {
    const scores = this.everyone(place).flatMap(({ playerId, times }) => {
      const time = times[level - 1];
      return time === undefined ? [] : [{ playerId, time }];
    });
    return this.ranking(scores, LEVEL_PLACES, viewerId);
  }

  forget(playerId: string): void {
    this.climbs.removeWhere('playerId', playerId);
  }

  private ranking(scores: Score[], places: number, viewerId: string) {
    // More levels come first, then less time. Scores from levelRanking carry no level, so there
    // the time alone decides. The sort changes the array in place, which is fine as both callers
    // build a new one.
    scores.sort((a, b) => (b.level ?? 0) - (a.level ?? 0) || a.time - b.time);
    const rankList = scores.slice(0, places).map(({ playerId, ...score }, rank) => {
      const { avatar, nickName } = this.players.get(playerId);
      return { rank, avatar, nickName, ...score };
    });
    // Searched in the full list, not the cut one, so a viewer in place 150 still learns it. It
    // counts from 1, unlike rank, and is 0 for a viewer without a score.
    return { rankList, myPlace: scores.findIndex(({ playerId }) => playerId === viewerId) + 1 };
  }

  private climb(playerId: string, place: Place): Climb {
    const chapter = keyOf(place);
    return this.climbs.get(`${playerId}:${chapter}`) ?? { playerId, chapter, times: [] };
  }

  private everyone(place: Place): Climb[] {
    const key = keyOf(place);
    const house = this.houseClimbs.get(key) ?? this.players.house().map(({ playerId }) => houseClimb(playerId, place));
    this.houseClimbs.set(key, house);
    // Stored climbs are read afresh each time and stand before the house ones. The sort is stable,
    // so a player wins a tie against a house player.
    return [...this.climbs.where('chapter', key), ...house];
  }
}
