/*
 * Answers the page's questions with gobangOpponent inside a worker.
 */
import { gobangOpponent } from '#rules/gobang/engine/opponent.ts';
import { serve } from './serve.ts';

serve(gobangOpponent);
