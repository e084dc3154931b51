import { COORD_LETTERS, pointToSgfCoord } from '../sgf/coords.ts';
import { MoveCommand } from '../stones/command.ts';
import type { GobangColor, GobangPoint } from './model.ts';

/** Gobang's wire text: "play black hh". */
export class FGTP extends MoveCommand {
  protected writePoint(pt: GobangPoint): string {
    return pointToSgfCoord(pt);
  }

  protected readPoint(word: string): GobangPoint {
    return { x: COORD_LETTERS.indexOf(word.charAt(0)), y: COORD_LETTERS.indexOf(word.slice(1)) };
  }
}

export function encodeGobangMove(color: GobangColor, pt: GobangPoint): string {
  return Object.assign(new FGTP(), { color, pt }).encode();
}

/** The fifth-move candidates as "hg,ij". */
export function encodeCandidates(points: readonly GobangPoint[]): string {
  return points.map(pointToSgfCoord).join(',');
}

/** "-" and the empty text both mean that there are none. */
export function decodeCandidates(text: string | undefined): GobangPoint[] {
  const command = new FGTP();
  return (text ?? '').split(',').flatMap((word) => (command.decodePoint(word) ? [command.pt] : []));
}
