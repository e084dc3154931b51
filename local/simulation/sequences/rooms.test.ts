// @vitest-environment happy-dom
import { expect, it } from 'vitest';
import { DUser } from '#core/user.ts';
import { CSocket } from '#net/socket/socket.ts';
import { followLink } from '#play/calls/rooms.ts';
import { DRoom } from '#play/model/room.ts';
import { CGameMgr } from '#play/router.ts';
import { ServerColor } from '#protocol/game.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { Games } from '#server/game/games.ts';
import { HOUSE_JOIN_DELAY, House } from '#server/game/house.ts';
import { pluginOf } from '#server/game/plugins.ts';
import { SUDOKU_RULES } from '#server/game/sudoku/join-rules.ts';
import { Players } from '#server/players/players.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { Rival } from '../rival.ts';
import { World } from '../world.ts';

/**
 * Spread first into a rival's NEW message, so that whatever is written after it wins: invitedGame
 * replaces c in this way, and the tests add gt and, where needed, friendId or ruleId.
 */
const RULE = { tm: 600, st: 60, pst: 60, c: 0 };
const { cchess, checkers, chess, go, gobang, sudoku } = GameKind;

/**
 * Reads the server's own list of waiting rooms, not the screen, so it can be asked while the line
 * is down. It gives undefined when the player has no waiting room, which tests use as a condition.
 * The default player is looked up at each call.
 */
const roomOf = (world: World, playerId = world.me.playerId) => world.service(Games).waitingRoomOf(playerId)?.game.room;

/**
 * Resolves once the taps are done and does not wait for the room. A test can therefore arm a cut
 * or a hold before it and act while the answer is still outstanding.
 */
const askForRoom = (world: World) =>
  world.tapThrough('btn_checkers', 'btn_create_fight', 'btn_create_room', 'btn_middle');

/**
 * Unlike askForRoom, this returns only when the success dialog is on top, so the room is known to
 * both sides and its code can be read.
 */
async function openRoom(world: World): Promise<void> {
  await askForRoom(world);
  await world.until(() => world.screens.at(-1) === 'CheckersCreateRoomSuccess');
}

it('shows the creator a room whose answer was lost with the line', async () => {
  const world = await World.open();
  // Cutting at the answer, not at the request, leaves the server with a room of which the client
  // has not heard. The cut must be armed before the taps that send the request.
  world.line.cutAt(GameOp.NEW, 'down');
  await askForRoom(world);
  // Without this wait the line could be restored before the cut has happened, and the answer would
  // then not be lost.
  await world.until(() => !world.line.up);
  world.line.restore();
  await world.until(() => world.screens.at(-1) === 'CheckersCreateRoomSuccess');
  expect(world.text('CheckersCreateRoomSuccess')).toContain(roomOf(world)?.code);
});

async function leaveUnanswered(world: World): Promise<void> {
  world.line.cutAt(GameOp.NEW, 'down');
  // Not awaited, because the answer is to be lost and the player has to go back while the request
  // is still open.
  void CGameMgr.startCreate({ t: sudoku, gt: GameGt.FRIEND, tm: 900 });
  await world.until(() => !world.line.up);
  await world.back();
  await world.pass(500);
  // No await stands between the restore and the doom that follows, so no waiting code of the
  // client gets its turn between the two.
  world.line.restore();
  // The first look for the room is lost as well.
  world.line.doom('api/game/getGaming', 'lost');
}

