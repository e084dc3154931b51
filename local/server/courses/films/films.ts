/*
 * Turns scripts and sudoku lessons into films that can draw their own cover and shots. A board
 * film replays its moves on a new game for each call and hands the positions to drawScene; a
 * sudoku film lets frameSvg draw the lesson's steps. Both kinds end up in FILMS, where the
 * catalogue looks them up by id, so ids must not repeat across the sources.
 */
import { GameKind, type PlayableKind } from '#protocol/kinds.ts';
import { frameSvg, LESSONS, type Lesson } from '../../lessons/lessons.ts';
import { drawScene } from './drawing.ts';
import { REPLAYS } from './replay.ts';
import { SCRIPTS, type Script } from './scripts.ts';
import { SUDOKU_SCRIPTS } from './sudoku-scripts.ts';

export interface Shot {
  svg: string;
  seconds: number;
}

/** One lesson of a course. scripts/record-lessons.ts makes its file from its shots. */
export interface Film {
  id: number;
  kind: PlayableKind;
  title: string;
  detail: string;
  /** Under a title of five characters at most. */
  cover(title: string): string;
  shots(): Shot[];
}

const STEP_SECONDS = 4;

function boardFilm({ start, steps, ...facts }: Script): Film {
  const { kind, title } = facts;
  return {
    ...facts,
    cover(heading) {
      const game = REPLAYS[kind](start);
      // Stops one move short of the end, so the cover shows the position before the finishing
      // move.
      for (const move of steps.flatMap(({ moves }) => moves).slice(0, -1)) game.play(move);
      return drawScene(kind, { pieces: game.pieces() }, heading);
    },
    shots() {
      // One game serves the whole film, so the steps must be handled in order: each goes on from
      // where the last one stopped.
      const game = REPLAYS[kind](start);
      return steps.flatMap(({ caption, moves, marks }) => {
        const scenes = moves.map((move) => {
          const moved = game.play(move);
          if (!moved) throw new Error(`${title}: ${move} is illegal`);
          // The pieces are read straight after the move, as the next move changes the game.
          return { moved, pieces: game.pieces() };
        });
        // The last move shares its picture with the step's rings. A step without moves pops
        // nothing and still gets one picture of the current position.
        const last = { ...scenes.pop(), pieces: game.pieces(), marks: marks.map(game.spotOf) };
        return [
          ...scenes.map((scene) => ({ svg: drawScene(kind, scene, title, caption), seconds: 1 })),
          { svg: drawScene(kind, last, title, caption), seconds: Math.max(2, STEP_SECONDS - scenes.length) },
        ];
      });
    },
  };
}

function sudokuFilm(lesson: Lesson): Film {
  const { id, title, detail, steps } = lesson;
  return {
    id,
    kind: GameKind.sudoku,
    title,
    detail,
    cover: (heading) => frameSvg({ ...lesson, title: heading }),
    shots: () => steps.map((step) => ({ svg: frameSvg(lesson, step), seconds: STEP_SECONDS })),
  };
}

export const FILMS: readonly Film[] = [...[...LESSONS, ...SUDOKU_SCRIPTS].map(sudokuFilm), ...SCRIPTS.map(boardFilm)];
