import type { Random } from '../../opponent.ts';
import { POINTS, R } from './grid.ts';

/** The key of a position, whatever the order of its stones. Every game draws numbers of its own. */
export class Zobrist {
  code: number;
  private readonly com: Int32Array;
  private readonly hum: Int32Array;

  constructor(random: Random) {
    const draw = () => 1 + Math.floor(random() * 1e9);
    this.com = Int32Array.from({ length: POINTS }, draw);
    this.hum = Int32Array.from({ length: POINTS }, draw);
    this.code = draw();
  }

  /** Follows a stone that is put down or taken away. */
  go(index: number, role: R): void {
    this.code ^= (role === R.com ? this.com : this.hum)[index] ?? 0;
  }
}
