/*
 * Fits the shared hall panels to chess: records, live games, ranking, score rules, player card and
 * settings. Each class fills in the fields and methods that its base asks for and makes no
 * requests of its own. The player card leads on to the score rules through the screen registry,
 * not through the class.
 */
import { DataCenter } from '#core/data.ts';
import { DUser } from '#core/user.ts';
import { ScoreRulePanel } from '#halls/ladders/ladders.tsx';
import { LivePanel } from '#halls/live/live.tsx';
import { PlayerCardPanel } from '#halls/player-card/player-card.tsx';
import { Standing } from '#halls/player-card/standing.tsx';
import { firstOwnRow } from '#halls/ranking/own-place.ts';
import { RankingPanel, type RankingTab } from '#halls/ranking/ranking.tsx';
import { BADGES, twoLadderRecords } from '#halls/records/record-view.ts';
import { RecordsPanel } from '#halls/records/records.tsx';
import { UIGameSetting } from '#play/dialogs/settings.tsx';
import { GameKind } from '#protocol/kinds.ts';
import { type PlayerProfile, RankType } from '#protocol/replies/standing.ts';
import { BgmType, UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';

export class UIChessReviewFight extends RecordsPanel {
  protected readonly kind = GameKind.chess;
  /**
   * The ability and points keys are the same two field names that the player card below reads from
   * a profile.
   */
  protected readonly reader = twoLadderRecords({
    ability: 'chessRank',
    points: 'chessPositionRank',
    lightWon: '白胜',
    unlisted: BADGES.drawn,
  });
}

export class UIChessWatchFight extends LivePanel {
  protected readonly kind = GameKind.chess;
}

export class UIChessRank extends RankingPanel {
  protected readonly readOwnPlace = firstOwnRow;
  protected readonly kind = GameKind.chess;
  /**
   * The tuple type allows exactly one tab, so adding a second means changing the type too.
   */
  protected override readonly tabs: readonly [RankingTab] = [
    { name: 'btn_rank', label: '积分榜', rankType: RankType.points },
  ];
}

export class UIScoreRule extends ScoreRulePanel {
  protected readonly kind = GameKind.chess;

  /**
   * Looked up at each call, so the panel gets what the data table holds at that moment.
   */
  protected scoreRule() {
    return DataCenter.CDataTableMgr.chessScoreRule;
  }
}

export class UIChessPersonalMessage extends PlayerCardPanel {
  protected readonly kind = GameKind.chess;

  protected renderStanding(profile: PlayerProfile) {
    return <Standing ability={profile.chessRank} points={profile.chessPositionRank} figures={profile} />;
  }

  /**
   * The name must match the key under which UIScoreRule is registered.
   */
  protected override showLadders(): void {
    uicenter.show('ChessScoreRule', UILayer.dialog);
  }

  /**
   * DUser also has isCchessAuth, one letter longer, which is a different flag and does not count
   * here.
   */
  protected override isCertified(): boolean {
    return DUser.isChessAuth;
  }
}

export class UIChessSetting extends UIGameSetting {
  protected readonly colon = '：';
  protected readonly closesOutside = true;
  protected readonly chatSwitch = 'chess';

  override bgmType(): BgmType {
    return BgmType.chess;
  }
}
