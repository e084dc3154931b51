// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { CSocket } from '#net/socket/socket.ts';
import { DRoom } from '#play/model/room.ts';
import { seekOwnGame } from '#play/online/own-game.ts';
import { CGameMgr } from '#play/router.ts';
import { TWO_GAME_MATCH } from '#protocol/game.ts';
import { GameGt, GameKind, RoomType } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { CaptureGames } from '#server/capture-go/games.ts';
import { Games } from '#server/game/games.ts';
import { SUDOKU_RULES } from '#server/game/sudoku/join-rules.ts';
import { UILayer } from '#ui/layers.ts';
import type { ScreenName } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import { FRout } from '../../../src/app/links/routes.ts';
import type { Rival } from '../rival.ts';
import { World } from '../world.ts';

/**
 * The tests check that a player is led into his own running game, whatever he was doing and
 * whatever the line lost, and that no other board or dialog ends up over or beneath it. Rivals
 * speak to the server directly with `say`, while the player mostly goes through the controls on
 * his screens. `openRoom` is the base of `joinRoom`, on which `agreeUnheard` builds; `seatMatch`
 * starts competition games instead. `world.game` tells what the server has running,
 * `world.screens` what the client shows, from bottom to top, so tests often wait for the first
 * before they judge the second.
 */
const { chess, gobang, checkers, sudoku } = GameKind;
const TERMS = { tm: 600, st: 60, pst: 60, c: 0 };
/**
 * When the back key brings this up, the client knows that it is in a running game. The tests use
 * it as proof of that, since a board alone would not show it.
 */
const EXIT_QUESTION = 'GoForceExitBox';

/** A friend room of the rival's. */
function openRoom(world: World, rival: Rival, friendId?: string) {
  const ruleId = SUDOKU_RULES.find(({ gt }) => gt === GameGt.FRIEND)?.id;
  // For other kinds the condition is false, and spreading false adds nothing, so only sudoku rooms
  // carry a `ruleId`. A `friendId` turns the room into an invitation to that player.
  rival.say(GameOp.NEW, { ...TERMS, friendId, ...(rival.kind === sudoku && { ruleId }) });
  const room = world.service(Games).waitingRoomOf(rival.id);
  // Without a waiting room both are empty strings, so a failure shows up later, when the caller
  // tries to join.
  return { id: room?.id ?? '', code: room?.game.room?.code ?? '' };
}

/** The player is shown the rules of a rival's room. */
async function joinRoom(kind: GameKind) {
  const world = await World.open({ goldCoin: 5000 });
  const rival = await world.rival(kind);
  const { id, code } = openRoom(world, rival);
  void CGameMgr.startJoin(code, kind);
  // Returns with the rules on show and nothing agreed yet; callers tap `btn_agree` themselves or
  // leave it.
  await world.until(() => world.controls.some(({ dataset }) => dataset.name === 'btn_agree'));
  return { world, rival, id };
}

/** Seats the player's game of a competition, and the rival comes to it first. */
async function seatMatch(world: World, rival: Rival, extra = {}) {
  const { kind, id: black } = rival;
  // The rival has black and the player white. `extra` can carry a rule such as a match of two
  // games.
  const seats = { kind, white: world.me.playerId, black, extra };
  const { code: groupId } = await world.server.control<{ code: string }>('game/competition', seats);
  // Only the rival joins. The player is left to learn of the game by himself, which is what the
  // callers test.
  rival.say(GameOp.JOIN_MATCH_ARRANGE, {}, { groupId });
}

it.each([chess, sudoku])('whoever goes back as soon as he has agreed to a game of %i is led into it', async (kind) => {
  const { world } = await joinRoom(kind);
  await world.tap('btn_agree');
  await world.back();
  // The start has not reached him yet, so going back ends in the hall without a question.
  expect(world.screens).toEqual(['HallScene']);
  // Both sides are awaited: the server has a game, and the client has put a screen over the hall.
  await world.until(() => world.game && world.screens.length > 1);
  await world.pass(500);
  await world.back();
  expect(world.screens.at(-1)).toBe(EXIT_QUESTION);
});

