/*
 * Answers the course hall's requests for lists, search, course pages, free courses, lesson films
 * and pictures. A handler picks courses from the catalogue by the request's parameters, then
 * passes them to `page` or `ranked`, which turn them into rows for the asking player. What depends
 * on the player, such as ownership and watched lessons, is held by `Library`. The setup function
 * also adds the order routes, whose paid orders end up in the same library.
 */
import { type CourseRow, type CourseTeacher, SearchKind } from '#protocol/replies/courses.ts';
import type { Context } from '../context.ts';
import type { Params } from '../params.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';
import type { Call, Routes } from '../router.ts';
import { COURSES, type Course, courseBy, tagsOf } from './catalogue.ts';
import { Library } from './library.ts';
import { orderRoutes } from './order-routes.ts';
import { CourseOrders } from './orders.ts';
import { drawPicture, PICTURES_PATH } from './pictures.ts';
import { TEACHERS } from './staff.ts';

/**
 * Copies three fields by name, so the other fields of a `Teacher`, such as `uid` and the school
 * texts, stay out of the reply.
 */
const shownTeacher = ({ avatar, name, introduce }: CourseTeacher): CourseTeacher => ({ avatar, name, introduce });

function ofGame(params: Params): Course[] {
  const asked = params.kind('type');
  return COURSES.filter(({ kind }) => kind === asked);
}

export default function courseRoutes(routes: Routes, ctx: Context): void {
  const library = () => ctx.service(Library);
  // A deleted player's courses must go with the account, so the library is told through the
  // `deleted` hook.
  ctx.service(Players).deleted.add((playerId) => library().forget(playerId));
  orderRoutes(routes, ctx);

  /** Never 0, which the app would not send, and never the same for two courses. */
  const newness = (course: Course) => COURSES.length - COURSES.indexOf(course);
  // Purchases decide and newness breaks ties. Newness runs from 1 to the number of courses, so it
  // cannot outweigh one purchase: with 10 courses, the oldest with 2 purchases scores 21 and the
  // newest with 1 scores 20. Scores therefore stay distinct, which the paging in `ranked` needs.
  const heat = (course: Course) => library().buyCount(course) * COURSES.length + newness(course);

  // The page is cut before rows are built, so the library is asked only about courses that are
  // sent.
  const page = ({ player, params }: Call, courses: Course[]) => ({
    list: params.page(courses).map((course) => library().row(player.playerId, course)),
  });

  function ranked({ player, params }: Call, scoreOf: (course: Course) => number): CourseRow[] {
    // With `score` given, the list goes on strictly below it, so the row with that score is not
    // sent again. Two courses with equal scores would break this, as one could be skipped. Without
    // `score` the limit is infinity and no row is cut.
    const below = params.optionalInt('score') ?? Number.POSITIVE_INFINITY;
    const rows = ofGame(params).map((course) => ({
      ...library().row(player.playerId, course),
      score: scoreOf(course),
    }));
    return params.page(rows.filter(({ score }) => score < below).sort((a, b) => b.score - a.score));
  }

  // Adds the player's waiting order to the library's view of the course. Without such an order,
  // `orderNo` and `payType` are undefined.
  function detail(playerId: string, course: Course) {
    const open = ctx.service(CourseOrders).openOrder(playerId, course);
    return { ...library().detail(playerId, course), orderNo: open?.orderNo, payType: open?.payType };
  }

  routes.get('api/course/tags', ({ params }) => tagsOf(params.kind('type')));
  routes.get('api/course/new/course/recommend', (call) => ranked(call, newness));
  routes.get('api/course/hot/course', (call) => ranked(call, heat));
  // Without the `free` flag each course of the game passes. With it, only those whose price is 0
  // or absent remain.
  routes.get('api/course/allOrFree', (call) =>
    page(
      call,
      ofGame(call.params).filter(({ price }) => !price || !call.params.flag('free')),
    ),
  );
  routes.get('api/course/other/course/recommend', (call) =>
    page(
      call,
      ofGame(call.params).filter(({ tagId }) => tagId === call.params.int('tagId')),
    ),
  );
  routes.get('api/course/search', (call) => {
    const { params } = call;
    // A missing or blank keyword becomes the empty string, which every text includes, so such a
    // search finds everything.
    const word = params.optionalText('keyWord')?.trim() ?? '';
    const has = (...texts: string[]) => texts.some((text) => text.includes(word));
    if (params.oneOf('type', [SearchKind.teachers, SearchKind.courses]) === SearchKind.teachers) {
      const found = Object.values(TEACHERS).filter(({ name, schoolName }) => has(name, schoolName));
      return { teachers: { list: params.page(found).map(shownTeacher) } };
    }
    // A course matches by its own name, its teacher's name or the title of one of its films.
    // Unlike the lists above, the search is not limited to one game.
    const found = COURSES.filter(({ name, teacher, films }) =>
      has(name, teacher.name, ...films.map(({ title }) => title)),
    );
    return { courseInfos: page(call, found) };
  });

  routes.get('api/course/detial', ({ player, params }) =>
    detail(player.playerId, courseBy('courseId', params.int('id'))),
  );
  routes.get('api/course/buy/free', ({ player: { playerId }, params }) => {
    const course = courseBy('courseId', params.int('id'));
    // `refuse` does not return, so a priced course never reaches `give` on this route.
    if (course.price) refuse('该课程需要购买');
    library().give(playerId, course);
    return detail(playerId, course);
  });
  routes.get('api/course/teacherInfo', ({ params }) =>
    shownTeacher(Object.values(TEACHERS).find(({ uid }) => uid === params.int('teacherUid')) ?? refuse('老师不存在')),
  );
  routes.get('api/course/user/data', ({ player }) => ({ uid: player.playerId }));

  // Gives the arguments that `filmAddress` and `markWatched` share, in their order. `as const`
  // makes it a tuple, which the spread into a fixed parameter list needs.
  const lessonOf = ({ player, params }: Call) =>
    [player.playerId, courseBy('courseId', params.int('courseId')), params.int('videoId')] as const;
  routes.get('api/course/video/url', (call) => ({ url: library().filmAddress(...lessonOf(call)) }));
  routes.get('api/course/watch/callBack', (call) => library().markWatched(...lessonOf(call)));

  routes.raw.get(`${PICTURES_PATH}/:courseId/:file`, (c) => {
    // The file name without `.svg` is the view: `cover.svg` gives `cover` and `0.svg` gives `0`. A
    // course id that is not a number becomes NaN, matches no course and ends as a 404.
    const picture = drawPicture(Number(c.req.param('courseId')), c.req.param('file').replace(/\.svg$/, ''));
    return picture ? c.body(picture, 200, { 'Content-Type': 'image/svg+xml' }) : c.notFound();
  });
}
