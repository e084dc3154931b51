/*
 * Shows a partner two pages on one screen: posters to share for each game, and a personal centre
 * with income, withdrawals and messages. Loading starts several independent requests, and each
 * fills its own observable fields, so the pages draw at once and complete themselves as replies
 * arrive. Choosing a game loads its poster once and keeps it by kind. The withdrawal dialog
 * reports back through a callback, which lowers the shown balance and looks for new messages.
 */
import { Bell, Download, House, ListOrdered, UserRound } from 'lucide-preact';
import { gameName } from '#core/games.ts';
import { DCache } from '#core/storage/cache.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { GameKind } from '#protocol/kinds.ts';
import { yuanMinus } from '#protocol/money.ts';
import { FROZEN, type PartnerRecord } from '#protocol/replies/partners.ts';
import { Badge, Tag } from '#ui/kit/badge.tsx';
import { Button, IconButton } from '#ui/kit/button.tsx';
import { Card, Column, Line, Row, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Avatar, Picture } from '#ui/kit/picture.tsx';
import { Pending } from '#ui/kit/status.tsx';
import { UILayer } from '#ui/layers.ts';
import { opens } from '#ui/opens.ts';
import { savePicture } from '#ui/save-picture.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { SliderSelect, UISliderSelect } from '#ui/widgets/selectors.tsx';
import css from './partner.module.css';
import {
  DPromotionDayIncome,
  DPromotionInfo,
  DPromotionMonthIncome,
  DPromotionPoster,
  DPromotionProportion,
  DPromotionWithdrawMessage,
  SEEN_MESSAGE_COUNT,
} from './requests.ts';

enum EShowType {
  UNKNOWN = 0,
  CENTER = 1,
  HALL = 2,
}

/**
 * The order here is the order of the buttons. Everything except page is spread onto IconButton, so
 * a new key in these records becomes a prop there.
 */
const PAGES = [
  { page: EShowType.HALL, name: 'btn_hall', label: '首页', icon: House },
  { page: EShowType.CENTER, name: 'btn_center', label: '个人中心', icon: UserRound },
];
const GAMES = [GameKind.go, GameKind.cchess, GameKind.chess, GameKind.checkers, GameKind.gobang];
const UNKNOWN = '--';

/**
 * The default stands in only for undefined: a value still on its way shows "--", while an income
 * of 0 shows as 0.
 */
function Figure({ name, label, value = UNKNOWN }: { name: string; label: string; value?: number | string }) {
  return (
    <Column align="center" gap={4}>
      <Text name={name} size="xl" tone="teal" bold clip>
        {value}
      </Text>
      <Text size="s" tone="soft">
        {label}
      </Text>
    </Column>
  );
}

export class UIPromotionHall extends Screen {
  @observable private page = EShowType.HALL;
  @observable private partner: PartnerRecord | undefined;
  /** As shown: lowered here after each withdrawal. */
  @observable private withdrawable: number | string | undefined;
  /**
   * Undefined means not known yet, or that the request failed. Zero is a real answer.
   */
  @observable private monthIncome: number | undefined;
  @observable private dayIncome: number | undefined;
  @observable private hasNews = false;
  /**
   * Posters by game, kept until the screen loads again. A new object is assigned for each
   * addition, as the field itself is what is observed.
   */
  @observable private posters: Partial<Record<GameKind, string>> = {};
  @observable private failedPoster: GameKind | undefined;
  /**
   * The game last passed to choose. It guards against loading twice and is not drawn, so it is not
   * observable.
   */
  private game: GameKind | undefined;
  private readonly games = new UISliderSelect<GameKind>((kind) => this.choose(kind));