// Each row holds the end of the test's title and the way in which the creator leaves. The steps
// after them are shared: the room must go on the server, and no screen of it may come up
// afterwards.
it.each<[string, (world: World) => Promise<unknown>]>([
  [
    'has dismissed it while the line was down',
    async (world) => {
      await openRoom(world);
      world.line.cut();
      // The dismissal is tapped while nothing can reach the server, so the room can only go after
      // the line is back.
      await world.tap('btn_dismiss');
      await world.pass(500);
      world.line.restore();
    },
  ],
  [
    'has gone back before its answer came',
    async (world) => {
      // The server makes the room at once, but its answer takes another 1000 ms. Waiting for the
      // room on the server and then going back places the step inside that gap.
      world.line.hold(GameOp.NEW, 'down', 1000);
      void CGameMgr.startCreate({ t: sudoku, gt: GameGt.FRIEND, tm: 900 });
      await world.until(() => roomOf(world));
      await world.back();
    },
  ],
  ['has gone back before its answer, which was lost with the line', leaveUnanswered],
  [
    'has gone back so after he was too late for a game to which he agreed',
    async (world) => {
      const rival = await world.rival(gobang);
      rival.say(GameOp.NEW, { ...RULE, gt: GameGt.FRIEND });
      // Looked up while the room still waits, since the code is needed to join it and the id to
      // delete it further on.
      const room = world.service(Games).waitingRoomOf(rival.id);
      void CGameMgr.startJoin(room?.game.room?.code ?? '', gobang);
      await world.until(() => world.screens.at(-1) === 'GoBangConfimJoin');
      // The agreement is held back for 500 ms so that the rival's DEL overtakes it. The server
      // then finds no game, and the toast 对局不存在 (the game does not exist) shows that the late
      // agreement has been answered.
      world.line.hold(GameOp.START, 'up', 500);
      await world.tapThrough('btn_agree');
      rival.say(GameOp.DEL, {}, { groupId: room?.id });
      await world.until(() => world.toasts.includes('对局不存在'));
      // Repeats the plain case on a client that has just been through a failed join, to show that
      // nothing left over from the join keeps the new room alive.
      await leaveUnanswered(world);
    },
  ],
  [
    'has accepted another invitation and refused its rules',
    async (world) => {
      await openRoom(world);
      const rival = await world.rival(gobang);
      rival.say(GameOp.NEW, { ...RULE, gt: GameGt.FRIEND, friendId: world.me.playerId });
      // The first tap accepts the invitation and the second refuses the rules shown for it. The
      // player ends with neither game, and his own checkers room must be gone as well.
      await world.tapThrough('btn_ok', 'btn_refuse');
    },
  ],
])('deletes the room of a creator who %s', async (_, leave) => {
  // A sudoku room can be dissolved because its creator is short of coins, as the last test shows.
  // The large purse keeps that from being the reason why the room disappears here.
  const world = await World.open({ goldCoin: 100_000 });
  await leave(world);
  await world.until(() => !roomOf(world));
  // Gives a late answer time to open something. The check then looks through the whole stack of
  // screens and not just the top one, so a game or success dialog hidden under another screen is
  // found too.
  await world.pass(2000);
  expect(world.screens.filter((name) => /Game|Success/.test(name))).toEqual([]);
});

it('agrees only to the room whose rules he is shown, and refuses the one before', async () => {
  const world = await World.open();
  const hosts = [await world.rival(checkers), await world.rival(checkers)];
  // In the second round the dialog of the first host may still be on top, so the wait at the end
  // of the round can pass at once. It does not prove that the second host's rules are shown.
  for (const host of hosts) {
    host.say(GameOp.NEW, { ...RULE, gt: GameGt.FRIEND, friendId: world.me.playerId });
    await world.tapThrough('btn_ok');
    await world.until(() => world.screens.at(-1) === 'UICheckersConfirmJoin');
  }
  // The refusal sent to the first host is the sign that the second invitation has taken over. Only
  // after it does a dialog on top belong to the second room, so the agreement must not be tapped
  // earlier.
  await world.until(() => hosts[0]?.heard(GameOp.REFUSE_INVITE));
  await world.until(() => world.screens.at(-1) === 'UICheckersConfirmJoin');
  expect(hosts[1]?.heard(GameOp.REFUSE_INVITE)).toBeUndefined();
  await world.tap('btn_agree');
  await world.until(() => world.game);
  expect(world.game?.game.seats[0]?.playerId).toBe(hosts[1]?.id);
  await world.pass(500);
  expect(world.screens.at(-1)).toBe('CheckersGame');
});

