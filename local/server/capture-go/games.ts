/*
 * Runs the capture go games, at most one for each player. A game is stored as its codes, its start
 * and its plays, and the position is rebuilt from these whenever it is needed. Reads go through
 * boutOf, which ends an overdue game on the way. Won, lost, given up or out of time, a game closes
 * in finish, which books the result in the progress.
 */
import { GameRespCode } from '#protocol/codes.ts';
import {
  CAPTURE_PASSED,
  type CaptureCodes,
  type CaptureCounts,
  type DCEatEnd,
  type DCEatMove,
  type DCEatQuestion,
} from '#protocol/go-capture.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { encodeGoMove } from '#rules/go/gtp.ts';
import { type GoPlay, readGoMove } from '#rules/go/replay.ts';
import { isPass } from '#rules/sgf/plays.ts';
import type { Cancel } from '../clock.ts';
import { Service } from '../context.ts';
import type { CaptureLevel } from '../puzzles/go/capture/bank.ts';
import { CaptureGame } from '../puzzles/go/capture/game.ts';
import { sgfOf } from '../puzzles/go/position.ts';
import { refuse } from '../reply.ts';
import { Hub } from '../socket/hub.ts';
import type { SocketRequest } from '../socket/message.ts';
import { CaptureProgress, chapterOf } from './progress.ts';

export const LEVEL_TIME = 180_000;
const POINTS_A_STONE = 50;

/** A running game. The player is always to move. */
interface Bout extends CaptureCodes {
  playerId: string;
  startedAt: number;
  /**
   * Both sides in turn. Between two requests the number is even, because the reply is stored
   * together with the move that it answers.
   */
  plays: GoPlay[];
}

const levelOf = ({ bigCode, smallCode }: CaptureCodes): CaptureLevel =>
  chapterOf(bigCode).levels.find((level) => level.smallCode === smallCode) ?? refuse('关卡不存在');

const gameOf = (bout: Bout) => new CaptureGame(levelOf(bout), bout.plays);

/** Each side has as many moves as the board has points. */
function countsOf({ captureNum, aiCaptureNum, size, plays }: CaptureGame): Required<CaptureCounts> {
  // On a 5 by 5 board, one play leaves 24.5, so the player has 24 moves left and the computer
  // still 25. After the reply both have 24.
  const left = size * size - plays.length / 2;
  return { captureNum, aiCaptureNum, surplusNum: Math.floor(left), aiSurplusNum: Math.ceil(left) };
}

/** Timers do not outlive a restart, so an overdue game is also ended whenever it is read. */
export class CaptureGames extends Service {
  private readonly bouts = this.db.collection<Bout>('capture_go_games');
  private readonly progress = this.ctx.service(CaptureProgress);
  private readonly alarms = new Map<string, Cancel>();

  running(playerId: string): CaptureCodes | undefined {
    const bout = this.boutOf(playerId);
    return bout && { bigCode: bout.bigCode, smallCode: bout.smallCode };
  }

  /** A game that still runs is resumed, whichever level is asked for. */
  question(playerId: string, codes: CaptureCodes): DCEatQuestion {
    // An overdue game is ended first, so the life that it costs is already gone when begin counts
    // them.
    const bout = this.boutOf(playerId) ?? this.begin(playerId, codes);
    const level = levelOf(bout);
    const { bigCode, smallCode, title, color, target: captureLimit } = level;
    const examineTime = LEVEL_TIME - this.timeUsed(bout);
    // Asking again for a running game would otherwise leave a second timer behind.
    this.alarms.get(playerId)?.();
    // The alarm only reads the game. By then the time is used up, so the read itself ends it and
    // pushes the result.
    this.alarms.set(
      playerId,
      this.clock.after(examineTime, () => void this.boutOf(playerId)),
    );
    const book = sgfOf(level, bout.plays);
    return { bigCode, smallCode, title, color, captureLimit, examineTime, book, ...countsOf(gameOf(bout)) };
  }

