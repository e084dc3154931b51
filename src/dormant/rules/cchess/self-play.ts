/*
 * Lets the computer play against itself from the start position and logs the board after each
 * move. One position object carries the game, and its move list is handed to the opponent anew
 * each turn. The game ends with the judge's verdict, or with undefined once the round limit is
 * passed.
 */
import { printBoard, recordLastMove } from '#rules/cchess/dump.ts';
import { judge, type Verdict } from '#rules/cchess/judge.ts';
import { CChessLevel } from '#rules/cchess/model.ts';
import { START_FEN } from '#rules/cchess/notation.ts';
import { cchessOpponent } from '#rules/cchess/opponent.ts';
import { F_CCPos } from '#rules/cchess/position.ts';
import { thinkingMillis } from '#rules/cchess/question.ts';
import type { ThinkEnv } from '#rules/opponent.ts';

const MAX_ROUNDS = 12;

/** A developer's check: the computer plays both sides for twelve rounds. */
export function startAiVsAi(env: ThinkEnv, log: (text: string) => void): Verdict | undefined {
  const pos = new F_CCPos(START_FEN);
  const millis = thinkingMillis(CChessLevel.Level_Simple);
  log(printBoard(pos));
  // The round belongs to the move just made, so the loop stops after the first move of round 13.
  while (recordLastMove(pos).round <= MAX_ROUNDS) {
    pos.makeMove(cchessOpponent({ fen: START_FEN, moves: pos.mvList.slice(1), millis }, env));
    log(printBoard(pos));
    const verdict = judge(pos);
    if (verdict) return verdict;
  }
  log('12轮游戏自动结束');
  return undefined;
}
