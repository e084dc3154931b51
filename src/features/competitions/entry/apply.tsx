/*
 * Runs the entry form of a competition, for a new entry or for adding data to an existing one.
 * Either the opener supplies the rule, or the player picks a game kind and then a group of a
 * series, which loads the form and the rule. Submitting checks the fields, uploads the photos,
 * sends the form and goes on to payment or a success message. The competition code is the thread
 * through all of it: answers that arrive for a code no longer chosen are dropped. Changing the
 * kind or group therefore resets everything that hangs on it.
 */
import { MATCH_EVENT, stageBus } from '#core/events.ts';
import { FNative } from '#core/native/native.ts';
import { CheckIdNumber, getIdDate } from '#core/text/validate.ts';
import { observable } from '#engine/observable.ts';
import { askRule } from '#halls/common/competitions.ts';
import { claimSpin } from '#net/activities/lottery.ts';
import { calculate } from '#net/analytics/analytics.ts';
import { BehaviorArea } from '#net/analytics/analytics-events.ts';
import { settling, telling } from '#net/http/failure.ts';
import { uploadPhotos } from '#net/upload/upload-photo.ts';
import { DGame } from '#play/model/game.ts';
import { DMatchEntryFormType, DMatchState, FeeType } from '#protocol/competitions.ts';
import { GameKind } from '#protocol/kinds.ts';
import type {
  DMatchRule,
  DMatchSeriesSignInfo,
  DMatchSeriesSignInfoItem as Group,
} from '#protocol/replies/competitions.ts';
import { Button } from '#ui/kit/button.tsx';
import { DropDown } from '#ui/kit/choice.tsx';
import { Card, Line, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Empty, Pending } from '#ui/kit/status.tsx';
import { UILayer } from '#ui/layers.ts';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { Keyboard } from '#ui/widgets/keyboard.ts';
import { DMatchEntryForm } from '../api.ts';
import { DMatch, DMatchStatus } from '../records.ts';
import { hasSignedUp } from '../states.ts';
import { UICompetitionApplyItem } from './apply-item.tsx';
import css from './entry.module.css';
import { openMoneyFee, payGold, tellEntryRefusal } from './fees.ts';
import { FormField } from './field.ts';

const SENDING_SECONDS = 2;

export interface ApplyData {
  rule?: DMatchRule;
  /** The form adds to an entry that exists. */
  isInfoWait?: boolean;
  /** In place of `rule`: the player chooses a group of the series first. */
  seriesInfo?: DMatchSeriesSignInfo;
}

/** Says what is wrong, if anything is. */
function objects(text: string | undefined): boolean {
  // The result lets a caller use `some` over the fields, which stops at the first objection, so
  // the player sees one message at a time.
  if (text) uicenter.createWaitBox(text);
  return !!text;
}

export class CompetitionApply extends QuietScreen<ApplyData> {
  /** Never another competition's than the one that the fields are for. */
  @observable private rule: DMatchRule | undefined;
  /**
   * Set only for a series, and always before the group.
   */
  @observable private kind: GameKind | undefined;
  @observable private group: Group | undefined;
  @observable private fields: readonly FormField[] | undefined;
  @observable private failed = false;
  private readonly keyboard = new Keyboard();
  /**
   * The closures read `data` when something is sent, not here, so this can run before the screen
   * has its data.
   */
  private send = this.newSending();

  private get groups(): Group[] {
    return this.data.seriesInfo?.seriesSignInfoResultVO ?? [];
  }

  private get code(): string | undefined {
    // In a series the group alone decides, so the code is known before the rule has loaded. It is
    // undefined until a group is chosen.
    return (this.data.seriesInfo ? this.group : this.rule)?.competitionCode;
  }

  override onLoadCompleted({ rule }: ApplyData): void {
    // Must come before the rule is set, because resetting the kind also clears the rule.
    this.chooseKind(undefined);
    this.rule = rule;
    this.keyboard.attach(this);
    // For a series there is no code yet, so this returns at once and the form waits for a group.
    void this.loadForm();
  }

  override onDisable(): void {
    // Besides dropping the entered data, this makes the check in `form` ignore inputs that lose
    // the focus as they are removed.
    this.fields = undefined;
  }

  /**
   * A group belongs to one kind, so a change of kind always drops the group as well.
   */
  private chooseKind(kind: GameKind | undefined): void {
    this.kind = kind;
    this.chooseGroup(undefined);
  }

  /**
   * Resets all that depends on the group, then loads the form and the rule side by side. Data
   * entered for the former group is lost, because the new form builds new field objects.
   */
  private chooseGroup(group: Group | undefined): void {
    this.group = group;
    this.send = this.newSending();
    this.rule = undefined;
    this.fields = undefined;
    this.failed = false;
    if (!group) return;
    void this.loadForm();
    void this.loadRule(group.competitionCode);
  }

