import type { CChessQuestion } from '#rules/cchess/question.ts';
import { RemoteOpponent } from './opponent.ts';

// The bundler finds a worker only by this exact form of `new Worker`, so it is spelled out for each.

export const createCChessOpponent = () =>
  new RemoteOpponent<CChessQuestion, number>(
    () => new Worker(new URL('./workers/cchess.ts', import.meta.url), { type: 'module' }),
  );