it.each([
  [gobang, ['btn_gobang', 'btn_fast_fight'], 'GoBangGame'],
  [sudoku, ['btn_sudoku', 'btn_skip', 'btn_save', 'btn_fast_fight', 'btn_random'], 'SudokuGame'],
])('a search for a game of %i leads into it alone, though a link has opened another', async (kind, taps, screen) => {
  const world = await World.open();
  const [host, guest, rival] = [await world.rival(gobang), await world.rival(gobang), await world.rival(kind)];
  const { id } = openRoom(world, host);
  guest.say(GameOp.START, {}, { groupId: id });
  await world.tapThrough(...taps);
  // The search must really have gone up before the link opens the other game; otherwise the two
  // would not overlap.
  await world.until(() => world.line.passed.up.includes('QUICK_JOIN'));
  // Taken before watching begins, because `DRoom` is shared and may hold another room's rule
  // afterwards. The rival needs this rule to be matched with the player.
  const ruleId = DRoom.joinRule?.id;
  CGameMgr.startWatch(id, gobang);
  await world.until(() => world.screens.includes('GoBangGame'));
  rival.say(GameOp.QUICK_JOIN, { r: ruleId, gt: GameGt.FAST });
  await world.until(() => world.game);
  await world.pass(1000);
  // One board in all. For gobang the watched game has the same screen name, so a leftover would
  // show up as a second entry.
  expect(world.screens.filter((name) => name.endsWith('Game'))).toEqual([screen]);
  // For gobang the name cannot tell which game the one board shows, so the review box is looked
  // for as well.
  expect(document.querySelector('[data-name="box_review"]')).toBeNull();
});

it.each([gobang, sudoku])(
  'a link to a friend room of game %i closes the game of another kind that he watches',
  async (kind) => {
    const world = await World.open();
    const [host, guest, friend] = [await world.rival(chess), await world.rival(chess), await world.rival(kind)];
    const { id } = openRoom(world, host);
    guest.say(GameOp.START, {}, { groupId: id });
    // He has played such a game before.
    CGameMgr.curGameType = kind;
    // The watched game is chess while `curGameType` names the kind of the coming game, so the
    // client cannot rely on that field to see that the kinds differ.
    CGameMgr.startWatch(id, chess);
    await world.until(() => world.screens.at(-1) === 'ChessGame');
    FRout.gotoPageByRout({ t: '2', m: String(kind), n: openRoom(world, friend).code }, true);
    await world.tapThrough('btn_agree');
    await world.until(() => world.game);
    await world.pass(1000);
    // The chess board is gone, not merely covered: only the hall lies beneath the new game.
    expect(world.screens).toEqual(['HallScene', kind === sudoku ? 'SudokuGame' : 'GoBangGame']);
  },
);

it.each([gobang, sudoku])('a start of %i that was lost is found after the next login, wherever he is', async (kind) => {
  const { world } = await joinRoom(kind);
  // The server has begun the game by the time its start comes down, and the line breaks at just
  // that message.
  world.line.cutAt(GameOp.START, 'down');
  await world.tap('btn_agree');
  await world.back();
  // Restoring the line earlier could let the start through. Here the client is certain to be
  // logged off.
  await world.until(() => CSocket.checkLoginOff());
  expect(world.screens).toEqual(['HallScene']);
  world.line.restore();
  // The first look for it is lost as well.
  world.line.doom('api/game/getGaming', 'lost');
  // Any top screen of either kind will do; he has tapped nothing since he went back to the hall.
  await world.until(() => /^(GoBang|Sudoku)Game$/.test(world.screens.at(-1) ?? ''));
});

it.each([chess, sudoku])(
  'an invitation to game %i that is refused for his own game leaves no board beneath it',
  async (kind) => {
    const { world } = await joinRoom(gobang);
    await world.tap('btn_agree');
    await world.until(() => world.game);
    // After the reload the client has no memory of the game and has to hear of it from the server.
    await world.reload();
    await world.until(() => world.text('UISystemMessage').includes('进入对局'));
    // Given the player's id, the room is an invitation, and it comes while the question about his
    // own game is still open.
    openRoom(world, await world.rival(kind), world.me.playerId);
    await world.until(() => world.text('UISystemMessage').includes('邀请'));
    await world.tapThrough('btn_ok', 'btn_agree');
    await world.until(() => world.screens.at(-1) === 'GoBangGame');
    // The refused invitation must not leave its chess or sudoku board between the hall and his own
    // game.
    expect(world.screens).toEqual(['HallScene', 'GoBangGame']);
  },
);

