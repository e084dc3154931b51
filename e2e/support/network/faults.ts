/*
 * Disturbs a bout at a chosen moment: during the pairing, in mid-game, at the end or at the
 * rematch. Most faults set a trap on one side's link and then cause the frame that springs it;
 * others hide or reload the page, expire a token or restart the server. The sides are picked by
 * whose turn it is, so they have to be picked before the move is played.
 */
import { expect } from '@playwright/test';
import { GameOp } from '#protocol/operations.ts';
import { Sessions } from '#server/accounts/sessions.ts';
import { Hub } from '#server/socket/hub.ts';
import { setHidden, tapIn } from '../steps.ts';
import type { Bout, Side } from './bout.ts';
import type { OnlineGame } from './games.ts';
import type { Tamper } from './link.ts';

/** By name. A fault may leave a link cut: `Bout.expectInStep` follows each, and restores it. */
export type Faults = Record<string, (bout: Bout) => Promise<unknown>>;

/**
 * More than the 6 seconds that `Bout` tolerates on a clock: one that stood still for these 10 is 4
 * too far off.
 */
const OUTAGE_MS = 10_000;
/** Longer than the app tries to reconnect by itself. */
const RESTART_MS = 15_000;

/**
 * The frame still springs the trap, so `catching` ends although nothing is passed on.
 */
const drop: Tamper = () => {};
/**
 * For frames to the page. Towards the server, `delivered` would count a move twice and upset the
 * count of moves played.
 */
export const double: Tamper = (pass) => {
  pass();
  pass();
};

/** Until the server has noticed. */
export async function cutOff({ server }: Bout, { player, link }: Side): Promise<void> {
  link.cut();
  // The link closes its socket to the server only after the page's has closed, so the server
  // learns of the cut a little later.
  await expect.poll(() => server.service(Hub).isOnline(player.playerId), { intervals: [20] }).toBe(false);
}

/**
 * The frame that springs the trap is not passed on: the server has sent it, but the page never
 * gets it.
 */
export const cutAt = ({ link }: Side, op: GameOp, cause: () => Promise<unknown>) =>
  link.catching('toPage', op, () => link.cut(), cause);

/**
 * The side decides whose copy is touched: the mover's is the echo, the waiter's is the news of the
 * move.
 */
const tamperWithMove = (bout: Bout, { link }: Side, tamper: Tamper) =>
  link.catching('toPage', GameOp.MOVE, tamper, () => bout.move());

async function inBackground({ stage }: Bout, { player }: Side, meanwhile: () => Promise<unknown>): Promise<void> {
  await setHidden(player, true);
  await meanwhile();
  await stage.advance(OUTAGE_MS);
  await setHidden(player, false);
}

/**
 * The frame passes unchanged. The trap only serves to wait until the request has gone on to the
 * server, since the taps alone do not prove that.
 */
async function searchUntilQueued(bout: Bout, side: Side): Promise<void> {
  await side.link.catching(
    'toServer',
    GameOp.QUICK_JOIN,
    (pass) => pass(),
    () => bout.search(side),
  );
}

async function agreeRematch({ sides: [asker, other] }: Bout): Promise<void> {
  await asker.player.tap('btn_fight_again');
  await tapIn(other.player, 'GoAgainApply', 'btn_agree');
}

/** From the hall to a game. */
export const PAIRINGS: Faults = {
  async 'the socket is cut during the search'(bout) {
    const [first, second] = bout.sides;
    await searchUntilQueued(bout, first);
    await cutOff(bout, first);
    await searchUntilQueued(bout, second);
  },

  async 'the socket is cut as the pairing arrives'(bout) {
    const [first, second] = bout.sides;
    await searchUntilQueued(bout, first);
    // The request used the same operation in the other direction, so this trap is for the frame
    // that comes back when the second searches.
    await cutAt(first, GameOp.QUICK_JOIN, () => bout.search(second));
  },
};

