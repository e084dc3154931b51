/*
 * Steps through the puzzles of one match record and keeps a move list for each, so that turning
 * back shows what was played. initTopic splits the record's comma lists into topics, picks the
 * opening one and draws it through setTopic, which also serves later steps. The selected index is
 * the shared state: current, keep and moreTopicEnd read it, and setTopic moves it once the target
 * is known to exist.
 */
import { Logger } from '#core/log/log.ts';
import { observable } from '#engine/observable.ts';
import type { DGame } from '#play/model/game.ts';
import type { EGong, ESpecialMode } from '#protocol/sudoku-kinds.ts';
import { gridOf } from '#rules/sudoku/grid.ts';
import { PuzzleMarks } from '../board/puzzle-marks.ts';
import type { CSudoku } from './controller.ts';

export interface Topic {
  readonly puzzle: string;
  readonly gong: EGong | undefined;
  readonly mode: ESpecialMode | undefined;
  readonly score: number;
  moveList: string;
}

/**
 * '1,2' gives [1, 2]. A piece that is no number gives NaN, which is why the score falls back with
 * || and not ??.
 */
const numbersOf = (list = '') => list.split(',').map((piece) => Number.parseInt(piece, 10));

/** The puzzles of a match of several, each with its own move list. */
export class Topics {
  @observable selectTopicNum = 0;
  @observable private topics: readonly Topic[] = [];
  private readonly marks: PuzzleMarks;

  constructor(private readonly game: CSudoku) {
    this.marks = new PuzzleMarks(game.board);
  }

  get topicMax(): number {
    return this.topics.length;
  }

  get current(): Topic | undefined {
    return this.topics[this.selectTopicNum];
  }

  /** Opens on the record's own puzzle. */
  initTopic({ b = '', books = b, gongs, specialModes, scores, operations = [] }: DGame): void {
    const puzzles = books.split(',');
    this.topics = puzzles.map((puzzle, index) => ({
      puzzle,
      gong: numbersOf(gongs)[index],
      mode: numbersOf(specialModes)[index],
      score: numbersOf(scores)[index] || 0,
      moveList: operations[index] ?? '',
    }));
    // An unlisted b gives -1, raised to 0. With duplicates the last place wins: 'p,q,p' and 'p'
    // open index 2.
    this.selectTopicNum = Math.max(0, puzzles.lastIndexOf(b));
    this.setTopic();
  }

  setTopic(step = 0): void {
    const { game } = this;
    const target = this.selectTopicNum + step;
    const topic = this.topics[target];
    if (!topic) {
      Logger.error(this, `题目超出界限gameID:${game.gameId}`);
      return;
    }
    Logger.info(this, `切换至第:${target}题`);
    this.selectTopicNum = target;
    this.marks.turnTo(topic.puzzle);
    game.sheet.renderBoard(gridOf(topic.gong, topic.mode), topic.puzzle, topic.moveList);
    if (game.takesPart) this.marks.show();
    if (game.isPlayRecord) game.review.stepper.setReviewData(topic.puzzle, topic.moveList);
  }

  moreTopicEnd(): boolean {
    return this.selectTopicNum === this.topicMax - 1;
  }

  /**
   * This writes to the selected puzzle, so it has to run before setTopic moves on.
   */
  keep(moveList: string): void {
    if (this.current) this.current.moveList = moveList;
  }
}