it.each([
  [checkers, 'UICheckersConfirmJoin'],
  [sudoku, 'ConfirmJoin'],
])('an agreement that comes too late does not close the room of %i that he has joined since', async (kind, dialog) => {
  const world = await World.open({ goldCoin: 5000 });
  const hosts = [await world.rival(kind), await world.rival(kind)];
  const ruleId = SUDOKU_RULES.find(({ gt }) => gt === GameGt.FRIEND)?.id;
  const rooms = hosts.map((host) => {
    // The ruleId is added for sudoku only. For another kind the expression is false, and spreading
    // false adds no field.
    host.say(GameOp.NEW, { ...RULE, gt: GameGt.FRIEND, ...(kind === sudoku && { ruleId }) });
    return world.service(Games).waitingRoomOf(host.id);
  });
  const join = (index: number) => CGameMgr.startJoin(rooms[index]?.game.room?.code ?? '', kind);
  void join(0);
  await world.until(() => world.screens.at(-1) === dialog);
  // With the first agreement held for 500 ms, the first host can delete his room and the player
  // can begin to join the second before the server sees that agreement.
  world.line.hold(GameOp.START, 'up', 500);
  await world.tapThrough('btn_agree');
  hosts[0]?.say(GameOp.DEL, {}, { groupId: rooms[0]?.id });
  void join(1);
  // Waits until the answer to the late agreement has come down. Checking the dialog before that
  // would prove nothing, as the answer is what might close it.
  await world.until(() => world.line.passed.down.includes('START'));
  await world.pass(1000);
  expect(world.screens.at(-1)).toBe(dialog);
});

it('takes no second choice of a time while the first waits for its room', async () => {
  const world = await World.open();
  // The request needs 4000 ms to reach the server and the second tap comes after about 2500 ms,
  // which leaves some 1500 ms in which the first choice is still waiting.
  world.line.hold(GameOp.NEW, 'up', 4000);
  await askForRoom(world);
  // By now a double tap is no longer suspected.
  await world.pass(2500);
  expect(await world.tap('btn_high')).toBe(false);
  await world.until(() => world.screens.at(-1) === 'CheckersCreateRoomSuccess');
  // The refused tap alone would not show that nothing was sent. The count of requests that went up
  // does.
  expect(world.line.passed.up.filter((op) => op === 'NEW')).toHaveLength(1);
});

/** A friend game that the rival has just resigned. */
async function wonGame(world: World): Promise<{ rival: Rival; groupId: string }> {
  const rival = await world.rival(checkers);
  await openRoom(world);
  rival.say(GameOp.GAME, { ri: roomOf(world)?.code, gt: GameGt.FRIEND });
  // Read before START, while the room is still listed as waiting. Afterwards the same id serves
  // for the running game, its resignation and the rematch.
  const groupId = world.service(Games).waitingRoomOf(world.me.playerId)?.id ?? '';
  rival.say(GameOp.START, {}, { groupId });
  await world.until(() => world.screens.at(-1) === 'CheckersGame');
  rival.say(GameOp.RESIGN, {}, { groupId });
  // Callers tap buttons of the result straight away, so the helper returns only when that screen
  // is on top.
  await world.until(() => world.screens.at(-1) === 'CheckersResult');
  return { rival, groupId };
}

it('offers a rematch once, however often it is tapped, and takes the offer back on leaving', async () => {
  const world = await World.open();
  const { rival, groupId } = await wonGame(world);
  await world.tap('btn_fight_again');
  await world.tap('btn_fight_again');
  // Both taps have been made by now. The further 500 ms let a second toast appear if there were
  // one, and the comparison with a list of one entry would then fail.
  await world.until(() => world.toasts.length > 0);
  await world.pass(500);
  expect(world.toasts).toEqual(['等待对方确认...']);
  // Any other toast uncovers the result.
  uicenter.createWaitBox('对方送来礼物');
  await world.tapThrough('btn_back');
  // Sooner than the offer would end by itself.
  await world.until(() => rival.heard(GameOp.CNF_AGAIN), 3000);
  // The rival says yes after the offer was taken back. No game may come of it, and the player must
  // stay on the screen to which he went.
  rival.say(GameOp.CNF_AGAIN, { a: true }, { groupId });
  await world.pass(500);
  expect([world.game, world.screens.at(-1)]).toEqual([undefined, 'CheckersCreateRoom']);
});

it.each([false, true])('begins the rematch for which both have asked, the line being cut: %s', async (isCut) => {
  const world = await World.open();
  const { rival, groupId } = await wonGame(world);
  if (isCut) {
    // Holding the rival's question for 500 ms lets the player ask before he sees it, so the two
    // requests cross. The answer that would tell him of the new game is then lost with the line.
    world.line.hold(GameOp.AGAIN, 'down', 500);
    world.line.cutAt(GameOp.CNF_AGAIN, 'down');
  }
  rival.say(GameOp.AGAIN, {}, { groupId });
  await world.tap('btn_fight_again');
  // This looks at the server's game, which begins even if the client has not heard of it. The line
  // is restored only after that, so the client has to find the game by itself.
  await world.until(() => world.game);
  world.line.restore();
  // Sooner than the rival's own question would end by itself.
  await world.until(() => world.screens.at(-1) === 'CheckersGame', 10_000);
});

