/*
 * Builds the lobby and orders what happens when it opens. Opening clears the state of the last
 * visit, lets the helpers subscribe and, after a short delay, starts the guide, the banner, the
 * way back to a running game and the pop-ups. The helpers share one Interruptions object, which
 * holds back what would cover a game. Taps on tiles and entries log an event and lead into a hall
 * or to a screen.
 */
import { Flame, GraduationCap, Menu, Newspaper, ShoppingBag, Store, Trophy, Tv } from 'lucide-preact';
import { EXAM_EVENT, stageBus, UI_EVENT } from '#core/events.ts';
import { GAMES } from '#core/games.ts';
import { FNative } from '#core/native/native.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { Purses } from '#halls/frame/purses.tsx';
import { calculate } from '#net/analytics/analytics.ts';
import { followBalances } from '#net/pay/balance.ts';
import { DHallPlayerInfo } from '#net/session/real-name.ts';
import { CSocket } from '#net/socket/socket.ts';
import { Guidance, offerGuideReward } from '#play/online/reward.ts';
import { GameKind, PLAYABLE_KINDS, type PlayableKind } from '#protocol/kinds.ts';
import { Emblem } from '#ui/art/emblems.tsx';
import { backPress } from '#ui/exit-guard.ts';
import { EHallBtnType, HallResLoad } from '#ui/hall-table.ts';
import { IconButton, Tap } from '#ui/kit/button.tsx';
import { Column, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Avatar } from '#ui/kit/picture.tsx';
import { BgmType } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { type DGuidance, UIGuidance } from '#ui/widgets/guidance.tsx';
import { Banner } from './banner.tsx';
import { lobbyOffers } from './editions.ts';
import { EventEntries } from './event-entries.tsx';
import { Interruptions } from './interruptions.ts';
import css from './lobby.module.css';
import { countsAndOpens, MoreMenu } from './more-menu.tsx';
import { askForNotifications, beginGuide } from './newcomer.ts';
import { PopupChain } from './popup-chain.ts';
import { checkNewYear } from './red-packet.ts';
import { offerResume } from './resume.ts';
import { Unread } from './unread.ts';

const SETTLE_MS = 100;

function enterGame(kind: PlayableKind): void {
  calculate.sendEvent(`home_${GAMES[kind].key}`);
  // Sudoku is counted as module 2 and the other games together as module 1; the competitions below
  // are 3.
  calculate.sendApiEvent('MODULE', kind === GameKind.sudoku ? 2 : 1, 1);
  uicenter.enterHall(HallResLoad.getGameResType(kind));
}

function enterCompetitions(): void {
  calculate.sendEvent('home_match');
  calculate.sendApiEvent('MODULE', 3, 1);
  uicenter.enterHall(EHallBtnType.COMPETITION);
}

function enterNews(): void {
  calculate.sendEvent('home_news');
  uicenter.enterHall(EHallBtnType.NEWS);
}

function enterCourses(): void {
  calculate.sendEvent('home_teach');
  uicenter.enterHall(EHallBtnType.TEACHING);
}

/**
 * countsAndOpens returns a handler. The avatar takes it as it is, while the purses call it at
 * once, because their event name is put together from the control that was tapped.
 */
function UserPanel({ currencies }: { currencies: boolean }) {
  return (
    <header class={css.user} data-name="view_user">
      <Tap name="view_header" label="个人信息" onTap={countsAndOpens('MineMessage', 'home_head')}>
        <Avatar src={DUser.avatar} nickName={DUser.nickName} frame={DUser.headBox} size={96} />
      </Tap>
      <Column gap={0} grow>
        <Text name="label_name" size="l" bold clip>
          {DUser.nickName}
        </Text>
        <Text name="label_id" size="s" tone="soft" clip>
          ID:{DUser.uid}
        </Text>
      </Column>
      {currencies && <Purses onTap={(control) => countsAndOpens('Mall', `home_${control}`)()} />}
    </header>
  );
}

function GameTile({ kind }: { kind: PlayableKind }) {
  // The key gives the tile its name, its colour variable and its event. The newcomer's guide looks
  // for the same btn_ name, so the two must change together.
  const { key, name } = GAMES[kind];
  return (
    <Tap
      name={`btn_${key}`}
      class={css.tile}
      style={{ backgroundColor: `var(--${key})` }}
      onTap={() => enterGame(kind)}
    >
      <span>{name}</span>
      <Emblem kind={kind} />
    </Tap>
  );
}

/** The lobby. It stays open under every hall. */
export class HallScene extends Screen {
  private readonly unread = new Unread(this);
  private readonly banner = new Banner(this);
  private readonly events = new EventEntries(this);
  private readonly interruptions = new Interruptions(this);
  /**
   * Comes after events and interruptions, because fields are set in the order they are written and
   * this one reads both.
   */
  private readonly chain = new PopupChain(this, this.events, this.interruptions);
  @observable private menuOpen = false;
  @observable private guide: DGuidance | undefined;
  private openedBefore = false;

  override bgmType(): BgmType {
    return BgmType.hall;
  }

