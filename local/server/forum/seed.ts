/*
 * Turns the THREADS list into forum posts with replies, all written by house players and dated
 * back from the present clock. The generator is seeded with the number of threads, so an unchanged
 * list draws the same numbers on each run. Each post is added before its replies, because they
 * carry its id.
 */
import { seededRandom } from '#rules/opponent.ts';
import { HOUR } from '../calendar.ts';
import type { Context } from '../context.ts';
import { Pictures } from '../pictures/pictures.ts';
import { Players } from '../players/players.ts';
import { drawFigure, makeFigure } from './figures.ts';
import { Forum } from './forum.ts';
import { THREADS } from './threads.ts';

const POST_SPACING = 13.7 * HOUR;
const MOST_LIKES = 14;

/** The house players' threads, dated back from the first time that anyone asks for the forum. */
export function seedForum(ctx: Context): void {
  const { posts, replies } = ctx.service(Forum);
  const house = ctx
    .service(Players)
    .house()
    .map(({ playerId }) => playerId);
  // Wraps round when there are more places than house players. With no house players the remainder
  // is NaN and the lookup finds nothing, hence the fallback.
  const member = (place: number) => house[place % house.length] ?? '';
  const random = seededRandom(THREADS.length);
  const now = ctx.clock.now();

  for (const [place, { title, content, pinned = false, figures = [], answers }] of THREADS.entries()) {
    // The last thread lies between half a spacing and one spacing back, the one before it between
    // 1.5 and 2, so times rise with the place and none lies in the future.
    const sendTime = Math.round(now - (THREADS.length - place - random() / 2) * POST_SPACING);
    const photos = figures.map((kind) => ctx.service(Pictures).drawn(drawFigure(makeFigure(kind))));
    const post = posts.add((id) => ({
      id,
      playerId: member(place),
      title,
      content,
      photos,
      sendTime,
      pinned,
      deleted: false,
    }));
    // Dividing by one more than the number of answers keeps the last reply before now: three
    // answers fall at 1/4, 2/4 and 3/4 of the stretch used.
    const gap = ((now - sendTime) * (0.2 + 0.8 * random())) / (answers.length + 1);
    for (const [turn, answer] of answers.entries()) {
      replies.add((id) => ({
        id,
        forumId: post.id,
        playerId: member(place + 7 * (turn + 1)),
        content: answer,
        createTime: Math.round(sendTime + gap * (turn + 1)),
        likedBy: house.slice(0, Math.floor(random() ** 2 * MOST_LIKES)),
      }));
    }
  }
}
