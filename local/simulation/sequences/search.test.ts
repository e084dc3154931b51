// @vitest-environment happy-dom
import { expect, it } from 'vitest';
import { CSocket } from '#net/socket/socket.ts';
import { DRoom } from '#play/model/room.ts';
import { CGameMgr } from '#play/router.ts';
import { ServerColor } from '#protocol/game.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { Games } from '#server/game/games.ts';
import { World } from '../world.ts';

/**
 * Plays searches for a rival in a simulated world and checks that the game he is paired into
 * reaches the screen when the line breaks around the pairing, or when a link opens another room
 * beside the search. The player's search has to go up first; only then does the rival send
 * QUICK_JOIN with the rule id read from DRoom, which makes the pair. Cuts, lost answers and delays
 * are placed on the line around that moment. The screen list and the names that passed up the line
 * then show whether the client has caught up with the server.
 */
const { gobang, sudoku } = GameKind;

it.each([
  ['', false],
  ['btn_cancel_matching', false],
  ['btn_cancel_matching', true],
])(
  'a pairing that is lost with the line is found after the next login (%s, first answer lost: %s)',
  async (tap, isAnswerLost) => {
    const world = await World.open();
    const rival = await world.rival(GameKind.gobang);
    await world.tap('btn_gobang');
    await world.until(() => world.screens.includes('GoBangHall'));
    await world.tap('btn_fast_fight');
    await world.until(() => world.line.passed.up.includes('QUICK_JOIN'));

    // The pairing breaks the line on its way down, so the server runs a game of which the client
    // knows nothing. The three values below pin that state: line down, game playing, search screen
    // still on top.
    world.line.cutAt(GameOp.QUICK_JOIN, 'down');
    rival.say(GameOp.QUICK_JOIN, { r: DRoom.joinRule?.id, gt: GameGt.FAST });
    await world.pass(500);
    expect([world.line.up, world.game?.isPlaying, world.screens.at(-1)]).toEqual([false, true, 'MatchFight']);

    if (tap) await world.tap(tap);
    await world.pass(500);
    // With an empty tap he is still searching, so MatchFight must stay (!'' is true). With the
    // cancel button it must have gone, though the game exists on the server.
    expect(world.screens.includes('MatchFight')).toBe(!tap);
    world.line.restore();
    // Here the first look for a running game after the login fails as well, so the board can open
    // only through a later one.
    if (isAnswerLost) world.line.doom('api/game/getGaming', 'answer lost');
    await world.until(() => world.screens.at(-1) === 'GoBangGame');
  },
);

it('a pairing that was lost with the line is found though he cancels before the login has looked for it', async () => {
  const world = await World.open();
  const rival = await world.rival(gobang);
  await world.tapThrough('btn_gobang', 'btn_fast_fight');
  await world.until(() => world.line.passed.up.includes('QUICK_JOIN'));
  world.line.cutAt(GameOp.QUICK_JOIN, 'down');
  rival.say(GameOp.QUICK_JOIN, { r: DRoom.joinRule?.id, gt: GameGt.FAST });
  await world.pass(500);
  world.line.restore();
  // The look for a running game is held for 3000 ms. The cancel comes about 100 ms after the
  // login, while that answer is still on its way.
  world.line.doom('api/game/getGaming', 3000);
  await world.until(() => !CSocket.checkLoginOff());
  await world.pass(100);
  await world.tap('btn_cancel_matching');
  await world.until(() => world.screens.at(-1) === 'GoBangGame');
});

it('a search goes on after a lost connection, though a link has opened a game beside it', async () => {
  const world = await World.open();
  const players = await Promise.all([world.rival(GameKind.gobang), world.rival(GameKind.gobang)]);
  await world.tapThrough('btn_gobang', 'btn_fast_fight');
  // The count doubles as a condition: 0 is falsy, so the wait below ends with the first
  // QUICK_JOIN. Over the test it goes from 1 to 2 to 3.
  const searches = () => world.line.passed.up.filter((name) => name === 'QUICK_JOIN').length;
  await world.until(searches);
  const { roomType, joinRule } = DRoom;
  // The first search serves to fill DRoom with the join rule. It must be cancelled before the two
  // rivals search by the same rule, or one of them could be paired with the player instead of with
  // the other.
  await world.tap('btn_cancel_matching');
  await world.pass(500);
  for (const player of players) player.say(GameOp.QUICK_JOIN, { r: joinRule?.id, gt: GameGt.FAST });
  await world.pass(500);
  const watched = world.service(Games).playing(players[0]?.id ?? '');

  await world.tapThrough('btn_fast_fight');
  await world.until(() => searches() === 2);
  CGameMgr.startWatch(watched?.id ?? '', GameKind.gobang);
  // A room type other than the one noted during the search shows that the watched game has taken
  // over DRoom. The line may be cut only then, since the search has to survive without DRoom still
  // describing it.
  await world.until(() => DRoom.roomType !== roomType);
  world.line.cut();
  await world.pass(500);
  world.line.restore();
  // The third QUICK_JOIN is the search being sent again after the login.
  await world.until(() => searches() === 3);
});

