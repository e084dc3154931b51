import { ClubTableGame } from '#modes/clubs/table/controller.ts';
import type { DClubTableInfo } from '#protocol/replies/clubs.ts';
import { chessAdapter } from '../online/controller.ts';

export class ClubICChess extends ClubTableGame {
  constructor(desk: DClubTableInfo) {
    super(chessAdapter, desk);
  }
}
