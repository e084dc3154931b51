/*
 * Shows the waiting screen of a search for an opponent and keeps that search in step with the
 * server. Loading it registers the listeners, sends the request that fits `DRoom.nextType` and
 * starts the clock. `requestId` ties the parts together: it is set by `search`, cleared once the
 * search is answered or cancelled, and read wherever the search must be withdrawn. Cancelling,
 * running out of time and a new login all have to allow for a pairing that the server has already
 * made. Subclasses supply the table of searches and handle the pairing itself.
 */
import { CircleHelp } from 'lucide-preact';
import { SOCKET_EVENT, stageBus, UI_EVENT } from '#core/events.ts';
import { gameName } from '#core/games.ts';
import { GameUtils } from '#core/text/game-text.ts';
import { FTimer } from '#core/time/timer.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { CNoticMgr } from '#net/messages/notices.ts';
import { hear } from '#net/socket/hear.ts';
import { answerTo, leave } from '#net/socket/said.ts';
import { CSocket } from '#net/socket/socket.ts';
import { GameRespCode } from '#protocol/codes.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import type { GameRecord } from '#protocol/game.ts';
import { type GameKind, isPlayableKind, RoomType } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { Emblem } from '#ui/art/emblems.tsx';
import { Button } from '#ui/kit/button.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Avatar } from '#ui/kit/picture.tsx';
import { Hold, UILayer, uiCreateGroup } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { DRoom } from '../model/room.ts';
import { seekAfterLogin, seekOwnGame } from '../online/own-game.ts';
import { levelText } from './level-text.ts';
import css from './matchmaking.module.css';

/**
 * `competitionType` affects just the heading; the search goes by the room type and rule in
 * `DRoom`.
 */
export interface MatchData {
  gameType: GameKind;
  competitionType?: number;
}

/** Sends the search request and gives its id. */
export type Search = (kind: GameKind, ruleId: Id) => string;

export const SEARCHES: Partial<Record<RoomType, Search>> = {
  [RoomType.FAST]: (kind, ruleId) => CSocket.reqQuickJoin(kind, ruleId),
  [RoomType.RANK]: (kind, ruleId) => CSocket.reqRankMatch(kind, ruleId),
  [RoomType.MATCH]: (kind, ruleId) => CSocket.reqJoinMatch(ruleId, kind),
};

const WAIT_LIMIT_SECONDS = 60;
const TICK_MS = 200;
/** A pairing may cross the cancel on its way. */
const PAIRING_DELAY_MS = 1000;
const TITLED_COMPETITIONS: readonly (number | undefined)[] = [0, 1];

/** Searches for an opponent, on the terms in `DRoom`, until one is found or the player gives up. */
export abstract class MatchScreen extends Screen<MatchData> {
  /**
   * A room type without an entry sends nothing, and the screen then waits without a request id.
   */
  protected abstract readonly searches: Partial<Record<RoomType, Search>>;
  @observable private waited = 0;
  /** The search, until the server has ended it. */
  private requestId = '';
  /**
   * Set when the time limit cancels the search, so that `cancelMatch` closes this screen alone and
   * not the group with the reminder.
   */
  private timedOut = false;
  /** He has given the search up, and there is no answer yet. */
  private isCancelling = false;
  private readonly cdTimer = new FTimer(this);

  protected abstract onQuickJoin(game: GameRecord | undefined, message: DGameResp): void;
  protected abstract onJoinMatch(game: GameRecord | undefined, message: DGameResp): void;

  override onLoadCompleted(_data: MatchData): void {
    // `onAnswered` is registered ahead of the subclass handlers because it keeps `requestId` up to
    // date, which cancelling from those handlers relies on.
    for (const op of [GameOp.QUICK_JOIN, GameOp.JOIN_MATCH] as const) hear(this, op, this.onAnswered);
    hear(this, GameOp.QUICK_JOIN, this.onQuickJoin);
    hear(this, GameOp.JOIN_MATCH, this.onJoinMatch);
    this.listen(stageBus, UI_EVENT.STOP_SERVER_PUSH, this.onStopServer);
    hear(this, GameOp.MATCH_USER_ENTER_STATUS, () => void this.onRivalEntered());
    this.listen(CSocket, SOCKET_EVENT.LOGIN_SUCCESS, () => void this.onSocketLogined());
    // Sent after the listeners are in place, so that no answer can be missed.
    this.search();
    // Where another game closes the screen, the search would bring a second one.
    this.onRelease(() => this.leaveSearch());
    this.timedOut = false;
    this.isCancelling = false;
    this.waited = 0;
    const onTick = (seconds: number) => {
      // Keeps the counter within the limit: a late tick at 61 still shows 60.
      this.waited = Math.min(seconds, WAIT_LIMIT_SECONDS);
    };
    this.cdTimer.initTimer(0, WAIT_LIMIT_SECONDS, TICK_MS, onTick, () => this.onTimeOut());
  }

  override get hold(): Hold {
    return Hold.search;
  }

  override onBackPress(): void {
    this.onCancelClick();
  }

  protected onCancelClick(): void {
    void this.cancelMatch();
  }

  protected closeGroup(): void {
    uicenter.clearGroup(uiCreateGroup.match);
  }

  private search(): void {
    const { nextType, joinRule } = DRoom;
    const ruleId = joinRule?.id;
    // The id is empty when there is no rule id, no search for the room type, or the request did
    // not go out. A rule id of 0 still searches, as the test is for `undefined` alone.
    this.requestId = ruleId === undefined ? '' : (this.searches[nextType]?.(this.data.gameType, ruleId) ?? '');
  }

