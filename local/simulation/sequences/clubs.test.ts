// @vitest-environment happy-dom
import { expect, it } from 'vitest';
import { DUser } from '#core/user.ts';
import { CGameMgr } from '#play/router.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { Audience } from '#server/clubs/audience.ts';
import { Clubs } from '#server/clubs/clubs.ts';
import { Desks } from '#server/clubs/desks.ts';
import { openDeskRecord } from '#server/clubs/records.ts';
import { COUNTDOWN_MS, Seating } from '#server/clubs/seating.ts';
import { Games } from '#server/game/games.ts';
import { pluginOf } from '#server/game/plugins.ts';
import { SEAT_KEPT_MS } from '#server/seats/seats.ts';
import { Hub } from '#server/socket/hub.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { showClubInvite } from '../../../src/app/links/club-invite.ts';
import { FRout } from '../../../src/app/links/routes.ts';
import { World } from '../world.ts';

const kind = GameKind.cchess;

/** The player and a rival are members of a club. The player has its screen open. */
async function inClub() {
  // The 5000 coins are the starting sum for the payment test further down, which checks exact
  // balances.
  const world = await World.open({ goldCoin: 5000 });
  const [owner, rival] = [await world.rival(kind), await world.rival(kind)];
  const clubs = world.service(Clubs);
  const { id: roomId } = clubs.found(owner.id, kind, '听澜');
  for (const playerId of [world.me.playerId, rival.id]) clubs.admit(clubs.get(roomId), playerId);
  uicenter.show('UIClubInside', UILayer.sceneTop, { data: { gameType: kind, roomId } });
  // Waits for the club's content and not only for its screen, since the helpers below tap buttons
  // inside it.
  await world.until(() => world.text('UIClubInside').includes('对局记录'));

  // Takes a left seat by way of the dialog that btn_left opens. The rival's helper below asks for
  // RIGHT, so the two do not compete for one seat.
  const sit = async () => {
    await world.tapThrough('btn_left', 'btn_agree');
  };
  // Speaks for the rival at whichever table the server has the player seated at now. The player
  // must therefore be seated already; without a seat the tableId is undefined.
  const says = (...ops: GameOp[]) => {
    const tableId = world.service(Desks).seatOf(world.me.playerId)?.id;
    for (const op of ops) rival.say(op, { roomId, tableId, direction: 'RIGHT' }, { groupId: String(roomId) });
  };
  // The rival is ready first, so the player's tap on btn_start is the last thing the game waits
  // for. This returns without waiting for the game, so callers wait for world.game themselves.
  const begin = async () => {
    await sit();
    await world.until(() => world.screens.at(-1) === 'UIClubSuccess');
    says(GameOp.CLUB_SEAT, GameOp.CLUB_JOIN_DESK, GameOp.CLUB_START_DESK);
    await world.tapThrough('btn_start');
  };
  /** Another player is ready at the table of that place in the list. */
  const waitAt = (index: number, player = rival, direction = 'LEFT') => {
    const tableId = world.service(Desks).of(roomId)[index]?.id;
    // The rule goes out first, with the times the table is to be played at, then the seat, the
    // joining and the readiness. Two calls with the same index and different directions fill a
    // table and let its game begin.
    const body = { roomId, tableId, direction, gameTime: 600, stepTime: 60, awardTime: 3, showType: 1 };
    const steps = [GameOp.CLUB_CREATE_RULE, GameOp.CLUB_SEAT, GameOp.CLUB_JOIN_DESK, GameOp.CLUB_START_DESK];
    for (const op of steps) player.say(op, body, { groupId: String(roomId) });
  };
  // The index counts the buttons of that name now on screen, not the tables. Nothing happens if
  // there are fewer, so a mistaken index shows up only in a later expectation.
  const tapAt = async (index: number, name: string) => {
    const button = world.controls.filter(({ dataset }) => dataset.name === name)[index];
    if (button) await world.press(button);
  };
  // Asks the server and not the screen, so a test can tell a seat that is really held from one
  // that is merely shown.
  const seat = () => world.service(Desks).seatOf(world.me.playerId);
  return { world, roomId, owner, rival, sit, says, begin, waitAt, tapAt, seat };
}

it('what lies over the waiting room ends as the game begins', async () => {
  const { world, sit, says } = await inClub();
  await sit();
  await world.tapThrough('btn_start');
  await world.tapThrough('btn_invite');
  expect(world.screens.at(-1)).toBe('ShareBottom');
  // The rival sits down but is not ready yet. That alone must clear the share sheet from the
  // waiting room; the question opened next by btn_close is then cleared by the start of the game.
  says(GameOp.CLUB_SEAT, GameOp.CLUB_JOIN_DESK);
  await world.until(() => world.screens.at(-1) === 'UIClubSuccess');
  await world.tapThrough('btn_close');
  expect(world.screens.at(-1)).toBe('UICommonSelectorBox');
  says(GameOp.CLUB_START_DESK);
  await world.until(() => world.game);
  await world.pass(500);
  expect(world.screens.at(-1)).toBe('UIClubCChessGame');
});