it('a rematch finds the player who asked for it and then left on a dead line', async () => {
  const world = await World.open();
  const { rival, groupId } = await wonGame(world);
  await world.tap('btn_fight_again');
  await world.until(() => rival.heard(GameOp.AGAIN));
  // Silenced only after the rival has heard the offer, so the offer stands on the server while the
  // news of the player's leaving does not get there.
  world.line.silence();
  // Any other toast uncovers the result.
  uicenter.createWaitBox('对方送来礼物');
  await world.tapThrough('btn_back');
  rival.say(GameOp.CNF_AGAIN, { a: true }, { groupId });
  world.line.restore();
  await world.until(() => world.screens.at(-1) === 'CheckersGame');
});

it('a rematch that the server no longer waits for is no longer asked about', async () => {
  const world = await World.open();
  const { rival, groupId } = await wonGame(world);
  rival.say(GameOp.AGAIN, {}, { groupId });
  await world.until(() => world.screens.at(-1) === 'GoAgainApply');
  // The question is already on the screen when the line goes. After the restore it has to give way
  // to the result within 6000 ms, without any answer from the player or the rival.
  world.line.cut();
  await world.pass(1000);
  world.line.restore();
  await world.until(() => world.screens.at(-1) === 'CheckersResult', 6000);
});

/** A running game in which the player has black: the first move in gobang, the second in the other games. */
async function invitedGame(world: World, kind = gobang): Promise<{ rival: Rival; groupId: string }> {
  const rival = await world.rival(kind);
  // The rival takes white, which leaves black for the player. The c here has to come after the
  // spread, or the 0 from RULE would stand.
  rival.say(GameOp.NEW, { ...RULE, c: ServerColor.White, gt: GameGt.FRIEND, friendId: world.me.playerId });
  await world.tapThrough('btn_ok', 'btn_agree');
  // canMove looks only at the gobang board, so for the other kinds the helper returns as soon as
  // the server has a game. The client's board may not be ready by then.
  await world.until(() => (kind === gobang ? canMove() : world.game));
  return { rival, groupId: world.game?.id ?? '' };
}

it.each([
  [go, 'btn_review'],
  [cchess, 'btn_fight_again'],
  [chess, 'btn_fight_again'],
  [checkers, 'btn_review'],
  [gobang, 'btn_fight_again'],
  [sudoku, 'btn_review'],
  [sudoku, 'btn_fight_again'],
])('a rematch reaches whoever reviews the game already (%i, after %s)', async (kind, way) => {
  const world = await World.open({ goldCoin: 50_000 });
  const { rival, groupId } = await invitedGame(world, kind);
  rival.say(GameOp.RESIGN, {}, { groupId });
  await world.tapThrough(way);
  // The rival never answers this offer, so the review opens only after it has run out. The toast
  // 对方拒绝再来一局 (the other side declines another game) marks that moment.
  if (way === 'btn_fight_again') await world.until(() => world.toasts.includes('对方拒绝再来一局'), 20_000);
  await world.pass(5000);
  rival.say(GameOp.AGAIN, {}, { groupId });
  await world.tapThrough('btn_agree');
  await world.until(() => world.game && DRoom.game?.isBeingPlayed);
  await world.pass(1000);
  // The client's board must show the new game and not the reviewed one. A stack of exactly two
  // screens shows that neither the review nor the old result was left underneath.
  expect([DRoom.game?.gameId, world.screens.length]).toEqual([world.game?.id, 2]);
  rival.say(GameOp.RESIGN, {}, { groupId: world.game?.id });
  await world.until(() => world.screens.at(-1)?.endsWith('Result'));
});

