import { FATES } from '#play/calls/calls.ts';
import { DRoom } from '#play/model/room.ts';
import { CGameMgr } from '#play/router.ts';
import { pointName } from '#play/stones/position.ts';
import { ClockType, GameState } from '#protocol/game.ts';
import { GameGt, GameKind, isPlayableKind } from '#protocol/kinds.ts';
import { readGobangMove } from '#rules/gobang/play.ts';
import type { Random } from '#rules/opponent.ts';
import { readCommand } from '#rules/sudoku/notation.ts';
import { Desks } from '#server/clubs/desks.ts';
import { Games } from '#server/game/games.ts';
import { Queues } from '#server/game/queues.ts';
import type { Table } from '#server/game/table.ts';
import { Unfinished } from '#server/game/unfinished.ts';
import { isPaid, Payments } from '#server/payments/payments.ts';
import { SEAT_KEPT_MS } from '#server/seats/seats.ts';
import { Hub } from '#server/socket/hub.ts';
import { answerKey } from '#server/testing/sudoku.ts';
import { Hold } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { anyMove, pick } from '../moves.ts';
import { labelOf, type World } from '../world.ts';
import { countVain } from './figures.ts';
import { deskOf, moveForRival, roundAwaiting } from './people.ts';

// What holds whenever everything has been said and heard. A rule gives the faults that it finds.

/** What leads into the game that waits for him. */
const ENTRIES = /进入(对局|桌子)|开始对局|对局中/;

/** What closes a dialog without agreeing to anything. */
const CLOSERS = /关闭|收起|取消|拒绝|返回|继续|再想想|我知道了|^ *(确定|否) *$/;

/** On the uppermost board: a level may be open beneath his game. */
const canMove = () => [...document.querySelectorAll<HTMLElement>('[data-can-move]')].at(-1)?.dataset.canMove === 'true';

/** Closes what lies over something, answering every question with no. */
export async function clearView(world: World, isClear: () => boolean): Promise<void> {
  for (let tries = 0; tries < 8 && !isClear(); tries++) {
    const ways = world.controls.filter((control) => control.matches('button') && CLOSERS.test(labelOf(control)));
    const way = ways[tries % ways.length];
    if (way) await world.press(way);
    await world.pass(500);
  }
}

const entryOf = (world: World) =>
  world.controls.find((control) => control.matches('button') && ENTRIES.test(control.textContent));

async function tapEntry(world: World): Promise<boolean> {
  await clearView(world, () => !world.screens.includes('UISystemMessage') || entryOf(world) !== undefined);
  const entry = entryOf(world);
  if (entry) await world.press(entry);
  await world.pass(2000);
  return entry !== undefined;
}

/** Any move that the rules allow. Answers whether the server took it. */
export async function makeMove(world: World, random: Random): Promise<boolean> {
  const { game: table, me } = world;
  if (!table?.isPlaying) return false;
  const { step, terms } = table.game;
  const record = table.record(me.playerId);
  const seat = table.seatOf(me.playerId);
  // Its rated games begin by an opening with rules and choices of its own.
  const thought = terms.kind === GameKind.gobang && seat ? await table.rules.think(seat) : '';
  if (terms.kind === GameKind.sudoku) {
    const { digit, x, y } = readCommand(pick(answerKey(record.b).right, random)) ?? {};
    await world.tap(`cell_${x}_${y}`);
    await world.tap(`opt_${digit}`);
  } else if (terms.kind === GameKind.gobang) {
    const stone = typeof thought === 'string' && readGobangMove(thought);
    if (!stone) return true;
    await world.tapPoints(pointName(stone.pt, 15));
    await world.tap('btn_pad_confirm');
  } else {
    const { points, confirm } = anyMove[terms.kind](record, random);
    await world.tapPoints(...points);
    if (confirm) await world.tap(confirm);
  }
  await world.pass(300);
  return !table.isPlaying || table.game.step > step;
}

const CLOCK_TOLERANCE_S = 4;