it.each([chess, sudoku])('a room of kind %i whose code he enters between two connections is found', async (kind) => {
  const world = await World.open({ goldCoin: 5000 });
  const { code } = openRoom(world, await world.rival(kind));
  world.line.cut();
  // Restored at once, but the client is still logged off until its next login. The code is entered
  // in that gap.
  world.line.restore();
  await world.until(() => CSocket.checkLoginOff());
  void CGameMgr.startJoin(code, kind);
  await world.until(() => world.controls.some(({ dataset }) => dataset.name === 'btn_agree'));
});

it.each([chess, sudoku])('a game of kind %i that others begin leaves him at his result', async (kind) => {
  const { world } = await joinRoom(kind);
  await world.tap('btn_agree');
  await world.until(() => world.game);
  await world.pass(1000);
  world.game?.finish({ cause: 'agreed' });
  // A function and not a value, because it is asked again at the end, after the others have begun
  // their game.
  const isAtResult = () => world.screens.at(-1)?.endsWith('Result');
  await world.until(isAtResult);
  const { id, code } = openRoom(world, await world.rival(kind));
  // So an invitation that has waited looks whether its room is still there.
  CSocket.reqJoinCode(kind, code);
  await world.pass(500);
  // A third player starts the room, so the message is about a game in which the player has no
  // seat.
  (await world.rival(kind)).say(GameOp.START, {}, { groupId: id });
  await world.pass(1000);
  expect(isAtResult()).toBe(true);
});

it('however long nobody answers whether he has a game, that is asked once at a time', async () => {
  const world = await World.open();
  const path = 'api/game/getGaming';
  // Far more faults than the test can use up, so that no look for his game is answered while it
  // runs.
  for (let n = 0; n < 50; n++) world.line.doom(path, 'lost');
  // Requests made while the world was opening are left out of the count.
  const { length } = world.line.requested;
  void seekOwnGame();
  // Ten rounds of 1200 ms, twelve seconds in all. If each unlocking began a search of its own
  // beside the running one, ten rounds would go well past the limit of four requests.
  for (let taps = 0; taps < 10; taps++) {
    uicenter.lock(true);
    await world.pass(600);
    uicenter.lock(false);
    await world.pass(600);
  }
  expect(world.line.requested.slice(length).filter((each) => each === path).length).toBeLessThan(5);
});

it('a sudoku game is not left without a question while its record is on the way', async () => {
  const { world } = await joinRoom(sudoku);
  await world.tap('btn_agree');
  await world.until(() => world.game);
  await world.reload();
  // The board opens while its record is held back for three seconds, and the back key is pressed
  // within that time.
  world.line.hold(GameOp.GAME, 'down', 3000);
  await world.tapThrough('btn_ok');
  await world.until(() => world.screens.at(-1) === 'SudokuGame');
  await world.back();
  // Even without the record, the client has to treat the game as running and ask before leaving.
  expect(world.screens.at(-1)).toBe(EXIT_QUESTION);
});

it.each([
  ['search', ['btn_gobang', 'btn_fast_fight'], 'MatchFight'],
  ['friend room', ['btn_checkers', 'btn_create_fight', 'btn_create_room', 'btn_middle'], 'CheckersCreateRoomSuccess'],
])('a %s gives way to the competition game to which the rival has come', async (_, taps, screen) => {
  const world = await World.open();
  const rival = await world.rival(gobang);
  await world.tapThrough(...taps);
  await world.until(() => world.screens.at(-1) === screen);
  // The search or room is given time to settle on the server before the competition game comes up
  // against it.
  await world.pass(1000);
  await seatMatch(world, rival);
  await world.until(() => world.screens.at(-1) === 'GoBangGame');
});

