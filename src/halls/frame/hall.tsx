/*
 * Draws the home screen of a game from a table that a subclass supplies, and runs whatever is
 * tapped on it. A showing resets the panel and the unread count, starts the listeners, and asks
 * the server its questions once the page has been painted. Answers land in observed fields, from
 * which the badges are drawn. Taps on the entries pass through `tap`, which closes the more panel
 * and hands over to runControl, where refusals, analytics and bans are settled before the action
 * runs.
 */
import { ChevronLeft, Menu } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { DVersion } from '#core/config/build.ts';
import { Dispatcher, VEKU_EVENT } from '#core/events.ts';
import { GAMES } from '#core/games.ts';
import { DUser } from '#core/user.ts';
import { FUtils } from '#core/util/utils.ts';
import { observable } from '#engine/observable.ts';
import { painted } from '#engine/painted.ts';
import { calculate } from '#net/analytics/analytics.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { tellFailure } from '#net/http/failure.ts';
import { followBalances } from '#net/pay/balance.ts';
import type { PlayableKind } from '#protocol/kinds.ts';
import { Emblem } from '#ui/art/emblems.tsx';
import { Badge } from '#ui/kit/badge.tsx';
import { IconButton, Tap } from '#ui/kit/button.tsx';
import { cx } from '#ui/kit/classes.ts';
import { Sheet } from '#ui/kit/dialog.tsx';
import { Page } from '#ui/kit/page.tsx';
import { uicenter } from '#ui/uicenter.ts';
import { Marquee, MarqueeScript } from '#ui/widgets/marquee.tsx';
import { HallPanel } from '../hall-panel.ts';
import type { Certification } from './certification.ts';
import { closeCourtWindow, type Edition, isEdition } from './editions.ts';
import { hallEvent, showMall } from './entries.ts';
import { type HallControl, type HallEntry, isGrey, offered, runControl } from './entry.ts';
import { gameColor } from './ground.ts';
import { NewcomerGuide } from './guide.tsx';
import css from './hall.module.css';
import { UserBar } from './user-bar.tsx';

/** All that tells one game's hall from another's. */
export interface HallTable {
  /**
   * Chooses the game's name, colour and emblem, and goes into the hall's requests and event names.
   */
  kind: PlayableKind;
  /** The line under the game's name. */
  motto: string;
  /** Opens the player's own card. */
  card(player: { id: string; visitId: string }): void;
  /** The level beside the name, where it is not the game's usual one. */
  rank?(): string;
  /** The quick match: the large tile, at which the guide points. */
  lead: HallEntry;
  /** Up to three upright tiles. */
  matches: readonly HallEntry[];
  /** Wide tiles, two in a row. */
  practice: readonly HallEntry[];
  /**
   * Small captioned icons below the tiles.
   */
  shortcuts: readonly HallEntry[];
  /** The bottom bar, between back and more. */
  bar: readonly HallEntry[];
  /** The more panel. Its button goes when an edition hides all of these. */
  more: readonly HallEntry[];
  /**
   * Without it the hall asks for no audit, and the user bar shows the player as not certified.
   */
  certification?: Certification;
  /** The hall runs the game's notices. */
  marquee?: boolean;
  /** Under the game's name, whose place it takes on a short screen. */
  banner?(): ComponentChildren;
  /** The partner platform starts quick matches from this hall. */
  partnerMatches?: boolean;
  /** Where the currencies are hidden, besides partner editions and apps without a shop. */
  currenciesHiddenIn?: readonly Edition[];
  /** After the back button has closed the hall; the back key skips it. */
  onLeft?(): void;
}

/**
 * How many times the notices are to run after they arrive.
 */
const MARQUEE_ROUNDS = 2;
/**
 * The guide appears only at 0, so this value keeps it away.
 */
const GUIDE_SKIPPED = 1;

/** The home screen of a game. */
export abstract class GameHall extends HallPanel {
  /**
   * A subclass field is set only after the fields of this class. The initialisers below must
   * therefore not read the table, nor `kind`, which depends on it.
   */
  protected abstract readonly table: HallTable;
  private readonly notices = new MarqueeScript(this);
  private readonly guide = new NewcomerGuide(this);
  /**
   * Counts unread messages for the badge on the more button and for entries whose badge is
   * `unread`.
   */
  @observable private unread = 0;
  @observable private moreOpen = false;