it('whoever waits at a table is led away neither by an invitation nor by news of another table', async () => {
  const { world, roomId, rival, sit } = await inClub();
  await sit();
  await world.until(() => world.screens.at(-1) === 'UIClubSuccess');
  // The invitation is to a game of another kind than the club's. Waiting for the refusal to reach
  // the rival makes sure that the question has been dealt with before the next step.
  rival.say(GameOp.NEW, { tm: 600, gt: GameGt.FRIEND, friendId: world.me.playerId });
  await world.tapThrough('btn_cancel');
  await world.until(() => rival.heard(GameOp.REFUSE_INVITE));
  const club = world.service(Clubs).get(roomId);
  // The record of a freshly added table, at which the player does not sit, is pushed straight to
  // him as if he had joined there. The waiting room must not follow it.
  const [other] = world.service(Desks).add(club, 1);
  const body = other && openDeskRecord(world.server.ctx, club, other);
  world.service(Hub).push(world.me.playerId, { op: GameOp.CLUB_JOIN_DESK, kind, groupId: String(roomId), body });
  // Gives a wrong change of screen the time to happen; checked at once, the expectation would pass
  // too early.
  await world.pass(500);
  expect(world.screens.at(-1)).toBe('UIClubSuccess');
});

it('after a game only those count as ready who want the next one', async () => {
  const { world, rival, says, begin } = await inClub();
  await begin();
  await world.until(() => world.game);
  rival.say(GameOp.RESIGN, undefined, { groupId: world.game?.id });
  await world.tapThrough('btn_fight_again');
  // Both were ready for the game just ended, and neither counts as ready for the next. Only the
  // rival's new CLUB_START_DESK turns his half of the text, while the player's stays as it is.
  expect(world.text('UIClubSuccess')).toMatch('我方未准备对方未准备');
  says(GameOp.CLUB_START_DESK);
  await world.until(() => world.text('UIClubSuccess').includes('我方未准备对方已准备'));
});

it('an invitation that is agreed to on the way back into a game does not lose it', async () => {
  const { world, begin } = await inClub();
  await begin();
  await world.until(() => world.game);
  const friend = await world.rival(GameKind.chess);
  // The line is cut before the friend invites, so the invitation is met only after the reload,
  // together with the question about the running game.
  world.line.cut();
  friend.say(GameOp.NEW, { tm: 600, c: 0, gt: GameGt.FRIEND, friendId: world.me.playerId });
  await world.reload();
  await world.until(() => world.text('UISystemMessage').includes('进入对局'));
  // The answer that leads back to the table is held for 3000 ms, so the second btn_ok is tapped
  // while the way back is still under way. The 5000 ms that pass afterwards cover the whole delay.
  world.line.hold(GameOp.CLUB_JOIN_DESK, 'down', 3000);
  await world.tapThrough('btn_ok', 'btn_ok');
  await world.pass(5000);
  expect([world.screens.at(-1), world.game?.isPlaying]).toEqual(['UIClubCChessGame', true]);
});

it('a result outlasts a lost line, which brings the seats as they are now', async () => {
  const { world, rival, says, begin } = await inClub();
  await begin();
  await world.until(() => world.game);
  rival.say(GameOp.RESIGN, undefined, { groupId: world.game?.id });
  // The rival is ready for the next game while the player still reads the result. The waiting room
  // has to show this later, although the line broke in between.
  says(GameOp.CLUB_START_DESK);
  await world.until(() => world.screens.at(-1) === 'CChessResult');
  world.line.cut();
  await world.pass(1000);
  world.line.restore();
  // LOGIN as the last thing passed down shows that the new connection has been accepted. The extra
  // second leaves room for what is loaded after it.
  await world.until(() => world.line.passed.down.at(-1) === 'LOGIN');
  await world.pass(1000);
  await world.tapThrough('btn_fight_again');
  expect(world.text('UIClubSuccess')).toMatch('我方未准备对方已准备');

  // The same once more with the waiting room open: the rival leaves during the cut, so his empty
  // seat can become known only through what is read after the line is back.
  world.line.cut();
  says(GameOp.CLUB_LEAVE_DESK);
  await world.pass(1000);
  world.line.restore();
  await world.until(() => world.text('UIClubSuccess').includes('对方未入座'));
});