it.each([
  ['has begun', checkers, 0],
  ['has begun', gobang, 0],
  ['begins before the record comes', checkers, 40],
  ['begins before the record comes', gobang, 40],
])('the way back leads to game 2 of a match that %s (%i)', async (_, kind, before) => {
  const world = await World.open();
  await seatMatch(world, await world.rival(kind), { gameRule: TWO_GAME_MATCH });
  // The first game is held on to, because `world.game` will give another one once game 2 has
  // begun.
  const first = world.game?.game;
  world.game?.finish({ cause: 'agreed' });
  await world.reload();
  await world.until(() => world.screens.at(-1) === 'UISystemMessage');
  // With 0 the tap comes after game 2 has begun. With 40 it comes at most 40 ms before, so game 2
  // begins between the tap and the arrival of the first game's record. The wait also ends if no
  // next game is planned.
  await world.until(() => !first?.nextGameAt || first.nextGameAt - Date.now() <= before);
  await world.tap('btn_ok');
  await world.pass(2000);
  await world.back();
  // `gn` is the number of the game on the server, and the room must still count as a match. The
  // question on top shows that the client knows the game to be running.
  expect([world.game?.game.terms.extra?.gn, DRoom.roomType, world.screens.at(-1)]).toEqual([
    2,
    RoomType.MATCH,
    EXIT_QUESTION,
  ]);
});

it('game 2 that has begun while the line was down is found, though the first look for it is lost', async () => {
  const world = await World.open();
  await seatMatch(world, await world.rival(gobang), { gameRule: TWO_GAME_MATCH });
  await world.reload();
  await world.tapThrough('btn_ok');
  await world.until(() => world.screens.at(-1) === 'GoBangGame');
  const first = world.game;
  first?.finish({ cause: 'agreed' });
  // The line is cut with less than half a second left and stays down for a second, so game 2
  // begins within the gap.
  await world.until(() => (first?.game.nextGameAt ?? 0) - Date.now() < 500, 60_000);
  // He is still on the screen between the two games, so the change to game 2 has yet to come.
  expect(world.screens.at(-1)).toBe('UIGoBangHalf');
  world.line.cut();
  await world.pass(1000);
  world.line.restore();
  // The first question about his game after the reconnection fails, and the client has to ask
  // again.
  world.line.doom('api/game/getGaming', 'lost');
  await world.until(() => world.text('GoBangGame').includes('第2/2局'));
});

it.each([
  [gobang, 'GoBangGame'],
  [checkers, 'CheckersGame'],
] as const)(
  'a rival of kind %i whose phone sleeps is shown as gone, and still so as game 2 begins',
  async (kind, screen) => {
    const world = await World.open();
    const rival = await world.rival(kind);
    await seatMatch(world, rival, { gameRule: TWO_GAME_MATCH });
    await world.reload();
    await world.tapThrough('btn_ok');
    await world.until(() => world.screens.at(-1) === screen);
    // Twenty seconds without a move: a rival who is merely thinking must not be shown as gone.
    await world.pass(20_000);
    expect(world.text(screen)).not.toContain('离线');
    // The rival's socket stays open but nothing goes out through `send`, so there is no closing
    // that would give him away. Only his silence can.
    vi.spyOn(rival.socket, 'send').mockReturnValue('');
    await world.until(() => world.text(screen).includes('离线'), 12_500);
    world.game?.finish({ cause: 'agreed' });
    await world.until(() => world.game?.game.terms.extra?.gn === 2, 60_000);
    // One second, against up to 12.5 for noticing it the first time: the state has to be carried
    // over to game 2 and not measured afresh.
    await world.until(() => world.text(screen).includes('离线'), 1000);
  },
);

it('game 2 of a match that begins while he plays a capture level is offered there', async () => {
  const world = await World.open();
  await seatMatch(world, await world.rival(gobang), { gameRule: TWO_GAME_MATCH });
  await world.reload();
  await world.tapThrough('btn_ok');
  await world.until(() => world.screens.at(-1) === 'GoBangGame');
  // Game 1 ends here, and game 2 is to follow by itself while he is elsewhere.
  world.game?.finish({ cause: 'agreed' });
  await world.until(() => world.screens.at(-1) === 'UIGoBangHalf');
  // Back twice, from the screen between the games and from the board, so that he reaches the hall
  // before game 2 begins.
  await world.back();
  await world.back();
  await world.tapThrough('btn_go', 'btn_eat', 'btn_chapter1', 'btn_level1');
  // The offer has to come up over the level he is playing. It warns that the level's clock goes
  // on, and he is not moved before he agrees.
  await world.until(() => world.text('UISystemMessage').includes('本关会继续计时'), 60_000);
  await world.tapThrough('btn_ok');
  await world.until(() => world.text('GoBangGame').includes('第2/2局'));
});