it('shows the result of a game that was found beside a watched one of the same kind', async () => {
  const world = await World.open();
  const [host, guest, rival] = await Promise.all([gobang, gobang, gobang].map((kind) => world.rival(kind)));
  host?.say(GameOp.NEW, { tm: 600, st: 60, pst: 60, c: 0, gt: GameGt.FRIEND });
  const watchedId = world.service(Games).waitingRoomOf(host?.id ?? '')?.id ?? '';
  guest?.say(GameOp.START, {}, { groupId: watchedId });
  await world.tapThrough('btn_gobang', 'btn_fast_fight');
  await world.until(() => world.line.passed.up.includes('QUICK_JOIN'));
  // The rule id is read before the watching starts, because DRoom describes the watched room
  // afterwards.
  const ruleId = DRoom.joinRule?.id;
  CGameMgr.startWatch(watchedId, gobang);
  await world.until(() => world.screens.at(-1) === 'GoBangGame');
  rival?.say(GameOp.QUICK_JOIN, { r: ruleId, gt: GameGt.FAST });
  await world.until(() => world.game && !world.screens.includes('MatchFight'));
  world.game?.finish({ winner: ServerColor.Black, cause: 'resign' });
  await world.pass(10_000);
  // The whole list is compared: a single GoBangGame below the result means that neither the
  // watched board nor the search was left behind.
  expect(world.screens).toEqual(['HallScene', 'GoBangHall', 'GoBangGame', 'GoBangResult']);
});

it.each<[GameKind, boolean, string, string[]]>([
  [gobang, false, 'GoBang', ['btn_gobang', 'btn_fast_fight']],
  [gobang, true, 'GoBang', ['btn_gobang', 'btn_fast_fight']],
  [sudoku, false, 'Sudoku', ['btn_sudoku', 'btn_skip', 'btn_save', 'btn_fast_fight', 'btn_random']],
])(
  'a room that a link has opened beside a search does not come back over the game of %i that was found (lost: %s)',
  async (kind, isLost, name, taps) => {
    const world = await World.open();
    const [host, rival] = await Promise.all([world.rival(gobang), world.rival(kind)]);
    host.say(GameOp.NEW, { tm: 600, st: 60, pst: 60, c: 0, gt: GameGt.FRIEND });
    await world.tapThrough(...taps);
    await world.until(() => world.line.passed.up.includes('QUICK_JOIN'));
    const ruleId = DRoom.joinRule?.id;
    void CGameMgr.startJoin(world.service(Games).waitingRoomOf(host.id)?.game.room?.code ?? '', gobang);
    await world.until(() => world.screens.at(-1) === 'GoBangConfimJoin');
    // Both cases end with the line down. Either the pairing itself is lost, or it arrives and the
    // line is cut a second later, which makes the client log in with the found game already open.
    if (isLost) world.line.cutAt(GameOp.QUICK_JOIN, 'down');
    rival.say(GameOp.QUICK_JOIN, { r: ruleId, gt: GameGt.FAST });
    await world.pass(1000);
    if (!isLost) world.line.cut();
    await world.pass(500);
    world.line.restore();
    await world.pass(10_000);
    // The pattern keeps boards and the screen that asks about joining, as GoBangConfimJoin ends in
    // Join. For sudoku just SudokuGame may remain, so a returning room would show up as a second
    // entry.
    expect(world.screens.filter((screen) => /Game$|Join$/.test(screen))).toEqual([`${name}Game`]);
    world.game?.finish({ winner: ServerColor.Black, cause: 'resign' });
    await world.pass(10_000);
    expect(world.screens.at(-1)).toBe(`${name}Result`);
  },
);
