// Every route and socket operation joins by being registered. One alone: `npx vitest run junk -t api/sign/report`.
import { afterAll, expect, test, vi } from 'vitest';
import { GameRespCode } from '#protocol/codes.ts';
import { HttpCode } from '#protocol/http.ts';
import { GameGt } from '#protocol/kinds.ts';
import { GameOp, svrToLocalOp } from '#protocol/operations.ts';
import { PLUGINS } from './game/plugins.ts';
import { CONTROLS } from './router.ts';
import { Hub } from './socket/hub.ts';
import { GameClient, pairUp } from './testing/games.ts';
import { Harness } from './testing/harness.ts';
import { type JunkFields, JunkSender } from './testing/junk.ts';

/**
 * POST routes get a further quarter of this, 20, with the fields wrapped in a list.
 */
const ROUTE_RUNS = 80;
const OPERATION_RUNS = 20;
/** Enough to get past every price. */
const WEALTH = { goldCoin: 1_000_000, goldIngot: 100_000, diamond: 100_000, feather: 100_000 };

// A route that estimates a go position does so hundreds of times here.
vi.setConfig({ testTimeout: 240_000 });

const server = await Harness.start({ manualClock: true });
afterAll(() => server.close());

/**
 * Routes under the CONTROLS prefix are left out of the sweep.
 */
const calls = server.routes.calls.filter(({ path }) => !path.startsWith(CONTROLS));

test.each(calls.map(({ method, path }) => [method, path] as const))('%s %s bears junk', async (method, path) => {
  const junk = new JunkSender(server);
  let me = server.login(WEALTH);
  // Tells the sweep whether the route accepted the fields. `me` is a variable because a route may
  // end the session, and the next call then needs a new login with full purses.
  const send = async (text: string) => {
    const { code } = await me.send(method, path, text);
    // Some routes end the session.
    if (code === HttpCode.tokenExpired) me = server.login(WEALTH);
    return code === HttpCode.ok;
  };
  // Ids of two players that exist, the caller and somebody else, so that junk can also name real
  // accounts.
  const known = [me.playerId, server.login().playerId];
  await junk.sweep(path, known, ROUTE_RUNS, (fields) =>
    send(method === 'GET' ? queryOf(fields) : JSON.stringify(fields)),
  );
  if (method === 'POST') {
    await junk.sweep(`${path}, in a list,`, known, ROUTE_RUNS / 4, (fields) => send(JSON.stringify([fields])));
  }
  expect(junk.findings).toEqual([]);
});

const operations = server.service(Hub).operations.map(svrToLocalOp);

// An operation may be registered for several games, so the set leaves one test for each operation,
// and the loop inside goes through the games that serve it.
test.each([...new Set(operations.map(({ op }) => op))].map((op) => [GameOp[op], op] as const))(
  'the operation %s bears junk, from a player in a game and from one outside it',
  async (name, op) => {
    const junk = new JunkSender(server);
    // A registration without a game counts for every kind.
    const isServed = (kind: number) => operations.some((each) => each.op === op && (!each.game || each.game === kind));
    for (const { kind, joinRules } of PLUGINS.filter(({ kind }) => isServed(kind))) {
      const { first, second } = await pairUp(server, kind, GameGt.FAST, WEALTH);
      const outsider = await GameClient.enter(server, kind, server.login(WEALTH));
      // The outsider names a running game in which it has no seat.
      outsider.gameId = first.gameId;
      // The last two join rules and the first one. Rules with ids 1, 2 and 3 give 2, 3, 1; a game
      // without rules gives a single undefined.
      const known = [second.playerId, first.gameId, ...joinRules.slice(-2).map(({ id }) => id), joinRules[0]?.id];

      for (const client of [outsider, first]) {
        await junk.sweep(`${name} of kind ${kind}`, known, OPERATION_RUNS, async (body) => {
          const requestId = await client.send(op, body);
          // `splice(0)` empties the inbox, so the next call doesn't see these answers again. If
          // nothing came back for this request, `every` on the empty list is true and the call
          // counts as accepted.
          const answers = client.socket.inbox.splice(0).filter(({ request_id }) => request_id === requestId);
          return answers.every(({ code }) => code === GameRespCode.SUCCESS);
        });
      }
      // What junk has set going must not fail later either.
      server.advance(6000);
      // Resigning and closing come before the judging, so that failures in those steps are still
      // put down to this operation.
      for (const client of [first, outsider]) await client.send(GameOp.RESIGN);
      await Promise.all([first, second, outsider].map(({ socket }) => socket.close()));
      junk.judge(`after ${name} of kind ${kind}`);
    }
    expect(junk.findings).toEqual([]);
  },
);

/**
 * Strings go out as they are and other values as JSON text: 5 becomes `5`, a list `[1]` becomes
 * `[1]`, and undefined ends up as the word `undefined`.
 */
function queryOf(fields: JunkFields): string {
  const textOf = (value: unknown) => (typeof value === 'string' ? value : JSON.stringify(value));
  return new URLSearchParams(Object.entries(fields).map(([name, value]) => [name, textOf(value)])).toString();
}