  move(request: SocketRequest): void {
    const { playerId, params } = request;
    const bout = this.boutOf(playerId) ?? refuseIdle();
    const game = gameOf(bout);
    const play = readGoMove(params.text('cmd'), game.size);
    // A move meant for another level must not land in the game that is running.
    if (params.text('smallCode') !== bout.smallCode) refuse('该关卡尚未开始');
    if (play && play.color !== game.task.color) refuse('还没有轮到该方落子');
    if (!play || isPass(play) || !game.allows(play)) refuse('当前位置无法落子！', GameRespCode.ILLEGAL_MOVE);

    // Plays on the shared game and then counts, so each message shows the state right after its
    // own move.
    const made = (next: GoPlay): DCEatMove => {
      game.play(next);
      return { cmd: encodeGoMove(next.color, next.pt, game.size), ...countsOf(game) };
    };
    const echo = made(play);
    // A winning move gets no reply, and the game ends with the player's stone.
    const reply = game.isWon ? undefined : made(game.reply());
    const played = this.bouts.put(playerId, { ...bout, plays: game.plays });
    // The player also loses when he has no moves left: on a 5 by 5 board, after 50 plays.
    const end = game.isWon || game.isLost || countsOf(game).surplusNum === 0 ? this.finish(played) : undefined;
    // The client gets its own move first, then the computer's, then the end. The result is already
    // stored by then.
    request.reply(echo);
    if (reply) this.push(playerId, GameOp.EXAM_MOVE, reply);
    if (end) this.push(playerId, GameOp.EXAM_END, end);
  }

  /**
   * A stored game is never a won one, since move finishes it at once, so giving up always costs a
   * life.
   */
  giveUp(playerId: string): DCEatEnd {
    return this.finish(this.boutOf(playerId) ?? refuseIdle());
  }

  forget(playerId: string): void {
    this.bouts.remove(playerId);
    this.progress.forget(playerId);
  }

  private begin(playerId: string, codes: CaptureCodes): Bout {
    if (!this.progress.isOpen(playerId, levelOf(codes))) refuse('请先通过前面的关卡');
    if (this.progress.lives(playerId) <= 0) refuse('今日生命值不足，请明日再来');
    return this.bouts.put(playerId, { ...codes, playerId, startedAt: this.clock.now(), plays: [] });
  }

  private boutOf(playerId: string): Bout | undefined {
    const bout = this.bouts.get(playerId);
    if (!bout || this.timeUsed(bout) < LEVEL_TIME) return bout;
    this.push(playerId, GameOp.EXAM_END, this.finish(bout));
    return undefined;
  }

  private timeUsed({ startedAt }: Bout): number {
    // Capped, so a game found hours later, after a restart, still counts as 180,000 ms.
    return Math.min(LEVEL_TIME, this.clock.now() - startedAt);
  }

  /** A pass earns points for its stones, and one for each second that is left. */
  private finish(bout: Bout): DCEatEnd {
    const { playerId } = bout;
    const level = levelOf(bout);
    const { isWon, captureNum } = gameOf(bout);
    const passTime = this.timeUsed(bout);
    // Three stones in 62.5 seconds give 150 points and 117 for the whole seconds left, 267 in all.
    // A lost game scores 0.
    const score = isWon ? POINTS_A_STONE * captureNum + Math.floor((LEVEL_TIME - passTime) / 1000) : 0;
    // Removing the game and booking its result belong together, or a result could be lost or
    // counted twice. A loss is dated to the moment when the time ran out, not to when it was
    // noticed.
    this.db.transaction(() => {
      this.bouts.remove(playerId);
      if (isWon)
        this.progress.recordPass(playerId, level, { captureNum, score, passTime: Math.floor(passTime / 1000) });
      else this.progress.recordLoss(playerId, bout.startedAt + passTime);
    });
    this.alarms.get(playerId)?.();
    this.alarms.delete(playerId);
    // Levels are numbered from 1, so the number of this level is the index of the next.
    const next = isWon ? chapterOf(level.bigCode).levels[level.number] : undefined;
    // The time is in milliseconds here, while the progress keeps whole seconds.
    return { result: isWon ? CAPTURE_PASSED : 0, captureNum, passTime, score, lastSmallCode: next?.smallCode ?? '' };
  }

  private push(playerId: string, op: GameOp, body: DCEatMove | DCEatEnd): void {
    this.ctx.service(Hub).push(playerId, { op, kind: GameKind.eat, body });
  }
}

export function refuseIdle(): never {
  refuse('游戏已经结束', GameRespCode.EXAM_OVER);
}
