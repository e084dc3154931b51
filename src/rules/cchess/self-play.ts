/*
 * Plays the computer against itself from the start position and logs the board after each move,
 * until a verdict falls or the move limit is reached. Each turn hands the whole game so far to a
 * new search.
 */
import type { ThinkEnv } from '../opponent.ts';
import { BOARD_SQUARES } from './geometry.ts';
import { judge, type Verdict } from './judge.ts';
import { CChessLevel } from './model.ts';
import { move2Iccs, START_FEN } from './notation.ts';
import { cchessOpponent } from './opponent.ts';
import { F_CCPos } from './position.ts';
import { thinkingMillis } from './question.ts';

/**
 * Counts single moves, so 25 is twelve full rounds and one more red move.
 */
const MAX_MOVES = 25;
const COLUMNS = 9;
/** By piece code. */
const FACES = '一一一一一一一一帅仕相馬車砲兵一将士象马车炮卒';

/** The last move and the board as text, black's back rank first. */
export function printBoard(pos: F_CCPos): string {
  const { length } = pos.mvList;
  const last = pos.mvList.at(-1);
  // The list has one sentinel, so its length is even after a red move: 2 after the first gives "1.
  // ", and black's reply gets no number.
  const heading = last ? [(length % 2 ? '' : `${length / 2}. `) + move2Iccs(last)] : [];
  const faces = BOARD_SQUARES.map((sq) => FACES.charAt(pos.squares[sq] ?? 0)).join('');
  return [...heading, ...(faces.match(new RegExp(`.{${COLUMNS}}`, 'g')) ?? [])].join('\n');
}

/** A developer's check: the computer plays both sides for twelve rounds. */
export function startAiVsAi(env: ThinkEnv, log: (text: string) => void): Verdict | undefined {
  const pos = new F_CCPos(START_FEN);
  const millis = thinkingMillis(CChessLevel.Level_Simple);
  log(printBoard(pos));
  for (let count = 0; count < MAX_MOVES; count++) {
    pos.makeMove(cchessOpponent({ fen: START_FEN, moves: pos.mvList.slice(1), millis }, env));
    log(printBoard(pos));
    const verdict = judge(pos);
    if (verdict) return verdict;
  }
  log('12轮游戏自动结束');
  return undefined;
}
