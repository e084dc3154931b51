import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { seededRandom } from '#rules/opponent.ts';
import { Games } from '#server/game/games.ts';
import { expect, test } from '../fixtures.ts';
import { resign } from '../support/board-game.ts';
import { Bout } from '../support/network/bout.ts';
import { ENDINGS, FAULTS, type Faults, PAIRINGS, REMATCHES } from '../support/network/faults.ts';
import { ONLINE_GAMES } from '../support/network/games.ts';
import { Link } from '../support/network/link.ts';

test.use({ onDisk: true });

/** One of the faults, and another for the next index. */
const oneOf = (faults: Faults, index: number) => {
  const all = Object.entries(faults);
  return all.filter((_, place) => place === index % all.length);
};

for (const [gameIndex, game] of ONLINE_GAMES.entries()) {
  test(`${game.name} stays in step with the server through every fault`, async ({ server, stage }) => {
    test.slow();
    const bout = await Bout.open(game, server, stage, seededRandom(1));
    const endings = Object.entries(ENDINGS).flatMap((ending, index) =>
      index === 0 ? [ending] : [...oneOf(REMATCHES, index), ending],
    );
    for (const [name, inject] of [...oneOf(PAIRINGS, gameIndex), ...Object.entries(FAULTS), ...endings]) {
      await test.step(name, async () => {
        await inject(bout);
        await bout.expectInStep();
      });
    }
  });
}

for (const isOver of [false, true]) {
  test(`a player cut off between two games finds the second ${isOver ? 'over' : 'running'}`, async ({
    newPlayer,
    server,
    advance,
  }) => {
    const [white, black] = [server.login().playerId, server.login().playerId];
    const setup = { st: 300, pst: 300 };
    await server.control('game/competition', { kind: GameKind.checkers, white, black, setup, extra: { gameRule: 2 } });
    const link = new Link(server.url);
    const me = await newPlayer({ playerId: white, prepare: link.attach });
    await me.page.getByRole('button', { name: '进入对局' }).click();
    await resign(me);
    await expect(me.screen('UICheckersHalf')).toBeVisible();

    await link.catching(
      'toPage',
      GameOp.JOIN_MATCH_ARRANGE,
      () => link.cut(),
      async () => server.advance(30_000),
    );
    if (isOver) server.service(Games).playing(white)?.finish({ cause: 'void' });
    link.restore();
    await advance(isOver ? 45_000 : 6000);
    await expect(me.screen('UICheckersHalf')).not.toBeAttached();
    if (isOver) await expect(me.screen('CheckersGame')).not.toBeAttached();
    else await expect(me.screen('CheckersGame')).toContainText('第2/2局');
  });
}