  /**
   * Runs at each opening of the same object, so whatever the last visit left has to be cleared
   * here.
   */
  override onLoadCompleted(): void {
    calculate.sendApiEvent('LOBBY');
    askForNotifications();
    FNative.enterGame();
    CSocket.pause = false;
    followBalances(this);
    this.guide = undefined;
    this.menuOpen = false;
    // The reset goes before the two requests for new counts, so that it cannot follow their
    // answers.
    this.unread.reset();
    this.unread.refreshTotal();
    void this.unread.askActivities();
    this.listen(stageBus, UI_EVENT.REFRESH_PROMOTION_STATUS, (status) => (this.unread.partner = status));
    // Leaving an exam may leave something to return to, so the offer is made again without
    // reopening the lobby.
    this.listen(stageBus, EXAM_EVENT.EXAM_LEFT, () => void offerResume(this, this.interruptions));
    this.events.listen();
    this.interruptions.listen();
    this.chain.listen();
    // Started after the listeners are in place: the steps of the pop-up chain report through the
    // bus, and the chain must hear them.
    this.after(SETTLE_MS, this.welcome);
    // The flag is not cleared with the rest, so delayCheck runs at the first opening alone.
    if (!this.openedBefore) FNative.delayCheck();
    this.openedBefore = true;
  }

  /** Whatever may pop up waits until the loading scene has cleared the stage. */
  private async welcome(): Promise<void> {
    // Read once, so that the choices before and after the wait for offerResume rest on the same
    // state.
    const { guideState } = DUser;
    DUser.guidance = guideState;
    if (guideState === Guidance.Newcomer) this.guideNewcomer();
    // Not awaited, so that a slow picture list does not delay the way back to a game.
    void this.banner.load();
    // The way back to a running game comes first; the rest waits until that game is over.
    await offerResume(this, this.interruptions);
    // RewardShown leads to the reward offer in place of the chain. A newcomer gets neither, having
    // the guide already, and any other state starts the chain.
    if (guideState === Guidance.RewardShown) this.interruptions.whenFree(offerGuideReward);
    else if (guideState !== Guidance.Newcomer) void this.chain.start();
    // Outside the choice above, so it is checked in each guide state. It is handed the
    // interruptions, as the other offers are.
    void checkNewYear(this, this.interruptions);
  }

  private guideNewcomer(): void {
    // Each target is the name of a game tile, and its click does the same as a tap on that tile,
    // the event included.
    this.guide = beginGuide(
      PLAYABLE_KINDS.map((kind) => ({ target: `btn_${GAMES[kind].key}`, clickFun: () => enterGame(kind) })),
    );
    // A user whose real name is confirmed is done here. For others the request waits until no
    // board or question is open.
    if (DUser.isRealAuth) return;
    this.interruptions.whenFree(() => void DHallPlayerInfo.reqHallPlayerInfo());
  }

  override onBackPress(): void {
    // Back goes to the exit guard instead of the way the base screen handles it, since the lobby
    // has to stay open under the halls.
    backPress();
  }

  private openMenu(): void {
    calculate.sendEvent('home_more');
    this.menuOpen = true;
    // The total may have changed since the lobby opened, so it is asked for again with the menu.
    this.unread.refreshTotal();
  }

  render() {
    // Each entry that an edition may lack hangs on one of these flags. With sudoku false, for
    // instance, the filter drops the sudoku tile and keeps the other games.
    const offers = lobbyOffers();
    return (
      <>
        <Page bare class={css.lobby}>
          <UserPanel currencies={offers.currencies} />
          <div class={css.center} data-name="view_center">
            {this.banner.render()}
            <div class={css.tiles}>
              {PLAYABLE_KINDS.filter((kind) => kind !== GameKind.sudoku || offers.sudoku).map((kind) => (
                <GameTile key={kind} kind={kind} />
              ))}
            </div>
            {this.events.renderStrip()}
            <nav class={css.entries}>
              <IconButton
                name="box_competition"
                icon={Trophy}
                label="赛事"
                captioned
                size={50}
                onTap={enterCompetitions}
              />
              <IconButton name="btn_news" icon={Newspaper} label="资讯" captioned size={50} onTap={enterNews} />
              {offers.courses && (
                <IconButton
                  name="btn_teaching"
                  icon={GraduationCap}
                  label="课程"
                  captioned
                  size={50}
                  onTap={enterCourses}
                />
              )}
              <IconButton
                name="btn_watch"
                icon={Tv}
                label="观战"
                captioned
                size={50}
                onTap={countsAndOpens('UILiveHall', 'home_watch')}
              />
            </nav>
          </div>
          <nav class={css.bottom}>
            {offers.shop && (
              <IconButton
                name="btn_mall"
                icon={Store}
                label="商城"
                captioned
                onTap={countsAndOpens('Mall', 'home_mall')}
              />
            )}
            {offers.market && (
              <IconButton
                name="btn_market"
                icon={ShoppingBag}
                label="集市"
                captioned
                onTap={countsAndOpens('Ambitus', 'home_market')}
              />
            )}
            {this.events.renderSignButton()}
            <IconButton
              name="btn_popular"
              icon={Flame}
              label="人气"
              captioned
              onTap={countsAndOpens('UIPopularityRank', 'home_more_popular')}
            />
            <IconButton
              name="btn_more"
              icon={Menu}
              label="更多"
              captioned
              badge={this.unread.total}
              onTap={() => this.openMenu()}
            />
          </nav>
        </Page>
        {this.guide && <UIGuidance step={this.guide} onClose={() => (this.guide = undefined)} />}
        {this.menuOpen && <MoreMenu unread={this.unread} onClose={() => (this.menuOpen = false)} />}
      </>
    );
  }
}
