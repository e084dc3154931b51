import type { DrawLotsStatus, DrawnLots, DrawnOpening } from './draw-lots.ts';
import type { JsonObject } from './envelope.ts';
import type { SolveGameInfo, SolveNotice } from './go-contest.ts';
import type { GameGt, GameKind, PlayableKind } from './kinds.ts';
import type { GameOp } from './operations.ts';

/** The server's colours, which match no game's own numbering. `White` is also red, and sudoku's second side. */
export enum ServerColor {
  Black = 0,
  White = 1,
}

/** The colour of a room request that leaves the choice to chance. */
export const DRAWN_COLOR = 2;

export function otherColor(color: ServerColor): ServerColor {
  return color === ServerColor.Black ? ServerColor.White : ServerColor.Black;
}

/** The field `s` of a game. `Unloaded` never travels: a controller holds it until its first record. */
export enum GameState {
  Unloaded = -4,
  Waiting = 0,
  Playing = 2,
  Ended = 8,
}

export enum ClockType {
  None = 0,
  /** Game time, then byo-yomi where the rule has it. */
  GameTime = 1,
  CountDown = 2,
  /** The time for one problem of a contest. */
  PerProblem = 3,
}

export enum DGameResultType {
  Normal = 0,
  Escape = 1,
  OverTime = 2,
  OutOnLine = 4,
}

/** The note `tgs` of a game that does not count. */
export const VOID_GAME = '无效对局';

/** A player's clock, sent with the player and with each of his moves. Times are in seconds. */
export interface ClockFields {
  tp?: ClockType;
  /** Game time left, or what is left of the count-down. */
  t?: number;
  /** Byo-yomi periods left. */
  tms?: number;
}

/** The keys of a player's ranks: go, chess, Chinese chess, draughts, gobang and sudoku. */
export type RankKey = 'r' | 'cr' | 'ccr' | 'ckr' | 'gb' | 'sdk';

/** Some replies spell a player's keys out. A long name that is present wins over its short key. */
export interface PlayerLongNames {
  playerId?: string;
  nickName?: string;
  avatar?: string;
  color?: ServerColor;
  rank?: string;
  chessRank?: string;
  cnChessRank?: string;
  checkersRank?: string;
  gobangRank?: string;
  sudokuPositionRank?: string;
}

export interface PlayerRecord extends ClockFields, PlayerLongNames, Partial<Record<RankKey, string>> {
  id?: string;
  /** Nickname. */
  nn?: string;
  /** Real name and player number, shown in arranged competition games. */
  n?: string;
  uid?: string;
  /** Avatar and its frame. */
  a?: string;
  ab?: string;
  c?: ServerColor;
  /** Step limit of the player's next move; for the side to move, what is left of it. */
  stl?: number;
  /** Draw offers made so far (gobang). */
  draw?: number;
  totalScore?: number;
  place?: number;
  result?: string;
  cfu?: string;
  ap?: boolean;
}

/** One segment of a game relayed from an electronic board: its record text and the number of moves it adds. */
export interface EleBook {
  book: string;
  step: number;
}

/** One entry of LIVE_TIME. `colorType` 1 is the player of colour 1 in go, but of colour 0 in Chinese chess. */
export interface EleBookTime {
  colorType: number;
  timeLeft?: number;
  /** Byo-yomi periods left. */
  timesLeft?: number;
}

/** The time rule of a game, in seconds. A missing or zero value means no such limit. */
export interface TimeRule {
  /** Game time per player. */
  tm?: number;
  /** Step time, and that of the first moves. */
  st?: number;
  pst?: number;
  /** Byo-yomi: the periods (`tms` in go and gobang records, else `cdc`) and the length of one. */
  cdc?: number;
  tms?: number;
  byo?: number | null;
  /** Added to the game time after each move. */
  at?: number;
}

/** What a player chooses when he opens a friend room (NEW) or plays the server's computer (SERVER_AI). */
export interface GameSetup extends TimeRule {
  t?: GameKind;
  gt?: GameGt;
  /** The friend invited into the room. */
  friendId?: string;
  /** The colour the creator wants. */
  c?: ServerColor | typeof DRAWN_COLOR;
  /** Board size, komi and handicap. */
  bs?: number;
  km?: number;
  ha?: number;
  /** 10 + the level of the server's computer. */
  lv?: number;
  /** Gobang: 0 is the public rule without forbidden moves. */
  gr?: number;
  /** Draughts: the rule text, which names the board. */
  r?: string;
  /** Sudoku: the puzzle levels to draw from, such as "1,2", and the rule. */
  le?: string;
  ruleId?: string | number;
}

