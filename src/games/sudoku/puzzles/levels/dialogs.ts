/*
 * Fits the shared purchase dialog and level rankings to sudoku by fixing the game kind and the
 * music. The two rankings differ only in the data they are opened with and in how `query` turns it
 * into a RankQuery.
 */
import { UIComEndgameShopBuyItem } from '#modes/levels/purchase.tsx';
import { LevelRanking, type RankQuery } from '#modes/levels/ranking.tsx';
import { GameKind } from '#protocol/kinds.ts';
import { BgmType } from '#ui/layers.ts';

export class UISudokuEndgameShopBuyItem extends UIComEndgameShopBuyItem {
  protected override readonly goods = { title: '购买提示', startCount: 5, maxCount: 99, inBulk: true };
  protected override readonly defaultKind = GameKind.sudoku;

  override bgmType(): BgmType {
    return BgmType.sudoku;
  }
}

abstract class SudokuRanking<Data> extends LevelRanking<Data> {
  protected readonly showsTips = false;

  bgmType(): BgmType {
    return BgmType.sudoku;
  }
}

/**
 * Whatever RankQuery leaves optional has to be given here, except the game kind, which `query`
 * adds itself.
 */
export type LevelRankData = Required<Omit<RankQuery, 'gameType'>>;

export class UIEndgameSmallRank extends SudokuRanking<LevelRankData> {
  protected query(): RankQuery {
    // The kind comes after the spread, so it wins even if the data should carry one.
    return { ...this.data, gameType: GameKind.sudoku };
  }
}

/** Opened with the stage's code. */
export class UIEndgameBigRank extends SudokuRanking<string> {
  protected query(): RankQuery {
    return { bigPointCode: this.data, gameType: GameKind.sudoku };
  }
}
