import {
  DrawLotsState,
  type DrawLotsStatus,
  type DrawnLots,
  type DrawnOpening,
  OPENING_SHOWN_MS,
} from '#protocol/draw-lots.ts';
import { ServerColor } from '#protocol/game.ts';
import { GameOp } from '#protocol/operations.ts';
import { refuse } from '../../reply.ts';
import { pick } from '../chance.ts';
import type { Seat } from '../game.ts';
import type { Table } from '../table.ts';
import { BLACK_LOTS, openingOf, WHITE_LOTS } from './openings.ts';

const DRAWING_MS = 30_000;
/** Lets the second player look at his number. */
const LAST_LOOK_MS = 3000;

export interface DrawingState extends DrawnLots {
  /** The point of the game's elapsed time at which the drawing ends, then at which play begins; unset afterwards. */
  due?: number;
  opening?: DrawnOpening;
  /** The players who have seen the drawing or been told of it. */
  informed: string[];
}

export const newDrawing = (): DrawingState => ({ due: DRAWING_MS, informed: [] });

const keyOf = ({ color }: Seat) => (color === ServerColor.White ? 'x' : 'y');
const anyOf = (lots: readonly string[]) => pick(lots) ?? '';

/** The drawing of the opening before game 1 of a match. */
export class Drawing {
  constructor(
    private readonly table: Table,
    private readonly state: DrawingState,
    private readonly setUp: (opening: DrawnOpening) => void,
  ) {}

  /** Until it is over, nobody may move and no clock runs. */
  get holdsPlay(): boolean {
    return this.state.due !== undefined;
  }

  awaits(seat: Seat): boolean {
    return !this.state[keyOf(seat)];
  }

  alarm() {
    const { due } = this.state;
    return due === undefined ? undefined : { at: due, ring: () => this.goOn() };
  }

  /** Asking again gives the same number. */
  draw(seat: Seat): DrawnLots {
    const { state, table } = this;
    if (state.opening || state.due === undefined || !table.isPlaying) refuse('抽签已结束');
    state[keyOf(seat)] ??= anyOf(seat.color === ServerColor.White ? WHITE_LOTS : BLACK_LOTS);
    if (state.x && state.y) state.due = Math.min(state.due, table.elapsed + LAST_LOOK_MS);
    return { x: state.x, y: state.y };
  }

  status({ playerId }: Seat): DrawLotsStatus {
    const { x, y, due = 0, opening, informed } = this.state;
    const knows = informed.includes(playerId);
    if (!knows) informed.push(playerId);
    if (opening) return { status: DrawLotsState.Over, x, y, ...opening, result: knows ? 1 : undefined };
    return { status: DrawLotsState.Open, x, y, leftTime: Math.ceil((due - this.table.elapsed) / 1000) };
  }

  private goOn(): void {
    const { state, table } = this;
    if (state.opening) {
      state.due = undefined;
      return;
    }
    state.x ??= anyOf(WHITE_LOTS);
    state.y ??= anyOf(BLACK_LOTS);
    state.opening = openingOf(state.x, state.y);
    state.due = table.elapsed + OPENING_SHOWN_MS;
    this.setUp(state.opening);
    table.broadcast(GameOp.DRAW_LOTS_END, state.opening);
  }
}
