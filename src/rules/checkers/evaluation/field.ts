import { BOARD100 } from '../geometry.ts';
import { type CK_COLOR, CK_PIECE, CK_PIECE_TYPE } from '../model.ts';
import { NEAR_PROMO } from './tables.ts';

const { cells, cellCount } = BOARD100;
const AREA_WORTH = 7;

/** Shares a board without kings between the sides, by letting their men spread forward in turns. */
export class FieldControl {
  /** One bit a colour: who bears on the cell. */
  private readonly control = new Uint8Array(cellCount);
  /** The wave in which a claimed cell spreads on; -1 while it is free. */
  private readonly spreadsIn = new Int8Array(cellCount);
  /** By turn: 0 is the side to move, 1 the other. */
  private readonly area = new Int8Array(2);
  private readonly race = new Int16Array(2);

  constructor(private readonly board: Uint8Array) {}

  score(color: CK_COLOR): number {
    this.control.fill(0);
    this.spreadsIn.fill(-1);
    this.area.fill(0);
    this.race.fill(0);
    this.placeMen(color, 0);
    this.placeMen(color ^ 1, 1);
    for (let wave = 0, idle = 0; idle < 2; wave++) idle = this.spread(color ^ (wave & 1), wave) ? 0 : idle + 1;
    const { area, race } = this;
    return AREA_WORTH * ((area[0] ?? 0) - (area[1] ?? 0)) + (race[0] ?? 0) - (race[1] ?? 0);
  }

  private placeMen(color: CK_COLOR, turn: number): void {
    for (let i = 0; i < cells.length; i++) {
      const cell = cells[i] ?? 0;
      if (this.board[cell] !== (CK_PIECE_TYPE.PAWN | color)) continue;
      this.claim(cell, color, turn);
      if (BOARD100.crowns(color ^ 1, cell)) continue;
      this.bear(cell - 1, color);
      this.bear(cell + 1, color);
    }
  }

  private spread(color: CK_COLOR, wave: number): boolean {
    const steps = BOARD100.steps(color);
    let claimed = false;
    for (let i = 0; i < cells.length; i++) {
      const from = cells[i] ?? 0;
      if (this.spreadsIn[from] !== wave) continue;
      for (let direction = 0; direction < 2; direction++) {
        const to = from + (steps[direction] ?? 0);
        if (this.board[to] !== CK_PIECE.EMPTY || this.spreadsIn[to] !== -1 || this.control[to] !== 1 << color) continue;
        this.claim(to, color, wave + 2);
        claimed = true;
      }
    }
    return claimed;
  }

  private claim(cell: number, color: CK_COLOR, nextWave: number): void {
    const turn = nextWave & 1;
    const steps = BOARD100.steps(color);
    this.spreadsIn[cell] = nextWave;
    this.area[turn] = (this.area[turn] ?? 0) + 1;
    for (let direction = 0; direction < 4; direction++) this.bear(cell + (steps[direction] ?? 0), color);
    // Waves are plies, so the first claim on the crowning row is the fastest.
    if (this.race[turn] === 0 && BOARD100.crowns(color, cell)) this.race[turn] = NEAR_PROMO[nextWave - 1] ?? 0;
  }

  private bear(cell: number, color: CK_COLOR): void {
    this.control[cell] = (this.control[cell] ?? 0) | (1 << color);
  }
}