/** One whole game: the body of NEW, QUICK_JOIN, JOIN_MATCH, START, GAME, LIVE, SNAPSHOT and SERVER_AI replies. */
export interface GameRecord extends GameSetup {
  /** Also the group id of every message about the game. */
  id?: string;
  s?: GameState;
  /** A rematch keeps the order of the players, the title, `rc` and `as`, or clients take it for another game. */
  pp?: PlayerRecord[];
  /** Title. */
  tt?: string;
  /** Room code of a friend room, and its creator. */
  ri?: string;
  crb?: string;
  /** Competition code, the group id of competition pushes, and the pairing within the competition. */
  rc?: string;
  as?: string | number;
  /** The moves in the game's notation, and their number. */
  b?: string;
  stp?: number;
  /** A game relayed from an electronic board has segments in place of `b`, and `eleStatus` while it runs. */
  chessBooks?: EleBook[];
  eleStatus?: number;
  /** 0 for an ordinary game, else a broadcast. With -4 the note `tgs` stands in for the result text `rh`. */
  tg?: number;
  tgs?: string;
  rh?: string;
  viewCount?: number;
  /** 1 when the players may call the referee (`nr`) or the smart judge (`aj`). */
  nr?: number;
  aj?: number;
  /** When the appeal window closes (ms since the epoch). Without it, it is open while `complaintTime` is above 0. */
  appealTime?: number;
  complaintTime?: number;
  /** Two-game match (`gameRule` 2): this game's number, the end of game 1, and the seconds until game 2. */
  gameRule?: number;
  gn?: number;
  lg?: Pick<DGameEnd, 'rs' | 'tgs'>;
  cdt?: number;
  /** Draughts: 1 when the opening is drawn by lot. */
  drawLots?: number;
  /** Gobang: the number of fifth-move candidates, when the competition fixes it. */
  dot?: number;
  sgi?: SolveGameInfo;
}

/** The `gameRule` of a pairing that plays two games. */
export const TWO_GAME_MATCH = 2;

/** The rule texts of draughts on the small board. They are compared whole. */
export enum checkersRule {
  checkers64 = '26,W,8,8,A0,0',
  checkers64draw = '1,26,W,8,8,A0,0',
}

export const isSmallBoard = ({ r }: GameRecord) => r === checkersRule.checkers64 || r === checkersRule.checkers64draw;

/** Whether the game's opening is drawn by lot before it begins. */
export function drawsOpening(game: GameRecord): boolean {
  return game.gameRule === TWO_GAME_MATCH && game.gn === 1 && game.drawLots === 1 && isSmallBoard(game);
}

/** MOVE request. Only go and gobang send the step number. */
export interface MoveRequest {
  cmd: string;
  s?: number;
}

/** MOVE as both players and the watchers get it, with the mover in `from_id` and his clock after the move. */
export interface DGameMove extends ClockFields {
  cmd: string;
  /** The first move is 1. */
  s: number;
  /** Chinese chess: 1 when the move gives check. */
  c?: number;
  moveJson?: ClockFields;
}

/** SNAPSHOT request: the number of the last move held. The reply has a record only when the client is behind. @public */
export interface DSyncGame {
  stp: number;
}

/** A cash prize (`hs` 1) of `am` yuan, or a message in its place. */
export interface Prize {
  c: ServerColor;
  hs?: number;
  am?: number | string;
  msg?: string;
}

/** A card won (`t` 1): its type, periods, title picture and picture. */
export interface CardAward {
  c: ServerColor;
  t?: number;
  ct?: number;
  per?: number | string;
  tu?: string;
  cu?: string;
}

/** The body of RESIGN, GAME_END, FLEE and LIVE_GAME_END, and of CHECK_GAME_END when the game is over. */
export interface DGameEnd {
  s?: GameState;
  /** "1-0" (white or red won), "0-1" or "1/2-1/2"; in go "B+" or "W+" and the margin. */
  rs?: string;
  rt?: DGameResultType;
  /** The result in words. */
  rr?: string;
  /** A note on the result, such as `VOID_GAME`. */
  tgs?: string;
  /** The score changes, joined by a comma: black's, then white's. */
  sc?: string;
  /** Competition type. */
  ctp?: number;
  /** Seconds until game 2 of a two-game match. */
  cdt?: number;
  /** Problem contest: JSON text of each player's `SolveState`s, by player id. */
  rp?: string;
  zgh?: Prize[];
  nar?: CardAward[];
}

