/*
 * Moves players through a club desk: proposing a rule, sitting, getting ready, playing and getting
 * up. Desks are treated as values: a method builds a changed copy and saves it, and save has
 * review work out what the desk should do next by itself. That step, such as calling a house
 * player or starting the game, waits on one timer per desk and is checked again when it fires.
 * Events from the hub, games and clubs feed the same methods, so a lost connection, a finished
 * game or a dissolved club ends in the same saves.
 */
import { GameRespCode } from '#protocol/codes.ts';
import { GameState, otherColor } from '#protocol/game.ts';
import { GameGt } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { ClubSeat, TableRule } from '#protocol/replies/clubs.ts';
import type { UnfinishedGame } from '#protocol/replies/online-game.ts';
import type { Cancel } from '../clock.ts';
import { type Context, Service } from '../context.ts';
import { pick } from '../game/chance.ts';
import type { Game } from '../game/game.ts';
import { Games } from '../game/games.ts';
import { House } from '../game/house.ts';
import { watchersOf } from '../game/records.ts';
import { GameStore } from '../game/store.ts';
import type { Table } from '../game/table.ts';
import { Unfinished } from '../game/unfinished.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';
import { Hub } from '../socket/hub.ts';
import { Presence } from '../socket/presence.ts';
import { Audience } from './audience.ts';
import { ClubGames, termsAt } from './club-games.ts';
import { type Club, Clubs, checkMember } from './clubs.ts';
import { type Desk, Desks, sitterOf } from './desks.ts';
import { deskRecord, openDeskRecord } from './records.ts';

export const COUNTDOWN_MS = 3000;
export const HOUSE_READY_MS = 1000;

/** What a desk does next by itself. */
type Step = 'callHouse' | 'readyHouse' | 'start';

/**
 * Works from the stored desk alone. One ready person at an open desk leads to callHouse, an
 * unready house player opposite to readyHouse, and two ready sitters to start. An unready person,
 * a running game or a desk with house players alone leads to nothing.
 */
function nextStep({ playing, sitters, password }: Desk): Step | undefined {
  const people = sitters.filter(({ house }) => !house);
  if (playing || people.length === 0 || !people.every(({ ready }) => ready)) return undefined;
  // A locked desk waits for somebody who knows the password, so no house player is called to it.
  if (sitters.length === 1) return password ? undefined : 'callHouse';
  return sitters.every(({ ready }) => ready) ? 'start' : 'readyHouse';
}

/** Sitting down at a club's desk, getting ready, and getting up again. */
export class Seating extends Service {
  private readonly hub = this.ctx.service(Hub);
  private readonly presence = this.ctx.service(Presence);
  private readonly games = this.ctx.service(Games);
  private readonly clubs = this.ctx.service(Clubs);
  private readonly desks = this.ctx.service(Desks);
  private readonly audience = this.ctx.service(Audience);
  private readonly clubGames = this.ctx.service(ClubGames);
  /** A rule becomes the desk's only when its maker sits down. */
  private readonly proposals = new Map<string, { deskId: number; rule: TableRule }>();
  /**
   * By desk id, the one step a desk is waiting for. An entry lives from review until the timer
   * fires or is cancelled.
   */
  private readonly steps = new Map<number, { step: Step; cancel: Cancel }>();

  constructor(ctx: Context) {
    super(ctx);
    this.hub.onDisconnect((playerId) => this.onGone(playerId));
    this.hub.onLogin((playerId) => this.onBack(playerId));
    // Whoever begins a game outside the clubs gives up a seat where he was merely waiting.
    this.games.came.add((playerId, { terms }) => terms.gt !== GameGt.CLUB && this.unseatIdle(playerId));
    this.games.ended.add(({ game }) => this.onEnded(game));
    this.games.watching.add((playerId, table) => this.checkWatcher(playerId, table));
    this.clubs.dissolving.add((club) => this.onDissolving(club));
    this.clubs.memberLeft.add(
      (club, playerId) => this.desks.seatOf(playerId)?.clubId === club.id && this.unseatIdle(playerId),
    );
    ctx.service(Unfinished).addSource((playerId) => this.unfinished(playerId));
    // Older versions could be stopped between a game's end and its desk's.
    for (const { playing, gameId = '' } of this.desks.occupied()) {
      // A desk still marked as playing whose stored game has ended is closed here, as the ended
      // event would have done.
      const game = playing && ctx.service(GameStore).find(gameId);
      if (game && game.status === GameState.Ended) this.onEnded(game);
    }
    // Read again, since the loop above may have changed desks. Nobody has been seen yet since the
    // start, so each person with a seat is treated as having just lost his connection.
    const sitters = this.desks.occupied().flatMap((desk) => desk.sitters);
    for (const { playerId, house } of sitters) if (!house) this.onGone(playerId);
  }

