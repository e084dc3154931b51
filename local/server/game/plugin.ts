import type { GameRespCode } from '#protocol/codes.ts';
import type { DGameEnd, DGameMove, GameRecord, GameSetup, ServerColor } from '#protocol/game.ts';
import type { PlayableKind } from '#protocol/kinds.ts';
import type { GameOp } from '#protocol/operations.ts';
import type { JoinRule, SeatFigures } from '#protocol/replies/game-lists.ts';
import type { PgnRecord } from '#rules/pgn/parser.ts';
import type { Context } from '../context.ts';
import type { Params } from '../params.ts';
import type { Player } from '../players/player.ts';
import type { Routes } from '../router.ts';
import type { SocketRequest } from '../socket/message.ts';
import type { Game, Seat, Terms, Verdict } from './game.ts';
import type { Table } from './table.ts';

export interface Played {
  /** Fields of the MOVE push that replace or join `cmd`, `s` and the clock. */
  echo?: Partial<DGameMove>;
  /** Given when the move ends the game. */
  verdict?: Verdict;
  /** Runs once everybody has been sent the move. */
  afterwards?(): void;
  /** The mover acts again, within the same turn of his clock. */
  keepsTurn?: boolean;
}

/** A move as a client would send it, or anything else to do at the table. */
export type HouseAction = string | (() => void);

/** The rules of one game. Whatever must survive a restart goes into `table.game.state`. */
export interface Rules {
  /** Who may move, and whose clock runs. Nobody while counting or drawing lots, or in a game without turns. */
  turn(): ServerColor | undefined;
  /** Makes the move of the side whose turn it is, or refuses it and changes nothing. */
  move(cmd: string, seat: Seat): Played;
  /** Takes every MOVE in place of `move`, for a mode without turns. It answers the player itself. */
  freeMove?(cmd: string, seat: Seat): void;
  /** Fields of the end message that replace or join the usual ones, however the game ended. */
  ending?(verdict: Verdict): DGameEnd;
  /** The game's own part of the record: `b` at least. The viewer is a seat when a player asks. */
  record(viewer?: Seat): GameRecord;
  /** Refuses somebody who is no player and may not look on. */
  checkWatcher?(playerId: string): void;
  /** One of the plug-in's `operations`; there is no seat for a watcher. The table is saved afterwards. */
  handle?(request: SocketRequest, seat: Seat | undefined): void;
  /** A player has fetched the game: what waits for his answer may have been lost on the way to him. */
  remind?(seat: Seat): void;
  /** Something due at a point of `table.elapsed`. Asked anew after each change, so ringing must clear it. */
  alarm?(): { at: number; ring(): void } | undefined;
  /** Whether a house player has something to do. Without it: on his turn. */
  awaits?(seat: Seat): boolean;
  /** How long a house player seems to think, in milliseconds. */
  pace?(seat: Seat): number | undefined;
  /** Without `pace`: the side to move takes back, or has no choice, so a house player answers at once. */
  hasObviousMove?(): boolean;
  /** Takes some tens of milliseconds at most, or is asynchronous: an answer to a game that has moved on is dropped. */
  think(seat: Seat): HouseAction | Promise<HouseAction>;
  /** Replaces a verdict before it is settled: a game that is marked at its end may have another winner. */
  conclude?(verdict: Verdict): Verdict;
  /** Without it, a house player plays on. */
  acceptsDraw?(seat: Seat): boolean;
}

/** Moves between house players to fill the lists with. Unless they end the game, it runs on for whoever watches. */
export interface SampleGame {
  moves: readonly string[];
  /** The side to move resigns after them. */
  resigned?: boolean;
  relayed?: boolean;
  unnamed?: boolean;
  /** Joins the setup of the usual terms. */
  setup?: GameSetup;
}

/** The default export of game/<name>/plugin.ts. */
export interface GamePlugin<State = unknown> {
  kind: PlayableKind;
  /** By server colour: "黑", "红". */
  sideNames: Record<ServerColor, string>;
  /** The side given to a player in his first game. */
  firstColor: ServerColor;
  /** In the order that the hall relies on. */
  joinRules: readonly JoinRule[];
  /** The game times, in seconds, that a room under one of its friend-room rules may have. */
  wageredRoomTimes?: readonly number[];
  /** Operations on a game that go to `Rules.handle`. They may be common ones, such as MOVE. */
  operations?: readonly GameOp[];
  samples?: readonly SampleGame[];
  /** A finished game is replayed from its recording, so GAME has no record for it. */
  replayed?: boolean;
  /** GAME only shows a running game to a watcher: he hears its moves once he has sent one of `operations`. */
  watchedOnRequest?: boolean;
  /** The code of a SNAPSHOT reply that has no news, if not success. */
  unchangedCode?: number;

  /** The board and options of a game under a join rule. */
  setupOf?(rule: JoinRule): GameSetup;
  /** The board and options that a room's creator asks for; the times are read for you. */
  readSetup?(params: Params): GameSetup;
  /** The last position of a saved record, for `Terms.start`. Refuses one from which no game can be played. */
  startOf?(record: PgnRecord): string;
  /** How many moves have the step time `pst`, if not 6. */
  firstMoves?(terms: Terms): number;
  /** Whether the players stay on their sides in a rematch, as in a handicap game. */
  keepsSides?(terms: Terms): boolean;
  /** The `rs` of a verdict, if not "1-0", "0-1" or "1/2-1/2". */
  resultCode?(verdict: Verdict): string;
  /** What histories and favourites say of a player, beyond the result. */
  figures?(game: Game<State>, seat: Seat): SeatFigures;
  /** The refusal of a player who cannot pay the wager, if not `TOO_FEW_COINS`. */
  tooDearCode?: GameRespCode;
  /** `previous` is the game before, in a rematch or a two-game match. `players` are those seated so far. */
  initialState(terms: Terms, previous: Game<State> | undefined, players: readonly Player[]): State;
  rules(table: Table<State>): Rules;
  /** Routes, controls and operations that concern no game yet. */
  install?(routes: Routes, ctx: Context): void;
}
