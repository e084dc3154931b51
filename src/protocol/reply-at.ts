import type { Endpoint } from './endpoints/endpoint.ts';
import type { GAME_LIST_PATHS } from './endpoints/game.ts';
import type { Replies } from './replies.ts';

/** Every file of endpoint tables. A new one joins here, or the local server cannot name its paths. */
type TableFile =
  | typeof import('./endpoints/account.ts')
  | typeof import('./endpoints/book.ts')
  | typeof import('./endpoints/card.ts')
  | typeof import('./endpoints/classroom.ts')
  | typeof import('./endpoints/clubs.ts')
  | typeof import('./endpoints/competition.ts')
  | typeof import('./endpoints/course.ts')
  | typeof import('./endpoints/course-order.ts')
  | typeof import('./endpoints/daily.ts')
  | typeof import('./endpoints/events.ts')
  | typeof import('./endpoints/exam.ts')
  | typeof import('./endpoints/game.ts')
  | typeof import('./endpoints/gift.ts')
  | typeof import('./endpoints/level.ts')
  | typeof import('./endpoints/lobby.ts')
  | typeof import('./endpoints/new-year.ts')
  | typeof import('./endpoints/news.ts')
  | typeof import('./endpoints/number-rank.ts')
  | typeof import('./endpoints/player.ts')
  | typeof import('./endpoints/school.ts')
  | typeof import('./endpoints/shop.ts')
  | typeof import('./endpoints/social.ts')
  | typeof import('./endpoints/sudoku-daily.ts')
  | typeof import('./endpoints/sudoku-exams.ts')
  | typeof import('./endpoints/territory.ts')
  | typeof import('./endpoints/tournament.ts')
  | typeof import('./endpoints/wallet.ts');

/** The paths that the client calls without a row in a table. */
type RowlessPath = ValueOf<typeof GAME_LIST_PATHS> | 'api/picture/uploadByBase64' | 'api/im/cid';

type ValueOf<T> = T extends unknown ? T[keyof T] : never;
type RowsOf<Table> = Table extends unknown
  ? {
      [Method in keyof Table]: Table[Method] extends Endpoint<never, infer Path>
        ? { method: Method; path: Path }
        : never;
    }[keyof Table]
  : never;
type Row = RowsOf<ValueOf<TableFile>>;

/** A path that the client calls. */
export type ApiPath = Row['path'] | RowlessPath;

type TypedMethodAt<Path> = Extract<Row, { path: Path }>['method'] & keyof Replies;

/** The `result` that a path answers with: the reply of a method that calls it, or `unknown` while none declares one. */
export type ReplyAt<Path extends ApiPath> = [TypedMethodAt<Path>] extends [never]
  ? unknown
  : Replies[TypedMethodAt<Path>];
