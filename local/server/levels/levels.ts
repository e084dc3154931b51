/*
 * Runs the level challenge: lists chapters and levels, hands a level out, and takes the report of
 * its pass or failure. What connects these calls is one stored try per player and game, written
 * when a level is handed out and needed when it is passed. Progress and times are kept by the
 * standings, life points and hint bags by services of their own. Steps that change several of
 * these run in one transaction, so a refusal halfway leaves nothing changed.
 */
import type { PassType, PlayableKind } from '#protocol/kinds.ts';
import { levelCode } from '#protocol/level-code.ts';
import {
  type DEndgameCheckPointPassPoint,
  type DEndgameGame,
  type DEndgameLevel,
  type DEndgameType,
  LevelRewardType,
  PointStatus,
} from '#protocol/replies/levels.ts';
import { DMallSignScene, DMallSignType, PropBillState } from '#protocol/spending.ts';
import { Service } from '../context.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';
import { Hints } from './hints.ts';
import type { Level, Reward } from './ladder.ts';
import { Ladders, type Place } from './ladders.ts';
import { Lives } from './lives.ts';
import { Standings } from './standings.ts';

/** The level that a player was last handed in one game. */
interface Try {
  playerId: string;
  code: string;
  startedAt: number;
  /** Until then it can be resumed for nothing. */
  runsUntil: number;
  /** The answer to its pass, for a client that has lost it and reports again. */
  pass?: DEndgameCheckPointPassPoint;
}

/** The level challenge of all games: hands levels out and takes their reports. */
export class Levels extends Service {
  /**
   * Keyed by player and kind, so handing out another level of the same game replaces the earlier
   * try.
   */
  private readonly tries = this.db.collection<Try>('level_tries');
  private readonly ladders = this.ctx.service(Ladders);
  private readonly standings = this.ctx.service(Standings);
  private readonly lives = this.ctx.service(Lives);
  private readonly hints = this.ctx.service(Hints);

  chapters(playerId: string, kind: PlayableKind, passType: PassType): DEndgameType[] {
    const ladder = this.ladders.of(kind).find((other) => other.passType === passType);
    if (!ladder) return [];
    return ladder.chapters.map((chapter) => {
      const { code, size } = chapter;
      const current = this.standings.current(playerId, { ladder, chapter });
      // Without a current level a chapter is either closed, with size 0, or cleared. A cleared one
      // names its last level, such as `A30`.
      const whenDone = size === 0 ? PointStatus.coming : PointStatus.cleared;
      return {
        bigPointCode: code,
        pointStatus: current ? PointStatus.open : whenDone,
        currentPoint: levelCode(code, current ?? size),
        totalCount: size,
        stopCount: this.standings.clearedBy({ ladder, chapter }),
      };
    });
  }

  /** `choose` picks the page out of all the level numbers. */
  page(playerId: string, place: Place, choose: (levels: number[]) => number[]): DEndgameLevel {
    const levels = choose(Array.from({ length: place.chapter.size }, (_, index) => index + 1));
    const passed = this.standings.passed(playerId, place);
    return {
      currentPoint: this.standings.current(playerId, place),
      smallPoints: levels.map((level) => {
        const reward = place.ladder.reward(level);
        // 1 means that there is a reward still to be earned. With 9 levels passed, level 10 has it
        // and level 5 no longer does.
        const statusReward = reward && level > passed ? 1 : 0;
        return { smallPointCode: String(level), statusReward, rewardType: reward?.type, rewardCount: reward?.count };
      }),
      playerList: this.standings.othersOn(levels, place, playerId),
    };
  }

  running(playerId: string, kind: PlayableKind): Try | undefined {
    const last = this.tries.get(`${playerId}:${kind}`);
    // A try with `runsUntil` 0 is never running. That holds for passed levels and for games
    // without life points.
    return last && last.runsUntil > this.clock.now() ? last : undefined;
  }