/** In mid-game. */
const FAULTS: Faults = {
  async 'a move is tapped while the socket is down'(bout) {
    const { mover } = bout;
    await cutOff(bout, mover);
    // The first attempt to reconnect covers the board until it succeeds.
    mover.link.restore();
    // Not `move`, which would tap again until a MOVE left the page.
    await bout.tapMove(mover);
  },

  'the socket is cut before the move is sent'(bout) {
    // The link notes the move as sent before the trap, but never as delivered. So `move` is
    // content, and the server is expected to have played nothing.
    const { link } = bout.mover;
    return link.catching(
      'toServer',
      GameOp.MOVE,
      () => link.cut(),
      () => bout.move(),
    );
  },

  'the socket is cut after the move is sent': (bout) => cutAt(bout.mover, GameOp.MOVE, () => bout.move()),

  async "the socket is cut before the opponent's move arrives"(bout) {
    await cutAt(bout.waiter, GameOp.MOVE, () => bout.move());
    await bout.stage.advance(OUTAGE_MS);
  },

  "the opponent's move is doubled": (bout) => tamperWithMove(bout, bout.waiter, double),
  'the echo of the own move is doubled': (bout) => tamperWithMove(bout, bout.mover, double),

  'the opponent moves while the page is in the background': (bout) =>
    inBackground(bout, bout.waiter, () => bout.move()),

  'the opponent moves while the page is in the background without a socket'(bout) {
    // Kept from before the move. Once the turn passes, `bout.waiter` is the other side, whose link
    // was never cut.
    const { waiter } = bout;
    return inBackground(bout, waiter, async () => {
      await cutOff(bout, waiter);
      await bout.move();
      waiter.link.restore();
    });
  },

  async 'the page is reloaded'({ mover: { player } }) {
    await player.page.reload();
    // Polling for divergences clicks only the rank box and the reconnect button, so the way back
    // into the game has to be taken here.
    await player.page.getByRole('button', { name: '进入对局' }).click();
  },

  async 'the token expires'(bout) {
    const { waiter } = bout;
    bout.server.service(Sessions).expireAccess(waiter.player.playerId);
    // A socket is asked for its token only when it logs in.
    await cutAt(waiter, GameOp.MOVE, () => bout.move());
  },

  'the server restarts': (bout) => bout.restartServer(RESTART_MS),
};

/** A live socket loses nothing. Only a game that checks itself gets over these. */
const LOSSES: Faults = {
  "the opponent's move is dropped": (bout) => tamperWithMove(bout, bout.waiter, drop),
  'the echo of the own move is dropped': (bout) => tamperWithMove(bout, bout.mover, drop),

  // The frame is held back while the game recovers without it and goes on. Only then does the old
  // move reach a page that is already past it. The first move may have ended the game, hence the
  // check before the reply.
  async "the opponent's move arrives after the reply to it"(bout) {
    let deliver = () => {};
    await tamperWithMove(bout, bout.waiter, (pass) => (deliver = pass));
    await bout.expectInStep();
    if (bout.isOn) await bout.move();
    await bout.expectInStep();
    deliver();
    await bout.stage.advance(500);
  },
};

export const faultsOf = ({ checksItself }: OnlineGame): Faults => (checksItself ? { ...FAULTS, ...LOSSES } : FAULTS);

/** Each ends the game. After the last, a rematch may be out of the question. */
export const ENDINGS: Faults = {
  'the opponent resigns while the page is in the background': (bout) =>
    inBackground(bout, bout.waiter, () => bout.resign(bout.mover)),

  'the resignation is doubled': (bout) =>
    bout.waiter.link.catching('toPage', GameOp.RESIGN, double, () => bout.resign(bout.mover)),

  'the opponent moves and resigns while the page is in the background without a socket'(bout) {
    const { mover, waiter } = bout;
    return inBackground(bout, waiter, async () => {
      await cutOff(bout, waiter);
      await bout.move();
      // The move may have ended the game already, and then there is nothing to resign.
      if (bout.isOn) await bout.resign(mover);
      // Such a game does not ask for the end it missed, so this side is expected to show the
      // review button and no result.
      if (!bout.game.checksItself) bout.reviewer = waiter;
      waiter.link.restore();
    });
  },
};

/** From the result to the next game. */
export const REMATCHES: Faults = {
  'the socket is cut as the rematch starts': (bout) => cutAt(bout.sides[0], GameOp.START, () => agreeRematch(bout)),

  'the start of the rematch is doubled': (bout) =>
    bout.sides[0].link.catching('toPage', GameOp.START, double, () => agreeRematch(bout)),
};
