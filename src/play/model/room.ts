import { batch } from '@preact/signals';
import type { MatchTimeRule } from '#core/text/game-text.ts';
import { observable } from '#engine/observable.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import type { GameSetup } from '#protocol/game.ts';
import { type GameKind, RoomType } from '#protocol/kinds.ts';
import type { GameController } from '../controller.ts';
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

/** What the player's next game is sought or begun with. It is never reset: whoever starts one first sets what it needs. */
export class D_Room {
  @observable nextType = RoomType.UNKNOW;
  /** The latest game that he has entered, unless he has begun another since. */
  @observable game: GameController | undefined = undefined;
  @observable rule: RoomRule | undefined = undefined;
  joinRule: DGameJoinRule | undefined;
  matchInfo: MatchInfo | undefined;
  isArrange = false;
  isSpeed = false;

  /** As what he is there. Whoever knows the game asks the game, as a link may have opened another beside it. */
  get roomType(): RoomType {
    return this.game?.roomType ?? this.nextType;
  }
}

const room = new D_Room();

/** Only the functions below write to it. */
export const DRoom: Readonly<D_Room> = room;

/** The player begins or seeks a game in a room of this type. Terms that are not named stay as they were. */
export function enterRoom(
  nextType: RoomType,
  terms: Partial<Omit<D_Room, 'nextType' | 'game' | 'roomType'>> = {},
): void {
  batch(() => Object.assign(room, { nextType, game: undefined, ...terms }));
}

/** He has entered this game. */
export function enterGame(game: GameController): void {
  room.game = game;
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
