/*
 * Gives the shared ranking screen its queries for a whole chapter and for a single level. The base
 * class holds the music and the tips setting, and each screen turns its own data into a query.
 */
import { LevelRanking, type RankQuery } from '#modes/levels/ranking.tsx';
import { BgmType } from '#ui/layers.ts';
import { kind } from './challenge.ts';

abstract class CChessRanking<Data> extends LevelRanking<Data> {
  protected readonly showsTips = false;

  bgmType(): BgmType {
    return BgmType.cchess;
  }
}

/** Its data is the chapter's code. */
export class UIEndgameBigRank extends CChessRanking<string> {
  protected query(): RankQuery {
    return { gameType: kind, bigPointCode: this.data };
  }
}

export class UIEndgameSmallRank extends CChessRanking<{ bigPointCode: string; smallCode: string }> {
  protected query(): RankQuery {
    // The data's field names are those of the query, so a renamed field has to change in both.
    return { gameType: kind, ...this.data };
  }
}