  /**
   * The game and the posters are cleared before refreshView, because choose returns early for the
   * kind still held in game and would then load no poster.
   */
  override onLoadCompleted(): void {
    this.page = EShowType.HALL;
    this.partner = this.withdrawable = this.monthIncome = this.dayIncome = this.game = undefined;
    this.posters = {};
    this.hasNews = false;
    this.games.refreshView(
      GAMES.map((kind) => ({ title: gameName(kind), realData: kind })),
      GameKind.go,
    );
    // None of these requests waits for another, so a failure in one leaves the remaining figures
    // to load.
    void this.loadPartner();
    // A successful reply without an amount counts as 0, and a failed one leaves the field
    // undefined and the figure at "--".
    void this.busy(DPromotionMonthIncome.getPromotionMonthIncome()).then((reply) => {
      if (reply.ok) this.monthIncome = reply.data || 0;
    });
    void this.busy(DPromotionDayIncome.getPromotionDayIncome()).then((reply) => {
      if (reply.ok) this.dayIncome = reply.data || 0;
    });
    void this.checkMessages();
  }

  /** No control leads here. */
  async showProportion(): Promise<void> {
    const reply = await this.busy(DPromotionProportion.getPromotionProportion());
    if (!reply.ok) return;
    // A missing list and an empty one are treated alike: a message appears instead of an empty
    // dialog.
    if (reply.data?.length) uicenter.show('UIPromotionProportion', UILayer.sceneTop, { data: reply.data });
    else uicenter.createWaitBox('暂无比例');
  }

  private async loadPartner(): Promise<void> {
    const reply = await this.busy(DPromotionInfo.getPromotionInfo());
    if (!reply.ok) return;
    this.partner = reply.data;
    // Copied out of the record because askForAmount later lowers this value, while partner stays
    // as the server sent it.
    this.withdrawable = reply.data.withdrawable;
  }

  /**
   * Compares the total on the server with the count the message list last stored: with "3" stored
   * and a total of 4, the badge appears. Without a stored count it stops, so no badge shows before
   * the list has been loaded once on this device.
   */
  private async checkMessages(): Promise<void> {
    const seen = await this.own(DCache.readNativeData(SEEN_MESSAGE_COUNT));
    if (!seen) return;
    // One row of the first page is enough, as only the total is used.
    const reply = await this.own(DPromotionWithdrawMessage.reqPromotionWithdrawMessage(1, 1));
    if (reply.ok) this.hasNews = reply.data.total > Number(seen);
  }

  /**
   * Does nothing for the game already chosen. A poster already held is reused, while one that
   * failed is requested again when the player comes back to its game.
   */
  private choose(kind: GameKind): void {
    if (kind === this.game) return;
    this.game = kind;
    if (!this.posters[kind]) void this.loadPoster(kind);
  }

  /**
   * Clearing failedPoster first turns the failure notice back into a pending one during a retry. A
   * successful reply without a picture counts as a failure.
   */
  private async loadPoster(kind: GameKind): Promise<void> {
    this.failedPoster = undefined;
    const reply = await this.busy(DPromotionPoster.getPromotionPoster(kind));
    // The spread reads posters after the await, so two games loading at the same time do not
    // overwrite each other's entry. A late reply is filed under its own kind, whichever game is
    // selected by then.
    if (reply.ok && reply.data?.pic) this.posters = { ...this.posters, [kind]: reply.data.pic };
    else this.failedPoster = kind;
  }

  private async savePoster(address: string | undefined): Promise<void> {
    if (address) await savePicture(this, address);
    else uicenter.createWaitBox('海报生成中');
  }

  /**
   * The amount is checked before the freeze, so a frozen partner with nothing to withdraw hears
   * about the amount.
   */
  private withdraw(): void {
    const incomeNum = Number(this.withdrawable);
    // Written as a negation so that NaN is caught too. Before the partner has loaded, withdrawable
    // is undefined and Number gives NaN, which would slip past a test for "<= 0".
    if (!(incomeNum > 0)) uicenter.createWaitBox('暂无可提现金额');
    else if (this.partner?.status === FROZEN) uicenter.createWaitBox('提现已冻结，请联系客服');
    else this.askForAmount(incomeNum);
  }