it("a friend room's visitor who comes too late has a watcher's room", async () => {
  const { world, id } = await joinRoom(gobang);
  const other = await world.rival(gobang);
  // Another player takes the seat while this one still has the rules before him.
  other.say(GameOp.START, {}, { groupId: id });
  await world.pass(1000);
  // He neither gets a seat nor an error: his room turns into a watcher's, and one toast tells him
  // so.
  expect([DRoom.roomType, world.toasts]).toEqual([RoomType.OBSERVAL, ['对局已开始，进入观战']]);
});

it('a paid try that was offered before his game began neither costs anything nor covers it', async () => {
  const { world } = await joinRoom(gobang);
  await world.tap('btn_agree');
  await world.until(() => world.game);
  // The connection has died, and the start is found only after some heartbeats.
  world.line.silence();
  world.line.restore();
  await world.back();
  await world.tapThrough('btn_chess', 'btn_everyday', 'item_question');
  // The tap on `item_question` used the first free try. Two replays use the second and third, and
  // the last replay brings up the offer for gold.
  for (const again of ['btn_replay', 'btn_replay', 'btn_replay'])
    await world.tapThrough('btn_back', 'btn_agree', again);
  await world.until(() => world.text('UISystemMessage').includes('500金币'));
  // His game must not have been found yet, or the offer would not have come before it.
  expect(world.screens).not.toContain('GoBangGame');
  await world.until(() => world.screens.includes('GoBangGame'));
  // He agrees to pay although his game has opened in the meantime.
  await world.tapThrough('btn_ok');
  await world.pass(2000);
  // The gold is untouched and the board is still on top, so the agreement has led to nothing.
  expect([world.screens.at(-1), world.me.player.goldCoin]).toEqual(['GoBangGame', 5000]);
});

const inSudoku = ['btn_sudoku', 'btn_skip', 'btn_save'];

/** The player has agreed to a rival's game and gone back. Its start is found only some heartbeats later. */
async function agreeUnheard(kind: GameKind) {
  const joined = await joinRoom(kind);
  const { world } = joined;
  await world.tap('btn_agree');
  // The server must have begun the game before the line falls silent; otherwise there would be no
  // start for him to miss.
  await world.until(() => world.game);
  world.line.silence();
  world.line.restore();
  await world.back();
  return joined;
}

it('a capture level that was asked for without a line does not begin beneath a game', async () => {
  const { world } = await agreeUnheard(checkers);
  await world.tapThrough('btn_go', 'btn_eat', 'btn_chapter1', 'btn_level1');
  await world.until(() => world.screens.at(-1) === 'CheckersGame');
  await world.pass(1000);
  expect(world.screens).not.toContain('EatGame');
  // The server is asked as well: a level that ran there unseen would not show in the screens.
  expect(world.service(CaptureGames).running(world.me.playerId)).toBeUndefined();
});

it.each<[ScreenName, GameKind, ScreenName, string[]]>([
  ['UIChessEndgameGame', chess, 'ChessGame', ['btn_chess', 'btn_endgame_fight', 'btn_pass0', 'btn_level1']],
  ['SudokuEndgameGame', checkers, 'CheckersGame', [...inSudoku, 'btn_pass', 'btn_pass0', 'btn_level1']],
])('%s waits with its clock until the player is back from a game of %i', async (screen, kind, game, way) => {
  const world = await World.open();
  // The first minutes and seconds on the named screen, or undefined while there are none. It reads
  // the level's screen even when another game lies over it.
  const timeLeft = () => /\d\d:\d\d/.exec(world.text(screen))?.[0];
  await world.tapThrough(...way);
  // Two seconds have gone, so the clock is known to run before it is expected to stop.
  await world.until(() => timeLeft() === '09:58');
  const friend = await world.rival(kind);
  openRoom(world, friend, world.me.playerId);
  await world.tapThrough('btn_ok', 'btn_agree');
  await world.until(() => world.screens.at(-1) === game);
  // Read once the other game is on top, so it is the time at which the clock stopped.
  const before = timeLeft();
  await world.pass(3000);
  expect(timeLeft()).toBe(before);
  friend.say(GameOp.RESIGN, {}, { groupId: world.game?.id });
  await world.pass(3000);
  // The game is over, but he is still at its board or result, so the level goes on waiting.
  expect(timeLeft()).toBe(before);
  await world.tapThrough('btn_back');
  // A changed time shows that the clock runs again, and it does so only after he has come back to
  // the level.
  await world.until(() => timeLeft() !== before);
  expect(world.screens.at(-1)).toBe(screen);
});

