import { batch } from '@preact/signals';
import { GAMES } from '#core/games.ts';
import { audio, type SoundSource } from '#core/sound/audio.ts';
import { DCache } from '#core/storage/cache.ts';
import { Emitter } from '#engine/emitter.ts';
import { observable } from '#engine/observable.ts';
import { Owner } from '#engine/owner.ts';
import { calculate } from '#net/analytics/analytics.ts';
import { BehaviorArea, BoardPlay } from '#net/analytics/analytics-events.ts';
import { ServerColor } from '#protocol/game.ts';
import { uicenter } from '#ui/uicenter.ts';
import { type ColorTable, localColor, svrColor } from '../model/colors.ts';
import type { GameLine } from '../model/line.ts';
import { GameResult, type Outcome, resultFor } from '../model/result.ts';
import type { RoomRule } from '../model/room.ts';
import type { BoardKind, MoveEffect } from '../online/adapter.ts';
import { insist } from './insist.ts';

export const NOT_OWN_TURN = '待对方落子后发起';

export interface Played {
  line: GameLine;
  effect?: MoveEffect;
  /** Set when the move ends the game. */
  outcome?: Outcome;
  /** What the player is told about the move. */
  notice?: string;
}

/** What a game against the computer needs to know of one board game. */
export interface LocalRules {
  readonly kind: BoardKind;
  /** `RoomRule.color` and the saved game use the game's own numbering. */
  readonly colors: ColorTable<number>;
  readonly moveSound: SoundSource;
  readonly computerName: string;
  readonly levelNames: Readonly<Record<number, string>>;
  /** How long the board rests after the player's move and after the computer's. */
  readonly pauseMs: { readonly player: number; readonly computer: number };
  /** The game is saved after the player's moves too, not only after the computer's. */
  readonly savesEveryMove?: boolean;
  /** The empty text is a new game. */
  read(text: string): GameLine;
  /** For a game whose records may be over before they are resumed. */
  outcomeOf?(line: GameLine): Outcome | undefined;
  /** A text is the reason why the move is refused. */
  play(line: GameLine, cmd: string): Played | string;
}

export interface LocalEvents {
  /** `line` already holds the move. */
  moved: [effect: MoveEffect | undefined, byComputer: boolean];
  ended: [result: GameResult];
}

/** A game against the computer on this device: the turns, taking back, and the saved game. */
export abstract class LocalGame extends Owner {
  readonly events = new Emitter<LocalEvents>();
  @observable line: GameLine;
  @observable playerColor = ServerColor.White;
  @observable level = 0;
  /** It is the player's turn and the board takes his move. */
  @observable canPlay = false;
  @observable result = GameResult.UNKNOWN;
  /** Off while a stored answer is replayed: the caller then makes both sides' moves with `startMove`. */
  aiOpen = true;
  /** A puzzle is not saved, and leaves the saved game alone. */
  private isPuzzle = false;

  constructor(readonly rules: LocalRules) {
    super();
    this.line = rules.read('');
  }

  get levelName(): string {
    return this.rules.levelNames[this.level] ?? '';
  }

  /** The number of moves played. */
  get step(): number {
    return this.line.moves.length;
  }

  get currentColor(): ServerColor | undefined {
    return this.result === GameResult.UNKNOWN ? this.line.turn : undefined;
  }

  /** The computer's move at the end of `line`; having none draws the game. End the search in `onRelease`. */
  protected abstract think(line: GameLine): Promise<string | undefined>;

  /** Begins a game, or resumes the one in `pgn`. */
  start(rule: RoomRule): void {
    calculate.sendApiEvent('MATCHING_SUCCESS', BehaviorArea.boardGames, BoardPlay.computer);
    this.begin(rule, false);
  }

  dropSavedGame(): void {
    DCache.removeLocalData(GAMES[this.rules.kind].localGameKey);
  }

  /** Plays a puzzle's position against the computer. */
  initRobot(rule: RoomRule): void {
    this.begin(rule, true);
  }

  /** A new game at the same level and with the same colour. */
  restart(): void {
    this.start({ level: this.level, color: localColor(this.rules.colors, this.playerColor) });
  }

  /** No reply lands after this. The saved game stays. */
  stop(): void {
    this.release();
    this.canPlay = false;
  }

  playerMove(cmd: string): boolean {
    return this.canPlay && this.addMove(cmd, false);
  }

  /** Plays for whichever side is to move. */
  startMove(cmd: string): boolean {
    return this.result === GameResult.UNKNOWN && this.addMove(cmd, this.line.turn !== this.playerColor);
  }

