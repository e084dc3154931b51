/*
 * Bridges a puzzle screen and a local game engine: the engine plays the moves, and its end becomes
 * the puzzle's end. `start` stores what the puzzle gives and hands over to `setUp`, which leads to
 * `begin`, perhaps only after a wait. `isLaidOut` covers that gap: while it is false, `board` and
 * `answer` keep away from the game that `local` still holds.
 */
import type { ComponentChildren } from 'preact';
import { observable } from '#engine/observable.ts';
import { calculate } from '#net/analytics/analytics.ts';
import { BehaviorArea, BoardPlay } from '#net/analytics/analytics-events.ts';
import type { LocalGame } from '#play/local/game.ts';
import type { GameLine } from '#play/model/line.ts';
import { GameResult } from '#play/model/result.ts';
import type { BoardView } from '#play/screen/face.ts';
import { ServerColor } from '#protocol/game.ts';
import { HeadGameTag } from '#ui/art/head-tag.tsx';
import { PuzzleGame } from './game.ts';

export interface Posed {
  chessBook: string;
  /** 0 is black, anything else white. */
  playerColor: number;
}

export const sideOfPlayer = ({ playerColor }: Posed): ServerColor =>
  playerColor === ServerColor.Black ? ServerColor.Black : ServerColor.White;

export const sideLabel = (puzzle: Posed): string => (sideOfPlayer(puzzle) === ServerColor.Black ? '黑先' : '白先');

/**
 * Sends area 1 and item 3, as for a board game against the computer.
 */
export function recordStart(): void {
  calculate.sendApiEvent('MATCHING_SUCCESS', BehaviorArea.boardGames, BoardPlay.computer);
}

/** A puzzle that a game's ordinary computer opponent plays and judges. */
export abstract class LocalPuzzle<Puzzle extends Posed> extends PuzzleGame<Puzzle> {
  readonly boardAspect = 1;
  protected abstract readonly local: LocalGame;
  protected chessBook = '';
  @observable private side = ServerColor.White;
  /** Until then `local` still holds the game before. */
  @observable private isLaidOut = false;

  /** Calls `begin`: at once, or when a saved game has been read. */
  protected abstract setUp(puzzle: Puzzle): void;

  protected abstract record(): string;

  /** Without a view the board is bare. */
  protected abstract draw(view: BoardView | undefined): ComponentChildren;

  get canMove(): boolean {
    return this.local.canPlay;
  }

  /**
   * Before `begin`, `record()` would describe the former game, so the book the puzzle came with is
   * given.
   */
  get answer(): string {
    return this.isLaidOut ? this.record() : this.chessBook;
  }

  start(puzzle: Puzzle): void {
    this.isLaidOut = false;
    this.chessBook = puzzle.chessBook;
    this.side = sideOfPlayer(puzzle);
    // Must precede `setUp`: that may run `begin` in the same call, and a game that ends there
    // would go unheard.
    this.listen(this.local.events, 'ended', this.onEngineEnd);
    this.setUp(puzzle);
  }

  override stop(): void {
    super.stop();
    this.local.stop();
  }

  board(): ComponentChildren {
    const { local, canMove, side: bottom } = this;
    if (!this.isLaidOut) return this.draw(undefined);
    const isEnd = local.result !== GameResult.UNKNOWN;
    return this.draw({ line: local.line, bottom, canMove, isEnd, play: (cmd) => local.playerMove(cmd) });
  }

  /** Somebody's answer to that puzzle. */
  watchBoard(line: GameLine, puzzle: Posed): ComponentChildren {
    // Draws the line handed in and leaves `local` alone; every move is refused.
    return this.draw({ line, bottom: sideOfPlayer(puzzle), canMove: false, play: () => false });
  }

  override tag() {
    return <HeadGameTag kind={this.kind} color={this.side} size={38} skinStyle="style0" />;
  }

  /** `startLocal` may end the game there and then. */
  protected begin(startLocal: () => void): void {
    recordStart();
    // Set before `startLocal`, so that whoever hears of an immediate end reads the played record
    // from `answer`, not the book given at the start.
    this.isLaidOut = true;
    startLocal();
  }

  protected onEngineEnd(result: GameResult): void {
    this.end(result);
  }
}
