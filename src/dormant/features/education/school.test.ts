// @vitest-environment happy-dom
import { expect, it } from 'vitest';
import { DUser } from '#core/user.ts';
import { fakeFetch } from '#net/testing/fake-fetch.ts';
import { DNetWorkMsg, DTeacherStudent, DTeachSelectPoint } from './school.ts';

/**
 * Answers a request with the result of the first path found in its line; with no match the reply
 * has no `result`. The returned list keeps growing as requests go out.
 */
function serve(results: Record<string, unknown>): string[] {
  const sent: string[] = [];
  fakeFetch((line) => {
    sent.push(line);
    const result = Object.entries(results).find(([path]) => line.includes(path))?.[1];
    return Response.json({ code: 1, result });
  });
  return sent;
}

// An empty count reply has to reset the 3 to 0, and `trialRole` 2 becomes a plain true.
it("keeps the school's answers in the player's record", async () => {
  serve({ msg_count: {}, role: { role: 1, trialRole: 2 } });
  DUser.eduNetWorkMsgNum = 3;
  await Promise.all([DNetWorkMsg.getEducationUnreadMsgCount(1), DTeacherStudent.reqIsTeacherStudent()]);
  expect([DUser.eduNetWorkMsgNum, DUser.onlineClassState, DUser.isTeacherTest]).toEqual([0, 1, true]);
});

// The body is compared as text, so the key order set in `sendEducationMsg` matters, not the order
// of its arguments.
it('sends a message in wire order, and reads no knowledge points as an empty list', async () => {
  const sent = serve({});
  await DNetWorkMsg.sendEducationMsg(1, 'x', 2, 3);
  expect(await DTeachSelectPoint.reqGetKnowledge(2)).toMatchObject({ ok: true, data: [] });
  expect(sent).toEqual([
    'POST api/network/msg/msg {"receiveId":2,"schoolId":1,"content":"x","sendId":3}',
    'GET api/homework/knowledge?type=2',
  ]);
});
