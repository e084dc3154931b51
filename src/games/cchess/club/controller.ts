import { ClubTableGame } from '#modes/clubs/table/controller.ts';
import type { DClubTableInfo } from '#protocol/replies/clubs.ts';
import { cchessAdapter } from '../online/controller.ts';

export class ClubCNChess extends ClubTableGame {
  constructor(desk: DClubTableInfo) {
    super(cchessAdapter, desk);
  }
}
