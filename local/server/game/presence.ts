/*
 * Answers the socket requests by which a player opens a game, refreshes it, leaves it or counts
 * its watchers, and follows players as they connect and disconnect. Opening goes through
 * `Games.enter` and replies with a record. After that the client sends its step number and gets a
 * new record only when there is something to catch up with. Logins and disconnects tell the table
 * who is online, and in games without clocks they start or cancel a timer that ends the game
 * against the absent player. Those timers live in `absences`, which the handlers share for as long
 * as the server runs.
 */
import { GameRespCode } from '#protocol/codes.ts';
import { type OnlineEntry, otherColor } from '#protocol/game.ts';
import { GameKind, PLAYABLE_KINDS } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { Cancel } from '../clock.ts';
import type { Context } from '../context.ts';
import { Hub } from '../socket/hub.ts';
import type { SocketRequest } from '../socket/message.ts';
import { PeriodicChecks } from './checks.ts';
import { CompetitionGames } from './competition-games.ts';
import { Games } from './games.ts';
import { watchersOf } from './records.ts';
import { Rooms } from './rooms.ts';
import type { Table } from './table.ts';

/** How long a game without clocks waits for a player who is not connected. */
const LONGEST_ABSENCE = 5 * 60_000;
const BOARD_GAMES: readonly GameKind[] = PLAYABLE_KINDS.filter((kind) => kind !== GameKind.sudoku);

/** Coming and going: fetching a game, catching up with it, leaving it, and who is online. */
export function servePresence(ctx: Context): void {
  const hub = ctx.service(Hub);
  const games = ctx.service(Games);
  const rooms = ctx.service(Rooms);
  const checks = ctx.service(PeriodicChecks);
  const competitions = ctx.service(CompetitionGames);
  // One timer at most for each player id. The table is kept beside it so that a wait for an
  // earlier game is not taken for one in the present game.
  const absences = new Map<string, { table: Table; cancel: Cancel }>();

  // `o` is 0 for a player who is there and 1 for one who is not. A house seat counts as present
  // whatever the hub says.
  const onlineEntries = ({ game }: Table): OnlineEntry[] =>
    game.seats.map(({ playerId, house }) => ({ p: playerId, o: house || hub.isOnline(playerId) ? 0 : 1 }));

  hub.handle(GameOp.GAME, (request) => {
    const { playerId, params, reply } = request;
    if (!request.groupId && params.has('ri')) return rooms.joinByCode(request);
    const table = games.get(request.groupId);
    // Read before `enter` below, so it is true only of somebody who was already in the group when
    // he asked.
    const isWatching = !table.seatOf(playerId) && hub.groups.has(table.id, playerId);
    if (isWatching && BOARD_GAMES.includes(request.kind) && checks.isIgnored(table, playerId)) return reply();
    games.checkViewer(table, playerId);
    checks.inform(table, playerId);
    // Where a plug-in has its games watched on request, a stranger gets the record of a running
    // game without being entered at the table.
    const onlyLooks = table.plugin.watchedOnRequest && table.isPlaying && !table.seatOf(playerId);
    if (!onlyLooks) games.enter(table, playerId);
    if (table.plugin.replayed && table.game.result) return reply(undefined, { code: GameRespCode.REPLAY_ONLY });
    reply(rooms.recordFor(table, playerId));
    const seat = table.seatOf(playerId);
    if (seat) {
      competitions.reportEntry(table);
      table.rules.remind?.(seat);
    }
    // Sent after the record, and only if somebody is missing: entries with `o` 0 and 1 are sent,
    // two zeros are not.
    const entries = onlineEntries(table);
    if (table.isPlaying && entries.some(({ o }) => o)) table.tell(playerId, GameOp.ONLINE_TIP, entries);
  });

  const snapshot = (request: SocketRequest) => {
    const { playerId, params, reply } = request;
    const table = games.tableOf(request);
    // A request without `stp` counts as behind too, since undefined equals no step.
    const isBehind = params.optionalInt('stp') !== table.game.step;
    // The page's clocks may run while those of the game stand.
    const isStanding = table.awaitsPlayers || table.clock.isHeld;
    // `delete` has to come first, because `||` would skip it when another reason holds, and the
    // mark would stay. The mark earns one more full record after the clocks start again: at an
    // unchanged step the first request then finds the mark and gets the record, and the second
    // gets `unchangedCode`.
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
    const table = games.all().find(({ id }) => id === groupId);
    if (table) games.leave(table, playerId);
  };
  hub.handle(GameOp.LEAVE, leave);
  hub.handle(GameOp.VIEW_COUNT, (request) =>
    request.reply({ vc: watchersOf(ctx, games.tableOf(request).game).length }),
  );

  /** Where there are clocks, they end an absent player's game. */
  const awaitAbsent = (table: Table) => {
    // Clocks make the list empty, so no timer is set. The check for the same table keeps a wait
    // that is already running. Without it, each login of the rival would give the absent player
    // another five minutes.
    for (const { playerId, color, house, awaited } of table.clock.isTimed ? [] : table.game.seats) {
      if (house || awaited || hub.isOnline(playerId) || absences.get(playerId)?.table === table) continue;
      // The game may have ended by other means during the wait, so this is asked when the timer
      // fires.
      const forfeit = () =>
        table.isPlaying && table.finish({ winner: otherColor(color), cause: 'offline' }, GameOp.FLEE);
      absences.get(playerId)?.cancel();
      absences.set(playerId, { table, cancel: ctx.clock.after(LONGEST_ABSENCE, forfeit) });
    }
  };
  games.started.add(awaitAbsent);
  games.started.add((table) => {
    for (const { playerId } of table.game.seats) checks.inform(table, playerId);
  });

  // The timer is cancelled before anything else, even if the player has no running game any more.
  hub.onLogin((playerId) => {
    absences.get(playerId)?.cancel();
    absences.delete(playerId);
    const table = games.playing(playerId);
    if (!table) return;
    checks.forget(table, playerId);
    table.broadcast(GameOp.ONLINE_TIP, onlineEntries(table));
    // After a restart, his rival may never have connected.
    awaitAbsent(table);
  });

  hub.onDisconnect((playerId) => {
    for (const table of games.all()) games.leave(table, playerId);
    const table = games.playing(playerId);
    if (!table) return;
    table.broadcast(GameOp.ONLINE_TIP, onlineEntries(table));
    // `awaitAbsent` asks the hub about both seats again, so this also covers a rival who is away
    // and has no timer yet.
    awaitAbsent(table);
  });
}
