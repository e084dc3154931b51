/*
 * Connects the daily sudoku's routes to the services that decide. Handlers read the parameters,
 * and those given a question number resolve it through `puzzleOf`, so an unknown or unpublished
 * puzzle is refused before any attempt is touched.
 */
import { EPayType } from '#protocol/replies/shop.ts';
import type { Context } from '../context.ts';
import type { Params } from '../params.ts';
import { Ledger } from '../players/ledger.ts';
import { Players } from '../players/players.ts';
import type { Routes } from '../router.ts';
import { SudokuAttempts } from './attempts.ts';
import { readDay, SudokuDays } from './days.ts';

/**
 * Bounds the move list, which grows with each entry, corrected ones included.
 */
const MOVES_LENGTH = 100_000;

export default function sudokuDailyRoutes(routes: Routes, ctx: Context): void {
  const attempts = () => ctx.service(SudokuAttempts);
  const puzzleOf = (params: Params) => ctx.service(SudokuDays).get(params.int('questionNo'));
  // The ranking looks up every player it lists, so a deleted player's attempts have to go as well.
  ctx.service(Players).deleted.add((playerId) => attempts().forget(playerId));

  routes.get('api/sudoku/daily/question/day', ({ player, params }) => {
    const day = params.has('day') ? readDay(params.text('day')) : ctx.service(SudokuDays).today;
    return attempts().questions(player.playerId, day);
  });
  routes.get('api/sudoku/daily/question/answer/start', ({ player, params }) => {
    attempts().start(player.playerId, puzzleOf(params));
    return null;
  });
  routes.post('api/sudoku/daily/question/answer/submit', ({ player, params }) => {
    // A missing field does not refuse the request; it is judged as empty text.
    const grid = params.optionalText('submitAnswer') ?? '';
    const moves = params.optionalText('answerSequence', MOVES_LENGTH) ?? '';
    return attempts().submit(player.playerId, puzzleOf(params), grid, moves);
  });
  routes.get('api/sudoku/daily/question/history', ({ player, params }) =>
    attempts().history(player.playerId, params.optionalText('yearMonth')),
  );
  routes.get('api/sudoku/daily/question/rank', ({ player, params }) => {
    const puzzle = puzzleOf(params);
    // Taken from the whole ranking, so players see their own place even when the requested page
    // does not list them.
    const place = attempts().placeOf(player.playerId, puzzle);
    const list = attempts().ranking(puzzle, (rows) => params.page(rows));
    return { pageInfo: { list }, place: place ? { place } : undefined };
  });
  routes.get('api/sudoku/daily/question/feather/record', ({ player, params }) => {
    // Spending is filtered out before paging, so that pages are filled with gains alone.
    const gains = ctx
      .service(Ledger)
      .bills(player.playerId, EPayType.FEATHER)
      .filter(({ count }) => count > 0);
    const list = params
      .page(gains)
      .map(({ count, createTime, type, productName = '羽毛入账' }) => ({ count, createTime, type, productName }));
    return { list };
  });
}
