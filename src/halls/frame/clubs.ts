/*
 * Leads from a hall into the clubs of a game, or back to an unfinished club game. A tap first asks
 * for an unfinished game; if it is a club game of this kind, the player is offered the way back to
 * its table. Otherwise his clubs are fetched into DUser and the club hall opens. The way back
 * looks the table up by serial and room, then opens it with his own game's id added.
 */
import { Landmark } from 'lucide-preact';
import { gameName } from '#core/games.ts';
import { DUser } from '#core/user.ts';
import { Owner } from '#engine/owner.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { isMissing, tellFailure } from '#net/http/failure.ts';
import { CSystemMessageMgr } from '#net/messages/system-tips.ts';
import { DGameCheck } from '#play/model/checks.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import type { ClubKind, DClubTableInfo } from '#protocol/replies/clubs.ts';
import type { UnfinishedGame } from '#protocol/replies/online-game.ts';
import { GAME_GROUPS, UILayer } from '#ui/layers.ts';
import type { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { HallEntry } from './entry.ts';

/**
 * Per game, the DUser field that holds the player's clubs and the screen that shows a table.
 */
const CLUBS = {
  [GameKind.cchess]: { field: 'cchessClubs', table: 'UIClubCChessGame' },
  [GameKind.chess]: { field: 'chessClubs', table: 'UIClubChessGame' },
} as const;

/** A table to open, with the player's own game if he comes back to one. */
export interface ClubTableVisit extends DClubTableInfo {
  ownGameId?: string;
}

export function clubsEntry(kind: ClubKind): HallEntry {
  return { name: 'btn_association', label: '棋社', icon: Landmark, run: (hall) => enterClubs(kind, hall) };
}

const isClubKind = (kind: GameKind | undefined): kind is ClubKind =>
  kind === GameKind.cchess || kind === GameKind.chess;

/** An unfinished club game comes before the list of clubs. */
async function enterClubs(kind: ClubKind, hall: Screen): Promise<void> {
  const unfinished = await hall.own(DGameCheck.req());
  // Without this answer the list stays shut, since opening it could pass over an unfinished game.
  if (!unfinished.ok) return;
  const game = unfinished.data;
  // Both parts must match: a chess club game does not stop the way into the cchess clubs.
  if (game?.gt === GameGt.CLUB && game.type === kind) return offerReturn(kind, game, hall);

  const role = await hall.own(LHttpAPI.reqOwnClubs(kind));
  if (!role.ok) return tellFailure(role);
  // Stored before the club hall is shown, so the clubs are there when it loads.
  DUser[CLUBS[kind].field] = role.data;
  uicenter.show('UIClubHall', UILayer.sceneTop, { data: kind });
}

function offerReturn(kind: ClubKind, game: UnfinishedGame, from: Owner): void {
  const where = `${gameName(kind)}-棋社房间${game.roomId ?? ''}`;
  CSystemMessageMgr.showrReconnectGame(where, () => returnToClubTable(game, from));
}

/**
 * A caller with no screen of its own gets a fresh owner, which the lookup and a repeated offer
 * then share.
 */
export async function returnToClubTable(game: UnfinishedGame, from = new Owner()): Promise<void> {
  const { type, roomId = '', tableSerial = 0, gameId: ownGameId } = game;
  const table = await uicenter.lockWhile(from, LHttpAPI.reqFindClubTable(tableSerial, roomId));
  // Narrows the type as well: CLUBS and GAME_GROUPS are indexed by a club kind below.
  if (!isClubKind(type)) return;
  if (table.ok && table.data) openClubTable(type, { ...table.data, ownGameId });
  if (table.ok) return;
  tellFailure(table);
  // Nothing else would lead him back once the line is.
  if (isMissing(table)) offerReturn(type, game, from);
}

export function openClubTable(kind: ClubKind, table: ClubTableVisit): void {
  uicenter.show(CLUBS[kind].table, UILayer.sceneTop, { data: table, group: GAME_GROUPS[kind] });
}
