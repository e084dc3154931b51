/*
 * Helps tests to sit exams: it enters a player as an examinee and works out answers that are right
 * or wrong on purpose. The answers come from the same task rules that the game folders export, so
 * no list of keys has to be kept here.
 */
import { type ExamGame, OTHER_ORGANISATION } from '#protocol/exams.ts';
import { FCheckersPlayControl } from '#rules/checkers/play-control.ts';
import { encodeGobangMove } from '#rules/gobang/gtp.ts';
import { isOccupied } from '#rules/gobang/play.ts';
import type { Harness } from '../../testing/harness.ts';
import type { CheckersItem } from '../checkers/exam.ts';
import { rightMoves } from '../checkers/tasks.ts';
import { Examinees } from '../examinees.ts';
import type { GobangItem } from '../gobang/exam.ts';
import { colorToMove, meetsTask, stonesOf } from '../gobang/tasks.ts';

/**
 * The 15 by 15 board row by row: index 17 is x 2, y 1.
 */
const POINTS = Array.from({ length: 225 }, (_, index) => ({ x: index % 15, y: Math.floor(index / 15) }));

export function register(server: Harness, playerId: string, game: ExamGame): void {
  const place = { province: '浙江省', city: '杭州市', area: '上城区' };
  const organisations = { orgId: OTHER_ORGANISATION, trainOrgId: OTHER_ORGANISATION };
  server
    .service(Examinees)
    .save(playerId, game, { name: '林青山', idCard: '330102201403071234', ...place, ...organisations });
}

/** A right or a wrong answer: an option's letter, or a move. */
export function gobangAnswer(item: GobangItem, isRight = true): string {
  // An item without a task is a choice question, where a wrong answer is the first option whose
  // letter differs from the key.
  if (!item.task) return item.options.find(({ op }) => (op === item.key) === isRight)?.op ?? '';
  const stones = stonesOf(item.moves);
  const color = colorToMove(stones);
  // Occupied points are skipped for wrong answers too, so a wrong move still lands on a free
  // point. The first match in row order wins.
  const point = POINTS.find((pt) => !isOccupied(stones, { pt, color }) && meetsTask(item.task, stones, pt) === isRight);
  return point ? encodeGobangMove(color, point) : '';
}

export function checkersAnswer({ task, fen }: CheckersItem, isRight = true): string {
  const keys = rightMoves(task, fen).map(({ cmd }) => cmd);
  const offered = new FCheckersPlayControl({ fen, isExam: true }).getMoves();
  // Both kinds of answer come from the moves the position offers. If every offered move is right,
  // a wrong one cannot be found and the result is empty.
  return offered.find(({ cmd }) => keys.includes(cmd) === isRight)?.cmd ?? '';
}