it('whoever comes back to his table after his game has ended sees its result, and can play on', async () => {
  const { world, rival, begin } = await inClub();
  await begin();
  await world.until(() => world.game);
  await world.reload();
  const isAsked = () => world.text('UISystemMessage').includes('进入对局');
  await world.until(isAsked);
  // The first search for the table is lost. The question therefore goes away after btn_ok and has
  // to come back, which the two waits on isAsked follow in that order.
  world.line.doom('api/chessroom/search/table', 'lost');
  await world.tapThrough('btn_ok');
  await world.until(() => !isAsked());
  await world.until(isAsked);
  // The rival resigns while the question stands, so the game to which the player agrees to return
  // is already over when he answers.
  rival.say(GameOp.RESIGN, undefined, { groupId: world.game?.id });
  await world.tapThrough('btn_ok');
  await world.until(() => world.screens.at(-1) === 'CChessResult');
  // The result must not have the waiting room beneath it yet; that opens by btn_fight_again, and
  // there the player has to get ready anew.
  expect(world.screens).not.toContain('UIClubSuccess');
  await world.tapThrough('btn_fight_again', 'btn_start');
  await world.until(() => world.text('UIClubSuccess').includes('我方已准备'));
});

it('whoever restarts the app after he was ready has his next game begin only once he is back at the table', async () => {
  const { world, says, sit } = await inClub();
  await sit();
  await world.tapThrough('btn_start');
  await world.pass(500);
  await world.reload();
  await world.until(() => world.text('UISystemMessage').includes('进入对局'));
  says(GameOp.CLUB_SEAT, GameOp.CLUB_JOIN_DESK, GameOp.CLUB_START_DESK);
  // Both sides have declared themselves ready, and more than the full countdown goes by. Still no
  // game may begin, because the player has not answered the question and so is not back at the
  // table.
  await world.pass(COUNTDOWN_MS + 1000);
  expect(world.game).toBeUndefined();
  await world.tapThrough('btn_ok');
  await world.until(() => world.game);
  await world.pass(1000);
  // The whole stack is compared, so a waiting room or a club screen left under the board would
  // fail here too.
  expect(world.screens).toEqual(['HallScene', 'UIClubCChessGame']);
});

it('a link does not lead him away from the table to which he is coming back on a dead line', async () => {
  const { world, owner, rival, sit } = await inClub();
  await sit();
  await world.until(() => world.screens.at(-1) === 'UIClubSuccess');
  // Owner and rival are matched in a quick game away from the club, which gives the link a running
  // game to point to.
  for (const player of [owner, rival])
    player.say(GameOp.QUICK_JOIN, { r: pluginOf(kind).joinRules[1]?.id, gt: GameGt.FAST });
  const game = world.service(Games).playing(rival.id);
  await world.reload();
  await world.until(() => world.text('UISystemMessage').includes('进入对局'));
  world.line.deaden();
  await world.tapThrough('btn_ok');
  // The link arrives after he has agreed to return but before the dead line has let him through.
  // It has to be turned down with the notice about his unfinished game, and the return must still
  // end in the waiting room.
  FRout.webReq({ t: '2', m: kind, n: game?.id });
  await world.until(() => world.toasts.includes('您有尚未结束的对局'));
  await world.until(() => world.screens.at(-1) === 'UIClubSuccess');
});

// Both ways of not accepting are tried, a tap on btn_cancel and the back key, because either must
// leave the level open and the club game waiting.
it.each<[string, (world: World) => Promise<unknown>]>([
  ['puts off', (world) => world.tap('btn_cancel')],
  ['closes with the back key', (world) => world.back()],
])(
  'a club game that begins while he plays a capture level, and that he %s there, waits until he leaves that',
  async (_, answer) => {
    const { world, says, sit, seat } = await inClub();
    await sit();
    await world.tapThrough('btn_start');
    await world.pass(500);
    await world.reload();
    await world.until(() => world.text('UISystemMessage').includes('进入对局'));
    // Another server may begin without him.
    const desk = seat();
    // The server is told that he is back, though his client has not returned to the table. Without
    // this the game would not begin, as the test of the restarted app shows.
    if (desk) world.service(Seating).comeBack(desk, world.me.playerId);
    // As by a link.
    uicenter.removeUI('UISystemMessage');
    await world.tapThrough('btn_go', 'btn_eat', 'btn_chapter1', 'btn_level1');
    // The level must have put its hold on the screens before the rival gets ready; otherwise the
    // board could open before there is anything to protect.
    await world.until(() => uicenter.hold);
    says(GameOp.CLUB_SEAT, GameOp.CLUB_JOIN_DESK, GameOp.CLUB_START_DESK);
    await world.until(() => world.game);
    await world.until(() => world.text('UISystemMessage').includes('本关会继续计时'));
    await answer(world);
    await world.pass(1000);
    // A second after the answer the level is still on top. Only leaving it by the back key brings
    // up the board of the club game, which has been running meanwhile.
    expect(world.screens.at(-1)).toBe('EatGame');
    await world.back();
    await world.until(() => world.screens.at(-1) === 'UIClubCChessGame');
  },
);

