/*
 * Takes the cchess game to a club's table and disturbs the start of a game there. The faults seat
 * both players or ask for a rematch, make them ready, and act on the start frame on its way to the
 * first side. A rematch needs a finished game, since it begins from the result's button.
 */
import { expect } from '@playwright/test';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { COUNTDOWN_MS } from '#server/clubs/seating.ts';
import { enterClub, getReady, sitDown, tableOf } from '../clubs.ts';
import type { Bout } from './bout.ts';
import { cutAt, double, type Faults } from './faults.ts';
import { cchess, type OnlineGame } from './games.ts';

const ROOM_ID = 200003;

/** Chinese chess at a club's table. It is played like any other game, but begun from seats. */
export const clubTable: OnlineGame = {
  ...cchess,
  name: 'club',
  search: [],
  // The room is joined through the API first, then opened on the screen by way of the cchess hall.
  async enter(player) {
    await player.api.post('api/chessroom/join', { type: GameKind.cchess, roomId: ROOM_ID });
    await cchess.enter(player);
    await enterClub(player, ROOM_ID);
  },
};

async function startGame({ sides, stage }: Bout): Promise<void> {
  for (const { player } of sides) await getReady(player);
  // Both are ready by now, so the server's own countdown is what remains.
  await stage.advance(COUNTDOWN_MS);
}

async function playAgain(bout: Bout): Promise<void> {
  for (const { player } of bout.sides) await player.tap('btn_fight_again');
  await startGame(bout);
}

export const CLUB_PAIRINGS: Faults = {
  async 'the socket is cut as the first game starts'(bout) {
    const [first, second] = bout.sides;
    await sitDown(first.player, 1, 'left', { first: true });
    // The second sits down only when his screen shows the first.
    await expect(tableOf(second.player, 1)).toContainText(first.player.nickName);
    await sitDown(second.player, 1, 'right');
    await cutAt(first, GameOp.CLUB_GAME_START, () => startGame(bout));
  },
};

export const CLUB_REMATCHES: Faults = {
  'the socket is cut as the rematch starts': (bout) =>
    cutAt(bout.sides[0], GameOp.CLUB_GAME_START, () => playAgain(bout)),

  'the start of the rematch is doubled': (bout) =>
    bout.sides[0].link.catching('toPage', GameOp.CLUB_GAME_START, double, () => playAgain(bout)),
};
