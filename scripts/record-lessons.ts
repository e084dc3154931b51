// Films the lessons anew after one has changed: npx tsx scripts/record-lessons.ts [ID…]
// It needs Chromium, a Chinese font, and an `ffmpeg` with libvpx on the PATH.
import { FILMS } from '#server/courses/films/films.ts';
import { filmFile } from '#server/lessons/reels.ts';
import { recordFilms } from './film.ts';

const ids = process.argv.slice(2).map(Number);
const wanted = FILMS.filter(({ id }) => ids.length === 0 || ids.includes(id));
await recordFilms(wanted.map((film) => ({ file: filmFile(film.id), shots: film.shots() })));
