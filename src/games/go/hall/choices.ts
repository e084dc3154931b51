/*
 * Adapts the shared hall panels to go by giving them its game kind, pools and screen names. The
 * behaviour stays in the base classes; what go adds is mostly data, along with its music and the
 * clearing of watched games.
 */
import { RuleType } from '#halls/frame/match.ts';
import { LivePanel } from '#halls/live/live.tsx';
import { UIConfirmJoin } from '#halls/rooms/confirm-join.tsx';
import { FriendChoice } from '#halls/rooms/friend-choice.tsx';
import { MatchChoice, type MatchTable } from '#halls/rooms/match-choice.tsx';
import { GameKind } from '#protocol/kinds.ts';
import { GoColor } from '#rules/go/model.ts';
import { BgmType } from '#ui/layers.ts';
import { opens } from '#ui/opens.ts';
import { CGOMgr } from '../online/manager.ts';

const kind = GameKind.go;
const ruleType = RuleType.byoYomi;

export class UIFastFight extends MatchChoice {
  protected readonly kind = kind;
  /**
   * The three pools differ in minutes and event name but share one time rule and one board: 19
   * lines, `komi` 7.5 and no handicap. EMPTY as the colour picks neither side beforehand.
   */
  protected readonly table: MatchTable = {
    rated: undefined,
    countsBy: 'none',
    pools: [
      { name: 'btn_five_minutes', minutes: 5, event: 'go_play_random_five', ruleType },
      { name: 'btn_ten_minutes', minutes: 10, event: 'go_play_random_ten', ruleType },
      { name: 'btn_thirty_minutes', minutes: 30, event: 'go_play_random_thirty', ruleType },
    ],
    board: { boardsize: 19, komi: 7.5, color: GoColor.EMPTY, handicap: 0, level: 0 },
    seasonal: true,
  };
}

export class UIFriendsFight extends FriendChoice {
  protected readonly kind = kind;
  protected readonly createRoom = opens('GoCreateRoom');
  protected readonly joinRoom = opens('GoJoinRoom');
}

export class UIConfimJoin extends UIConfirmJoin {
  override bgmType(): BgmType {
    return BgmType.go;
  }
}

export class UIWatchFight extends LivePanel {
  protected readonly kind = kind;

  /**
   * `CGOMgr` is shared beyond this panel, so the watched games would stay in it after the panel
   * closes unless they were cleared here.
   */
  override onDisable(): void {
    CGOMgr.clearAllWatch();
  }
}