it('whoever has lost his seat meanwhile sees the result too, and no rematch', async () => {
  const { world, rival, begin, seat } = await inClub();
  await begin();
  await world.until(() => world.game);
  await world.reload();
  await world.until(() => world.text('UISystemMessage').includes('进入对局'));
  // The game ends and the seat is given up on the server while the question is still open. The
  // player's client learns of both only after btn_ok.
  rival.say(GameOp.RESIGN, undefined, { groupId: world.game?.id });
  const desk = seat();
  if (desk) world.service(Seating).leave(desk, world.me.playerId);
  await world.tapThrough('btn_ok', 'btn_fight_again');
  await world.until(() => world.toasts.includes('您已被移出该棋桌'));
  // The result came first, since btn_fight_again could be tapped. After that neither the club nor
  // the waiting room may remain, only the hall.
  expect(world.screens).toEqual(['HallScene']);
});

// Each fate is tried with the line up and down, and the two buttons of the result are spread over
// the four cases, so both are used under either fate.
it.each([
  ['expelled', 'up', 'btn_fight_again'],
  ['expelled', 'down', 'btn_back'],
  ['left without a club', 'up', 'btn_back'],
  ['left without a club', 'down', 'btn_fight_again'],
])('a player who is %s during his game, the line being %s, reads first how it ended', async (fate, line, answer) => {
  const { world, roomId, owner, rival, begin, seat } = await inClub();
  await begin();
  await world.until(() => world.game);
  await world.pass(500);
  if (line === 'down') world.line.cut();
  const clubs = world.service(Clubs);
  // The game's id is kept before the club is touched, so the rival's resignation reaches the right
  // game whatever the client does with its own in the meantime.
  const groupId = world.game?.id;
  // Expelling removes the player alone, while the owner's exit takes the club away from everyone.
  // In both cases the game must still run to its result.
  if (fate === 'expelled') clubs.expel(clubs.get(roomId), owner.id, world.me.playerId);
  else clubs.exit(clubs.get(roomId), owner.id);
  rival.say(GameOp.RESIGN, undefined, { groupId });
  await world.pass(1000);
  world.line.restore();
  await world.until(() => world.screens.includes('CChessResult'));
  await world.pass(2000);
  // The seat is already gone on the server while the result is still there to be answered. The
  // word about the removal is awaited after that answer, and the board must then be closed.
  expect(seat()).toBeUndefined();
  await world.tapThrough(answer);
  await world.until(() => world.toasts.includes('您已被移出该棋桌'));
  expect(world.screens).not.toContain('UIClubCChessGame');
});

it('a result outlasts the game that others begin at a seat that was lost', async () => {
  const { world, roomId, owner, rival, begin, seat } = await inClub();
  await begin();
  await world.until(() => world.game);
  rival.say(GameOp.RESIGN, undefined, { groupId: world.game?.id });
  await world.until(() => world.screens.at(-1) === 'CChessResult');
  // The table has to be remembered now: once the seat is given up, seat() finds nothing, and the
  // id is needed again for the new players.
  const desk = seat();
  world.line.cut();
  if (desk) world.service(Seating).leave(desk, world.me.playerId);
  await world.pass(500);
  world.line.restore();
  await world.until(() => world.line.passed.down.at(-1) === 'LOGIN');
  await world.pass(1000);
  const place = { roomId, tableId: desk?.id, direction: 'LEFT' };
  // The owner takes LEFT, the place that the player has just lost. With the rival still at the
  // table the next game begins there without the player, whose result must stay on top.
  owner.say(GameOp.CLUB_SEAT, place);
  for (const player of [owner, rival]) player.say(GameOp.CLUB_START_DESK, place);
  await world.until(() => world.service(Games).playing(rival.id));
  await world.pass(500);
  expect(world.screens.at(-1)).toBe('CChessResult');
});

it('a seat that was granted as the line broke opens its table, and a lost one closes it with a word', async () => {
  const { world, sit, seat } = await inClub();
  // The request gets through and the seat is granted, but the answer is dropped with the line. The
  // client has to find out by itself that it holds a seat.
  world.line.cutAt(GameOp.CLUB_SEAT, 'down');
  await sit();
  await world.until(() => !world.line.up);
  world.line.restore();
  // The first look for the seat is lost as well.
  world.line.doom('api/chessroom/search/table', 'lost');
  await world.until(() => world.screens.at(-1) === 'UIClubSuccess');
  // Whatever becomes of the club's screen beneath, the seat stays his.
  uicenter.removeUI('UIClubInside');
  await world.pass(1000);
  expect(seat()).toBeDefined();

  world.line.cut();
  // The line stays down for longer than a seat is kept, so it is lost on the server. Coming back
  // must then close the table and tell the player why.
  await world.pass(SEAT_KEPT_MS + 1000);
  world.line.restore();
  await world.tapThrough('btn_ok');
  await world.until(() => world.toasts.includes('您已被移出该棋桌'));
  expect(world.screens).not.toContain('UIClubCChessGame');
});