  propose(club: Club, desk: Desk, playerId: string, rule: TableRule): void {
    this.checkFit(club, desk, playerId);
    this.desks.checkUnlocked(desk, playerId);
    if (desk.sitters.length > 0) refuse('该桌已有人入座');
    // One proposal is kept for each player, so a later one replaces the earlier, even for another
    // desk.
    this.proposals.set(playerId, { deskId: desk.id, rule });
  }

  sit(club: Club, desk: Desk, playerId: string, side: ClubSeat, password: string | undefined): void {
    this.checkFit(club, desk, playerId);
    this.desks.unlock(desk, playerId, password);
    if (desk.sitters.some((sitter) => sitter.side === side)) refuse('座位有人');
    if (this.desks.seatOf(playerId)) refuse('您已在棋桌入座');
    const proposal = this.proposals.get(playerId);
    // A rule already on the desk wins. Otherwise the player's own proposal serves, but only at the
    // desk it was made for: one for desk 12 is no use at desk 13.
    const rule = desk.rule ?? (proposal?.deskId === desk.id ? proposal.rule : refuse('请先设置对局规则'));
    // Dropped only after the checks above, so a refused attempt leaves the proposal usable for
    // another try.
    this.proposals.delete(playerId);
    this.seat(this.clubs.touch(club), { ...desk, rule }, playerId, side);
  }

  /** A player or a watcher has opened the desk's screen. */
  arrive(desk: Desk, playerId: string): void {
    this.desks.checkUnlocked(desk, playerId);
    this.audience.stepUp(playerId, desk);
    if (sitterOf(desk, playerId)) this.comeBack(desk, playerId);
  }

  /** He looks at his desk again. If he was ready, he is so again. */
  comeBack(desk: Desk, playerId: string): void {
    // Does nothing unless he is connected and was marked away, so looking at the desk repeatedly
    // sends no further messages.
    if (!this.presence.isThere(playerId) || !this.audience.isAway(playerId)) return;
    this.audience.welcome(playerId);
    if (desk.playing || !sitterOf(desk, playerId)?.ready) return;
    this.audience.tellDesk(desk, { op: GameOp.CLUB_START_DESK, fromId: playerId });
    // Must follow welcome, because review holds every step back while a sitter counts as away.
    this.review(desk);
  }

  getReady(club: Club, desk: Desk, playerId: string): void {
    if (!sitterOf(desk, playerId)) refuse('请先入座');
    // Checked again, as his other games may have changed since he sat down.
    this.checkFit(club, desk, playerId);
    this.clubs.touch(club);
    this.markReady(desk, playerId);
  }

  /** Whether he had a seat. Getting up from a running game loses it. */
  leave(desk: Desk, playerId: string): boolean {
    const table = desk.playing ? this.games.get(desk.gameId ?? '') : undefined;
    const seat = table?.seatOf(playerId);
    // Only a player of the game has a seat here; a watcher leaves it untouched. The win goes to
    // the other colour.
    if (seat) table?.finish({ winner: otherColor(seat.color), cause: 'resign' }, GameOp.RESIGN, seat);
    this.clubGames.release(desk, playerId);
    this.audience.stepAway(playerId);
    // An onlooker is done at this point: he has stepped away and has no seat to give up.
    if (!sitterOf(desk, playerId)) return false;
    // Finishing the game runs onEnded, which saves the desk, so it is read again. The old copy
    // would mark the desk as playing once more.
    this.unseat(this.desks.get(desk.id), playerId);
    return true;
  }

  /** Whoever came to watch before must show the new password first. The owner has just chosen it. */
  lock(before: Desk, password: string, ownerId: string): void {
    const desk = this.save({ ...before, password });
    const table = desk.playing ? this.games.get(desk.gameId ?? '') : undefined;
    // The running game has its own secluded flag, which must follow the desk's password in both
    // directions.
    table?.change(() => {
      table.game.terms.secluded = !!password;
    });
    if (!password) return;
    // The owner is let in under the new password straight away, or he would be shut out of his own
    // desk.
    this.desks.unlock(desk, ownerId, password);
    const from = { op: GameOp.CLUB_LEAVE_DESK, kind: desk.kind, groupId: String(desk.clubId) };
    // Some watch at the desk and others through the list of games. The set joins both groups, so a
    // person found in each is sent away and told once.
    const watchers = new Set([...this.audience.onlookers(desk), ...(table ? watchersOf(this.ctx, table.game) : [])]);
    watchers.delete(ownerId);
    for (const playerId of watchers) {
      this.leave(desk, playerId);
      // Each gets a message that names himself as the one who left.
      this.hub.push(playerId, { ...from, fromId: playerId });
    }
  }