  private async loadForm(): Promise<void> {
    const { code } = this;
    if (!code) return;
    this.failed = false;
    const reply = await this.busy(telling(DMatchEntryForm.req(code)));
    // The player may have chosen another group during the request. The late answer must touch
    // neither the fields nor the failure flag of the new one.
    if (code !== this.code) return;
    this.failed = !reply.ok;
    // An answer without data becomes an empty list, which `form` shows as nothing to fill in, not
    // as still loading.
    if (reply.ok) this.fields = (reply.data ?? []).map((record) => new FormField(record));
  }

  private async loadRule(code: string): Promise<DMatchRule | undefined> {
    const reply = await askRule(code, this);
    // Undefined stands both for a failed request and for an answer that came after the group
    // changed.
    if (!reply.ok || code !== this.code) return undefined;
    this.rule = reply.data;
    // Returned as well as stored, so that a submit that had to wait for the rule can go on with
    // it.
    return reply.data;
  }

  /** The groups of a sudoku series go by age. Says so, or offers the right group, when the number does not fit. */
  private fitsGroup(field: FormField, isLeaving = false): boolean {
    const { record, text } = field;
    const goesByAge = this.data.seriesInfo?.showEntrance === 1 && this.kind === GameKind.sudoku;
    // True here means that the age check does not concern this field.
    if (!goesByAge || record.type !== DMatchEntryFormType.IDCARD) return true;
    if (objects(CheckIdNumber(text))) return false;
    const born = getIdDate(text);
    // Both ends of the age range count as inside. Groups of another kind or without both limits
    // are passed over, and when ranges overlap the first in the list wins.
    const fitting = this.groups.find(
      ({ type, ageStartAt, ageEndAt }) =>
        type === this.kind && ageStartAt && ageEndAt && ageStartAt <= born && born <= ageEndAt,
    );
    if (!fitting) uicenter.createWaitBox('暂无匹配组别信息，请检查身份证号码是否处于组别年龄段限制内');
    // After each answer the number has the focus again, only to lose it.
    else if (fitting !== this.group && !(isLeaving && text === field.askedOver)) {
      // Leaving the field with the same number again asks nothing. Submitting does ask again,
      // because `isLeaving` is then false.
      field.askedOver = text;
      const question = '当前年龄不符合该组别，系统自动匹配到对应的组别，请问是否跳转？';
      uicenter.createSelectorBox(question, undefined, () => this.chooseGroup(fitting));
    }
    // False also when the question was held back or has just been asked, so a submit stops until
    // the group really is the fitting one.
    return fitting === this.group;
  }

  private async onApplyClick(): Promise<void> {
    const { code, fields } = this;
    if (!code) return uicenter.createWaitBox(this.kind === undefined ? '请选择棋类' : '请选择组别');
    // The form is not there yet or failed to load, so the tap loads it again instead of
    // submitting.
    if (!fields) return this.loadForm();
    // Regions are awaited one by one before the check for missing values. The first that is not
    // loaded ends the tap.
    for (const { region } of fields) if (region && !(await this.busy(region.isLoaded()))) return;
    if (fields.some((field) => objects(field.missing))) return;
    // The form may be ready before the rule is, as the two load separately.
    const rule = this.rule ?? (await this.busy(this.loadRule(code)));
    if (rule) await this.apply(rule, fields);
  }

  private async apply(rule: DMatchRule, fields: readonly FormField[]): Promise<void> {
    calculate.sendApiEvent('MATCHING', BehaviorArea.competitions, 1);
    // The field's own objection comes first, and the age check runs only if there is none. An
    // empty text skips the age check, so an optional number may stay blank.
    if (fields.some((field) => objects(field.objection(rule.sex)) || (field.text && !this.fitsGroup(field)))) return;
    uicenter.createWaitBox('正在报名中...', SENDING_SECONDS);
    const photos = fields.flatMap((field) => field.photos.getDatas());
    // The photos go up before the form is sent, and a failed upload ends the attempt with no entry
    // made.
    const upload = await this.busy(telling(uploadPhotos(photos)));
    if (!upload.ok) return;
    const reply = await this.busy(this.send(rule.competitionCode, fields));
    if (reply.ok) this.goOn(rule);
    // A refusal may come of an entry that is there already.
    else stageBus.event(MATCH_EVENT.REFRESH_STATUS);
  }