  /**
   * The remainder is worked out from the balance at opening, so the callback suits one withdrawal
   * per dialog, which the dialog ensures by removing its button afterwards.
   */
  private askForAmount(incomeNum: number): void {
    const callback = (amount: number) => {
      // With 268.5 available and 100 withdrawn this shows "168.50". toFixed returns text, which is
      // why the field also accepts strings and withdraw converts it back.
      this.withdrawable = yuanMinus(incomeNum, amount).toFixed(2);
      void this.checkMessages();
    };
    uicenter.show('UIPromotionWithdrawal', UILayer.sceneTop, { data: { incomeNum, callback } });
  }

  /**
   * Only the badge is cleared here. The new count is stored by the message list when its page
   * arrives.
   */
  private showMessages(): void {
    this.hasNews = false;
    uicenter.show('UIPromotionMessage', UILayer.sceneTop);
  }

  private renderHall() {
    // Falls back to the game that onLoadCompleted preselects while the slider has no selection.
    const kind = this.games.selected ?? GameKind.go;
    const poster = this.posters[kind];
    // Retry calls loadPoster directly, since choose would ignore the game that is already
    // selected.
    const missing = <Pending failure={this.failedPoster === kind} onRetry={() => this.loadPoster(kind)} />;
    return (
      <>
        <SliderSelect of={this.games} name="box_games" />
        <div class={css.poster}>
          {poster ? (
            <Picture name="img_poster" class={css.picture} src={poster} alt="推广海报" fit="contain" />
          ) : (
            missing
          )}
        </div>
        <Button name="btn_save" icon={Download} onTap={() => this.savePoster(poster)}>
          保存海报
        </Button>
      </>
    );
  }

  private renderCentre() {
    const { partner } = this;
    return (
      <>
        <Line class={css.identity} gap={24}>
          <Avatar src={DUser.avatar} frame={DUser.headBox} nickName={DUser.nickName} size={120} />
          <Column grow gap={4}>
            <Text size="xl" bold clip>
              {DUser.nickName}
            </Text>
            <Text name="label_id" tone="soft">
              ID:{DUser.uid}
            </Text>
          </Column>
          <Tag name="label_level" tone="gold">
            等级 {partner?.level ?? UNKNOWN}
          </Tag>
        </Line>
        <Card title="收益（元）">
          <div class={css.figures}>
            <Figure name="label_day" label="今日收益" value={this.dayIncome} />
            <Figure name="label_month" label="本月收益" value={this.monthIncome} />
            <Figure name="label_total" label="累计收益" value={partner?.totalRevenue} />
          </div>
        </Card>
        <Card>
          <Line>
            <Column grow gap={0}>
              <Text size="s" tone="soft">
                可提现（元）
              </Text>
              <Text name="label_withdrawable" size="xl" tone="cinnabar" bold clip>
                {this.withdrawable ?? UNKNOWN}
              </Text>
            </Column>
            <Button name="btn_withdraw" small onTap={() => this.withdraw()}>
              提现
            </Button>
          </Line>
        </Card>
        <Card flush>
          <Row name="btn_detail" icon={ListOrdered} title="收益明细" onTap={opens('UIPromotionDetail')} />
          <Row name="btn_message" icon={Bell} title="通知" onTap={() => this.showMessages()}>
            <Badge value={this.hasNews} />
          </Row>
        </Card>
      </>
    );
  }

  render() {
    const inHall = this.page === EShowType.HALL;
    // The key changes with the page, so the body is rebuilt on a switch and no element state, such
    // as a scroll position, carries over from the other page.
    return (
      <Page title={inHall ? '首页' : '个人中心'} bare>
        <div key={this.page} class={css.body}>
          {inHall ? this.renderHall() : this.renderCentre()}
        </div>
        <nav class={css.pages}>
          {PAGES.map(({ page, ...button }) => (
            <IconButton
              key={page}
              {...button}
              captioned
              selected={page === this.page}
              onTap={() => (this.page = page)}
            />
          ))}
        </nav>
      </Page>
    );
  }
}
