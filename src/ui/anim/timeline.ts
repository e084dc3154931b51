import { observable } from '#engine/observable.ts';
import { Tween } from '#engine/tween.ts';

export enum TimeLineEnum {
  cnchess_eat = 'cnchess_eat',
  cnchess_general = 'cnchess_general',
  cnchess_teach_eat = 'cnchess_teach_eat',
  cnchess_endgame_eat = 'cnchess_endgame_eat',
  cnchess_endgame_general = 'cnchess_endgame_general',
  cnchess_teach_general = 'cnchess_teach_general',
  chess_general = 'chess_general',
  cnchess_toEffect = 'cnchess_toEffect',
}

export interface TimeLineStep {
  /** How long it takes to get to this look; 0 jumps. */
  duration: number;
  scale: number;
  alpha: number;
}

/** The word that flashes over a board on a check (200) or a capture (150). */
export function flashSteps(fadeTime: number): TimeLineStep[] {
  return [
    { duration: 0, scale: 2, alpha: 0 },
    { duration: 100, scale: 1, alpha: 1 },
    { duration: 300, scale: 1, alpha: 1 },
    { duration: fadeTime, scale: 2, alpha: 0 },
  ];
}

/** A scale and an opacity that move through steps, for a scene to read. */
export class TimeLine {
  @observable scale = 1;
  @observable alpha = 0;
  @observable playing = false;
  private tween: Tween | undefined;
  private steps: readonly TimeLineStep[] = [];
  private loop = false;
  private elapsed = 0;

  /** Starts from the first step, also when it is already playing. */
  play(steps: readonly TimeLineStep[], loop = false): void {
    this.steps = steps;
    this.loop = loop;
    this.playing = true;
    this.runFrom(0);
  }

  pause(): void {
    this.tween?.cancel();
  }

  resume(): void {
    if (this.playing && !this.tween?.running) this.runFrom(this.elapsed);
  }

  stop(): void {
    this.pause();
    this.playing = false;
    this.alpha = 0;
  }

  private runFrom(from: number): void {
    const to = this.steps.reduce((sum, step) => sum + step.duration, 0);
    this.pause();
    this.tween = new Tween({
      from,
      to,
      duration: to - from,
      onUpdate: (time) => this.seek(time),
      onComplete: () => {
        if (this.loop && to > 0) this.runFrom(0);
        else this.playing = false;
      },
    });
  }

  private seek(time: number): void {
    this.elapsed = time;
    let { scale, alpha } = this.steps[0] ?? this;
    let start = 0;
    for (const step of this.steps) {
      if (time < start) break;
      const share = step.duration > 0 ? Math.min(1, (time - start) / step.duration) : 1;
      scale += (step.scale - scale) * share;
      alpha += (step.alpha - alpha) * share;
      start += step.duration;
    }
    this.scale = scale;
    this.alpha = alpha;
  }
}

export class CTimeLine {
  private readonly timelines = new Map<TimeLineEnum, TimeLine>();

  /** Every board that asks for a name gets the same timeline. */
  getTimeLine(name: TimeLineEnum): TimeLine {
    const timeline = this.timelines.get(name) ?? new TimeLine();
    this.timelines.set(name, timeline);
    return timeline;
  }

  resumeTimeLine(): void {
    for (const timeline of this.timelines.values()) timeline.resume();
  }
}

export const TimeLineMgr = new CTimeLine();
