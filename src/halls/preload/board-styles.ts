import { GAMES } from '#core/games.ts';
import { DUser } from '#core/user.ts';
import { LHttpAPI } from '#net/http/api.ts';
import type { PlayableKind } from '#protocol/kinds.ts';

/** Fetches the board and pieces that the player has put into use for a game. */
export async function getGameBoardInfo(kind: PlayableKind) {
  const reply = await LHttpAPI.reqGameBoardInof(kind);
  if (reply.ok) {
    DUser[GAMES[kind].piecesField] = reply.data?.piectNum;
    DUser[GAMES[kind].boardField] = reply.data?.boardNum;
  }
  return reply;
}