/** His board holds the moves, the turn and the clocks of the server. */
export function findFalseBoard(world: World): string | undefined {
  const { game: table } = world;
  const board = DRoom.rule?.game;
  if (!table?.isRunning || !board?.isPlay || String(board.gameId) !== table.id || table.offers.isOpen) return undefined;
  // In a contest of problems both play at once, each on a board of his own.
  if (table.game.terms.gt === GameGt.SOLVE) return undefined;
  const name = `his ${GameKind[table.game.terms.kind]} board`;
  const { turn, step } = table.game;
  if (board.currentStep !== step) return `${name} has ${board.currentStep} moves for ${step}`;
  if (turn && board.currentColor !== turn.color)
    return `${name} gives the turn to ${board.currentColor}, not ${turn.color}`;
  for (const { player } of [board.seats.top, board.seats.bottom]) {
    const seat = player && table.seatOf(player.id ?? '');
    const { t, tp } = seat ? table.clock.fields(seat) : {};
    if (t !== undefined && tp === ClockType.GameTime && player && Math.abs(player.gameTime - t) > CLOCK_TOLERANCE_S)
      return `${name} shows ${player.gameTime} s for ${t}`;
  }
  return undefined;
}

/** His running game is on his screen, or one tap away, and takes his move. */
export async function findDeadGame(world: World, random: Random): Promise<string | undefined> {
  const { game: table, me } = world;
  const isHisTurn = async () => {
    if (!canMove()) await moveForRival(world);
    await world.pass(1000);
    const seat = table?.seatOf(me.playerId);
    // In an opening the rival may play several stones.
    if (!seat || !table?.isPlaying || table.rules.turn() !== seat.color) return false;
    // Whoever has called the referee waits for him behind a mask.
    if (table.clock.isHeld) return false;
    // In a gobang opening he may have to choose something else than a move.
    return table.game.terms.kind !== GameKind.gobang || typeof (await table.rules.think(seat)) === 'string';
  };
  if (!(await isHisTurn())) return undefined;
  const name = `his ${GameKind[table?.game.terms.kind ?? 0]} game`;
  if (!canMove() && !(await tapEntry(world))) return `${name} is out of sight`;
  if (!(await isHisTurn())) return undefined;
  if (!canMove()) return `${name} does not let him move`;
  await clearView(world, () => !canMove() || world.controls.some(({ dataset }) => dataset.canMove));
  return (await makeMove(world, random)) || !table?.isPlaying ? undefined : `${name} does not take his move`;
}

/** His running exam is on his screen, or one tap away. A capture level may be put off: its hall leads back to it. */
export async function findLostExam(world: World): Promise<string | undefined> {
  const { type = 0, gameId } = world.service(Unfinished).of(world.me.playerId) ?? {};
  const isShown = () => world.screens.some((name) => /ExamGame/.test(name));
  if (!type || type === GameKind.eat || gameId || isPlayableKind(type) || isShown()) return undefined;
  return (await tapEntry(world)) && isShown() ? undefined : `his ${GameKind[type]} exam is out of sight`;
}

/** What his friends, rivals or fellow members wait for, and he with them. */
const waitsOf = (world: World) => ({
  search: world.service(Queues).isSeeking(world.me.playerId),
  room: !!world.service(Games).waitingRoomOf(world.me.playerId),
  'club seat': !!world.service(Desks).seatOf(world.me.playerId),
  desk: !!deskOf(world),
});

export const isWaiting = (world: World): boolean => Object.values(waitsOf(world)).includes(true);

/** What waits on the screen waits on the server too, and the reverse. */
export async function findLoneWait(world: World): Promise<string | undefined> {
  await clearView(world, () => !world.screens.includes('UISystemMessage') || entryOf(world) !== undefined);
  const shows = (names: RegExp) => world.screens.some((name) => names.test(name));
  // Who only watches a club's table sees the same screen.
  const isSeated = uicenter.open.some(({ name, screen }) => name.startsWith('UIClub') && screen.hold);
  // Whoever has left his desk on a dead line keeps it for a while, without being ready.
  const isAtDesk = () => shows(/^Sudoku(SeatHall|Game|Result)$/);
  if (!isAtDesk() && waitsOf(world).desk) await world.pass(SEAT_KEPT_MS);
  const onServer = waitsOf(world);
  const onScreen = {
    search: shows(/^Match(Fight|Game)$/),
    room: shows(/CreateRoomSuccess/),
    'club seat': isSeated || shows(/^UIClubSuccess/),
    desk: isAtDesk(),
  };
  // The question at the lobby's opening leads there too.
  const mayEnter = entryOf(world) !== undefined;
  for (const what of ['search', 'room', 'club seat', 'desk'] as const) {
    if (onServer[what] && !onScreen[what] && !mayEnter) return `his ${what} is out of sight`;
    if (onScreen[what] && !onServer[what] && what !== 'desk') return `the screen shows a ${what} that is gone`;
  }
  return undefined;
}

