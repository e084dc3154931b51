/*
 * Puts online games through network faults and checks that the pages still agree with the server.
 * The first loop opens one bout per game and runs fault after fault on it, so each step starts
 * from the state the last one left. The second spoils chosen messages of a gobang opening on both
 * players' links at once. The third cuts a player off around the interval of a two-game match. In
 * the last two, a link is attached through `prepare`, before the page opens.
 */
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { seededRandom } from '#rules/opponent.ts';
import { Games } from '#server/game/games.ts';
import { Hub } from '#server/socket/hub.ts';
import { expect, test } from '../fixtures.ts';
import { chooseFromMenu, expectResult, openGameLink, resign } from '../support/board-game.ts';
import { confirm, place, playInTurn, stoneAt } from '../support/gobang.ts';
import { Bout } from '../support/network/bout.ts';
import { CLUB_PAIRINGS, CLUB_REMATCHES, clubTable } from '../support/network/club.ts';
import { double, ENDINGS, type Faults, faultsOf, PAIRINGS, REMATCHES } from '../support/network/faults.ts';
import { ONLINE_GAMES } from '../support/network/games.ts';
import { Link, type Tamper } from '../support/network/link.ts';
import { EXPECTED_OPERATIONS } from '../support/network/operations.ts';
import { tapIn } from '../support/steps.ts';

test.use({ onDisk: true });

/** One of the faults, and another for the next index. */
const oneOf = (faults: Faults, index: number) => {
  // The index wraps round: of three faults, index 4 gives the one at place 1. The result stays a
  // list of entries, so callers can spread it; an empty table gives an empty list.
  const all = Object.entries(faults);
  return all.filter((_, place) => place === index % all.length);
};

const BOUTS = [
  ...ONLINE_GAMES.map((game) => ({ game, pairings: PAIRINGS, rematches: REMATCHES })),
  { game: clubTable, pairings: CLUB_PAIRINGS, rematches: CLUB_REMATCHES },
];

for (const [gameIndex, { game, pairings, rematches }] of BOUTS.entries()) {
  test(`${game.name} stays in step with the server through every fault, and sends nothing of its own invention`, async ({
    server,
    stage,
  }) => {
    test.slow();
    const bout = await Bout.open(game, server, stage, seededRandom(1));
    // Puts a rematch before every ending but the first: ending 0, rematch, ending 1, rematch,
    // ending 2. Rematches are picked by the ending's index, so they repeat when there are fewer of
    // them than endings.
    const endings = Object.entries(ENDINGS).flatMap((ending, index) =>
      index === 0 ? [ending] : [...oneOf(rematches, index), ending],
    );
    // Each game takes only one pairing, picked by its place in BOUTS, which spreads the pairings
    // over the games. Endings must come last, as the game's own faults need a running game.
    for (const [name, inject] of [...oneOf(pairings, gameIndex), ...Object.entries(faultsOf(game)), ...endings]) {
      await test.step(name, async () => {
        await inject(bout);
        await bout.expectInStep();
      });
    }
    const sent = new Set(bout.sides.flatMap(({ link }) => link.sent));
    // A game without an entry in EXPECTED_OPERATIONS fails here with everything it sent.
    const unexpected = [...sent].filter((op) => !EXPECTED_OPERATIONS[game.name]?.includes(op));
    expect(unexpected.map((op) => GameOp[op])).toEqual([]);
  });
}

/** Whoever misses one finds what it brought by his record. */
const OPENING_FAULTS: Record<string, (link: Link) => Tamper> = {
  // Each entry takes the link, because a loss has to cut the very connection on which the message
  // arrived.
  doubled: () => double,
  lost: (link) => () => link.cut(),
};

