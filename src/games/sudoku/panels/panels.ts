/*
 * Fits the hall's shared live, records, ranking and ladder panels to sudoku, mostly by supplying
 * the members those base classes ask for. Most of them use the fixed sudoku kind, while the
 * ranking takes its kind from the data it is opened with. Opening a record and building the score
 * ladder are the two places with logic of their own.
 */
import { DataCenter } from '#core/data.ts';
import { type Ladder, LaddersPanel } from '#halls/ladders/ladders.tsx';
import { LivePanel } from '#halls/live/live.tsx';
import { lastOwnRow } from '#halls/ranking/own-place.ts';
import { RankingPanel } from '#halls/ranking/ranking.tsx';
import { RecordsPanel } from '#halls/records/records.tsx';
import { RecordMgr } from '#play/replay/records.ts';
import { CGameMgr } from '#play/router.ts';
import { GameKind, type PlayableKind } from '#protocol/kinds.ts';
import { RankType } from '#protocol/replies/standing.ts';
import { ADULT, YOUNG } from '#protocol/replies/sudoku-hall.ts';
import { BgmType } from '#ui/layers.ts';
import { SUDOKU_RECORDS } from './records.ts';

const kind = GameKind.sudoku;

export class UISudokuWatchFight extends LivePanel {
  protected readonly kind = kind;
}

export class UISudokuReviewFight extends RecordsPanel {
  protected readonly kind = kind;
  protected readonly reader = SUDOKU_RECORDS;

  /**
   * The record is asked for first, and watching starts only on an ok reply.
   */
  protected override async replay(gameId: string): Promise<void> {
    if ((await this.busy(RecordMgr.getRecord(kind, gameId))).ok) CGameMgr.startWatch(gameId, kind);
  }
}

/** It opens on the adults, whatever the player's own age group. */
export class UISudokuRank extends RankingPanel<{ type: PlayableKind; state: number }> {
  protected readonly readOwnPlace = lastOwnRow;
  /**
   * Both tabs rank by points and differ in the state they carry.
   */
  protected override readonly tabs = [
    { name: 'img_adult', label: '成人组', rankType: RankType.points, state: ADULT },
    { name: 'img_young', label: '青少年组', rankType: RankType.points, state: YOUNG },
  ] as const;

  protected get kind() {
    return this.data.type;
  }

  override bgmType(): BgmType {
    return BgmType.ignore;
  }
}

export class UISudokuScoreRule extends LaddersPanel {
  protected readonly kind = kind;

  protected ladders(): Ladder[] {
    const tip = '快速对战等级初始分：0\n分数低者赢了分数高者，获得的积分更多';
    // Without the table's score rule, levels is undefined and the ladder still has its label and
    // tip.
    return [{ name: 'img_score', label: '积分等级', tip, levels: DataCenter.CDataTableMgr.sudokuScoreRule?.score }];
  }
}