it.each(['expelled', 'left without a club'])(
  'a waiting player who is %s while the line is down is led out',
  async (fate) => {
    const { world, roomId, sit } = await inClub();
    await sit();
    await world.until(() => world.screens.at(-1) === 'UIClubSuccess');
    world.line.cut();
    const clubs = world.service(Clubs);
    const club = clubs.get(roomId);
    if (fate === 'expelled') clubs.expel(club, club.ownerId, world.me.playerId);
    else clubs.exit(club, club.ownerId);
    await world.pass(1000);
    world.line.restore();
    await world.until(() => world.toasts.includes('您已被移出该棋桌'));
    await world.pass(1000);
    // After an expulsion the club still exists, so its screen remains. When the owner has left
    // there is no club to show, and the player ends up in the hall.
    expect(world.screens.at(-1)).toBe(fate === 'expelled' ? 'UIClubInside' : 'HallScene');
    expect(world.text('UIClubInside')).not.toContain('我');
  },
);

it('a table that is locked closes the board of its watcher, keeps him in the club, and then asks him for the password', async () => {
  const { world, roomId, waitAt, tapAt } = await inClub();
  const clubs = world.service(Clubs);
  const other = await world.rival(kind);
  clubs.admit(clubs.get(roomId), other.id);
  // The rival and another member fill the first table, so the player is free to watch it and has
  // no seat of his own.
  waitAt(0);
  waitAt(0, other, 'RIGHT');
  await world.until(() => world.service(Desks).of(roomId)[0]?.playing);
  // He has found its game in a list of all games.
  CGameMgr.startWatch(world.service(Desks).of(roomId)[0]?.gameId ?? '', kind);
  await world.until(() => world.screens.at(-1) === 'CChessGame');
  const owner = world.server.loginAs(clubs.get(roomId).ownerId);
  // The owner locks the table through the web interface while the player is watching. The serial
  // counts from 1, so serial 1 is the table at index 0.
  await owner.post('api/chessroom/edit/room_table', { roomId, tableSerial: 1, password: '123456' });
  await world.until(() => world.screens.at(-1) === 'UIClubInside');
  expect(world.toasts).toContain('请先输入棋桌密码');
  await world.pass(2000);
  const watch = async () => {
    await tapAt(0, 'btn_table');
    await world.pass(1000);
    return world.screens.at(-1);
  };
  // The array is evaluated from left to right, so the taps come one after the other. The first
  // still goes by the old list and is turned away in the club; the second knows of the lock and
  // opens the password dialog.
  expect([await watch(), await watch()]).toEqual(['UIClubInside', 'UIClubPassword']);
});

it('a watcher is asked whether he leaves until he answers', async () => {
  const { world, roomId, owner, waitAt, tapAt } = await inClub();
  waitAt(0);
  waitAt(0, owner, 'RIGHT');
  await world.until(() => world.service(Desks).of(roomId)[0]?.playing);
  await tapAt(0, 'btn_table');
  await world.until(() => world.screens.at(-1) === 'UIClubCChessGame');
  await world.pass(1000);
  await world.back();
  // The game is read again every five seconds.
  await world.pass(11_000);
  expect(world.text('UICommonSelectorBox')).toContain('是否退出？');
  await world.tapThrough('btn_agree');
  await world.until(() => world.screens.at(-1) === 'UIClubInside');
});

// A free table first asks for the rules, so it takes more taps until the server is asked, and
// btn_cancel closes that dialog again. At a half taken one the rules are set, and a single tap is
// enough.
it.each([
  ['free', '人观战', ['btn_right', 'btn_agree', 'btn_cancel']],
  ['half taken', '对手', ['btn_right']],
])('a %s table that has been locked since the list was loaded asks for its password', async (state, shown, steps) => {
  const { world, roomId, waitAt } = await inClub();
  const desks = world.service(Desks).of(roomId);
  if (state !== 'free') waitAt(desks.length - 1);
  await world.until(() => world.text('UIClubInside').includes(shown));
  const owner = world.server.loginAs(world.service(Clubs).get(roomId).ownerId);
  // The lock is set after the list has been loaded, so the client still takes the table for an
  // open one. The first attempt ends in a toast, and the next tap must open the password dialog.
  const lock = { roomId, tableSerial: desks.at(-1)?.serial, password: '123456' };
  await owner.post('api/chessroom/edit/room_table', lock);
  await world.tapThrough(...steps);
  await world.until(() => world.toasts.length);
  await world.tapThrough('btn_right');
  expect(world.screens.at(-1)).toBe('UIClubPassword');
});

