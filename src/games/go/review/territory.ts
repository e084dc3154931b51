import { CSocket } from '#net/socket/socket.ts';
import type { GameLine } from '#play/model/line.ts';
import { sgfOfLine } from '../line.ts';

/** Asks for an estimate of a reviewed or tried position; the controller hears the answer. False when nothing was sent. */
export function reqLineTerritory(gameId: string, line: GameLine): boolean {
  return line.moves.length > 0 && CSocket.reqTerritoryBySgf(gameId, sgfOfLine(line)) !== '';
}
