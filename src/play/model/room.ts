import { batch } from '@preact/signals';
import type { MatchTimeRule } from '#core/text/game-text.ts';
import { observable } from '#engine/observable.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import type { GameSetup } from '#protocol/game.ts';
import { type GameKind, RoomType } from '#protocol/kinds.ts';
import type { CGameOnline } from '../online/controller.ts';

/** The rule a player starts, creates or joins a game with. */
export interface DGameJoinRule extends MatchTimeRule {
  /** The rule's id; in competition games the competition code. */
  id?: Id;
  type?: GameKind;
  /** Sudoku rules give their seconds here, in place of `gameMinute`. */
  gameTime?: number;
  /** Sudoku: the friend room to create, or the code of the one to join. */
  createInfo?: GameSetup;
  roomCode?: string;
}

/** What a game screen starts from: the controller of an online game, or the settings of a game against the computer. */
export interface RoomRule extends DGameJoinRule {
  game?: CGameOnline;
  joinRule?: DGameJoinRule;
  level?: number;
  /** The player's colour against the computer, in the game's own numbering. */
  color?: number;
  fen?: string;
  /** The saved record to resume. */
  pgn?: string;
  boardsize?: number;
  komi?: number;
  handicap?: number;
}

export interface MatchInfo {
  joinRule: DGameJoinRule;
  boardsize?: number;
  komi?: number;
  handicap?: number;
  level?: number;
  /** 0 when the players of the competition find their own opponents. */
  showLayout?: number;
}

/** The one room the player is in. It is never reset: whoever starts a game first sets what that game needs. */
export class D_Room {
  @observable roomType = RoomType.UNKNOW;
  @observable rule: RoomRule | undefined = undefined;
  joinRule: DGameJoinRule | undefined;
  matchInfo: MatchInfo | undefined;
  isArrange = false;
  isSpeed = false;
}

const room = new D_Room();

/** Only the three functions below write to it. */
export const DRoom: Readonly<D_Room> = room;

/** The player is now in a room of this type. Terms that are not named stay as they were. */
export function enterRoom(roomType: RoomType, terms: Partial<Omit<D_Room, 'roomType'>> = {}): void {
  batch(() => Object.assign(room, { roomType, ...terms }));
}

/** The rule under which the next game is sought, and the competition that it belongs to. */
export function setJoinRule(joinRule: DGameJoinRule | undefined, matchInfo = room.matchInfo): void {
  room.joinRule = joinRule;
  room.matchInfo = matchInfo;
}

/** Hands the game screen what it is to show. */
export function setScreenRule(rule: RoomRule | undefined): void {
  room.rule = rule;
}
