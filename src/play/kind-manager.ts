import type { DGameResp } from '#protocol/envelope.ts';
import type { GameSetup } from '#protocol/game.ts';
import type { GameKind, RoomType } from '#protocol/kinds.ts';
import type { GameController } from './controller.ts';

/** A game against the server's computer, as the hall sets it up. `color` is in the game's own numbering. */
export interface AiSettings {
  level: number;
  color: number;
  boardsize: number;
  komi: number;
  handicap: number;
}

/** What the router asks of each game's manager, which makes, keeps and ends that game's controllers. */
export interface CGameKindMgr {
  startWatch(gameId: string, isReconnect?: boolean): void;
  getWatchGame(gameId: string): GameController | undefined;
  /** An open screen has that game, or is about to. */
  isShowing(gameId: string): boolean;
  clearWatch(gameId: string): void;
  clearAllWatch(): void;

  startFast(): void;
  clearFastGame(): void;
  /** `competition` is the competition's type; for sudoku it may be its code. */
  startMatch(arranged: boolean, competition?: number | string, isSpeed?: boolean): void;
  clearMatchGame(): void;

  startCreate(setup: GameSetup): void;
  createRoomCode(): string | undefined;
  /** Deletes the created room on the server too. */
  dealCreate(): void;
  clearAllCreate(): void;
  /** Gives the request's id, or empty text when nothing was sent. */
  inviteAgain(gameId: string, friendId: string): string;

  joinRoom(roomCode: string): void;
  agreeJoin(): void;
  rejectJoin(): void;
  inviteRejectJoin(): void;
  clearAllJoin(): void;
  refuseInvite(gameId: string): void;

  /** Board games: the watched game turned out to be the player's own. */
  watch2Play?(gameId: string, roomType: RoomType): void;
  /** Board games: the joined room turned out to be the player's own. */
  join2Create?(controller: GameController): void;
  /** Board games: the player has left that controller's room. */
  drop?(controller: GameController): void;
  /** Go. */
  startAi?(settings: AiSettings): void;
  /** Sudoku. */
  startGold?(): void;
  startSpeedMatch?(gameId: string): void;
  startSudokuMatch?(
    showLayout: number,
    mode: number,
    difficulty: number,
    code: string,
    kind: GameKind,
    list: string,
  ): Promise<void>;
  startGameUI?(gameId: string): void;
  /** Opens the game that has begun at the player's desk, given its GAME_START message. */
  startSeatGame?(message: DGameResp): void;
}

/** The competition type of a game outside any competition. */
export const NO_COMPETITION = -1;