it.each([
  [cchess, 'H2-E2', 'btn_review'],
  [cchess, 'H2-E2', 'btn_fight_again'],
  [chess, 'e4', 'btn_review'],
])('a review right after the game marks the last move and offers an appeal (%i, %s, %s)', async (kind, cmd, way) => {
  const world = await World.open();
  const { rival, groupId } = await invitedGame(world, kind);
  // The rival has white and so makes the opening move in both games. This gives the review a last
  // move to mark before he resigns.
  rival.say(GameOp.MOVE, { cmd }, { groupId });
  rival.say(GameOp.RESIGN, {}, { groupId });
  await world.tapThrough(way);
  if (way === 'btn_fight_again') await world.until(() => world.toasts.includes('对方拒绝再来一局'), 20_000);
  await world.pass(1000);
  expect(document.querySelector('[data-last-move]')).not.toBeNull();
  await world.tapThrough('btn_more', 'btn_appeal');
  expect(world.screens.at(-1)).toBe('UIAppealBox');
});

it.each([go, gobang])('a review right after the game shows its result (%i)', async (kind) => {
  const world = await World.open();
  const { rival, groupId } = await invitedGame(world, kind);
  rival.say(GameOp.RESIGN, {}, { groupId });
  await world.tapThrough('btn_review');
  await world.until(() => document.querySelector('[data-name=view_lookTitle]'));
});

it.each([go, cchess, chess, checkers, gobang, sudoku])(
  'nobody waits for a rematch with a player who has gone back from the result (%i)',
  async (kind) => {
    const world = await World.open();
    const { rival, groupId } = await invitedGame(world, kind);
    rival.say(GameOp.RESIGN, {}, { groupId });
    await world.tapThrough('btn_back');
    await world.pass(500);
    rival.say(GameOp.AGAIN, {}, { groupId });
    // The rival must be told 对方已离开 (the other side has left) within a second, instead of waiting
    // for an answer that nobody will give.
    await world.until(() => rival.heard(GameOp.AGAIN)?.msg === '对方已离开', 1000);
  },
);

it.each([checkers, gobang, sudoku] as const)(
  'whoever follows a link from a result keeps no rival waiting for a rematch, and no result that hears of none (%i)',
  async (next) => {
    const world = await World.open();
    const { rival, groupId } = await wonGame(world);
    const host = await world.rival(next);
    host.say(GameOp.NEW, { ...RULE, gt: GameGt.FRIEND });
    // Not awaited, since the test goes on while the join dialog opened by the link is still
    // waiting for a choice.
    void followLink(roomOf(world, host.id)?.code ?? '', next);
    // The dialogs differ by game, and the gobang one is spelled GoBangConfimJoin, so only the
    // shared part Conf is compared.
    await world.until(() => world.screens.at(-1)?.includes('Conf'));
    rival.say(GameOp.AGAIN, {}, { groupId });
    await world.until(() => rival.heard(GameOp.AGAIN)?.msg === '对方已离开', 1000);
    await world.tapThrough('btn_refuse');
    await world.until(() => !world.screens.some((name) => /Game|Result/.test(name)), 1000);
  },
);

it('an invitation waits for the answer to his rematch, whose countdown would cover it', async () => {
  const world = await World.open();
  const { rival, groupId } = await wonGame(world);
  const friend = await world.rival(gobang);
  await world.tap('btn_fight_again');
  await world.until(() => rival.heard(GameOp.AGAIN));
  friend.say(GameOp.NEW, { ...RULE, gt: GameGt.FRIEND, friendId: world.me.playerId });
  // The rematch offer is still open during these 3000 ms, so the invitation must stay hidden. It
  // may show only after the rival's refusal, which is why btn_ok is first tapped then.
  await world.pass(3000);
  expect(world.screens.at(-1)).toBe('CheckersResult');
  rival.say(GameOp.CNF_AGAIN, { a: false }, { groupId });
  await world.tapThrough('btn_ok', 'btn_agree');
  await world.until(() => world.screens.at(-1) === 'GoBangGame');
});

it.each([
  ['at the result', gobang],
  ['at the result', sudoku],
  ['while the game was replayed', sudoku],
])('a rematch reaches whoever was offline %s (%i)', async (where, kind) => {
  const world = await World.open();
  const { rival, groupId } = await invitedGame(world, kind);
  await world.pass(20_000);
  rival.say(GameOp.RESIGN, {}, { groupId });
  await world.until(() => world.screens.at(-1)?.endsWith('Result'));
  if (where !== 'at the result') await world.tapThrough('btn_review');
  world.line.cut();
  await world.pass(1000);
  world.line.restore();
  // A restored line is not yet a logged-in player. The rival asks only after the login, so that
  // the question tests the rematch and not the reconnection.
  await world.until(() => !CSocket.checkLoginOff());
  await world.pass(500);
  rival.say(GameOp.AGAIN, {}, { groupId });
  await world.until(() => world.screens.at(-1) === 'GoAgainApply', 1000);
});

