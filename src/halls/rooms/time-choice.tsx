/*
 * Offers three game lengths for a friend room and creates the room from the server rule that
 * matches the tapped one. The rules arrive with the screen's data and are narrowed to this game on
 * each render. A guard shared by the three choices spaces out the taps.
 */
import { getTimeDes } from '#play/model/game.ts';
import { CGameMgr } from '#play/router.ts';
import { GameGt } from '#protocol/kinds.ts';
import type { JoinRule } from '#protocol/replies/game-lists.ts';
import { rulesOf } from '../frame/match.ts';
import { HallPanel } from '../hall-panel.ts';
import { ChoicePage } from './choice-page.tsx';
import { TapGuard } from './tap-guard.ts';

export interface RoomSetupData {
  /** The join rules of all games. */
  resp?: readonly JoinRule[];
  /** The friend who is challenged. */
  friendId?: string;
}

const TIMES = [
  { name: 'btn_primary', minutes: 5, mark: '快' },
  { name: 'btn_middle', minutes: 10, mark: '稳' },
  { name: 'btn_high', minutes: 20, mark: '慢' },
];

/**
 * A missing rule is described as not open yet. A stepTime of 0 reads as no limit per move.
 */
function describe(rule: JoinRule | undefined): string {
  if (!rule) return '暂未开放';
  return rule.stepTime ? `每步限时${getTimeDes(rule.stepTime)}` : '不限步时';
}

/** Creates a friend room under one of the server's three time rules, whose `gt` is their minutes. */
export abstract class TimeChoice extends HallPanel<RoomSetupData> {
  private readonly guard = new TapGuard();

  private create(rule: JoinRule | undefined): void {
    // Nothing is sent for a choice without a rule, though its card can still be tapped.
    if (!this.guard.passes() || !rule) return;
    // The clock settings are copied from the rule as they are; friendId stays undefined when
    // nobody in particular is challenged.
    void CGameMgr.startCreate({
      tm: rule.gameTime,
      st: rule.stepTime,
      pst: rule.preStepTime,
      byo: rule.byoyomi,
      cdc: rule.countdownCount,
      gt: GameGt.FRIEND,
      t: this.kind,
      friendId: this.data.friendId,
    });
  }

  render() {
    const rules = rulesOf(this.kind, this.data.resp);
    const choices = TIMES.map(({ minutes, ...look }) => {
      // The 10 minute choice takes the rule whose gt is 10; if there is none, the card still
      // appears.
      const rule = rules.find(({ gt }) => gt === minutes);
      return { ...look, label: `${minutes}分钟场`, hint: describe(rule), onTap: () => this.create(rule) };
    });
    return <ChoicePage kind={this.kind} title="好友对战" choices={choices} />;
  }
}
