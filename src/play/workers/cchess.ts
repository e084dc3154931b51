/*
 * Answers the page's questions with cchessOpponent inside a worker.
 */
import { cchessOpponent } from '#rules/cchess/opponent.ts';
import { serve } from './serve.ts';

serve(cchessOpponent);
