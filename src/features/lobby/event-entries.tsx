/*
 * Runs the lobby's entries for the daily sign-in, the seven-day gift, the two seasonal events and
 * the lottery. Bus events refresh the two dots, and a tap on a sign-in or event asks the server
 * before a window opens. What the server says of an activity is kept and decides, together with
 * the sign-in dot, which entries stand in the bar and in the strip.
 */
import { CalendarCheck, CalendarHeart, Candy, FerrisWheel, Flower2, type LucideIcon } from 'lucide-preact';
import { EHallWindow, stageBus, UI_EVENT } from '#core/events.ts';
import { observable } from '#engine/observable.ts';
import { showRoulette } from '#net/activities/lottery.ts';
import { DDailSignInfo, DWorkSignInfo } from '#net/activities/sign-in.ts';
import { calculate } from '#net/analytics/analytics.ts';
import { DActivityType } from '#protocol/replies/events.ts';
import { Badge } from '#ui/kit/badge.tsx';
import { IconButton, Tap } from '#ui/kit/button.tsx';
import { UILayer } from '#ui/layers.ts';
import type { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { lobbyOffers } from './editions.ts';
import css from './lobby.module.css';

/**
 * getMonth counts from 0, so 4 is May.
 */
const MAY = 4;
const isMay = () => new Date().getMonth() === MAY;

type ActivityScreen = 'UIWorkSign' | 'UIChildrenSign' | 'UIMotherSign';

function enterLottery(): void {
  calculate.sendEvent('home_roulette');
  void showRoulette();
}

/** The lobby's ways to the sign-ins, the seasonal events and the lottery, with their dots. */
export class EventEntries {
  @observable private unsigned = false;
  @observable private prizeWaits = false;
  /**
   * What the server last said of each activity. One that was not asked about yet is on offer, except that one event
   * has two dresses: carnations in the month of Mother's Day, and sweets otherwise.
   */
  @observable private running: Partial<Record<ActivityScreen, boolean>> = {
    UIMotherSign: isMay(),
    UIChildrenSign: !isMay(),
  };

  constructor(private readonly lobby: Screen) {}

  /** At each opening of the lobby. */
  listen(): void {
    // The dots go out until they are refreshed, while running keeps what was learned at an earlier
    // opening.
    this.unsigned = this.prizeWaits = false;
    this.lobby.listen(stageBus, UI_EVENT.HALL_SIGN, () => this.refreshSignDot());
    this.lobby.listen(stageBus, UI_EVENT.REFRESH_HALL_ACTIVITY_POT, () => this.refreshPrizeDot());
  }

  async refreshSignDot(): Promise<void> {
    const reply = await this.lobby.own(DDailSignInfo.req());
    // State 0 means that today is not signed yet. A failed reply leaves the dot as it was.
    if (reply.ok) this.unsigned = reply.data.state === 0;
  }

  /**
   * Lets the pop-up chain, which is handed this object, open the candy event without a tap.
   */
  openCandyEvent(): Promise<void> {
    return this.openActivity('UIChildrenSign');
  }

  /**
   * Asks twice in turn, because the pot is looked up by the id of the running activity. If there
   * is no id or a request fails, the dot keeps its last state.
   */
  private async refreshPrizeDot(): Promise<void> {
    const activity = await this.lobby.own(DWorkSignInfo.reqSignData(DActivityType.exchange));
    if (!activity.ok || !activity.data?.activityId) return;
    const pot = await this.lobby.own(DWorkSignInfo.getPotState(activity.data.activityId));
    // Either flag at 1 lights the dot, which both seasonal entries show.
    if (pot.ok) this.prizeWaits = pot.data.games === 1 || pot.data.login === 1;
  }

  private async openDailySign(): Promise<void> {
    calculate.sendEvent('home_check');
    // Asked again at the tap, so that the window gets the present state and not the one behind the
    // dot.
    const reply = await this.lobby.own(DDailSignInfo.req());
    if (!reply.ok) return;
    if (reply.data.stepSwitch === 1) uicenter.show('UIDailySign', UILayer.sceneTop, { data: reply.data });
    else uicenter.createWaitBox('敬请期待');
  }

  private async openActivity(screen: ActivityScreen): Promise<void> {
    // Candy and carnations are both of the exchange type; they differ in the screen that opens and
    // in the key kept in running.
    const type = screen === 'UIWorkSign' ? DActivityType.sign : DActivityType.exchange;
    const reply = await this.lobby.own(DWorkSignInfo.reqSignData(type));
    if (!reply.ok) return;
    const activityId = reply.data?.activityId;
    // An answer without an id is stored as false, which takes the entry out of the strip; a failed
    // request does not get this far.
    this.running = { ...this.running, [screen]: Boolean(activityId) };
    if (screen === 'UIWorkSign') void this.refreshSignDot();
    if (activityId) uicenter.show(screen, UILayer.sceneTop, { data: activityId });
    // Sent even if no window was shown, since the pop-up chain waits for this event to take its
    // next step.
    stageBus.event(UI_EVENT.HALL_WINDOW, EHallWindow.ACTIVITY);
  }

  /** A running sign activity takes the daily sign-in's place in the bar, once today is signed. */
  private get activityInBar(): boolean {
    // The bar wants a definite true. Before the first answer UIWorkSign is undefined, so it stands
    // in the strip, and it moves to the bar once the server has confirmed it and no sign-in is
    // due.
    return this.running.UIWorkSign === true && !this.unsigned;
  }

  renderSignButton() {
    return this.activityInBar ? (
      <IconButton
        name="btn_work_sign"
        icon={CalendarHeart}
        label="七日礼"
        captioned
        onTap={() => this.openActivity('UIWorkSign')}
      />
    ) : (
      <IconButton
        name="btn_sign"
        icon={CalendarCheck}
        label="签到"
        captioned
        badge={this.unsigned}
        onTap={() => this.openDailySign()}
      />
    );
  }

  renderStrip() {
    const entry = (name: string, Icon: LucideIcon, label: string, onTap: () => unknown, dot = false) => (
      <Tap name={name} onTap={onTap}>
        <Icon size={36} strokeWidth={1.9} aria-hidden />
        {label}
        <Badge name="img_sign_unread" value={dot} />
      </Tap>
    );
    // Just an explicit false hides an entry, so one that is still undefined is shown.
    const activity = (screen: ActivityScreen, name: string, icon: LucideIcon, label: string, dot?: boolean) =>
      this.running[screen] !== false && entry(name, icon, label, () => this.openActivity(screen), dot);
    return (
      <nav class={css.events} aria-label="限时活动">
        {!this.activityInBar && activity('UIWorkSign', 'btn_work_sign', CalendarHeart, '七日礼')}
        {activity('UIChildrenSign', 'btn_children_sign', Candy, '糖果节', this.prizeWaits)}
        {activity('UIMotherSign', 'btn_mother_sign', Flower2, '康乃馨', this.prizeWaits)}
        {lobbyOffers().lottery && entry('box_roulette', FerrisWheel, '抽奖', enterLottery)}
      </nav>
    );
  }
}