it('a rematch reaches whoever has missed the end of the game', async () => {
  const world = await World.open();
  const { rival, groupId } = await invitedGame(world);
  // Cut before the rival resigns, so the client can learn of the end only after it is back.
  world.line.cut();
  rival.say(GameOp.RESIGN, {}, { groupId });
  await world.pass(500);
  world.line.restore();
  await world.until(() => world.screens.at(-1) === 'GoBangResult');
  await world.pass(1000);
  rival.say(GameOp.AGAIN, {}, { groupId });
  await world.until(() => world.screens.at(-1) === 'GoAgainApply');
});

/**
 * Tied to the gobang screen, so it is false for any other game. Helpers above can use it because
 * they run only after the whole module has been loaded.
 */
const canMove = () => !!document.querySelector('[data-screen="GoBangGame"] [data-can-move="true"]');

it('opens the board again after a move that was lost with the line', async () => {
  const world = await World.open();
  await invitedGame(world);
  world.line.cutAt(GameOp.MOVE, 'up');
  DRoom.rule?.game?.sendMove({ cmd: 'play black hh' });
  // Both conditions matter: the board must have closed after the move, or the last wait could pass
  // on its state from before the move.
  await world.until(() => !world.line.up && !canMove());
  world.line.restore();
  await world.until(canMove);
});

it('counts on after a draw that was refused while the line was down', async () => {
  const world = await World.open();
  const { rival, groupId } = await invitedGame(world);
  await world.tapThrough('btn_more', 'btn_peace');
  await world.until(() => world.toasts.includes('等待对方确认...'));
  world.line.cut();
  // Sent while the line is down, so the client still believes that its offer of a draw is open.
  // Its clock must run again after the login all the same.
  rival.say(GameOp.CNF_DRAW, { a: false }, { groupId });
  await world.pass(500);
  world.line.restore();
  await world.until(() => !CSocket.checkLoginOff());
  await world.pass(500);
  const before = shownTime();
  await world.pass(4000);
  expect(shownTime()).toBeLessThan(before);
});

const shownTime = () => DRoom.rule?.game?.seats.bottom.player?.gameTime ?? 0;

/** His own clock, as the server has it. */
function timeLeft({ game, me }: World): number {
  const seat = game?.seatOf(me.playerId);
  return (seat && game?.clock.fields(seat).t) ?? 0;
}

it('shows the right time again after a move that came late', async () => {
  const world = await World.open();
  const { rival, groupId } = await invitedGame(world);
  DRoom.rule?.game?.sendMove({ cmd: 'play black hh' });
  // The next check is due after the stall.
  await world.until(() => world.line.passed.up.at(-1) === 'SNAPSHOT');
  // The server starts the player's clock when the rival moves, but the client hears of it 4500 ms
  // later. The shown time is then about 4.5 seconds too high, hence the check for more than 3.
  world.line.hold(GameOp.MOVE, 'down', 4500);
  rival.say(GameOp.MOVE, { cmd: 'play white ii' }, { groupId });
  await world.until(canMove);
  expect(shownTime() - timeLeft(world)).toBeGreaterThan(3);
  await world.pass(4000);
  expect(Math.abs(shownTime() - timeLeft(world))).toBeLessThan(2);
});

it.each(['draw', 'count'])('a %s to which he agrees on a dead line is agreed', async (offer) => {
  const world = await World.open();
  const rival = await world.rival(offer === 'draw' ? gobang : GameKind.go);
  rival.say(GameOp.NEW, { tm: 600, bs: 19, c: ServerColor.White, gt: GameGt.FRIEND, friendId: world.me.playerId });
  await world.tapThrough('btn_ok', 'btn_agree');
  await world.until(() => DRoom.rule?.game?.isSelfTurn());
  const groupId = world.game?.id;
  DRoom.rule?.game?.sendMove({ cmd: `play black ${offer === 'draw' ? 'hh' : 'd4'}` });
  await world.pass(500);
  if (offer === 'draw') {
    rival.say(GameOp.DRAW, {}, { groupId });
  } else {
    rival.say(GameOp.COUNTING, {}, { groupId });
    // A count takes two agreements: this one to begin counting and another to the counted result.
    // The second is tapped below, in the step shared with the draw, once the line is dead.
    await world.tapThrough('btn_agree');
    await world.until(() => world.screens.at(-1) === 'GoConfirmCounting');
    rival.say(GameOp.NEED_CNF_COUNTING, { a: true }, { groupId });
  }
  await world.pass(500);
  world.line.silence();
  world.line.restore();
  await world.tapThrough('btn_agree');
  await world.until(() => /^Go(Bang)?Result$/.test(world.screens.at(-1) ?? ''), 20_000);
});

