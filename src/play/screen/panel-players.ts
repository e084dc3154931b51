/*
 * Turns a seat of an online game, or one side of a game against the computer, into the
 * `PanelPlayer` that a panel draws. Name, rank and status are fixed when the object is built,
 * while `clock` stays a function that looks at the game anew on each call. The caller passes in
 * the rule for the status mark, so screens can differ in what they say about an absent player.
 */
import { DVersion } from '#core/config/build.ts';
import { GAMES } from '#core/games.ts';
import { DUser } from '#core/user.ts';
import { GameState } from '#protocol/game.ts';
import { GameGt } from '#protocol/kinds.ts';
import type { LocalGame } from '../local/game.ts';
import type { CGameOnline } from '../online/controller.ts';
import type { Seat, Seats } from '../online/seats.ts';
import { eleClock, playerClock } from './clock-line.ts';
import { inBrackets, type PanelPlayer, type Side } from './player-panel.tsx';

export type SeatStatus = (seat: Seat, seats: Seats) => string | undefined;

/** Not for a player who has yet to enter, nor while the entry of only one of the two is known. */
export function offlineMark(seat: Seat, { top, bottom }: Seats): string | undefined {
  // True when exactly one side's entry is undefined; with both undefined, an offline seat is still
  // marked.
  const isHalfKnown = (top.entered === undefined) !== (bottom.entered === undefined);
  return seat.online === false && seat.entered !== false && !isHalfKnown ? '离线' : undefined;
}

export function absenceMark(seat: Seat, seats: Seats): string | undefined {
  // Not having entered outranks being offline, so a seat gets one mark at most.
  return seat.entered === false ? '未进入' : offlineMark(seat, seats);
}

/** The same, but not in a partner's edition. */
export function seatStatus(seat: Seat, seats: Seats): string | undefined {
  return DVersion.checkIsVeku() ? undefined : absenceMark(seat, seats);
}

export function onlinePlayer(game: CGameOnline, side: Side, statusOf: SeatStatus): PanelPlayer | undefined {
  const seat = game.seats[side];
  const { player } = seat;
  if (!player) return undefined;
  // In such a game the brackets hold the `uid` instead of the rank, and the name is `n`, or `nn`
  // where `n` is empty.
  const isNameShowID = game.arrange && game.gameInfo?.gt === GameGt.MATCH;
  return {
    name: (isNameShowID && player.n) || player.nn,
    rank: inBrackets(isNameShowID ? player.uid : player.getRank(game.gameKind)),
    avatar: player.a,
    frame: player.ab,
    isComputer: side === 'top' && game.isComputerGame,
    status: statusOf(seat, game.seats),
    clock() {
      if (game.gameStatus !== GameState.Playing) return undefined;
      // A seat's `eleTime` takes precedence over the player's own clock.
      return seat.eleTime ? eleClock(seat.eleTime) : playerClock(player);
    },
  };
}

export function localPlayer({ rules, levelName }: LocalGame, side: Side): PanelPlayer {
  // The computer sits at the top, the user at the bottom.
  if (side === 'top') return { name: rules.computerName, rank: inBrackets(levelName), isComputer: true };
  const { nickName: name, avatar, headBox: frame } = DUser;
  return { name, rank: inBrackets(DUser[GAMES[rules.kind].rankField]), avatar, frame };
}