  /** One for each competition. A form whose answer was lost is found by the player's status. */
  private newSending() {
    // Remembers the competition sent last, so `readAgain` asks for the status of that one even if
    // the player has since chosen another group.
    let code = '';
    const send = (competition: string, fields: readonly FormField[]) => {
      code = competition;
      // Chosen at each sending: extra data for an existing entry goes by another request than a
      // new entry.
      const request = this.data.isInfoWait ? DMatch.reqAuthrntic : DMatch.reqSign;
      return request(
        code,
        fields.map((field) => field.getData()),
      );
    };
    return settling(send, {
      refused: (refusal) => {
        uicenter.hideWaitBox(false);
        tellEntryRefusal(refusal);
      },
      // Reports an `answer` only when the status proves the entry. Otherwise it passes on the
      // failure, or says just that the status could be read.
      readAgain: async () => {
        const status = await DMatchStatus.reqStatus(code);
        if (!status.ok) return status;
        const { s } = status.data;
        // Someone adding data is signed up already, so that alone proves nothing. If the state
        // still is INFO_WAIT, the data did not arrive.
        const isMissing = this.data.isInfoWait && s === DMatchState.INFO_WAIT;
        return hasSignedUp(s) && !isMissing ? { ok: true, answer: undefined } : { ok: true };
      },
    });
  }

  /**
   * The order matters for what ends up on top: the form closes, a series then opens the detail
   * screen, and the payment or the success message comes last. Here each fee type other than gold
   * is treated as money.
   */
  private goOn(rule: DMatchRule): void {
    uicenter.hideWaitBox(false);
    stageBus.event(MATCH_EVENT.REFRESH_STATUS, rule.competitionCode, true);
    this.close();
    if (this.data.seriesInfo) uicenter.show('CompetitionDetail', UILayer.sceneTop, { data: rule, tween: false });
    if (rule.showPay !== 1) {
      void claimSpin(rule.competitionCode);
      uicenter.createWaitBox('报名成功');
    } else if (rule.feeType === FeeType.gold) payGold(rule, 'form');
    else openMoneyFee(rule);
  }

  private groupChoice() {
    // Each kind once, in ascending order: types 3, 1, 3 give 1, 3. The comparison function is
    // needed because the default sort compares as text and would put 10 before 2.
    const kinds = [...new Set(this.groups.map(({ type }) => type))].sort((a, b) => a - b);
    // Empty until a kind is chosen, which leaves only the placeholder in the second list.
    const groups = this.groups.filter(({ type }) => type === this.kind);
    return (
      <Card class={css.choices}>
        <Text bold>棋类</Text>
        <DropDown
          name="combo_kind"
          label="棋类"
          options={[
            { value: undefined, label: '请选择棋类' },
            ...kinds.map((value) => ({ value, label: DGame.getGameKindDes(value) })),
          ]}
          value={this.kind}
          onChange={(kind) => kind !== this.kind && this.chooseKind(kind)}
        />
        <Text bold>组别</Text>
        <DropDown
          name="combo_group"
          label="组别"
          options={[
            { value: undefined, label: '请选择组别' },
            ...groups.map((value) => ({ value, label: value.sponsor })),
          ]}
          value={this.group}
          onChange={(group) => group !== this.group && this.chooseGroup(group)}
        />
      </Card>
    );
  }

  private form() {
    // Kept for this rendering, so `leave` can tell whether the form that an input belonged to is
    // still the current one.
    const { fields } = this;
    if (!this.code) return <Empty>选好棋类和组别后填写报名信息</Empty>;
    if (!fields) return <Pending failure={this.failed} onRetry={() => this.loadForm()} />;
    if (fields.length === 0) return <Empty>本赛事无需填写资料</Empty>;
    // An input also loses the focus when it is taken away.
    const leave = (field: FormField) => this.fields === fields && this.fitsGroup(field, true);
    return (
      <Card class={css.fields}>
        {fields.map((field, index) => (
          <UICompetitionApplyItem key={index} field={field} keyboard={this.keyboard} onLeave={() => leave(field)} />
        ))}
      </Card>
    );
  }

  render() {
    // Until the rule has loaded, `showPay` is undefined and no fee appears. A fee of 50 reads 50金币
    // for gold and ¥50 otherwise.
    const { showPay, feeType, registrationFee = 0 } = this.rule ?? {};
    const footer = (
      <Line gap={32} class={css.buttons}>
        {showPay === 1 && (
          <span data-name="box_fee">
            报名费：
            <b class={css.star}>{feeType === FeeType.gold ? `${registrationFee}金币` : `¥${registrationFee}`}</b>
          </span>
        )}
        <Button name="btn_apply" onTap={() => this.oneAtATime(() => this.onApplyClick())}>
          提交报名
        </Button>
      </Line>
    );
    return (
      <Page title={this.data.isInfoWait ? '补充资料' : '赛事报名'} bare footer={footer}>
        <div class={css.scroll} onTouchMove={() => FNative.closeEdit()}>
          {this.data.seriesInfo && this.groupChoice()}
          {this.form()}
        </div>
      </Page>
    );
  }
}