for (const [fault, tamperOf] of Object.entries(OPENING_FAULTS)) {
  test(`gobang's competition opening stays in step with each of its messages ${fault}`, async ({
    newPlayer,
    server,
  }) => {
    test.slow();
    const links = [new Link(server.url), new Link(server.url)] as const;
    const arrive = (link: Link) => newPlayer({ phone: {}, prepare: link.attach });
    const [first, second] = await Promise.all([arrive(links[0]), arrive(links[1])]);
    const round = { kind: GameKind.gobang, black: first.playerId, white: second.playerId, setup: { gr: 1 } };
    const { gameId } = await server.control<{ gameId: string }>('game/competition', round);
    for (const player of [first, second]) await openGameLink(player, GameKind.gobang, gameId);
    // The cause runs inside both catches, so either player's copy of the message meets the fault.
    // Both links are restored before play goes on.
    const spoil = async (op: GameOp, cause: () => Promise<unknown>) => {
      const [one, other] = links;
      await one.catching('toPage', op, tamperOf(one), () => other.catching('toPage', op, tamperOf(other), cause));
      for (const link of links) link.restore();
    };

    for (const point of ['H8', 'H9', 'H6']) await place(first, point);
    await spoil(GameOp.HIT_COUNT, () => tapIn(first, 'GoBangHitCount', 'btn_confirm'));
    await spoil(GameOp.GOBANG_CHANGE, () => second.tap('btn_change'));
    await place(first, 'H10');
    // The second player offers two points for the fifth stone, G7 and J8, and the first keeps J8.
    // The colours were changed before, so K8, the second player's later stone, must be black on
    // both pages.
    await confirm(second, 'G7');
    await spoil(GameOp.HIT_POINT, () => confirm(second, 'J8'));
    await place(first, 'J8');
    await playInTurn(first, second, 'A1 K8');
    for (const player of [first, second]) await expect(stoneAt(player, 'K8', 'black')).toBeAttached();
  });
}

const MATCHES = [
  { kind: GameKind.checkers, screen: 'CheckersGame', interval: 'UICheckersHalf' },
  { kind: GameKind.gobang, screen: 'GoBangGame', interval: 'UIGoBangHalf' },
];
const INTERVAL_MS = 30_000;
const RECONNECTION_MS = 6000;

for (const { kind, screen, interval } of MATCHES) {
  for (const missed of ['nothing', 'the start of game 2', 'the end of game 1 too', 'all of game 2']) {
    test(`${screen}: a player cut off between two games has missed ${missed}`, async ({
      newPlayer,
      server,
      advance,
      shot,
    }) => {
      const [white, black] = [server.login().playerId, server.login().playerId];
      const setup = { st: 300, pst: 300 };
      await server.control('game/competition', { kind, white, black, setup, extra: { gameRule: 2 } });
      const link = new Link(server.url);
      const me = await newPlayer({ playerId: white, prepare: link.attach });
      // Looks the game up when called, so it ends game 1 or game 2, whichever is then running.
      const voidGame = () => server.service(Games).playing(white)?.finish({ cause: 'void' });
      await me.page.getByRole('button', { name: '进入对局' }).click();
      await expect(me.screen(screen)).toContainText('第1/2局');

      if (missed !== 'the end of game 1 too') {
        await resign(me);
        await expect(me.screen(interval)).toBeVisible();
      }
      link.cut();
      // The server must have noticed the absence before a game ends or time moves, or the player
      // would not have missed it.
      await expect.poll(() => server.service(Hub).isOnline(white)).toBe(false);
      if (missed === 'the end of game 1 too') voidGame();
      // Moves the server's time alone past the interval, so game 2 starts without the player. Game
      // 1 has to be ended before this, and game 2 after it.
      if (missed !== 'nothing') server.advance(INTERVAL_MS);
      if (missed === 'all of game 2') voidGame();
      const sentBefore = link.sent.length;
      link.restore();
      await advance(RECONNECTION_MS);

      if (missed === 'all of game 2') {
        await expect(me.screen(interval).getByTestId('btn_close')).toBeVisible();
        await shot(`${interval}-in-vain`);
        await tapIn(me, interval, 'btn_close');
        await chooseFromMenu(me, 'btn_leave');
        await expect(me.screen(screen)).not.toBeAttached();
        return;
      }
      if (missed === 'nothing') {
        // Only operations sent since the return count, as the page may have asked for the game
        // earlier too.
        await expect.poll(() => link.sent.slice(sentBefore)).toContain(GameOp.GAME);
        await expect(me.screen(interval)).toBeVisible();
        // Reconnecting has used 6000 ms of the interval, so 24,000 remain until game 2.
        await advance(INTERVAL_MS - RECONNECTION_MS);
      }
      await expect(me.screen(screen)).toContainText('第2/2局');
      await expect(me.screen(interval)).not.toBeAttached();
      await resign(me);
      await expectResult(me, '失败');
    });
  }
}
