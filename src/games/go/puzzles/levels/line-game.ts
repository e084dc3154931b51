/*
 * Plays a level's recorded line against the player. `load` reads the record and `restart` puts the
 * board at the start step; from there the player's right moves and the computer's delayed replies
 * both go through `playExpected`, until the line is used up or the wrong moves run out. `nowStep`
 * is the shared position: it counts from 1 and names the next move due. `stop` comes before each
 * change of position, so no old reply can fire into the new one.
 */
import { audio } from '#core/sound/audio.ts';
import { Sounds } from '#core/sound/sounds.ts';
import { observable } from '#engine/observable.ts';
import { Owner } from '#engine/owner.ts';
import { samePoint } from '#play/board/grid.ts';
import type { DEndgameGame } from '#protocol/replies/levels.ts';
import { GoColor, type GoPoint } from '#rules/go/model.ts';
import { type GoPlay, readGoRecord } from '#rules/go/replay.ts';
import { FSgf } from '#rules/sgf/reader.ts';
import { uicenter } from '#ui/uicenter.ts';
import { UIGoBoard } from '../../board/go-board.ts';
import { FGoAssist } from '../../review/assist.ts';

/**
 * Milliseconds between the player's right move and the computer's reply.
 */
const REPLY_DELAY = 1000;

/** A level's answer line: the player has to find his moves of it, and the computer makes the others. */
export class LineGame extends Owner {
  readonly board = new UIGoBoard();
  @observable playColor = GoColor.BLACK;
  @observable nowPeoplePlay = false;
  private readonly assist = new FGoAssist();
  private plays: readonly GoPlay[] = [];
  private startStep = 1;
  private nowStep = 1;
  private errNum = 0;

  constructor(private readonly onEnd: (isWin: boolean) => unknown) {
    super();
    // Out of turn this answers false without judging, so an early tap costs no error.
    this.board.playCall = (x, y) => this.nowPeoplePlay && this.judge({ x, y });
  }

  clear(): void {
    this.stop();
    this.board.reset(this.board.lineCnt);
  }

  load({ chessBook, startStep = 1, errorNumber = 0 }: DEndgameGame): void {
    const { size, handicap, plays } = readGoRecord(chessBook);
    this.plays = plays;
    this.startStep = startStep;
    this.errNum = errorNumber;
    // The player has the side of the start step's move: with `startStep` 2 that is `plays[1]`. If
    // there is no such move, the colour stays as it was.
    this.playColor = plays[startStep - 1]?.color ?? this.playColor;
    this.board.reset(size, handicap);
    this.assist.init(new FSgf(chessBook).analysisGame(), this.playColor, this.board);
    this.restart();
  }

  /** The wrong moves so far stay counted. */
  restart(): void {
    const { board } = this;
    this.stop();
    this.nowStep = this.startStep;
    this.assist.goto(this.startStep - 1);
    // Without its moves the position has no last-move mark.
    board.showBoard(board.board);
    this.takeTurn();
  }

  playExpected(): void {
    const expected = this.plays[this.nowStep - 1];
    if (!expected) return;
    this.stop();
    // Shows the line up to and including this move, then steps on: at `nowStep` 2 two moves are
    // shown and 3 is next.
    this.assist.goto(this.nowStep++);
    audio.playPiece(Sounds.piece.go_move);
    // Tested before the turn passes, so a line may end with either side's move.
    if (this.nowStep > this.plays.length) this.onEnd(true);
    else if (expected.color === this.playColor) this.after(REPLY_DELAY, this.playExpected);
    else this.takeTurn();
  }

  private stop(): void {
    this.release();
    this.nowPeoplePlay = false;
    this.board.awaitPlay();
  }

  private takeTurn(): void {
    this.nowPeoplePlay = true;
    this.board.startPlay(this.playColor);
  }

  private judge(point: GoPoint): boolean {
    const isRight = samePoint(this.plays[this.nowStep - 1]?.pt, point);
    // With an allowance of 2, the first wrong move leaves 1 and shows a message, and the second
    // leaves 0 and loses. An allowance of 0 loses at the first.
    if (isRight) this.playExpected();
    else if (--this.errNum > 0) uicenter.createWaitBox('答错了哦！再好好想想!');
    else this.onEnd(false);
    return isRight;
  }
}