it.each([
  ['ChessDailyGame', ['btn_chess', 'btn_everyday', 'item_question'], 'api/daily/question/answer/start'],
  ['SudokuEndgameGame', [...inSudoku, 'btn_pass', 'btn_pass0', 'btn_level1'], 'api/check/point/info'],
  ['SudoExamGame', [...inSudoku, 'btn_simulation', 'btn_rank31', 'btn_type0'], 'api/sudoku/simulation/examine'],
])(
  '%s does not cover a game that has begun since it was asked for, and opens afterwards',
  async (screen, way, path) => {
    const { world, rival, id } = await joinRoom(gobang);
    await world.tap('btn_agree');
    await world.until(() => world.game);
    world.line.silence();
    world.line.restore();
    await world.back();
    // The last tap sends the request in question. It is kept apart so that the delay can be set
    // just before it.
    const last = way.at(-1) ?? '';
    await world.tapThrough(...way.slice(0, -1));
    await world.pass(3000);
    world.line.doom(path, 9500);
    await world.tapThrough(last);
    await world.until(() => world.screens.at(-1) === 'GoBangGame');
    // Longer than the 9500 ms of the delay, so the late answer has arrived and had its chance to
    // cover the game.
    await world.pass(10_000);
    expect(world.screens.at(-1)).toBe('GoBangGame');
    rival.say(GameOp.RESIGN, {}, { groupId: id });
    // The same tap is made again after the game has ended, and now the screen opens.
    await world.tapThrough('btn_back', last);
    await world.until(() => world.screens.at(-1) === screen);
  },
);

it('an exam that is announced over his running game does not begin', async () => {
  const { world } = await joinRoom(gobang);
  await world.tap('btn_agree');
  await world.until(() => world.screens.at(-1) === 'GoBangGame');
  // Asked for before the game began, and answered since.
  const data = { rank: 9, time: 30, num: 20, rule: '', examType: GameKind.gobang_exam } as const;
  // Shown directly, as the late answer would have brought it up, over the running board.
  uicenter.show('GoBangExamReady', UILayer.sceneTop, { data });
  await world.tapThrough('btn_right');
  // Beginning the exam is refused: its announcement no longer covers the board, and the toast
  // names the unfinished game as the reason.
  expect([world.screens.at(-1), world.toasts.at(-1)]).toEqual(['GoBangGame', '您有尚未结束的对局']);
});

it.each([
  [sudoku, 'dead', ['btn_sudoku', 'btn_skip', 'btn_save', 'btn_fast_fight', 'btn_random'], 'box_give_up'],
  [sudoku, 'answer lost', ['btn_sudoku', 'btn_skip', 'btn_save', 'btn_fast_fight', 'btn_random'], 'box_give_up'],
  [gobang, 'dead', ['btn_gobang', 'btn_fast_fight'], 'btn_give_up'],
])('a resignation in a game of %i counts once, although the line was %s', async (kind, fault, way, giveUp) => {
  const world = await World.open();
  const rival = await world.rival(kind);
  await world.tapThrough(...way);
  await world.until(() => world.line.passed.up.includes('QUICK_JOIN'));
  // The same rule as the player's, so that the two are matched with each other.
  rival.say(GameOp.QUICK_JOIN, { r: DRoom.joinRule?.id, gt: GameGt.FAST });
  await world.tapThrough('btn_more', giveUp);
  // In the first case the line is dead before he resigns. In the second the server takes the
  // resignation and the line breaks on its answer, so sending it again would be one too many.
  if (fault === 'dead') world.line.deaden();
  else world.line.cutAt(GameOp.RESIGN, 'down');
  await world.tapThrough('btn_agree');
  await world.pass(1000);
  world.line.restore();
  await world.until(() => !world.game);
  // Long enough for a repeated resignation to be sent after the reconnection and be answered.
  await world.pass(9000);
  expect(rival.heard(GameOp.RESIGN)).toBeDefined();
  // This would be the server's refusal of a resignation for a game that is already over, the sign
  // of a second one.
  expect(world.toasts).not.toContain('对局不在进行中');
});