/** The balances on the top screen are what he owns. */
export function findFalseBalance({ me, controls, screens }: World): string | undefined {
  // The card of another player tells what that one owns.
  if (screens.at(-1) === 'UIGiftHead') return undefined;
  const { goldCoin, diamond, feather, goldIngot } = me.player;
  const owned = { label_coin: goldCoin, label_gem: goldIngot, label_diamond: diamond, label_feather: feather };
  for (const [name, amount] of Object.entries(owned)) {
    const shown = controls.find(({ dataset }) => dataset.name === name)?.textContent ?? '';
    if (/^\d+$/.test(shown) && Number(shown) !== amount) return `${name} says ${shown} where he owns ${amount}`;
  }
  return undefined;
}

/** What he has paid for is his: he is not asked to pay for it again, nor told that he could not. */
export function findPaidOrder({ screens, controls, server, me }: World): string | undefined {
  const orders = server.service(Payments).ordersOf(me.playerId);
  // What lies beneath is read again on the way back, but this page is not.
  const page = document.querySelector('[data-screen="MallPay"] :is([data-name="btn_pay"], [data-name="btn_again"])');
  const isList = /^(ExchangeHistory|SignDetail)$/.test(screens.at(-1) ?? '');
  const isAsked = page || (isList && controls.some(({ dataset }) => dataset.name === 'btn_pay'));
  return isAsked && orders.every(isPaid) ? 'he is asked to pay for what he has paid' : undefined;
}

/** Requests by which he leaves or loses a game himself, having confirmed it. */
const LEAVING = ['RESIGN', 'FLEE', 'LEAVE', 'CLUB_LEAVE_DESK'];
const RESULTS = /Result$|GameOverBox$|Interval$|Half$/;

/** From now on, the games of his that have ended while nothing on his screen said so. */
export function watchEnds(world: World) {
  const { playerId } = world.me;
  const { up } = world.line.passed;
  let unseen: string | undefined;
  /** The game to which he has come. Until something is heard after that, the app cannot know of it. */
  let own: { id: string; since: number } | undefined;
  const listen = () => {
    const games = world.service(Games);
    games.came.add((comer, { id }) => {
      if (comer === playerId) own = { id, since: Date.now() };
    });
    games.ended.add(({ game }) => {
      // A round to which he did not come was no game of his. Whether he is called to it is another rule's matter.
      if (game.id !== own?.id) return;
      const leaves = up.slice(-3).some((name) => LEAVING.includes(name));
      // Nobody can tell him of a game that begins and ends while the line is dead. It is among his records.
      const isKnown = Math.max(0, ...world.line.heard.values()) > own.since;
      if (isKnown && !leaves) unseen = GameKind[game.terms.kind];
      own = undefined;
    });
  };
  listen();
  uicenter.events.offAll(watchEnds);
  uicenter.events.on('shown', watchEnds, (name) => {
    if (RESULTS.test(name)) unseen = undefined;
  });
  return {
    /** Tells of one since the last call. */
    find(): string | undefined {
      // A sudoku game that he finds ended is shown as a recording, with its result. After a reload he is led to either, by a
      // question that another may cover.
      const isShown = world.toasts.includes('对局已结束，进入复盘录像') || world.screens.includes('UISystemMessage');
      const kind = isShown ? undefined : unseen;
      unseen = undefined;
      return kind && `his ${kind} game has ended unseen`;
    },
    /** The app has been opened anew. */
    restart(): void {
      unseen = undefined;
      own &&= { ...own, since: Date.now() };
    },
    /** The server has been started anew. */
    listen,
  };
}

/** What asks for his consent, and what the server waits for. */
export function findStaleQuestion(world: World): string | undefined {
  const question = world.screens.find((name) => /^(GoAgainApply|GoCountingApply|CChessSummationApply)$/.test(name));
  const { game: table } = world;
  return question && !table?.offers.isOpen ? `${question} asks what nobody waits for` : undefined;
}