it('a watcher whose line was down as one game ended and the next began follows the next', async () => {
  const { world, roomId, owner, rival, waitAt, tapAt } = await inClub();
  waitAt(0);
  waitAt(0, owner, 'RIGHT');
  const desk = () => world.service(Desks).of(roomId)[0];
  await world.until(() => desk()?.playing);
  await tapAt(0, 'btn_table');
  await world.until(() => world.screens.at(-1) === 'UIClubCChessGame');
  await world.pass(500);
  world.line.cut();
  // The id of the running game is read before the resignation, because the table will carry the id
  // of the next one afterwards.
  const { id: tableId, gameId } = desk() ?? {};
  rival.say(GameOp.RESIGN, undefined, { groupId: gameId });
  for (const player of [rival, owner])
    player.say(GameOp.CLUB_START_DESK, { roomId, tableId }, { groupId: String(roomId) });
  await world.until(() => desk()?.playing);
  const next = world.service(Games).get(desk()?.gameId ?? '');
  // Which of the two has the first move is asked of the rules, since the seats may have changed
  // colours. The move is played directly on the server while the watcher's line is still down.
  const red = next.game.seats.find(({ color }) => color === next.rules.turn());
  if (red) next.play(red, 'H2-E2');
  world.line.restore();
  // The finished game had no move, so a text with 第1手 can only come from the next one.
  await world.until(() => world.text('UIClubCChessGame').includes('第1手'));
  expect(world.screens.at(-1)).toBe('UIClubCChessGame');
});

it("a founded club is among the player's own, however its dialog has closed", async () => {
  const { world } = await inClub();
  uicenter.show('UIClubHall', UILayer.sceneTop, { data: kind });
  await world.until(() => world.text('UIClubHall').includes('听澜'));
  await world.tapThrough('btn_create');
  // The answer is delayed by 5000 ms and the dialog is closed after 500, so it arrives when the
  // dialog that asked is gone. The list must still grow from one club to two.
  world.line.doom('api/chessroom/create', 5000);
  await world.tapThrough('btn_agree');
  await world.pass(500);
  await world.back();
  // Counts the clubs by the label that goes with each of them. With none shown, match gives null
  // and the result is undefined, which equals no number.
  const clubs = () => world.text('UIClubHall').match(/棋社号/g)?.length;
  await world.until(() => clubs() === 2);
  await world.pass(5000);

  world.line.doom('api/chessroom/create', 'answer lost');
  // Now the answer is lost for good, and so is the first look at the player's role. The club
  // exists on the server all the same, so the list has to reach three by a later attempt.
  world.line.doom('api/chessroom/get/role', 'lost');
  await world.tapThrough('btn_create');
  await world.tapThrough('btn_agree');
  await world.pass(500);
  await world.back();
  await world.until(() => clubs() === 3);
});

it('an invitation to another club leaves the player the owner of his own', async () => {
  const { world, roomId, rival } = await inClub();
  const { id: ownId } = world.service(Clubs).found(world.me.playerId, kind, '我的棋社');
  const desk = world.service(Desks).of(roomId)[0];
  const place = { roomId, tableId: desk?.id, direction: 'LEFT' };
  const rule = { gameTime: 600, stepTime: 60, awardTime: 3, showType: 1 };
  // The rival sets the rules and sits on the left of a table in the other club, so the invitation
  // to RIGHT leads to a table that is really waiting.
  for (const op of [GameOp.CLUB_CREATE_RULE, GameOp.CLUB_SEAT]) rival.say(op, { ...place, ...rule });
  uicenter.show('UIClubInside', UILayer.sceneTop, { data: { gameType: kind, roomId: ownId } });
  // The word for dissolving appears once the screen knows the player as the owner. The visit to
  // the other club starts only after that.
  await world.until(() => world.text('UIClubInside').includes('解散'));

  showClubInvite({ friend: '对手', tableSerial: '1', clubId: String(roomId), kind, clubName: '听澜', seat: 'RIGHT' });
  await world.tapThrough('btn_ok');
  await world.until(() => world.screens.at(-1) === 'UIClubSuccess');
  await world.tapThrough('btn_close');
  await world.tapThrough('btn_agree');
  await world.until(() => world.screens.at(-1) === 'UIClubInside');
  await world.tapThrough('btn_exit');
  // Back from a club where he is a plain member, the exit button must still ask about dissolving
  // his own club and not merely about leaving one.
  expect(world.text('UICommonSelectorBox')).toContain('您确定要解散棋社吗？');
});

