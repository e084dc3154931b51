/*
 * Plays a club table's game by the same chess adapter that online games use, for the desk it is
 * given.
 */
import type { ClubTableVisit } from '#halls/frame/clubs.ts';
import { ClubTableGame } from '#modes/clubs/table/controller.ts';
import { chessAdapter } from '../online/controller.ts';

export class ClubICChess extends ClubTableGame {
  constructor(desk: ClubTableVisit) {
    super(chessAdapter, desk);
  }
}
