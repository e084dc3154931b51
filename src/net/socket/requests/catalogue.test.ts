/*
 * Checks what the request builders send without using a socket, by handing them an `ask` that
 * returns its arguments as JSON text. The table compares whole messages, and the last test calls
 * the live-class builders generically, by their argument counts.
 */
import { expect, it } from 'vitest';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp, localToSvrOp } from '#protocol/operations.ts';
import { requestCatalogue } from './catalogue.ts';
import { liveClassRequests } from './live-class.ts';

/**
 * JSON text drops keys that are undefined, so an invitation without a desk is expected to have no
 * `deskId` at all.
 */
const requests = requestCatalogue((op, kind, parts) => JSON.stringify({ wire: localToSvrOp(op, kind), ...parts }));
const { cchess, sudoku } = GameKind;

it.each([
  [requests.reqRankMatch(cchess, 3), { wire: 21002, body: { r: 3, gt: 1 } }],
  [requests.reqCancel('r1'), { wire: 302, body: { id: 'r1' } }],
  [requests.reqChat({ ct: '好' }, null, 'g'), { wire: 201, body: { ct: '好' }, groupId: 'g' }],
  [requests.reqHitCount('g', 2), { wire: 71017, body: { hitCount: 2 }, groupId: 'g' }],
  [requests.reqTerritoryBySgf('g', '(;)'), { wire: 11026, body: { bk: '(;)' }, groupId: 'g' }],
  [requests.reqInvite(cchess, 'p', 3), { wire: 23014, body: { ruleId: 3, playerId: 'p' } }],
  [requests.reqInvite(cchess, 'p', 3, 8), { wire: 23014, body: { ruleId: 3, deskId: 8, playerId: 'p' } }],
  [
    requests.reqSudokuUpdate('a', 'o', sudoku, 'g'),
    { wire: 83104, body: { answer: 'a', operation: 'o' }, groupId: 'g' },
  ],
  [
    requests.reqSudokuUpdate('a', 'o', sudoku, 'g', 0),
    { wire: 83104, body: { answer: 'a', operation: 'o', num: 0 }, groupId: 'g' },
  ],
])('builds %s', (sent, expected) => {
  expect(JSON.parse(sent)).toEqual(expected);
});

it('sends nothing about a game without an id', () => {
  expect([requests.reqGame('', cchess), requests.reqViewCount(undefined, cchess)]).toEqual(['', '']);
});

it('puts every argument of a live-class request somewhere in it, under a known operation', () => {
  const builders = liveClassRequests((op, kind, parts) => JSON.stringify({ op: GameOp[op], kind, ...parts }));
  for (const [name, build] of Object.entries(builders)) {
    // `length` stops before the first parameter with a default value, so such a parameter would go
    // unchecked here. The brackets keep `<1>` from being found inside `<10>`.
    const args = Array.from({ length: build.length }, (_, index) => `<${index}>`);
    const sent: string = Reflect.apply(build, undefined, args);
    const lost = args.filter((arg) => !sent.includes(arg));
    // An operation missing from `GameOp` gives undefined, which JSON drops, so the String check
    // fails. A soft failure lets the remaining builders run.
    expect.soft([JSON.parse(sent).op, lost], name).toEqual([expect.any(String), []]);
  }
});