  protected get kind(): PlayableKind {
    return this.table.kind;
  }

  /**
   * The order matters in three places. The certification starts before its first refresh, the
   * listener for GAME_AGAIN stands before that event is sent, and the guide's state is settled
   * before the guide is offered.
   */
  override onLoadCompleted(): void {
    const { lead, certification, partnerMatches } = this.table;
    const quickMatch = () => runControl(lead, this);
    this.moreOpen = false;
    this.unread = 0;
    followBalances(this);
    certification?.start();
    // The requests wait for the first painting, so they do not hold up the page. The wait is owned
    // by the hall, like the requests that follow.
    void this.own(painted()).then(() => this.ask());
    if (partnerMatches) this.listen(Dispatcher, VEKU_EVENT.GAME_AGAIN, quickMatch);
    // Must come before the offer below, which reads this value at once.
    if (isEdition('partner')) DUser.guidance = GUIDE_SKIPPED;
    // Starts the first match without a tap, through the listener registered above.
    if (this.isPartnerDriven) Dispatcher.dispatch(VEKU_EVENT.GAME_AGAIN);
    // The guide's click runs the same control as a tap on the lead tile, with its event and its
    // ban check.
    this.guide.offer([{ target: lead.name, clickFun: quickMatch }]);
  }

  /**
   * Takes both a hall that allows partner matches and the special partner build. The first
   * condition also ensures that the listener for the event exists.
   */
  private get isPartnerDriven(): boolean {
    return Boolean(this.table.partnerMatches) && DVersion.checkIsVekuSpecail();
  }

  /** The hall's own questions. */
  protected ask(): void {
    // The questions run side by side, and none waits for another. A failure of one leaves the
    // others alone.
    const { certification, marquee } = this.table;
    void this.askUnread();
    void certification?.refresh();
    if (marquee) void this.askNotices();
  }

  private async askUnread(): Promise<void> {
    const reply = await this.own(LHttpAPI.getUnReadMessage(String(this.kind), FUtils.getPhoneType()));
    // On a failure the count stays as it was, which is 0 after a fresh showing.
    if (reply.ok) this.unread = reply.data.number;
    else tellFailure(reply);
  }

  private async askNotices(): Promise<void> {
    const reply = await this.own(LHttpAPI.getGameMarquee(this.kind));
    if (!reply.ok) return tellFailure(reply);
    // A null list counts as no notices.
    this.notices.startLoopByNum(reply.data?.map(({ content }) => content) ?? [], MARQUEE_ROUNDS);
  }

  /** Some editions open the hall in place of the lobby: closing it alone would leave nothing. */
  override onBackPress(): void {
    // With the lobby on show beneath, closing is enough, and `onLeft` is not called. Otherwise the
    // key does what the back button does.
    if (uicenter.checkShowUI('HallScene')) this.close();
    else this.leave();
  }

  private leave(): void {
    if (isEdition('court')) {
      // In the chess-court build the whole window goes, so the hall itself is not closed and
      // `onLeft` does not run.
      closeCourtWindow();
      return;
    }
    this.close();
    // Called after the close, so a screen opened here is not covered by the hall.
    this.table.onLeft?.();
  }

  /**
   * Does not go through `tap`, which would shut the panel.
   */
  private openMore(): void {
    calculate.sendEvent(hallEvent(this.kind, 'more'));
    this.moreOpen = true;
  }

  /**
   * Accepts controls without a name or icon too, such as the avatar and the currencies. The panel
   * closes before the action runs, so it does not stay open over a screen that the action shows.
   */
  private tap(control: HallControl & Pick<HallEntry, 'badge'>): void {
    this.moreOpen = false;
    // Cleared at the tap, without waiting for the messages to be read.
    if (control.badge === 'unread') this.unread = 0;
    runControl(control, this);
  }

