/*
 * Runs the problem library through its HTTP paths on a test server, with a real contest problem
 * filed as wrong for a fresh player. One test follows an answer from first move to solved, the
 * other the payment for seeing the solution.
 */
import { expect, it } from 'vitest';
import { SolveTab } from '#protocol/replies/go-puzzles.ts';
import { writeNodes } from '#rules/sgf/plays.ts';
import { Hints } from '../levels/hints.ts';
import { contestProblems } from '../puzzles/go/bank.ts';
import { testServer } from '../testing/server.ts';
import { ProblemLibrary } from './library.ts';

/**
 * Three moves are the shortest line with a move, a reply and a closing move, so both the "goes on"
 * and the "solved" verdicts can be reached.
 */
const { id: qid = 0, line = [] } = contestProblems.find((problem) => problem.line.length === 3) ?? {};

async function withWrongAnswer() {
  const server = await testServer();
  const me = server.login();
  server.service(ProblemLibrary).file(me.player.playerId, qid, SolveTab.wrong);
  return { server, me };
}

it("judges the whole answer, files a solved problem as right, and serves nobody else's", async () => {
  const { server, me } = await withWrongAnswer();
  const answer = (cmd: string) => me.post('api/game/goSolveTryAnswer', { qid, cmd });
  const page = { playerId: me.player.playerId, pageIndex: 0, pageSize: 20 };
  expect(await answer(writeNodes(line.slice(0, 1)))).toEqual({
    success: '1',
    next: writeNodes(line.slice(1, 2)),
    end: 0,
  });
  // The closing move alone fails, because an answer is judged from the first move on, replies
  // included.
  expect(await answer(writeNodes(line.slice(2)))).toEqual({ success: '0', end: 2 });
  expect(await answer(writeNodes(line))).toEqual({ success: '1', end: 1 });
  expect(await me.get('api/game/getGoSolveWrongRecord', { ...page, type: 0 })).toMatchObject([{ id: qid }]);

  const other = server.login();
  expect(await other.get('api/game/getGoSolveWrongRecord', { ...page, type: 0 })).toEqual([]);
  // A problem that this player never met gets the same refusal as one that does not exist.
  expect(await other.send('GET', 'api/game/getGoSolveAnswer', { qid })).toMatchObject({ msg: '题目不存在' });
});

it('shows an answer for one bag, once', async () => {
  const { server, me } = await withWrongAnswer();
  const look = () => me.send('GET', 'api/game/getGoSolveAnswer', { qid });
  expect(await look()).toMatchObject({ msg: '锦囊不足' });
  // The refused look must not have marked the entry as paid.
  expect(await me.get('api/game/getGoSolveAnswerUsed', { qid })).toEqual({ used: false });
  server.service(Hints).add(me.player.playerId, 2);
  await look();
  expect(await look()).toMatchObject({ result: { solve: { sgf: expect.stringContaining(writeNodes(line)) } } });
  // Two bags less one: the second look was free.
  expect(await me.get('api/game/silkBag')).toEqual({ count: 1 });
});
