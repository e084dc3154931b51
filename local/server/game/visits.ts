/*
 * Connects the socket operations for opening, polling, watching and leaving a game to the table
 * they concern, and follows who is online. Opening a game puts the player into it and sends the
 * record; later snapshot polls compare his step with the table's and send a record if there is
 * something to tell. Logins, disconnects and game starts share one path, which starts a countdown
 * for absent players in games without clocks. Nothing is returned: the function registers handlers
 * and listeners on services it takes from the context.
 */
import { GameRespCode } from '#protocol/codes.ts';
import { otherColor } from '#protocol/game.ts';
import { GameGt, GameKind, PLAYABLE_KINDS } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { DAY } from '../calendar.ts';
import type { Context } from '../context.ts';
import { Hub } from '../socket/hub.ts';
import type { SocketRequest } from '../socket/message.ts';
import { Presence } from '../socket/presence.ts';
import { PeriodicChecks } from './checks.ts';
import { CompetitionGames } from './competition-games.ts';
import { Games } from './games.ts';
import { watchersOf } from './records.ts';
import { Rooms } from './rooms.ts';
import type { Table } from './table.ts';

/** How long a game without clocks waits for a player who is not connected. */
const LONGEST_ABSENCE = 5 * 60_000;
/**
 * Used twice below: as the kinds given with the snapshot handler, and to decide whether a repeated
 * fetch by a watcher may go unanswered.
 */
const BOARD_GAMES: readonly GameKind[] = PLAYABLE_KINDS.filter((kind) => kind !== GameKind.sudoku);

/** Coming and going: fetching a game, catching up with it, leaving it, and who is online. */
export function serveVisits(ctx: Context): void {
  const hub = ctx.service(Hub);
  const games = ctx.service(Games);
  const rooms = ctx.service(Rooms);
  const checks = ctx.service(PeriodicChecks);
  const competitions = ctx.service(CompetitionGames);
  const presence = ctx.service(Presence);

  hub.handle(GameOp.GAME, (request) => {
    const { playerId, params, reply } = request;
    if (!request.groupId && params.has('ri')) return rooms.joinByCode(request);
    const table = games.get(request.groupId);
    // He is watching if he has no seat but is already in the table's group. A first visit is
    // therefore not cut short by the test that follows.
    const isWatching = !table.seatOf(playerId) && hub.groups.has(table.id, playerId);
    if (isWatching && BOARD_GAMES.includes(request.kind) && checks.isIgnored(table, playerId)) return reply();
    games.checkViewer(table, playerId);
    checks.inform(table, playerId);
    // Where the plugin has games watched on request, a player without a seat gets the record of a
    // running game but does not enter it.
    const onlyLooks = table.plugin.watchedOnRequest && table.isPlaying && !table.seatOf(playerId);
    if (!onlyLooks) games.enter(table, playerId);
    if (table.plugin.replayed && table.game.result) return reply(undefined, { code: GameRespCode.REPLAY_ONLY });
    reply(rooms.recordFor(table, playerId));
    const seat = table.seatOf(playerId);
    if (seat) {
      competitions.reportEntry(table);
      table.rules.remind?.(seat);
    }
    table.tellOfReferee((wait) => table.tell(playerId, GameOp.JUDGE, wait));
    if (table.isPlaying) table.tellAbsent(playerId);
  });

  const snapshot = (request: SocketRequest) => {
    const { playerId, params, reply } = request;
    const table = games.tableOf(request);
    // A missing stp is undefined and differs from any step, so a page that sends none gets the
    // full record.
    const isBehind = params.optionalInt('stp') !== table.game.step;
    // The page's clocks may run while those of the game stand.
    const isStanding = table.awaitsPlayers || table.clock.isHeld;
    // The delete must stay first, as || would skip it once another operand is true. While the game
    // stands, each poll adds the player again; the first poll after it resumes still finds him
    // there and gets one more record, even at the same step.
    const hasNews = table.unsettled.delete(playerId) || isBehind || isStanding;
    if (isStanding) table.unsettled.add(playerId);
    const isIgnored = checks.isIgnored(table, playerId);
    checks.inform(table, playerId);
    if (hasNews && !isIgnored) reply(table.record(playerId));
    else reply(undefined, { code: table.plugin.unchangedCode });
  };
  hub.handle(GameOp.SNAPSHOT, snapshot, BOARD_GAMES);
  hub.handle(GameOp.CHECK_GAME_END, (request) => request.reply(games.tableOf(request).game.result?.end));

  const leave = ({ groupId, playerId }: SocketRequest) => {
    // An id that matches no table is passed over.
    const table = games.all().find(({ id }) => id === groupId);
    if (table) games.leave(table, playerId);
  };
  hub.handle(GameOp.LEAVE, leave);
  hub.handle(GameOp.VIEW_COUNT, (request) =>
    request.reply({ vc: watchersOf(ctx, games.tableOf(request).game).length }),
  );

  /** Where there are clocks, they end an absent player's game. */
  const awaitAbsent = (table: Table) => {
    // Nobody waits for him at the computer's board.
    const longest = table.game.terms.gt === GameGt.SERVER_AI ? DAY : LONGEST_ABSENCE;
    for (const { playerId, color, awaited } of table.clock.isTimed ? [] : table.game.seats) {
      if (awaited || presence.isThere(playerId)) continue;
      // The game may have ended in the meantime, so this looks again when the time is up. If White
      // stayed away, Black wins.
      const forfeit = () =>
        table.isPlaying && table.finish({ winner: otherColor(color), cause: 'offline' }, GameOp.FLEE);
      presence.afterAbsence(playerId, longest, forfeit);
    }
  };
  games.started.add(awaitAbsent);
  games.started.add((table) => {
    for (const { playerId } of table.game.seats) checks.inform(table, playerId);
  });

  // Tells the table of the player's current game who is online, and returns that table, or
  // undefined if he is not playing.
  const showOnline = (playerId: string) => {
    const table = games.playing(playerId);
    table?.broadcast(GameOp.ONLINE_TIP, table.onlineEntries);
    return table;
  };
  hub.dozed.add(showOnline);

  hub.onLogin((playerId) => {
    const table = showOnline(playerId);
    if (!table) return;
    checks.forget(table, playerId);
    // After a restart, his rival may never have connected.
    awaitAbsent(table);
  });

  hub.onDisconnect((playerId) => {
    // He leaves all tables, watched ones included, before the online list of his own game goes
    // out.
    for (const table of games.all()) games.leave(table, playerId);
    const table = showOnline(playerId);
    if (table) awaitAbsent(table);
  });
}
