import type { DGameEnd } from '#protocol/game.ts';
import type { GameKind } from '#protocol/kinds.ts';
import type { Settlement } from '#ui/dialogs/options.ts';
import type { ScreenName, Screens } from '#ui/registry.ts';
import type { GameResult } from '../model/result.ts';
import type { CGameOnline } from './controller.ts';

/** The names of the screens that are shown with exactly this data. */
export type ScreenTaking<Data> = {
  [Name in ScreenName]: [Data, Screens[Name]] extends [Screens[Name], Data] ? Name : never;
}[ScreenName];

/** The other player's offer of a draw or a rematch. The dialog answers once, refusing when its time runs out. */
export interface OfferData extends Settlement {
  gameKind: GameKind;
  /** His nickname. */
  name: string;
  answer(agreed: boolean): unknown;
}

/** A friend room that waits for its second player. */
export interface RoomCreatedData {
  gameId: string;
  gameKind: GameKind;
  roomCode: string;
  friendId?: string;
}

/** A friend room's rules, to be answered through the router's `agreeJoin`, `rejectJoin` or `inviteRejectJoin`. */
export interface ConfirmJoinData {
  gameId: string;
  gameKind: GameKind;
  /** The first line names the creator. */
  rules: readonly string[];
  /** The user is the invited friend. */
  isInvite: boolean;
}

/** Game 1 of a two-game match is over. */
export interface IntervalData {
  title: string;
  result: GameResult;
  /** The result in words. */
  showDesc: string;
  /** Seconds until game 2. */
  cdt: number;
  /** No game 2 is to be expected, so the dialog offers to close. It may change while the dialog is open. */
  isInVain(): boolean;
}

export interface ResultData {
  result: GameResult;
  /** The ended controller and its end message; none against the computer. */
  game?: CGameOnline;
  dgameEnd?: DGameEnd;
  /** The user's score change. */
  sc?: number;
  /** The result in words, where the server gives none. */
  showDesc?: string;
  backCallBack(): void;
  fightAgainCallBack(): void;
  reviewCallBack(): void;
}
