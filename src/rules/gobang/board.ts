import { emptySignMap, StoneBoard, type Vertex } from '../stones/board.ts';
import { colorToSign } from '../stones/model.ts';
import type { GobangColor } from './model.ts';

/** The stones of a position. It knows neither fives nor fouls, and overwrites an occupied point. */
export class FGoBangBoard extends StoneBoard {
  static fromDimensions(size: number): FGoBangBoard {
    return new FGoBangBoard(emptySignMap(size));
  }

  clone(): FGoBangBoard {
    return new FGoBangBoard(this.copyRows());
  }

  makeMove(sign: number, vertex: Vertex): FGoBangBoard {
    return sign === 0 ? this.clone() : this.clone().set(vertex, Math.sign(sign));
  }

  move(x: number, y: number, color: GobangColor): FGoBangBoard {
    return this.makeMove(colorToSign(color), [x, y]);
  }
}
