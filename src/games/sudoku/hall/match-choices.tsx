/*
 * Offers the tiers of quick and coin matches and leads to the seat hall of the chosen one. Both
 * screens build their choices with room() of the shared base class and differ in the band they
 * show, scores for quick matches and coins for the coin rooms. The quick screen adds a random
 * match, which skips the seat hall and starts at once. On both paths the join rule is set before
 * the next step is taken.
 */
import { Shuffle } from 'lucide-preact';
import { NewcomerGuide } from '#halls/frame/guide.tsx';
import { HallPanel } from '#halls/hall-panel.ts';
import { type Choice, ChoicePage } from '#halls/rooms/choice-page.tsx';
import { calculate } from '#net/analytics/analytics.ts';
import { BehaviorArea, SudokuPlay, type TapEvent } from '#net/analytics/analytics-events.ts';
import { setJoinRule } from '#play/model/room.ts';
import { CGameMgr } from '#play/router.ts';
import { CTableMgr } from '#play/tables/table-manager.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { JoinRule } from '#protocol/replies/game-lists.ts';
import { uicenter } from '#ui/uicenter.ts';
import { coinBand, formLevel, getRule, scoreBand, TIER_NAMES, Tier } from './tiers.ts';

const CLOSED = '暂未开放';
/**
 * Indexed by Tier, so the order must follow the enum.
 */
const BUTTONS = ['btn_new', 'btn_primary', 'btn_middle', 'btn_high'] as const;

const difficulty = ({ le }: JoinRule) => `题库难度:${formLevel(le)}`;

/** The choice among the rooms of seat tables. Its data are the rules on offer. */
abstract class TierChoice extends HallPanel<readonly JoinRule[]> {
  protected readonly kind = GameKind.sudoku;

  /**
   * Words the range of players that a rule admits; it is shown after the difficulty.
   */
  protected abstract band(rule: JoinRule): string;

  protected room(tier: Tier, event: TapEvent): Choice {
    const rule = getRule(this.data, tier);
    const label = TIER_NAMES[tier];
    return {
      name: BUTTONS[tier],
      mark: label.charAt(0),
      label,
      hint: rule ? `${difficulty(rule)} · ${this.band(rule)}` : CLOSED,
      // The tap is counted before the rule is checked, so taps on a closed tier are counted too.
      onTap: () => {
        calculate.sendEvent(event);
        if (!rule) return uicenter.createWaitBox(CLOSED);
        // Set before the seat hall opens, so that the hall and the rule in force agree.
        setJoinRule(rule);
        CTableMgr.showSeatHall(rule);
      },
    };
  }
}

export class UISudokuFastFight extends TierChoice {
  /**
   * Called with the rule alone, so scoreBand takes its scores from rankScores() at that moment.
   */
  protected readonly band = scoreBand;
  private readonly guide = new NewcomerGuide(this);

  override onLoadCompleted(): void {
    // The guide gets the choices' own handlers, so a tap through the guide does the same as a tap
    // on the choice, analytics included.
    this.guide.offer(this.choices().map(({ name, onTap }) => ({ target: name, clickFun: onTap })));
  }

  private onRandomClick(): void {
    // A random match uses the first rule on offer, whatever its tier; an empty list leads to the
    // message below.
    const [rule] = this.data;
    calculate.sendEvent('sudoku_play_random_unrestricted');
    calculate.sendApiEvent('MATCHING', BehaviorArea.sudoku, SudokuPlay.match);
    if (rule) {
      // Spread into a new object, so gameMinute is not added to the rule in the screen's data.
      setJoinRule({ ...rule, gameMinute: rule.gameTime });
      void CGameMgr.startFast(this.kind);
    } else {
      uicenter.createWaitBox(CLOSED);
    }
  }

  private choices(): Choice[] {
    // The same first rule that onRandomClick uses, so the hint describes the match the player will
    // get.
    const [first] = this.data;
    const hint = first ? difficulty(first) : CLOSED;
    return [
      { name: 'btn_random', mark: Shuffle, label: '随机匹配', hint, onTap: () => this.onRandomClick() },
      this.room(Tier.junior, 'sudoku_play_random_junior'),
      this.room(Tier.middle, 'sudoku_play_random_middle'),
      this.room(Tier.high, 'sudoku_play_random_high'),
    ];
  }

  render() {
    return (
      <>
        <ChoicePage kind={this.kind} title="快速对局" rules choices={this.choices()} />
        {this.guide.render()}
      </>
    );
  }
}

export class UISudokuGoldFight extends TierChoice {
  protected readonly band = coinBand;

  render() {
    // Unlike the quick matches, the coin rooms also have the tier for newcomers.
    const choices = [
      this.room(Tier.new, 'sudoku_play_coin_new'),
      this.room(Tier.junior, 'sudoku_play_coin_junior'),
      this.room(Tier.middle, 'sudoku_play_coin_middle'),
      this.room(Tier.high, 'sudoku_play_coin_high'),
    ];
    return <ChoicePage kind={this.kind} title="金币场" rules choices={choices} />;
  }
}