it('a club and its tables are paid for once when the answer is lost', async () => {
  const { world } = await inClub();
  uicenter.show('UIClubCreate', UILayer.sceneTop, { data: { gameType: kind, fee: 1000 } });
  // The server founds the club and takes the fee, but the client does not hear of it. A repeated
  // request must not charge again: 5000 - 1000 = 4000.
  world.line.doom('api/chessroom/create', 'answer lost');
  await world.tapThrough('btn_agree');
  await world.until(() => world.screens.at(-1) === 'UIClubInside' && world.text('UIClubInside').includes('解散'));
  expect(world.me.player.goldCoin).toBe(4000);

  await world.tapThrough('btn_gift');
  // The same for a table: the purchase arrives and its answer is cut off. One table costs 70, so
  // 4000 becomes 3930; a second charge would leave 3860 already here.
  world.line.cutAt(GameOp.CLUB_BUY_DESK, 'down');
  await world.tapThrough('btn_pay');
  await world.until(() => !world.line.up);
  world.line.restore();
  await world.until(() => world.toasts.at(-1) === '购买成功' && world.screens.at(-1) === 'UIClubInside');
  expect(world.me.player.goldCoin).toBe(3930);

  await world.tapThrough('btn_gift');
  // This time the answer comes 3000 ms late, after the dialog has been closed with the back key.
  // The second success must still be announced, and the client's own balance must follow: 3930 -
  // 70 = 3860.
  world.line.hold(GameOp.CLUB_BUY_DESK, 'down', 3000);
  await world.tapThrough('btn_pay');
  await world.pass(500);
  await world.back();
  await world.until(() => world.toasts.filter((text) => text === '购买成功').length === 2);
  await world.pass(500);
  expect([DUser.goldCoin, world.screens.at(-1)]).toEqual([3860, 'UIClubInside']);
});

it('a seat that was left while the line was dead is free after the next login', async () => {
  const { world, owner, rival, sit, waitAt, tapAt, seat } = await inClub();
  // Rival and owner play at the second table, so that there is something to watch once the player
  // has left his own.
  waitAt(1);
  waitAt(1, owner, 'RIGHT');
  await world.pass(4000);
  await sit();
  await world.tapThrough('btn_start', 'btn_close');
  // The line falls silent just before he confirms that he leaves. The client goes back to the club
  // at once, while the server still has him seated, as the check after the restoring shows.
  world.line.silence();
  await world.tapThrough('btn_agree');
  await world.until(() => world.screens.at(-1) === 'UIClubInside');
  world.line.restore();
  expect(seat()).toBeDefined();
  // He watches another one meanwhile.
  await tapAt(1, 'btn_table');
  // The seat is given up late, and this must not disturb the table he has opened since: the board
  // still has to be that of the second table, with the rival's name.
  await world.until(() => !seat());
  await world.until(() => world.text('UIClubCChessGame').includes('第2桌'));
  expect(world.text('UIClubCChessGame')).toContain(rival.api.player.nickName);
});

it('whoever leaves his result on a dead line finds the tables as they are now, and watches none', async () => {
  const { world, roomId, rival, begin, waitAt, seat } = await inClub();
  // The name occurs nowhere else, so finding it in the club's text proves that the list was loaded
  // after this player came.
  const other = await world.rival(kind, { nickName: '后来' });
  world.service(Clubs).admit(world.service(Clubs).get(roomId), other.id);
  await begin();
  await world.until(() => world.game);
  // The table's id is kept while the player still sits there; it is needed at the end, when he has
  // no seat to find it by.
  const tableId = seat()?.id ?? 0;
  rival.say(GameOp.RESIGN, undefined, { groupId: world.game?.id });
  await world.until(() => world.screens.at(-1) === 'CChessResult');
  world.line.cut();
  await world.tapThrough('btn_back');
  // The newcomer asks for the left place at the first table during the cut, so the client can know
  // of him only from what it reads afterwards.
  waitAt(0, other);
  await world.pass(500);
  world.line.restore();
  await world.until(() => world.screens.at(-1) === 'UIClubInside' && world.text('UIClubInside').includes('后来'));
  await world.pass(1000);
  // Leaving the result must not turn the former player into a watcher of his old table, neither at
  // once nor after the new login.
  expect(world.service(Audience).watchers(world.service(Desks).get(tableId))).toEqual([]);
});

it('of two seats asked for on a slow line, the one that was granted opens', async () => {
  const { world, owner, waitAt, tapAt, seat } = await inClub();
  waitAt(0);
  waitAt(1, owner);
  await world.pass(1000);
  // Answers to seat requests take 3 seconds, so the second tap, one second after the first, is
  // made while nothing is decided yet.
  world.line.hold(GameOp.CLUB_SEAT, 'down', 3000);
  await tapAt(0, 'btn_right');
  await world.pass(1000);
  await tapAt(1, 'btn_right');
  await world.until(() => world.screens.at(-1) === 'UIClubSuccess');
  await world.pass(1000);
  // The first request was granted, so the server's seat and the opened board must both belong to
  // table 1, although table 2 was tapped last.
  expect([seat()?.serial, world.text('UIClubCChessGame')]).toEqual([1, expect.stringContaining('第1桌')]);
});

