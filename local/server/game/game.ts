import type { CardAward, DGameEnd, GameRecord, GameSetup, GameState, ServerColor } from '#protocol/game.ts';
import { GameGt, type PlayableKind } from '#protocol/kinds.ts';
import type { BillCause } from '#protocol/replies/bills.ts';
import { DMallSignScene, type DMallSignType } from '#protocol/spending.ts';

export interface Seat {
  playerId: string;
  color: ServerColor;
  house: boolean;
  /** Game time in milliseconds, and byo-yomi periods, as they stood when the player's last turn ended. */
  timeLeft: number;
  periods: number;
  drawOffers: number;
  /** He has not come to his game yet: no time passes in it, and he is free for others. */
  awaited?: boolean;
}

/** The running turn. Its times are points of the game's `elapsed`. */
export interface Turn {
  color: ServerColor;
  startedAt: number;
  heldUntil: number;
}

/** Coins: the ticket is the price of playing, the stake goes to the winner. */
export interface Wager {
  ticket: number;
  stake: number;
}

export interface Verdict {
  /** Nobody in a draw or a void game. */
  winner?: ServerColor;
  cause: 'rules' | 'resign' | 'time' | 'offline' | 'agreed' | 'void';
  /** In words, such as "绝杀". Every cause but `rules` has its own. */
  reason?: string;
  /** In place of the usual one. */
  summary?: string;
  /** Fields of the end message that replace or join the usual ones. */
  end?: DGameEnd;
}

export interface Result extends Verdict {
  end: DGameEnd;
  /** For lists: "红胜", "平局". */
  summary: string;
  at: number;
}

/** What a competition gives the winner of each game. */
export interface Awards {
  /** In yuan. */
  cash?: number;
  card?: Omit<CardAward, 'c' | 't'>;
}

/** What a game is played under; a rematch has the same. */
export interface Terms {
  kind: PlayableKind;
  gt: GameGt;
  title: string;
  setup: GameSetup;
  rated: boolean;
  ruleId?: number;
  wager?: Wager;
  awards?: Awards;
  competitionType?: number;
  /** Further fields of the record, such as a competition's. */
  extra?: GameRecord;
  /** Played elsewhere, on an electronic board: no clock runs here and no house player moves. */
  relayed?: boolean;
  /** The position to begin from, as the plug-in's `startOf` gave it. */
  start?: string;
  /** Kept out of other players' lists while it runs. */
  secluded?: boolean;
  /** Its row in the lists names no players. */
  unnamed?: boolean;
}

/** A game as it is stored. */
export interface Game<State = unknown> {
  id: string;
  terms: Terms;
  status: GameState;
  /** No two games have the same: lists are paged by it. */
  createdAt: number;
  seats: Seat[];
  /** `isRefused`: the friend has refused, and the creator may not have heard it. */
  room?: { code: string; creator: string; friendId?: string; isRefused?: boolean };
  /** Moves made. */
  step: number;
  /** Milliseconds of play. They stand still while the table sleeps or the server is down. */
  elapsed: number;
  turn?: Turn;
  /** Until then no clock runs, whoever moves: the pages of both players are locked. */
  refereeAt?: number;
  result?: Result;
  /** When game 2 of a two-game match begins, until it has. */
  nextGameAt?: number;
  /** The plug-in's own, as plain JSON. */
  state: State;
}

export type Outcome = 'win' | 'loss' | 'draw' | 'void';

export function outcomeOf({ winner, cause }: Verdict, seat: Seat): Outcome {
  if (cause === 'void') return 'void';
  if (winner === undefined) return 'draw';
  return winner === seat.color ? 'win' : 'loss';
}

export function seatOf(game: Game, playerId: string): Seat | undefined {
  return game.seats.find((seat) => seat.playerId === playerId);
}

/** The coins that a player puts down to begin. */
export function priceOf({ wager }: Terms): number {
  return wager ? wager.ticket + wager.stake : 0;
}

/** How a ticket, a stake or winnings stand in the bills. */
export function wagerCause({ kind, gt }: Terms, type: DMallSignType): BillCause {
  return {
    type,
    chessType: kind,
    scene: gt === GameGt.GOLD ? DMallSignScene.COIN : DMallSignScene.NOT_COMPETITION_GAME,
  };
}
