/*
 * Fits the shared panels for records, live games, score rules and player cards to checkers, and
 * adds a notice about exams. The subclasses name the game kind and the fields that hold the two
 * standings, and leave the rest to their base classes. The player card leads on to the score
 * rules.
 */
import { DataCenter } from '#core/data.ts';
import { ScoreRulePanel } from '#halls/ladders/ladders.tsx';
import { LivePanel } from '#halls/live/live.tsx';
import { PlayerCardPanel } from '#halls/player-card/player-card.tsx';
import { Standing } from '#halls/player-card/standing.tsx';
import { BADGES, twoLadderRecords } from '#halls/records/record-view.ts';
import { RecordsPanel } from '#halls/records/records.tsx';
import { GameKind } from '#protocol/kinds.ts';
import type { PlayerProfile } from '#protocol/replies/standing.ts';
import { Question } from '#ui/kit/dialog.tsx';
import { UILayer } from '#ui/layers.ts';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { uicenter } from '#ui/uicenter.ts';

const kind = GameKind.checkers;

export class UICheckersReviewFight extends RecordsPanel {
  protected readonly kind = kind;
  /**
   * The two rank names are the profile fields that the player card reads below, so a renamed field
   * has to change in both places.
   */
  protected readonly reader = twoLadderRecords({
    ability: 'checkersRank',
    points: 'checkersPositionRank',
    lightWon: '白胜',
    unlisted: BADGES.drawn,
  });
}

export class UICheckersWatchFight extends LivePanel {
  protected readonly kind = kind;
}

export class UICheckersScoreRule extends ScoreRulePanel {
  protected readonly kind = kind;

  /**
   * Looked up at each call, so a table replaced after the panel was built is still picked up.
   */
  protected scoreRule() {
    return DataCenter.CDataTableMgr.checkersScoreRule;
  }
}

export class UICheckersPersonalMessage extends PlayerCardPanel {
  protected readonly kind = kind;

  protected renderStanding(profile: PlayerProfile) {
    return <Standing ability={profile.checkersRank} points={profile.checkersPositionRank} figures={profile} />;
  }

  /**
   * Opened without data, which the screen's registered type permits.
   */
  protected override showLadders(): void {
    uicenter.show('CheckersScoreRule', UILayer.dialog);
  }
}

export class UICheckersExamTip extends QuietScreen {
  render() {
    // Shared by the close button and the agree button: both just dismiss the notice, and neither
    // enrols anyone.
    const close = () => this.close();
    return (
      <Question
        title="国际跳棋考级"
        closeName="btn_pass"
        onClose={close}
        agree={{ name: 'btn_commit', text: '知道了', onTap: close }}
      >
        线上考级设15级至12级棋士四个级别，目前暂未开放报名。开放时间请留意大厅消息，备考可先练习残局闯关和每日一题。
      </Question>
    );
  }
}
