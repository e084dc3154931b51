import type { Cancel } from '../clock.ts';
import { between } from './chance.ts';
import type { Seat } from './game.ts';
import type { HouseAction } from './plugin.ts';
import type { Table } from './table.ts';

/** The least and the most, in milliseconds. */
const PAUSES = { obvious: [400, 900], usual: [1000, 2500], long: [4000, 9000] } as const;
const LONG_THINK_CHANCE = 0.15;
/** Nobody broods over the first moves, or with less than this on the clock. */
const OPENING_MOVES = 12;
const TIME_TROUBLE = 60_000;

/** Plays for the house players of a table. */
export class HouseSeats {
  private readonly pausing = new Map<Seat, Cancel>();
  private readonly thinking = new Set<Seat>();
  private changes = 0;

  constructor(private readonly table: Table) {}

  /** After every change. A pause that has begun runs on, or a quick rival in a game without turns would starve it. */
  review(): void {
    const { table } = this;
    this.changes++;
    for (const seat of table.game.seats) {
      if (!this.isAwaited(seat)) {
        this.pausing.get(seat)?.();
        this.pausing.delete(seat);
      } else if (!this.pausing.has(seat) && !this.thinking.has(seat)) {
        const pause = table.rules.pace?.(seat) ?? this.pauseOf(seat);
        this.pausing.set(
          seat,
          table.ctx.clock.after(Math.round(pause), () => this.think(seat)),
        );
      }
    }
  }

  private pauseOf(seat: Seat): number {
    const { rules, game } = this.table;
    const mayBrood = game.step >= OPENING_MOVES && seat.timeLeft > TIME_TROUBLE;
    const broods = mayBrood && Math.random() < LONG_THINK_CHANCE;
    const [least, most] = PAUSES[rules.hasObviousMove?.() ? 'obvious' : broods ? 'long' : 'usual'];
    return between(least, most);
  }

  private isAwaited(seat: Seat): boolean {
    const { isRunning, offers, rules } = this.table;
    return seat.house && isRunning && !offers.isOpen && (rules.awaits?.(seat) ?? rules.turn() === seat.color);
  }

  private async think(seat: Seat): Promise<void> {
    const { changes } = this;
    this.pausing.delete(seat);
    const thought = this.table.rules.think(seat);
    if (!(thought instanceof Promise)) return this.act(seat, thought);
    this.thinking.add(seat);
    const action = await thought.finally(() => this.thinking.delete(seat));
    if (changes === this.changes) this.act(seat, action);
    else this.review();
  }

  private act(seat: Seat, action: HouseAction): void {
    if (typeof action === 'string') this.table.play(seat, action);
    else this.table.change(action);
  }
}
