/*
 * Covers play with friends, from the choice between creating and joining, through the setup form,
 * to the page of the created room. The friend rules are fetched before the form opens and reach it
 * as data; the form turns the chosen time and tier into a call to CGameMgr.startCreate. The page
 * after creation fetches the rules again and finds its own by id to state the terms. Creating and
 * joining both put an empty join rule in place first.
 */
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { rulesOf } from '#halls/frame/match.ts';
import { FriendChoice } from '#halls/rooms/friend-choice.tsx';
import { RoomKeypad } from '#halls/rooms/keypad.tsx';
import { UICreateGameSuccess } from '#halls/rooms/room-created.tsx';
import { TapGuard } from '#halls/rooms/tap-guard.ts';
import type { RoomSetupData } from '#halls/rooms/time-choice.tsx';
import { GAME_TIMES, RowStepper } from '#halls/stones/time-rule.tsx';
import { calculate } from '#net/analytics/analytics.ts';
import { BehaviorArea, SudokuPlay } from '#net/analytics/analytics-events.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { setJoinRule } from '#play/model/room.ts';
import type { RoomCreatedData } from '#play/online/dialogs.ts';
import { CGameMgr } from '#play/router.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import type { JoinRule } from '#protocol/replies/game-lists.ts';
import { Button, Tap } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { UILayer } from '#ui/layers.ts';
import { opens } from '#ui/opens.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { withRules } from './errands.ts';
import css from './friend-rooms.module.css';
import { getRule, TIER_NAMES, Tier } from './tiers.ts';

const kind = GameKind.sudoku;
/**
 * The form's time index counts in this shortened list, not in GAME_TIMES. In the hall test one
 * step up from index 0 sends a tm of 900.
 */
const TIMES = GAME_TIMES.filter(({ value }) => value >= 600);
const TIERS = [Tier.new, Tier.junior, Tier.middle, Tier.high];
/**
 * Indexed by Tier, so the order must follow the enum: junior is 1 and gives '1,2', high is 3 and
 * gives '5,6'.
 */
const PUZZLE_LEVELS = ['', '1,2', '3,4', '5,6'] as const;

export class UISudokuCreateFight extends FriendChoice {
  protected readonly kind = kind;
  protected readonly joinRoom = opens('SudokuJoinRoom');

  protected override recordChoice(): void {
    calculate.sendApiEvent('MATCHING', BehaviorArea.sudoku, SudokuPlay.friendRoom);
  }

  protected createRoom(): Promise<void> {
    const showForm = (resp: JoinRule[]) => uicenter.show('SudokuCreateRoom', UILayer.sceneTop, { data: { resp } });
    return withRules(GameGt.FRIEND, showForm)(this);
  }
}

export class UISudokuJoinRoom extends RoomKeypad {
  protected readonly kind = kind;

  protected override join(code: string): void {
    // Must come before the join, so that a rule chosen earlier for another match does not carry
    // over into this room.
    setJoinRule({});
    super.join(code);
  }
}

export class UISudokuCreateRoom extends Screen<RoomSetupData> {
  @observable private timeIdx = 0;
  @observable private tier = Tier.junior;
  /**
   * Keeps a quick double tap from creating two rooms; in the hall test two taps in a row lead to
   * one startCreate.
   */
  private readonly guard = new TapGuard();

  override onLoadCompleted(): void {
    this.timeIdx = 0;
    this.tier = Tier.junior;
  }

  private ruleOf(tier: Tier): JoinRule | undefined {
    // The list is filtered here too, so the form also works when its data hold rules of other
    // games or other ways to start.
    const rules = rulesOf(kind, this.data.resp).filter(({ gt }) => gt === GameGt.FRIEND);
    return getRule(rules, tier);
  }

  private onCreateRoom(): void {
    // The guard comes before the checks, so an attempt turned down for lack of coins counts as a
    // tap as well. That is why the hall test moves the clock on before it tries again.
    if (!this.guard.passes()) return;
    const rule = this.ruleOf(this.tier);
    // mic is the least balance that may create a room: with a mic of 1000, 999 coins are refused
    // and 1000 pass. A missing mic counts as 0.
    if (!rule || DUser.goldCoin < (rule.mic ?? 0)) {
      uicenter.createWaitBox(rule ? '金币太少，请充值' : '暂未开放');
      return;
    }
    setJoinRule({});
    void CGameMgr.startCreate({
      tm: TIMES[this.timeIdx]?.value,
      gt: GameGt.FRIEND,
      t: kind,
      friendId: this.data.friendId,
      le: PUZZLE_LEVELS[this.tier],
      ruleId: rule.id,
    });
  }

  /**
   * A tier without a rule can still be selected; it shows as not open, and onCreateRoom turns it
   * down.
   */
  private stake(tier: Tier) {
    const rule = this.ruleOf(tier);
    return (
      <Tap key={tier} name={`btn_level${tier}`} selected={tier === this.tier} onTap={() => (this.tier = tier)}>
        <strong>{TIER_NAMES[tier]}</strong>
        <span>{rule ? `输赢 ${rule.bot ?? 0}` : '暂未开放'}</span>
        {rule && <span>{`门票 ${rule.tf ?? 0}`}</span>}
      </Tap>
    );
  }

  render() {
    const create = (
      <Button name="btn_create" onTap={() => this.onCreateRoom()}>
        创建房间
      </Button>
    );
    return (
      <Dialog title="房间设置" closeName="btn_back" onClose={() => this.close()} actions={create}>
        <RowStepper
          name="label_time"
          label="局时"
          rows={TIMES}
          value={this.timeIdx}
          onChange={(row) => (this.timeIdx = row)}
        />
        <div class={css.stakes}>{TIERS.map((tier) => this.stake(tier))}</div>
      </Dialog>
    );
  }
}

export interface SudokuRoomData extends RoomCreatedData {
  ruleId?: number | string;
  /** Seconds. */
  time?: number;
}

export class UISudokuCreateGameSuccess extends UICreateGameSuccess<SudokuRoomData> {
  protected override readonly setupScreens = ['SudokuCreateRoom'] as const;
  @observable private rule: JoinRule | undefined;

  override onLoadCompleted(data: SudokuRoomData): void {
    super.onLoadCompleted(data);
    // Dropped at once, so that the terms of the room before do not show while the rule of this one
    // is being fetched.
    this.rule = undefined;
    if (data.ruleId) void this.askRule(String(data.ruleId));
  }

  private async askRule(ruleId: string): Promise<void> {
    const reply = await this.own(LHttpAPI.reqJoinRule());
    // The ids are compared as strings because ruleId may be a number or a string; 11 and '11' find
    // the same rule.
    if (reply.ok) this.rule = rulesOf(kind, reply.data).find(({ id }) => String(id) === ruleId);
  }

  protected override terms() {
    if (!this.rule) return null;
    const { bot = 0, tf = 0 } = this.rule;
    // The time comes in seconds and is shown in minutes, so 900 reads 15分钟.
    const terms = { 输赢: `${bot}金币`, 门票: `${tf}金币`, 局时: `${(this.data.time ?? 0) / 60}分钟` };
    return (
      <dl class={css.terms} data-name="box_terms">
        {Object.entries(terms).map(([label, value]) => (
          <div key={label}>
            <dt>{label}</dt>
            <dd>{value}</dd>
          </div>
        ))}
      </dl>
    );
  }
}
