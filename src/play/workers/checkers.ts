/*
 * Answers the page's questions with checkersOpponent inside a worker.
 */
import { checkersOpponent } from '#rules/checkers/search.ts';
import { serve } from './serve.ts';

serve(checkersOpponent);
