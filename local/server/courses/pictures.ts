/*
 * Builds the addresses of course pictures and draws the picture that such an address names. Both
 * directions must agree on the view: `cover`, or the index of a lesson from 0.
 */
import { COURSES, type Course } from './catalogue.ts';

export const PICTURES_PATH = '/local/courses';

const address = ({ courseId }: Course, view: string | number) => `${PICTURES_PATH}/${courseId}/${view}.svg`;

export const coverOf = (course: Course): string => address(course, 'cover');

/** The opening picture of each lesson. */
export const stillsOf = (course: Course): string[] => course.films.map((_, index) => address(course, index));

export function drawPicture(courseId: number, view: string): string | undefined {
  const course = COURSES.find((each) => each.courseId === courseId);
  // The cover is made from the course's last film.
  if (view === 'cover') return course?.films.at(-1)?.cover(course.heading);
  // A view that is not a number, or is beyond the last lesson, finds no film and gives undefined,
  // which the route answers with a 404.
  return course?.films[Number(view)]?.shots()[0]?.svg;
}