it.each([GameOp.CNF_COUNTING, GameOp.CONFIRM])(
  'a count to which he has agreed goes on, though the answer %i was lost with the line',
  async (lost) => {
    const world = await World.open();
    const { rival, groupId } = await invitedGame(world, GameKind.go);
    // The condition itself tries the move and is repeated until sendMove returns something truthy,
    // because invitedGame does not wait for the go board to be ready.
    await world.until(() => DRoom.rule?.game?.sendMove({ cmd: 'play black d4' }));
    await world.pass(500);
    const agree = async (answer: GameOp) => {
      // Only the answer named by the row is lost. The other agreement runs through the same steps
      // on a working line, so both rows follow one path.
      if (answer === lost) world.line.cutAt(answer, 'down');
      await world.tapThrough('btn_agree');
      await world.pass(500);
      world.line.restore();
      await world.until(() => !CSocket.checkLoginOff());
      await world.pass(500);
    };
    rival.say(GameOp.COUNTING, {}, { groupId });
    await agree(GameOp.CNF_COUNTING);
    expect(world.screens.at(-1)).toBe('GoConfirmCounting');
    await agree(GameOp.CONFIRM);
    rival.say(GameOp.NEED_CNF_COUNTING, { a: true }, { groupId });
    await world.until(() => world.screens.at(-1) === 'GoResult');
    // Reaching the result is not enough: a repeated agreement must not have shown the player a
    // message that something had lapsed (失效) or was refused (拒绝).
    expect(world.toasts.filter((text) => /失效|拒绝/.test(text))).toEqual([]);
  },
);

it('does not ask for the whole game all the time on a line that is always slow', async () => {
  const world = await World.open();
  await invitedGame(world);
  await world.pass(3000);
  const asked = () => world.line.passed.up.filter((op) => op === 'GAME').length;
  const before = asked();
  // Ten rounds of 3000 ms, each with an answer to the heartbeat that is 1200 ms late. A client
  // that took such a delay for a stall would ask for GAME again, and the count would rise.
  for (let beat = 0; beat < 10; beat++) {
    world.line.hold(GameOp.HEART, 'down', 1200);
    await world.pass(3000);
  }
  expect(asked()).toBe(before);
});

it.each([gobang, sudoku])(
  'leads a creator from a game of %i that he watches meanwhile into his room, once a friend starts it',
  async (kind) => {
    const world = await World.open();
    await openRoom(world);
    await world.reload();
    await world.until(() => world.screens.at(-1) === 'UISystemMessage');
    await world.back();
    // Going back does not close the message about his room, so it still lies over the hall when he
    // starts to watch.
    expect(world.screens).toEqual(['HallScene', 'UISystemMessage']);
    const [host, guest, rival] = [await world.rival(kind), await world.rival(kind), await world.rival(checkers)];
    const ruleId = SUDOKU_RULES.find(({ gt }) => gt === GameGt.FRIEND)?.id;
    host.say(GameOp.NEW, { ...RULE, gt: GameGt.FRIEND, ...(kind === sudoku && { ruleId }) });
    const watchedId = world.service(Games).waitingRoomOf(host.id)?.id ?? '';
    guest.say(GameOp.START, {}, { groupId: watchedId });
    CGameMgr.startWatch(watchedId, kind);
    await world.until(() => world.toasts.includes('对局已开始，进入观战'));

    rival.say(GameOp.GAME, { ri: roomOf(world)?.code, gt: GameGt.FRIEND });
    rival.say(GameOp.START, {}, { groupId: world.service(Games).waitingRoomOf(world.me.playerId)?.id });
    await world.until(() => world.screens.at(-1) === 'CheckersGame');
    // The message and the watched game must both be gone from the stack, and isPlay shows that he
    // is in the new game as a player and not as a spectator.
    expect([world.screens, DRoom.rule?.game?.isPlay]).toEqual([['HallScene', 'CheckersGame'], true]);
  },
);