  /** The code closes the board of a player who has been watching from a list of games. */
  private checkWatcher(playerId: string, { id, isPlaying, game }: Table): void {
    // Finished games and games outside clubs pass without a password check.
    if (!isPlaying || game.terms.gt !== GameGt.CLUB) return;
    const desk = this.desks.occupied().find(({ gameId }) => gameId === id);
    if (desk) this.desks.checkUnlocked(desk, playerId, GameRespCode.GAME_GONE);
  }

  private checkFit(club: Club, desk: Desk, playerId: string): void {
    this.games.checkFree(playerId, termsAt(checkMember(club, playerId), desk));
  }

  private seat(club: Club, before: Desk, playerId: string, side: ClubSeat): void {
    const { house } = this.ctx.service(Players).get(playerId);
    // With equal times neither would count as the first.
    const since = Math.max(this.clock.now(), ...before.sitters.map((sitter) => sitter.since + 1));
    const desk = this.save({ ...before, sitters: [...before.sitters, { playerId, side, since, ready: false, house }] });
    const from = { kind: desk.kind, fromId: playerId, groupId: String(club.id) };
    const body = { freeTable: this.desks.freeCount(club.id), roomTableVO: deskRecord(this.ctx, club, desk) };
    this.audience.tellClub(club.id, { ...from, op: GameOp.CLUB_SEAT, body }, [playerId]);
    this.showToOthers(desk, playerId);
  }

  private showToOthers(desk: Desk, playerId: string): void {
    const others = this.audience.around(desk).filter((other) => other !== playerId);
    // People around the desk get the open record with the game id; the message to the whole club
    // carries the public one.
    const body = openDeskRecord(this.ctx, this.clubs.get(desk.clubId), desk);
    const from = { kind: desk.kind, fromId: playerId, groupId: String(desk.clubId) };
    this.hub.push(others, { ...from, op: GameOp.CLUB_JOIN_DESK, body });
  }

  private markReady(desk: Desk, playerId: string): void {
    const sitters = desk.sitters.map((sitter) => (sitter.playerId === playerId ? { ...sitter, ready: true } : sitter));
    this.audience.tellDesk(this.save({ ...desk, sitters }), { op: GameOp.CLUB_START_DESK, fromId: playerId });
  }

  private unseat(before: Desk, playerId: string): void {
    const sitters = before.sitters.filter((sitter) => sitter.playerId !== playerId);
    const [other] = sitters;
    // The last to get up clears the rule, book and game, so the next comer must propose a rule.
    // While one sitter remains, they stay.
    const freed = other ? {} : { rule: undefined, book: undefined, gameId: undefined };
    // Collected before the change, while the leaver still belongs to the desk.
    const hearers = this.audience.around(before);
    const desk = this.save({ ...before, sitters, ...freed });
    const body = { freeTable: this.desks.freeCount(desk.clubId) };
    this.audience.stepAway(playerId);
    this.audience.tellClub(
      desk.clubId,
      { op: GameOp.CLUB_LEAVE_DESK, kind: desk.kind, fromId: playerId, body },
      hearers,
    );
    // A house player who was called goes with his opponent, while a host keeps his place. The
    // second call finds no other sitter, so it frees the desk and goes no deeper.
    if (other?.house && !other.host) this.unseat(desk, other.playerId);
  }

  /** The seat of a running game stays his. */
  private unseatIdle(playerId: string): void {
    const desk = this.desks.seatOf(playerId);
    if (desk && !desk.playing) this.leave(desk, playerId);
  }

  private save(desk: Desk): Desk {
    // Changes to sitters, password or playing must pass through here: writing to Desks directly
    // would leave the desk's timer as it was.
    this.review(this.desks.save(desk));
    return desk;
  }

  /** A wait that has begun runs on for as long as the desk needs the same step. */
  private review(desk: Desk): void {
    // One sitter away holds back any step, even if both are marked ready.
    const step = desk.sitters.some(({ playerId }) => this.audience.isAway(playerId)) ? undefined : nextStep(desk);
    const pending = this.steps.get(desk.id);
    // A new password one second into the three-second countdown still needs start, so the
    // countdown goes on and does not begin again.
    if (pending?.step === step) return;
    pending?.cancel();
    this.steps.delete(desk.id);
    if (!step) return;
    const take = () => this.takeStep(desk.id, step);
    const wait = step === 'start' ? COUNTDOWN_MS : HOUSE_READY_MS;
    // The wait for a house opponent is set by House; the delay worked out above serves the two
    // other steps.
    const cancel = step === 'callHouse' ? this.ctx.service(House).afterWait(take) : this.clock.after(wait, take);
    this.steps.set(desk.id, { step, cancel });
  }

