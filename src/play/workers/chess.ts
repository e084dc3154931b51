/*
 * Answers the page's questions with chessOpponent inside a worker.
 */
import { chessOpponent } from '#rules/chess/opponent.ts';
import { serve } from './serve.ts';

serve(chessOpponent);
