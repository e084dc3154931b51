import { GAMES } from '#core/games.ts';
import { DUser } from '#core/user.ts';
import { LHttpAPI } from '#net/http/api.ts';
import type { PlayableKind } from '#protocol/kinds.ts';

/** Fetches the board and pieces that the player has put into use for a game. */
export async function getGameBoardInfo(kind: PlayableKind) {
  const reply = await LHttpAPI.reqGameBoardInof(kind);
  if (reply.ok) {
    // Every board draws by these until the next visit, so anything but a name falls back to the plain style.
    DUser[GAMES[kind].piecesField] = String(reply.data?.piectNum ?? '');
    DUser[GAMES[kind].boardField] = String(reply.data?.boardNum ?? '');
  }
  return reply;
}