/** CNF_DRAW. The request is the received offer with `a` set; a push that accepts is also the end message. */
export interface DrawAnswer extends DGameEnd {
  a: boolean;
}

/** CNF_AGAIN, CNF_COUNTING and NEED_CNF_COUNTING. `id` is the player who asked. */
export interface OfferAnswer {
  id?: string;
  a: boolean;
}

/** LEVEL_UP, sent before the end message: the new rank, and `up` 1 when it rose. */
export interface RankChange {
  r: string;
  up?: number;
}

/** VIEW_COUNT push. */
export interface DViewCount {
  vc: number;
}

/** One entry of ONLINE_TIP: player `p` is online when `o` is 0. */
export interface OnlineEntry {
  p: string;
  o: number;
}

/** One entry of MATCH_USER_ENTER_STATUS; 0 means entered, and online. */
export interface EnterEntry {
  playerId: string;
  lastCode: number;
  isonline: number;
}

/** JUDGE push: how long the clocks wait for the referee, in milliseconds. */
export interface JudgeWait {
  time?: number;
}

/** FIGHT_INVITE push; its group id is the game's. */
export interface FightInvite {
  name: string;
  type: PlayableKind;
  roomId: string;
}

/** Go: the points of black and white, and the result text. */
export interface CountingResult {
  b: number;
  w: number;
  r: string;
}

/** TERRITORY reply, and a count: row by row, 2 for territory and 3 for a dead stone, black's being positive. */
export interface TerritoryEstimate extends CountingResult {
  t?: (number | string)[];
}

/** Gobang: HIT_COUNT declares the number of fifth-move candidates, HIT_POINT places them. */
export interface HitCount extends ClockFields {
  hitCount: number;
  moveJson?: ClockFields;
}

export interface HitPoints extends ClockFields {
  dotPosition: string;
  moveJson?: ClockFields;
}

/** What each game operation carries towards the client. The others carry nothing. */
export interface GameBodies {
  [GameOp.NEW]: GameRecord;
  [GameOp.QUICK_JOIN]: GameRecord;
  [GameOp.JOIN_MATCH]: GameRecord;
  [GameOp.JOIN_MATCH_ARRANGE]: GameRecord;
  [GameOp.SERVER_AI]: GameRecord;
  [GameOp.START]: GameRecord;
  [GameOp.GAME]: GameRecord;
  [GameOp.LIVE]: GameRecord;
  [GameOp.SNAPSHOT]: GameRecord;
  [GameOp.MOVE]: DGameMove;
  [GameOp.RESIGN]: DGameEnd;
  [GameOp.GAME_END]: DGameEnd;
  [GameOp.FLEE]: DGameEnd;
  [GameOp.LIVE_GAME_END]: DGameEnd;
  [GameOp.CHECK_GAME_END]: DGameEnd;
  [GameOp.CNF_DRAW]: DrawAnswer;
  [GameOp.CNF_AGAIN]: OfferAnswer;
  [GameOp.LEVEL_UP]: RankChange;
  [GameOp.VIEW_COUNT]: DViewCount;
  [GameOp.ONLINE_TIP]: OnlineEntry[];
  [GameOp.MATCH_USER_ENTER_STATUS]: EnterEntry[];
  [GameOp.LIVE_TIME]: EleBookTime[];
  [GameOp.JUDGE]: JudgeWait;
  [GameOp.FIGHT_INVITE]: FightInvite;
  [GameOp.CNF_COUNTING]: OfferAnswer;
  [GameOp.NEED_CNF_COUNTING]: TerritoryEstimate;
  [GameOp.REVIEW]: CountingResult;
  [GameOp.CNF_NEED_CNF_COUNTING]: OfferAnswer;
  [GameOp.CONFIRM]: OfferAnswer;
  [GameOp.TERRITORY]: TerritoryEstimate;
  [GameOp.SOLVE_TIME_OUT]: SolveNotice;
  [GameOp.HIT_COUNT]: HitCount;
  [GameOp.HIT_POINT]: HitPoints;
  [GameOp.DRAW_LOTS]: DrawnLots;
  [GameOp.DRAW_LOTS_STATUS]: DrawLotsStatus;
  [GameOp.DRAW_LOTS_END]: DrawnOpening;
}

export type BodyOf<Op> = Op extends keyof GameBodies ? GameBodies[Op] : JsonObject;
