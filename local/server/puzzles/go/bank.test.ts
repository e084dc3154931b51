/*
 * Replays every problem of the chapters and the contest through the real rules and asks the judge
 * at each step. The record written from a problem is read back first, so the writing of positions
 * is tested along with the table.
 */
import { expect, it } from 'vitest';
import { GoGame } from '#rules/go/game.ts';
import { readGoRecord } from '#rules/go/replay.ts';
import { PROBLEM_SIZE } from '../../game/go/problems.ts';
import { contestProblems, goChapters, judgeAnswer } from './bank.ts';
import { sgfOf } from './position.ts';

const problems = [...goChapters.flatMap(({ levels }) => levels), ...contestProblems];

it('holds four full chapters and the contest, and no problem twice', () => {
  expect(goChapters.map(({ levels }) => levels.length)).toEqual([25, 25, 25, 25]);
  expect(contestProblems).toHaveLength(60);
  // Ids are cut from a hash of the player and the position, so this catches a repeated problem and
  // a chance collision alike.
  expect(new Set(problems.map(({ id }) => id)).size).toBe(problems.length);
});

it('takes every line, which is legal and free of ko, and no other move at any point of it', () => {
  for (const problem of problems) {
    const sgf = sgfOf(problem, problem.line);
    const { size, setUp, plays } = readGoRecord(sgf);
    const game = new GoGame(size, 0, [], setUp);
    // An odd number of plays means that the player has both the first move and the last.
    expect([size, game.board.isValid(), plays.length % 2], sgf).toEqual([PROBLEM_SIZE, true, 1]);
    for (const [index, play] of plays.entries()) {
      expect(game.allows(play), sgf).toBe(true);
      // One point to the right stands for any wrong move; it is judged before the right one is
      // played.
      const beside = { ...play, pt: { ...play.pt, x: play.pt.x + 1 } };
      expect(judgeAnswer(problem, [...game.plays, beside]), sgf).toEqual({ isRight: false });
      game.play(play);
      expect(game.board.koInfo.sign, sgf).toBe(0);
      // Odd indexes are the computer's moves, after which no answer is due. At the end of the line
      // the reply is undefined, which toEqual treats as absent.
      const verdict = index % 2 ? { isRight: false } : { isRight: true, reply: plays[index + 1] };
      expect(judgeAnswer(problem, game.plays), sgf).toEqual(verdict);
    }
  }
});