it('a seat opens its table, whichever other seat is tapped before the answer', async () => {
  const { world, tapAt, seat } = await inClub();
  // The seat is granted and its answer dropped. The player, who sees nothing of it, opens the
  // dialog of another table before the line is back.
  world.line.cutAt(GameOp.CLUB_SEAT, 'down');
  await world.tapThrough('btn_left', 'btn_agree');
  await world.until(() => !world.line.up);
  await world.pass(500);
  await tapAt(1, 'btn_left');
  expect(world.screens.at(-1)).toBe('UIClubGameBefore');
  world.line.restore();
  await world.until(() => world.screens.at(-1) === 'UIClubSuccess');
  // The number shown on the board is compared with the seat the server holds. The dialog for the
  // other table must have been closed, so that he cannot ask for a second seat from it.
  expect(world.text('UIClubCChessGame')).toContain(`第${seat()?.serial}桌`);
  expect(world.screens).not.toContain('UIClubGameBefore');
});

it('whoever leaves the club before he is given a seat does not keep it', async () => {
  const { world, seat } = await inClub();
  await world.tapThrough('btn_left');
  world.line.hold(GameOp.CLUB_SEAT, 'down', 500);
  await world.tapThrough('btn_agree');
  // The request has to be on its way before he goes back; otherwise he would leave without having
  // asked for a seat at all.
  await world.until(() => world.line.passed.up.includes('CLUB_SEAT'));
  await world.back();
  expect(world.screens).toEqual(['HallScene']);
  // The answer, held for 500 ms, arrives in the hall. The seat it grants has to be handed back, or
  // it would stay taken by someone who has left the club.
  await world.pass(2000);
  expect(seat()).toBeUndefined();
});

it.each(['lost', 'answer lost'] as const)(
  'whoever joins a club whose screen is open may sit down, his request being %s, and finds back to his own seat',
  async (fate) => {
    const { world, roomId, sit, seat } = await inClub();
    const clubs = world.service(Clubs);
    const enter = () => uicenter.show('UIClubInside', UILayer.sceneTop, { data: { gameType: kind, roomId } });
    // The player leaves on the server and the club is set to open before its screen is shown
    // again, so the screen starts out with a visitor who may join.
    clubs.exit(clubs.get(roomId), world.me.playerId);
    clubs.touch(clubs.get(roomId), { open: true });
    enter();
    world.line.doom('api/chessroom/join', fate);
    await world.tapThrough('btn_join');
    await world.pass(500);
    // If only the answer was lost, he is a member and is told so. If the request itself was lost,
    // there is nothing to announce, and he is admitted on the server instead.
    expect(world.toasts.includes('入社成功')).toBe(fate === 'answer lost');
    // Nothing is pushed to him when its owner lets him in.
    if (fate === 'lost') clubs.admit(clubs.get(roomId), world.me.playerId);
    // Sitting down must work although the open screen may still take him for a visitor.
    await sit();
    await world.until(() => world.screens.at(-1) === 'UIClubSuccess');

    await world.reload();
    await world.until(() => world.text('UISystemMessage').includes('进入对局'));
    uicenter.removeUI('UISystemMessage');
    enter();
    // A tap on a left seat, without the dialog's btn_agree, leads straight to the waiting room,
    // because he already holds a seat at a table.
    await world.tapThrough('btn_left');
    await world.until(() => world.screens.at(-1) === 'UIClubSuccess');
    world.line.cut();
    await world.pass(500);
    world.line.restore();
    // Twice the time for which a lost player's seat is kept goes by after the line is back. That
    // the seat is still there shows that the new connection counts as his return to the table.
    await world.pass(2 * SEAT_KEPT_MS);
    expect(seat()).toBeDefined();
  },
);

it("a club's new notice and name reach a member, also if his line was down", async () => {
  const { world, roomId, owner } = await inClub();
  const change = (title: string, notice: string) =>
    owner.say(GameOp.CLUB_CHANGE_NOTICE, { roomId, title, notice }, { groupId: String(roomId) });
  // The first change arrives as it is made. The second falls into the cut, so both its name and
  // its notice must be fetched after the line is restored.
  change('听雪', '周五内赛');
  await world.until(() => world.text('UIClubInside').includes('听雪'));
  world.line.cut();
  change('听涛', '周六内赛');
  await world.pass(500);
  world.line.restore();
  await world.until(() => ['听涛', '周六内赛'].every((text) => world.text('UIClubInside').includes(text)));
});
