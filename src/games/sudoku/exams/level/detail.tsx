/*
 * Shows one level exam and registers the player for it at a chosen venue. Registering runs through
 * two screens: the detail opens the venue list with a callback, the list asks for confirmation,
 * and the callback then sends the registration. The number of tries lives in the account object
 * received from the hall and is changed in place, after a purchase as well as after a
 * registration. A successful registration is announced by an event, on which the hall reloads.
 */
import { Dispatcher, UI_EVENT } from '#core/events.ts';
import { dateFormat } from '#core/time/time.ts';
import { observable } from '#engine/observable.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import type { LevelExamDetail, Venue } from '#protocol/replies/sudoku-exams.ts';
import { ERankType, ESudoExamLevelStage } from '#protocol/sudoku-exams.ts';
import { Button } from '#ui/kit/button.tsx';
import { DropDown } from '#ui/kit/choice.tsx';
import { Card, Column, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { InfoRow } from '#ui/widgets/order.tsx';
import css from '../exams.module.css';
import { levelBelt, levelRankName, Medallion } from '../ranks.tsx';
import { CSudoAuthNewNotice, DSudoExamLevelRegister, ESudoOrgList } from '../requests.ts';
import type { LevelAccount } from './account.ts';
import { buyTries } from './pay.ts';

const CHOOSE_VENUE = '请选择所属考级点';

/**
 * userInfo is the hall's own object, not a copy. It is undefined if the hall had not loaded the
 * account when the detail was opened.
 */
export interface LevelInfoData {
  examList: LevelExamDetail;
  userInfo: LevelAccount | undefined;
  examArea: ERankType | undefined;
}

export class UISudoExamLevelInfo extends Screen<LevelInfoData> {
  /**
   * Runs after tries have been bought. Only num is written, into the existing object, so the
   * hall's count changes along with this one. A failed reply leaves the old number.
   */
  private async reqInfo(): Promise<void> {
    const { userInfo } = this.data;
    const reply = await this.own(CSudoAuthNewNotice.getSudoAuthNewNotice());
    if (userInfo && reply.ok && reply.data) userInfo.num = reply.data.num;
  }

  private chooseVenue(): void {
    // An exam without an area is treated as one of the outside system.
    const area = this.data.examArea ?? ERankType.OUTSIDE;
    uicenter.show('UISudoExamPot', UILayer.sceneTop, { data: { area, applyCall: (orgId) => this.register(orgId) } });
  }

  /** The hall hears of a registration even if this screen has been closed meanwhile. */
  private async register(orgId: Id): Promise<void> {
    const { examList, userInfo } = this.data;
    // Awaited directly, not through own as in reqInfo, so that the steps below do not depend on
    // this screen still being open.
    const reply = await DSudoExamLevelRegister.reqSudokuExamLevelRegister(examList.examId, orgId);
    if (!reply.ok) return;
    // Only an exam with a fee costs a try: 3 becomes 2, while a free exam leaves the number alone.
    if (userInfo && examList.fee > 0) userInfo.num--;
    // The hall answers by building a new LevelAccount, so from then on the object held here is no
    // longer the hall's. The subtraction above is what keeps this page's number current.
    Dispatcher.dispatch(UI_EVENT.REFRESH_SUDO_EXAM_LEVEL_HALL);
    uicenter.createWaitBox('报名成功');
  }

  /**
   * The number of tries shows a dash while there is no account. The fee is shown as one try
   * whatever its amount, and the card that explains it appears only if there is a fee.
   */
  render() {
    const { examList, userInfo, examArea: area } = this.data;
    const { rank, startAt, fee, description, stage } = examList;
    const buy = (
      <Button name="btn_buy" variant="link" small onTap={() => buyTries(this, () => this.reqInfo())}>
        购买次数
      </Button>
    );
    const register = (
      <Button
        name="btn_register"
        block
        disabled={stage === ESudoExamLevelStage.Registered}
        onTap={() => this.chooseVenue()}
      >
        我要报名（当前剩余考级次数：{userInfo?.num ?? '-'}次）
      </Button>
    );
    return (
      <Page title="考级详情" actions={buy} footer={register}>
        <Card>
          <Column align="center" gap={12}>
            <Medallion belt={levelBelt(rank)}>考</Medallion>
            <Text name="label_rank" size="xl" bold>
              考级段位名称：{levelRankName({ rank, area })}
            </Text>
          </Column>
          <InfoRow name="label_time" label="考级时间">
            {dateFormat(startAt, 'yyyy-MM-dd HH:mm')}
          </InfoRow>
          <InfoRow name="label_cost" label="报名费用">
            {fee === 0 ? '免费' : '一次考级次数'}
          </InfoRow>
          <InfoRow name="label_again" label="补考安排">
            无
          </InfoRow>
        </Card>
        <Card title="报名资格">
          <Text name="label_description" class={css.lines}>
            {description}
          </Text>
        </Card>
        {fee !== 0 && (
          <Card name="box_explain" title="费用说明">
            <Text tone="soft">报名成功即扣除一次考级次数。请按时进场，缺考不予退还。</Text>
          </Card>
        )}
      </Page>
    );
  }
}

export interface VenueData {
  area: ERankType;
  applyCall(orgId: Id): unknown;
}

export class UISudoExamPot extends Screen<VenueData> {
  @observable private orgAllData: readonly Venue[] = [];
  @observable private chosen: Venue | undefined = undefined;

  /**
   * Venues belong to an area, so the old list and choice are cleared before the new ones are asked
   * for.
   */
  override onLoadCompleted({ area }: VenueData): void {
    this.orgAllData = [];
    this.chosen = undefined;
    void this.reqVenues(area);
  }

  /**
   * A failed request leaves the list empty, and so does a reply without data.
   */
  private async reqVenues(area: ERankType): Promise<void> {
    const reply = await this.own(ESudoOrgList.reqSudoOrgList(area));
    if (reply.ok) this.orgAllData = reply.data ?? [];
  }

  /**
   * Without a choice the player only gets a hint. The chosen venue is kept in a local constant, so
   * the venue registered is the one the question names, even if the selection changes while it is
   * open.
   */
  private confirm(): void {
    const { chosen } = this;
    if (!chosen) {
      uicenter.createWaitBox(CHOOSE_VENUE);
      return;
    }
    const data = {
      tip: `确定选择【${chosen.name}】为您所属的考级点？`,
      okTxt: '确定',
      cancelTxt: '取消',
      onlyConfirm: false,
      // Registering is left to the callback from the opener; this screen only passes on the id of
      // the venue.
      okCall: () => this.closeAfter(() => this.data.applyCall(chosen.orgId)),
    };
    uicenter.show('UISystemMessage', UILayer.sceneTop, { data });
  }

  render() {
    const confirm = (
      <Button name="btn_confirm" block onTap={() => this.confirm()}>
        确认报名
      </Button>
    );
    // Each option's value is the venue object itself, so the choice carries both the name for the
    // question and the id for the registration.
    return (
      <Page title="选择考级点" footer={confirm}>
        <Card title="所属考级点">
          <Text size="s" tone="soft">
            考级在线上进行，成绩计入你所属的考级点。
          </Text>
          <DropDown
            name="btn_venues"
            label="考级点"
            placeholder={CHOOSE_VENUE}
            options={this.orgAllData.map((venue) => ({ value: venue, label: venue.name, name: 'btn_venue' }))}
            value={this.chosen}
            onChange={(venue) => (this.chosen = venue)}
          />
        </Card>
      </Page>
    );
  }
}
