import { type CountingResult, type OfferAnswer, ServerColor, type TerritoryEstimate } from '#protocol/game.ts';
import { GameOp } from '#protocol/operations.ts';
import type { FGoBoard } from '#rules/go/board.ts';
import { resultText, type Score } from '#rules/go/engine/score.ts';
import { refuse } from '../../reply.ts';
import type { Seat } from '../game.ts';
import { OFFER_WAIT } from '../offers.ts';
import type { Table } from '../table.ts';

/** A result that waits for both players' word. */
export interface OpenCount {
  result: CountingResult;
  agreed: ServerColor[];
  /** A point of the game's elapsed time. */
  until: number;
}

/** 1 is a living stone, 2 territory, 3 a dead stone; black's are positive. */
export function scoreBody(board: FGoBoard, score: Score, komi: number): TerritoryEstimate {
  const t = board.signMap.flat().map((stone, i) => {
    const owner = score.owners[i] ?? 0;
    if (!stone) return 2 * owner;
    return owner === -stone ? 3 * stone : stone;
  });
  return { b: score.black, w: score.white, r: resultText(score, komi), t };
}

/** The second half of counting: both players see the figures, and the game ends when both accept them. */
export class Counting {
  constructor(private readonly table: Table<{ count?: OpenCount }>) {}

  get open(): OpenCount | undefined {
    return this.table.game.state.count;
  }

  awaits({ color }: Seat): boolean {
    return !!this.open && !this.open.agreed.includes(color);
  }

  propose(result: CountingResult, by: Seat): void {
    const { table } = this;
    table.game.state.count = { result, agreed: [], until: table.elapsed + OFFER_WAIT };
    table.tellPlayers(GameOp.NEED_CNF_COUNTING, result, by);
  }

  answer(seat: Seat, agreed: boolean): void {
    const { table, open } = this;
    if (!open || !this.awaits(seat)) {
      if (agreed && !open) refuse('数子结果已失效');
      return;
    }
    const answer: OfferAnswer = { id: seat.playerId, a: agreed };
    table.tellPlayers(agreed ? GameOp.CONFIRM : GameOp.CNF_NEED_CNF_COUNTING, answer, seat);
    open.agreed.push(seat.color);
    if (agreed && open.agreed.length < 2) return;
    table.game.state.count = undefined;
    if (agreed) this.finish(open.result);
  }

  /** Shows him the figures again. */
  remind(seat: Seat): void {
    if (this.open && this.awaits(seat)) this.table.tell(seat.playerId, GameOp.REVIEW, this.open.result, seat);
  }

  /** Silence is a refusal. */
  alarm(): { at: number; ring(): void } | undefined {
    const silent = this.table.game.seats.find((seat) => this.awaits(seat));
    return this.open && silent && { at: this.open.until, ring: () => this.answer(silent, false) };
  }

  finish({ r }: CountingResult): void {
    const winner = { B: ServerColor.Black, W: ServerColor.White }[r.charAt(0)];
    this.table.finish({ winner, cause: 'rules', reason: '数子终局', end: { rs: r } });
  }
}