it('leads from a prize to the result past another tip, and out of a finished competition game without its result', async () => {
  const world = await World.open();
  const rival = await world.rival(gobang);
  await world.server.control('game/competition', { kind: gobang, black: world.me.playerId, white: rival.id });
  CGameMgr.startWatch(world.game?.id ?? '', gobang, true);
  await world.until(canMove);
  const zgh = [{ c: ServerColor.Black, hs: 1, am: 5 }];
  world.game?.finish({ winner: ServerColor.Black, cause: 'resign', end: { zgh } });
  await world.until(() => world.text('UISystemMessage').includes('恭喜您获得5元'));
  // A second tip arrives while the prize is still shown, so two confirmations are needed before
  // the result may appear. The prize of 5元 comes from the am of 5 given to finish.
  uicenter.showSystemTip({ tip: '请核实身份', onlyConfirm: true });
  await world.tapThrough('btn_ok', 'btn_ok');
  await world.until(() => world.screens.at(-1) === 'GoBangResult');

  // Takes the result away by hand, which leaves a finished game with nothing over it. Leaving
  // through the menu must still close the board.
  uicenter.removeUI('GoBangResult');
  await world.tapThrough('btn_more', 'btn_leave');
  expect(world.screens).not.toContain('GoBangGame');
});

it.each([
  [cchess, 'H2-E2'],
  [chess, 'e4'],
])('marks the last move again when the review of game %i opens', async (kind, cmd) => {
  const world = await World.open();
  const { rival, groupId } = await invitedGame(world, kind);
  const isMarked = () => !!document.querySelector('[data-last-move]');
  rival.say(GameOp.MOVE, { cmd }, { groupId });
  await world.until(isMarked);
  rival.say(GameOp.RESIGN, {}, { groupId });
  // Waits until the mark from the game has gone as well. Otherwise the last check could be met by
  // the old mark and not by the one that the review sets.
  await world.until(() => world.controls.some(({ dataset }) => dataset.name === 'btn_review') && !isMarked());
  await world.tap('btn_review');
  await world.until(isMarked, 2000);
});

it('a rank that was won while the line was down is his on the screen too', async () => {
  const world = await World.open();
  const rival = await world.rival(cchess);
  await world.tapThrough('btn_cchess', 'btn_rank_fight');
  await world.until(() => world.line.passed.up.includes('QUICK_JOIN'));
  // The rival joins with the rule that the player's client has chosen, so it is read only after
  // the player's own request has gone up.
  rival.say(GameOp.QUICK_JOIN, { r: DRoom.joinRule?.id, gt: GameGt.RANK });
  await world.until(() => world.screens.at(-1) === 'CChessGame');
  const { id: groupId } = world.game ?? {};
  // Taken before the rival resigns. The rank has to differ from it within a second of the result,
  // although the win happened while the line was down.
  const before = DUser.cnchessRank;
  world.line.cut();
  rival.say(GameOp.RESIGN, {}, { groupId });
  await world.pass(500);
  world.line.restore();
  await world.until(() => world.screens.at(-1) === 'CChessResult');
  await world.until(() => DUser.cnchessRank !== before, 1000);
});

it('frees a creator who has spent his stake before his friend comes, and says why', async () => {
  const world = await World.open({ goldCoin: 300 });
  const players = world.service(Players);
  const ruleId = pluginOf(sudoku).joinRules.find(({ gt }) => gt === GameGt.FRIEND)?.id;
  void CGameMgr.startCreate({ t: sudoku, gt: GameGt.FRIEND, tm: 600, ruleId, friendId: players.house()[0]?.playerId });
  await world.until(() => world.screens.at(-1) === 'SudokuCreateRoomSuccess');
  // The 300 coins were enough to open the room. Lowering them on the server afterwards makes the
  // shortage come to light only when the friend joins.
  players.update(world.me.playerId, { goldCoin: 50 });
  // Switched on only now, so that the invited house player cannot come before the coins are spent.
  // He is then given his usual delay to join.
  world.service(House).joins = true;
  await world.pass(HOUSE_JOIN_DELAY);
  await world.until(() => world.toasts.includes('房主金币不足，房间已解散'));
  expect(world.screens.filter((name) => name.startsWith('Sudoku'))).toEqual([]);
});