  private onAnswered(_: unknown, { code, request_id }: DGameResp): void {
    // An answer without a request id counts as meant for this search. With "b" pending, one for
    // "a" is another's and leaves "b" in place.
    const isOther = !!request_id && request_id !== this.requestId;
    // A stopped search keeps its id, because the subclass may still cancel it by that id.
    if (!isOther && code !== GameRespCode.SEARCH_STOPPED) this.requestId = '';
  }

  /** The server may have found an opponent, go on with the search, or have forgotten it with its connection. */
  private async onSocketLogined(): Promise<void> {
    // Must run before the id is cleared, since it reads the id to withdraw the old search.
    this.leaveSearch();
    this.requestId = '';
    // Looked for before searching again, because the old search may already have led to a game and
    // a new one could bring a second.
    if (await seekOwnGame(this)) return;
    if (this.isCancelling) this.close();
    else this.search();
  }

  /** It may outlive its connection, and would bring a game that nobody wants. */
  private leaveSearch(): void {
    // Copied, because `onSocketLogined` clears the field right afterwards while the callback may
    // still need the old id.
    const { requestId } = this;
    if (requestId) leave(requestId, GameOp.CANCEL, () => CSocket.reqCancel(requestId));
  }

  private async cancelMatch(): Promise<void> {
    // Stays empty when there is no search to cancel or when the cancel could not be sent.
    const cancelId = this.requestId && CSocket.reqCancel(this.requestId);
    if (!cancelId) {
      // With a search still pending, its outcome can be known only after the next login, so the
      // look for a game waits until then. Without one it is made at once. The screen closes in
      // both cases.
      if (this.requestId) seekAfterLogin();
      else void seekOwnGame();
      this.close();
      return;
    }
    // Set before waiting, so that a login in the meantime closes the screen instead of starting a
    // new search.
    this.isCancelling = true;
    const answer = await this.busy(answerTo(GameOp.CANCEL, cancelId));
    // Without an answer `isCancelling` stays set, and `onSocketLogined` finishes the closing after
    // the next login.
    if (!answer) return;
    this.isCancelling = false;
    // Cleared so that the release of the screen does not withdraw the same search again.
    this.requestId = '';
    if (answer.code !== GameRespCode.SUCCESS) {
      if (answer.msg) uicenter.createWaitBox(answer.msg);
      // A refused cancel can mean that a pairing is on its way. The screen stays for 1000 ms to
      // receive it, and then looks for a game elsewhere.
      this.after(PAIRING_DELAY_MS, () => this.seekOtherGame());
    } else if (this.timedOut) {
      // The reminder stays until it has been read.
      this.close();
    } else {
      this.closeGroup();
    }
  }

  /** The refusal speaks of an opponent, but no pairing has come: he waits in another game, a competition's say. */
  private async seekOtherGame(): Promise<void> {
    // When a game is found the group is left alone here, as `seekOwnGame` has taken over.
    if (!(await seekOwnGame(this))) this.closeGroup();
  }

  /** A rival has come to their competition game, for which this search ends. */
  private async onRivalEntered(): Promise<void> {
    if (await seekOwnGame(this)) uicenter.createWaitBox('您的比赛对局已经开始');
  }

  private onTimeOut(): void {
    // Must be set before `cancelMatch`, which may read it to decide how much to close.
    this.timedOut = true;
    void this.cancelMatch();
    uicenter.show('RemindDialog', UILayer.sceneTop, { group: uiCreateGroup.match });
  }

  private onStopServer(): void {
    // Goes through `onCancelClick` and not `cancelMatch`, so a subclass that refuses to cancel
    // does so here as well.
    this.onCancelClick();
    void CNoticMgr.checkPreTip();
  }

  private get heading(): string {
    const { gameType, competitionType } = this.data;
    if (DRoom.nextType === RoomType.SOLVE) return '围棋解题';
    // Competition types 0 and 1 are titled as a competition; another number or none gives the
    // plain title of a game.
    return `${gameName(gameType)}${TITLED_COMPETITIONS.includes(competitionType) ? '赛事' : '对弈'}`;
  }

  private get ruleText(): string {
    const { nextType, joinRule: rule } = DRoom;
    if (!rule) return '';
    // `gameTime` stands in when the rule has no `gameMinute`; a `gameMinute` of 0 is kept.
    const timed = { ...rule, gameMinute: rule.gameMinute ?? rule.gameTime };
    return GameUtils.getMatchDesc(timed, rule.type ?? this.data.gameType, nextType).trim();
  }

  render() {
    const { gameType } = this.data;
    return (
      <Page tone="teal" bare bodyClass={css.body}>
        <header class={css.heading} data-name="box_big_title">
          {isPlayableKind(gameType) && <Emblem kind={gameType} size={170} />}
          <h1>正在匹配</h1>
          <p>{this.heading}</p>
        </header>
        <div class={css.sides}>
          <div class={css.side}>
            <Avatar
              name="view_left_header"
              src={DUser.avatar}
              nickName={DUser.nickName}
              frame={DUser.headBox}
              size={150}
            />
            <b data-name="label_left_name">{DUser.nickName}</b>
            <span data-name="label_left_level">{levelText(gameType, DRoom.nextType)}</span>
          </div>
          <div class={css.counter} role="timer" data-name="clip_wait_time">
            {this.waited}s
          </div>
          <div class={css.side}>
            <span class={css.emptySeat}>
              <CircleHelp size={72} strokeWidth={1.4} aria-hidden />
            </span>
            <b data-name="label_right_name">匹配中...</b>
          </div>
        </div>
        {this.ruleText && (
          <p class={css.rule} data-name="label_rule">
            {this.ruleText}
          </p>
        )}
        <Button name="btn_cancel_matching" variant="gold" class={css.cancel} onTap={() => this.onCancelClick()}>
          取消匹配
        </Button>
      </Page>
    );
  }
}
