/*
 * Creates the opponents for four board games, each a `RemoteOpponent` typed by the question it
 * takes and the answer it gives. The worker is passed as a function, so calling a creator here
 * does not itself evaluate `new Worker`.
 */
import type { CChessQuestion } from '#rules/cchess/question.ts';
import type { CheckersQuestion } from '#rules/checkers/model.ts';
import type { ChessAnswer, ChessQuestion } from '#rules/chess/question.ts';
import type { GobangPoint, GobangQuestion } from '#rules/gobang/model.ts';
import { RemoteOpponent } from './workers/remote-opponent.ts';

// The bundler finds a worker only by this exact form of `new Worker`, so it is spelled out for each.

export const createCChessOpponent = () =>
  new RemoteOpponent<CChessQuestion, number>(
    () => new Worker(new URL('./workers/cchess.ts', import.meta.url), { type: 'module' }),
  );

export const createChessOpponent = () =>
  new RemoteOpponent<ChessQuestion, ChessAnswer>(
    () => new Worker(new URL('./workers/chess.ts', import.meta.url), { type: 'module' }),
  );

/**
 * The answer may be `undefined`, so the caller has to allow for no point.
 */
export const createGobangOpponent = () =>
  new RemoteOpponent<GobangQuestion, GobangPoint | undefined>(
    () => new Worker(new URL('./workers/gobang.ts', import.meta.url), { type: 'module' }),
  );

/**
 * Nothing ties these type arguments to the worker's script, so a change of its answer must be made
 * here too.
 */
export const createCheckersOpponent = () =>
  new RemoteOpponent<CheckersQuestion, string>(
    () => new Worker(new URL('./workers/checkers.ts', import.meta.url), { type: 'module' }),
  );