/** What the server has done is not called a failure because its answer was lost. */
export function findFalseFailure({ toasts, unheard }: World): string | undefined {
  const said = toasts.splice(0).find((text) => text.includes('失败') && !/^网络|暂无奖金/.test(text));
  const [path] = unheard.splice(0);
  return said && path && `${path} was carried out, and he reads ${said}`;
}

/** What calls him is a question, or the page of the competition. */
const CALLS = { invitation: /对弈邀请/, round: /赛事即将开始/ };

const CALL_MS = 10_000;
const LOOK_MS = 500;

export const isCalled = (world: World): boolean =>
  Object.values(CALLS).some((call) => call.test(world.text('UISystemMessage')));

/** Nobody is invited to the room of a host who has gone. */
const isInviting = (world: World, { game: { room, status } }: Table) =>
  room?.friendId === world.me.playerId &&
  !room.isRefused &&
  status === GameState.Waiting &&
  world.service(Hub).isOnline(room.creator);

/** Whoever says yes to what is over by then keeps his place. */
export async function findLostPlace(world: World, end: string, quit: () => unknown): Promise<string | undefined> {
  const { playerId } = world.me;
  const placesOf = () => {
    const { search, ...waits } = waitsOf(world);
    const held = uicenter.open.filter(({ screen }) => screen.hold === Hold.place).map(({ name }) => name);
    return [...held, ...Object.entries(waits).flatMap(([what, isHis]) => (isHis ? what : []))];
  };
  const before = placesOf();
  // A push leads to a competition's page at any time.
  const mayEnd = CALLS.invitation.test(world.text('UISystemMessage')) || roundAwaiting(world, playerId);
  if (!mayEnd || (await quit()) === false) return undefined;
  const isOpen = world
    .service(Games)
    .all()
    .some((table) => isInviting(world, table));
  if (isOpen || roundAwaiting(world, playerId)) return undefined;
  if (await world.tap('btn_ok')) countVain(end + (before.length ? ' (from a place)' : ''));
  await world.pass(3000);
  const lost = before.find((place) => !placesOf().includes(place));
  return lost && !world.game ? `he has left his ${lost} for nothing` : undefined;
}

/** Notes whatever calls him, however soon it is answered or gone. */
export function watchCalls(world: World) {
  const calledAt = { invitation: 0, round: 0 };
  const look = () => {
    const question = world.text('UISystemMessage');
    for (const what of ['invitation', 'round'] as const) if (CALLS[what].test(question)) calledAt[what] = Date.now();
    if (world.text('CompetitionDetail').includes('开始对局')) calledAt.round = Date.now();
  };
  // The clock of this world ends with it.
  setInterval(look, LOOK_MS);
  document.onpointerdown = look;
  return {
    look,
    /** Whoever has a round or an invitation is told of it, unless he is playing. */
    find(): string | undefined {
      look();
      const { playerId } = world.me;
      if (FATES['a round'][uicenter.hold] === 'afterwards' || world.game || isWaiting(world)) return undefined;
      // One call at a time: whatever is asked has to be answered first.
      if (world.screens.includes('UISystemMessage')) return undefined;
      const edition = roundAwaiting(world, playerId);
      const begunAt = edition?.rounds.at(-1)?.startAt ?? 0;
      // The call takes a moment.
      if (Date.now() - begunAt < CALL_MS) return undefined;
      if (edition && calledAt.round < begunAt) return `he is not called to round ${edition.rounds.length}`;
      // A link may have led him into that very room.
      const isShown = ({ id, game }: Table) => CGameMgr.isShowing(id, game.terms.kind);
      const isUnheard = (table: Table) =>
        isInviting(world, table) && !isShown(table) && calledAt.invitation < table.game.createdAt;
      return world.service(Games).all().some(isUnheard) ? 'he is not told of an invitation' : undefined;
    },
  };
}

/** What he has written last. */
export interface Written {
  field: HTMLInputElement;
  text: string;
}

/** What he has written is shown, or still in its field, unless he has closed the screen. */
export function findLostText(written: Written | undefined): string | undefined {
  if (!written?.field.isConnected) return undefined;
  const { field, text } = written;
  const isThere = field.value.includes(text) || field.closest('[data-screen]')?.textContent.includes(text);
  return isThere ? undefined : `what he wrote, ${text}, is neither shown nor in its field`;
}