  private takeStep(deskId: number, step: Step): void {
    // Removed before the step saves anything, or review would take the fired timer for one still
    // running.
    this.steps.delete(deskId);
    const desk = this.desks.get(deskId);
    const club = this.clubs.find(desk.clubId);
    // The owner may have locked the desk meanwhile.
    if (!club || nextStep(desk) !== step) return;
    if (step === 'start') this.clubGames.start(club, desk);
    else if (step === 'callHouse') this.callHouse(club, desk);
    else for (const { playerId, house } of desk.sitters) if (house) this.markReady(desk, playerId);
  }

  /** A member if one is free; else another house player joins the club for the purpose. */
  private callHouse(club: Club, desk: Desk): void {
    const [lone] = desk.sitters;
    if (!lone) return;
    const here = this.desks.of(club.id);
    const house = this.ctx
      .service(Players)
      .house()
      .map(({ playerId }) => playerId);
    // Free means without a seat in this club; desks of other clubs are not looked at.
    const free = house.filter((playerId) => !here.some((each) => sitterOf(each, playerId)));
    const members = free.filter((playerId) => club.members.includes(playerId));
    const rival = pick(members) ?? pick(free);
    // With nobody free the person goes on waiting, and the next review of the desk can call again.
    if (!rival) return;
    // Admitted before he is seated, so that he sits and plays as a member.
    if (!members.includes(rival)) this.clubs.admit(club, rival);
    this.seat(club, desk, rival, lone.side === 'LEFT' ? 'RIGHT' : 'LEFT');
  }

  private onGone(playerId: string): void {
    const desk = this.desks.seatOf(playerId);
    if (!desk && !this.audience.isAtDesk(playerId)) return;
    // Comes before the review below, which asks whether he is away.
    this.keepPlace(playerId);
    // Once both are ready, their screens count down to the game.
    if (!desk || desk.playing || !sitterOf(desk, playerId)?.ready || this.steps.get(desk.id)?.step === 'start') return;
    // Stops a pending call for an opponent, and the others then see him as not ready.
    this.review(desk);
    this.showToOthers(desk, playerId);
  }

  /** Whoever waits for a game must also look at his desk: he may be in the lobby. */
  private onBack(playerId: string): void {
    const desk = this.desks.seatOf(playerId);
    if (!desk || desk.playing) this.audience.welcome(playerId);
  }

  private keepPlace(playerId: string): void {
    this.audience.keepPlace(playerId, () => this.unseatIdle(playerId));
  }

  private onEnded(game: Game): void {
    const before = game.terms.gt === GameGt.CLUB && this.desks.occupied().find(({ gameId }) => gameId === game.id);
    if (!before) return;
    const sitters = before.sitters.map((sitter) => ({ ...sitter, ready: false }));
    // Playing is cleared first, because unseatIdle below passes over a desk whose game is running.
    // With both flags reset, a new game needs both to get ready again.
    const desk = this.save({ ...before, playing: false, sitters });
    this.clubGames.record(desk, game);
    const people = sitters.filter(({ house }) => !house);
    // A seat is not given up during a game, so for those who are still gone the wait begins anew
    // now.
    for (const { playerId } of people) if (!this.presence.isThere(playerId)) this.keepPlace(playerId);
    // Whoever has left the club during the game gives his seat up with it.
    const members = this.clubs.find(desk.clubId)?.members;
    for (const { playerId } of people) if (members && !members.includes(playerId)) this.unseatIdle(playerId);
    const guest = sitters.find(({ host }) => !host);
    // After a game between two house players the guest gets up and the host stays for a visitor.
    if (people.length === 0 && guest) this.unseat(desk, guest.playerId);
  }

  private onDissolving(club: Club): void {
    for (const { id, playing, gameId = '', sitters } of this.desks.of(club.id)) {
      // The game is voided before anybody gets up, since leaving a running game counts as
      // resigning. For the same reason the desk is read again for each leaver.
      if (playing) this.games.get(gameId).finish({ cause: 'void', reason: '棋社已解散' });
      for (const { playerId, house } of sitters) if (!house) this.leave(this.desks.get(id), playerId);
    }
    this.desks.removeAll(club.id);
    this.clubGames.forget(club.id);
  }

  private unfinished(playerId: string): UnfinishedGame | undefined {
    const desk = this.desks.seatOf(playerId);
    if (!desk) return undefined;
    // A desk keeps its last game id until it empties, so the id is given only while that game
    // runs.
    const gameId = desk.playing ? desk.gameId : undefined;
    return { type: desk.kind, gt: GameGt.CLUB, roomId: desk.clubId, tableSerial: desk.serial, gameId };
  }
}