  /**
   * A function is called during each drawing, so the certification's dot follows its observed
   * field.
   */
  private badgeOf({ badge }: HallEntry): number | boolean | undefined {
    return badge === 'unread' ? this.unread : badge?.();
  }

  /**
   * Grey is only a look: the tile still takes the tap, and runControl decides whether to refuse
   * it.
   */
  private tile(entry: HallEntry, look: string | undefined) {
    const { name, label, hint, icon: Icon } = entry;
    return (
      <Tap key={name} name={name} class={cx(look, isGrey(entry) && css.grey)} onTap={() => this.tap(entry)}>
        <span class={css.seal}>
          <Icon strokeWidth={1.6} aria-hidden />
          <Badge value={this.badgeOf(entry)} corner />
        </span>
        <span class={css.words}>
          <strong>{label}</strong>
          <small>{typeof hint === 'function' ? hint() : hint}</small>
        </span>
      </Tap>
    );
  }

  /**
   * Leaves out entries hidden in the running edition. The caller of `tile` must do that itself.
   */
  private icons(entries: readonly HallEntry[], size?: number) {
    return offered(entries).map((entry) => (
      <IconButton
        key={entry.name}
        name={entry.name}
        class={cx(isGrey(entry) && css.grey)}
        icon={entry.icon}
        label={entry.label}
        captioned
        size={size}
        badge={this.badgeOf(entry)}
        onTap={() => this.tap(entry)}
      />
    ));
  }

  private renderUser() {
    const { kind, card, rank, certification, currenciesHiddenIn = [] } = this.table;
    // Both ids are the player's own: he is looking at his own card.
    const showCard = () => card({ id: DUser.playerId, visitId: DUser.playerId });
    return (
      <UserBar
        rank={rank?.() ?? DUser[GAMES[kind].rankField]}
        certified={certification?.isCertified ?? false}
        onAvatar={() => this.tap({ event: hallEvent(kind, 'head'), run: showCard })}
        onCurrency={
          isEdition('shopless', 'partner', ...currenciesHiddenIn)
            ? undefined
            : (control) => this.tap({ event: hallEvent(kind, control), run: () => showMall(kind) })
        }
      />
    );
  }

  /**
   * The lead tile is not filtered by edition, so the guide has its target everywhere. The tiles in
   * the lists and the icons are filtered. The more panel is drawn beside the page and only while
   * open, and the guide comes last.
   */
  render() {
    const { kind, motto, lead, matches, practice, shortcuts, bar, more } = this.table;
    return (
      <div style={gameColor(kind)}>
        <Page bare class={css.hall}>
          <div class={css.top}>
            {this.renderUser()}
            <div class={css.masthead}>
              <div>
                <h1 style={{ '--letters': GAMES[kind].name.length }}>{GAMES[kind].name}</h1>
                <p>{motto}</p>
              </div>
              <Emblem kind={kind} />
            </div>
            {this.table.banner?.()}
            <div class={css.notices}>
              <Marquee of={this.notices} />
            </div>
          </div>
          <div class={css.middle} data-name="box_middle">
            {this.tile(lead, css.lead)}
            <div class={css.matches}>{offered(matches).map((entry) => this.tile(entry, css.match))}</div>
            <div class={css.practice}>{offered(practice).map((entry) => this.tile(entry, css.wide))}</div>
            <nav class={css.shortcuts}>{this.icons(shortcuts, 46)}</nav>
            {this.isPartnerDriven && <div class={css.cover} data-name="box_touch" />}
          </div>
          <nav class={css.bar} data-name="box_bottom">
            <IconButton name="btn_back" icon={ChevronLeft} label="返回" captioned onTap={() => this.leave()} />
            {this.icons(bar)}
            {offered(more).length > 0 && (
              <IconButton
                name="btn_more"
                icon={Menu}
                label="更多"
                captioned
                badge={this.unread}
                onTap={() => this.openMore()}
              />
            )}
          </nav>
        </Page>
        {this.moreOpen && (
          <Sheet title="更多" onClose={() => (this.moreOpen = false)}>
            <div class={css.more} data-name="box_more">
              {this.icons(more, 52)}
            </div>
          </Sheet>
        )}
        {this.guide.render()}
      </div>
    );
  }
}
