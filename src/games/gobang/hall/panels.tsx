import { DataCenter } from '#core/data.ts';
import { ScoreRulePanel } from '#halls/ladders/ladders.tsx';
import { LivePanel } from '#halls/live/live.tsx';
import { PlayerCardPanel } from '#halls/player-card/player-card.tsx';
import { Standing } from '#halls/player-card/standing.tsx';
import { CGameMgr } from '#play/router.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { PlayerProfile } from '#protocol/replies/standing.ts';
import { BgmType, UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';

const kind = GameKind.gobang;

export class UIGobangWatchFight extends LivePanel {
  protected readonly kind = kind;

  /** Ends the watching of go games, as go's own list does, and none of gobang's. */
  override onDisable(): void {
    CGameMgr.getMgrByGameType(GameKind.go)?.clearAllWatch();
  }
}

export class UIGoBangScoreRule extends ScoreRulePanel {
  protected readonly kind = kind;

  protected scoreRule() {
    return DataCenter.CDataTableMgr.gobangScoreRule;
  }

  protected override ladders() {
    return super.ladders().map((ladder) => ({ ...ladder, tip: undefined }));
  }

  override bgmType(): BgmType {
    return BgmType.ignore;
  }
}

export class UIGoBangPersonalMessage extends PlayerCardPanel {
  protected readonly kind = kind;
  protected override readonly copiesAnyId = true;
  protected override readonly explainsAnyLevel = true;

  override bgmType(): BgmType {
    return BgmType.ignore;
  }

  protected renderStanding(profile: PlayerProfile) {
    return <Standing ability={profile.gobangRank} points={profile.gobangPositionRank} figures={profile} />;
  }

  protected override showLadders(): void {
    uicenter.show('GoBangScoreRule', UILayer.dialog);
  }
}