  /** The move that the computer would make in the player's place. None off his turn, or once he has moved. */
  async AIReplacePlayMove2(): Promise<string | undefined> {
    const { line } = this;
    const cmd = this.canPlay ? await insist(this, () => this.think(line)) : undefined;
    return line === this.line ? cmd : undefined;
  }

  /** Plays the hint as the player's own move. */
  async AIReplacePlayMove(): Promise<void> {
    const cmd = await this.AIReplacePlayMove2();
    if (cmd !== undefined) this.playerMove(cmd);
  }

  /** Takes back the computer's reply and the player's move. */
  undoMove(): boolean {
    if (!this.canPlay || this.line.moves.length < 2) {
      uicenter.createWaitBox(this.canPlay ? '无棋可悔' : '当前阶段不能悔棋');
      return false;
    }
    this.line = this.rewind(this.line.moves.length - 2);
    this.reqSave();
    return true;
  }

  reqLose(): void {
    this.concede(GameResult.LOSS);
  }

  /** The computer accepts every offer. */
  reqDraw(): void {
    this.concede(GameResult.DRAW);
  }

  /** The move applied to `line`. An engine that judges the game itself has its say here. */
  protected played(cmd: string): Played | string {
    return this.rules.play(this.line, cmd);
  }

  protected mayConcede(_result: GameResult): boolean {
    return this.canPlay;
  }

  /** What is stored after each move of the computer; the hall hands it back as the room's rule. */
  protected savedGame(): object {
    return { pgn: this.line.text, color: localColor(this.rules.colors, this.playerColor), level: this.level };
  }

  /** The game after its first `count` moves. */
  protected rewind(count: number): GameLine {
    const { start, moves } = this.line;
    let line = this.lineFrom(start);
    for (const cmd of moves.slice(0, count)) {
      const played = this.rules.play(line, cmd);
      if (typeof played !== 'string') line = played.line;
    }
    return line;
  }

  /** A record without moves. A game whose puzzles can be taken back overrides it. */
  protected lineFrom(_start: string): GameLine {
    return this.rules.read('');
  }

  protected reqSave(): void {
    if (!this.isPuzzle) DCache.setLocalDataByJson(GAMES[this.rules.kind].localGameKey, this.savedGame());
  }

  protected begin({ level = 1, color, pgn = '' }: RoomRule, isPuzzle: boolean): void {
    const { colors } = this.rules;
    this.stop();
    this.isPuzzle = isPuzzle;
    batch(() => {
      this.level = level;
      this.playerColor = svrColor(colors, color ?? colors.none) ?? ServerColor.White;
      this.result = GameResult.UNKNOWN;
      this.line = this.rules.read(pgn);
    });
    this.takeUp();
  }

  /** Play begins from `line`. */
  protected takeUp(): void {
    const outcome = this.rules.outcomeOf?.(this.line);
    if (outcome === undefined) this.next();
    else this.overGame(resultFor(this.playerColor, outcome));
  }

  private next(): void {
    this.canPlay = this.line.turn === this.playerColor;
    if (!this.canPlay && this.aiOpen) void insist(this, () => this.aiMove());
  }

  private async aiMove(): Promise<void> {
    const cmd = await this.own(this.think(this.line));
    if (cmd === undefined) this.overGame(GameResult.DRAW);
    else if (!this.addMove(cmd, true)) throw new Error(`The computer cannot play ${cmd}`);
  }

  private addMove(cmd: string, byComputer: boolean): boolean {
    const { rules } = this;
    const played = this.played(cmd);
    if (typeof played === 'string') {
      uicenter.createWaitBox(played);
      return false;
    }
    audio.playPiece(rules.moveSound);
    if (played.notice) uicenter.createWaitBox(played.notice);
    batch(() => {
      this.canPlay = false;
      this.line = played.line;
    });
    if (played.outcome === undefined) {
      if (byComputer || rules.savesEveryMove) this.reqSave();
      this.after(byComputer ? rules.pauseMs.computer : rules.pauseMs.player, this.next);
    }
    this.events.event('moved', played.effect, byComputer);
    if (played.outcome !== undefined) this.overGame(resultFor(this.playerColor, played.outcome));
    return true;
  }

  private concede(result: GameResult): void {
    if (this.result !== GameResult.UNKNOWN) return;
    if (this.mayConcede(result)) this.overGame(result);
    else uicenter.createWaitBox(NOT_OWN_TURN);
  }

  protected overGame(result: GameResult): void {
    this.stop();
    this.result = result;
    calculate.sendApiEvent('ENDGAME', BehaviorArea.boardGames, BoardPlay.computer);
    if (!this.isPuzzle) this.dropSavedGame();
    this.events.event('ended', result);
  }
}
