/*
 * Fits the shared panels to Chinese chess: game records, ranking, backpack, messages, live games,
 * ladders and the player card. The subclasses name the game kind and, where this game differs,
 * supply a reader or override a hook of the base class. The player card leads on to the
 * explanation of the ladders, which it opens by screen name.
 */
import { DataCenter } from '#core/data.ts';
import type { GradeRow } from '#core/tables.ts';
import { DUser } from '#core/user.ts';
import { BackpackPanel } from '#halls/backpack/backpack.tsx';
import { ABILITY_LADDER, LaddersPanel, POINTS_LADDER } from '#halls/ladders/ladders.tsx';
import { LivePanel } from '#halls/live/live.tsx';
import { MessagesPanel } from '#halls/messages/messages.tsx';
import { PlayerCardPanel } from '#halls/player-card/player-card.tsx';
import { Standing } from '#halls/player-card/standing.tsx';
import { placeOfList } from '#halls/ranking/own-place.ts';
import { RankingPanel } from '#halls/ranking/ranking.tsx';
import { twoLadderRecords } from '#halls/records/record-view.ts';
import { RecordsPanel } from '#halls/records/records.tsx';
import { GameKind } from '#protocol/kinds.ts';
import type { PlayerProfile } from '#protocol/replies/standing.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { CNChessMgr } from '../online/manager.ts';

export class UICChessManual extends RecordsPanel {
  protected readonly kind = GameKind.cchess;
  /**
   * These are the same two fields that the player card shows: cnChessRank for ability and
   * cnchessPositionRank for points.
   */
  protected readonly reader = twoLadderRecords({
    ability: 'cnChessRank',
    points: 'cnchessPositionRank',
    lightWon: '红胜',
    unlisted: undefined,
  });

  protected override replay(gameId: string): void {
    // Watched games are cleared first, before the base class opens the replay.
    CNChessMgr.clearAllWatch();
    super.replay(gameId);
  }
}

export class UICChessRank extends RankingPanel {
  protected readonly readOwnPlace = placeOfList;
  protected readonly kind = GameKind.cchess;
}

export class UICChessPackage extends BackpackPanel {
  protected readonly kind = GameKind.cchess;
}

export class UICChessMessage extends MessagesPanel {
  protected readonly kind = GameKind.cchess;
}

export class UIWatchFight extends LivePanel {
  protected readonly kind = GameKind.cchess;
}

/**
 * Renames the columns of a grade table to what the ladders expect: a row with levelName 伍长 and
 * levelScore 100 would become level 伍长 and score 100. A table that is undefined stays undefined
 * instead of failing.
 */
const levelsOf = (table: readonly GradeRow[] | undefined) =>
  table?.map(({ levelName, levelScore }) => ({ level: levelName, score: levelScore }));

export class UICChessEvaluationDesc extends LaddersPanel {
  protected readonly kind = GameKind.cchess;

  protected ladders() {
    // Read at each call and not kept in a field, so tables that arrive later are picked up the
    // next time.
    const { cchessLevel, integralLevel } = DataCenter.CDataTableMgr;
    // `name` and `levels` follow the spread, so they win over values of the same name in the
    // shared ladder.
    return [
      { ...ABILITY_LADDER, name: 'btn_evaluation', levels: levelsOf(cchessLevel) },
      { ...POINTS_LADDER, name: 'btn_integral', levels: levelsOf(integralLevel) },
    ];
  }
}

export class UIPersonalData extends PlayerCardPanel {
  protected readonly kind = GameKind.cchess;

  protected renderStanding(profile: PlayerProfile) {
    const { cnChessRank, cnchessPositionRank } = profile;
    // A profile without a rank, or with an empty one, is shown at 学1-1 for ability and 伍长 for
    // points.
    return <Standing ability={cnChessRank || '学1-1'} points={cnchessPositionRank || '伍长'} figures={profile} />;
  }

  /**
   * Opens on the dialog layer and passes no data, as the ladders take their levels from the data
   * tables.
   */
  protected override showLadders(): void {
    uicenter.show('CChessEvaluationDesc', UILayer.dialog);
  }

  protected override isCertified(): boolean {
    return DUser.isCchessAuth;
  }
}