  handOut(playerId: string, kind: PlayableKind, code: string): DEndgameGame {
    const { place, number, level } = this.openLevel(playerId, kind, code);
    const { hasLife } = place.ladder;
    const now = this.clock.now();
    const running = this.running(playerId, kind);
    let countDown = level.seconds;
    // With 600 seconds, an immediate resumption answers 599, and one after 200.5 seconds rounds
    // 399.5 up to 400.
    if (running?.code === code) {
      // The full time would tell the client that the level is a fresh one.
      countDown = Math.min(level.seconds - 1, Math.ceil((running.runsUntil - now) / 1000));
    } else {
      // If there is no life left to take, the refusal keeps the try from being stored. A life
      // spent on a different level that was still running is not returned.
      this.db.transaction(() => {
        if (hasLife) this.lives.add(playerId, kind, -1);
        // Without life points every request starts the level afresh, with a new `startedAt`.
        const runsUntil = hasLife ? now + 1000 * level.seconds : 0;
        this.tries.put(`${playerId}:${kind}`, { playerId, code, startedAt: now, runsUntil });
      });
    }
    return {
      ...level.fields,
      bigPointCode: place.chapter.code,
      bigPointTitle: place.chapter.title,
      smallPointCode: String(number),
      smallPointTitle: level.title,
      countDown,
      tips: this.hints.count(playerId),
    };
  }

  /**
   * Removes the try and gives no life back. A report on a level other than the stored one changes
   * nothing.
   */
  fail(playerId: string, kind: PlayableKind, code: string): void {
    const key = `${playerId}:${kind}`;
    if (this.tries.get(key)?.code === code) this.tries.remove(key);
  }

  /** It may come late: the client's clock stands still in the background. */
  pass(playerId: string, kind: PlayableKind, code: string, answer: string): DEndgameCheckPointPassPoint {
    const key = `${playerId}:${kind}`;
    const last = this.tries.get(key);
    if (last?.code !== code) refuse('该关卡尚未开始');
    // Comes before the answer is judged and anything is recorded, so a repeated report can't pay
    // or return a life twice.
    if (last.pass) return last.pass;
    const { place, number, level } = this.openLevel(playerId, kind, code);
    if (!level.wins(answer)) refuse('答案不正确');
    // At least one second, which also covers a clock that was set back since the start.
    const time = Math.max(1000, this.clock.now() - last.startedAt);
    // Decided before `record` below, which may move the player's progress past this level.
    const reward = number > this.standings.passed(playerId, place) ? place.ladder.reward(number) : undefined;
    return this.db.transaction(() => {
      this.standings.record(playerId, place, number, time);
      if (place.ladder.hasLife) this.lives.add(playerId, kind, 1);
      if (reward) this.pay(playerId, kind, reward);
      // The next level and the rank are read after `record`, so they take this pass into account.
      const pass = {
        nextPoint: this.standings.current(playerId, place)?.toString(),
        passTime: Math.floor(time / 1000),
        rank: this.standings.levelRanking(place, number, playerId).myPlace,
        rewardType: reward?.type,
        reward: reward?.count,
      };
      // The try stays under its key to answer a repeated report, but with `runsUntil` 0 the next
      // `handOut` counts as a new start.
      this.tries.put(key, { ...last, runsUntil: 0, pass });
      return pass;
    });
  }

  forget(playerId: string): void {
    this.tries.removeWhere('playerId', playerId);
    for (const part of [this.standings, this.lives, this.hints]) part.forget(playerId);
  }

  private openLevel(
    playerId: string,
    kind: PlayableKind,
    code: string,
  ): { place: Place; number: number; level: Level } {
    const place = this.ladders.place(kind, code);
    // `A12` gives 12. `A02`, `A0` and a bare `A` don't match and give NaN, for which every
    // comparison is false; the negated test below therefore refuses them too.
    const number = Number(/^.([1-9]\d*)$/.exec(code)?.[1]);
    if (!(number <= place.chapter.size)) refuse('关卡不存在');
    // After 9 passed levels, 10 is open and 11 is refused. Levels already passed may be played
    // again.
    if (number > this.standings.passed(playerId, place) + 1) refuse('请先通过前面的关卡');
    return { place, number, level: place.chapter.level(number) ?? refuse('关卡不存在') };
  }

  /**
   * Runs inside the transaction of `pass`, so the reward and the record of the pass are stored
   * together.
   */
  private pay(playerId: string, kind: PlayableKind, { type, count }: Reward): void {
    const cause = { type: DMallSignType.REWARD, scene: DMallSignScene.PASS_POINT, chessType: kind };
    if (type === LevelRewardType.gold) this.ctx.service(Players).credit(playerId, 'goldCoin', count, cause);
    else this.hints.add(playerId, count, PropBillState.levelReward);
  }
}
