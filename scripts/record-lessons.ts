// Films the teaching videos anew after a lesson has changed: npx tsx scripts/record-lessons.ts
import { frameSvg, LESSONS } from '#server/lessons/lessons.ts';
import { recordFilm } from './film.ts';

for (const lesson of LESSONS) {
  const frames = lesson.steps.map((step) => frameSvg(lesson, step));
  await recordFilm(new URL(`../local/server/lessons/films/${lesson.id}.webm`, import.meta.url), frames);
}
