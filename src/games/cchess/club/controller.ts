/*
 * Runs a club table with the Chinese chess adapter; the behaviour itself comes from ClubTableGame.
 */
import type { ClubTableVisit } from '#halls/frame/clubs.ts';
import { ClubTableGame } from '#modes/clubs/table/controller.ts';
import { cchessAdapter } from '../online/controller.ts';

export class ClubCNChess extends ClubTableGame {
  constructor(desk: ClubTableVisit) {
    super(cchessAdapter, desk);
  }
}
