/*
 * Draws the screen of a club table and decides what lies over its board: the waiting room, a
 * result, a menu or a question before leaving. Each load builds a controller from the face,
 * listens to its events and then asks for the table; the record that comes back returns as a
 * 'cover' event, which picks the waiting room, the live board or the review. While the review is
 * on, board and step count are taken from it instead of the game, and no move can be made.
 * Subclasses supply the board, the reaction to a move and the profile page.
 */
import { computed } from '@preact/signals';
import { Info, Menu } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { stageBus, UI_EVENT } from '#core/events.ts';
import type { ChatSwitch } from '#core/storage/switches.ts';
import { GameUtils } from '#core/text/game-text.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { Owner } from '#engine/owner.ts';
import { Apart } from '#engine/view.tsx';
import type { ClubTableVisit } from '#halls/frame/clubs.ts';
import { getResultByDGameEnd, scoreChange } from '#play/model/result.ts';
import type { MoveEffect } from '#play/online/adapter.ts';
import type { ResultData, ScreenTaking } from '#play/online/dialogs.ts';
import { Bubbles } from '#play/screen/bubbles.ts';
import type { BoardView } from '#play/screen/face.ts';
import { type GameAction, GameHeader, GameLayout, GameMenu, RulesBox } from '#play/screen/layout.tsx';
import { isAppealOpen, menuRows } from '#play/screen/menu.ts';
import { onlinePlayer } from '#play/screen/panel-players.ts';
import { PlayerPanel, type Side } from '#play/screen/player-panel.tsx';
import { Review } from '#play/screen/review.ts';
import { ReviewBar } from '#play/screen/review-bar.tsx';
import { segmentsOf } from '#play/screen/segments.ts';
import type { DGameEnd, ServerColor } from '#protocol/game.ts';
import { RoomType } from '#protocol/kinds.ts';
import type { ClubKind } from '#protocol/replies/clubs.ts';
import { IconButton } from '#ui/kit/button.tsx';
import { type BgmType, Hold, UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { Marquee, MarqueeScript } from '#ui/widgets/marquee.tsx';
import type { ClubTableGame, Cover } from './controller.ts';
import { timeRuleOf } from './waiting-room.tsx';

/**
 * Names of menu rows that are dropped for whoever has no seat at the table. They are compared with
 * the names that menuRows gives, so a row renamed there would reach watchers again.
 */
const CONCEDING_ROWS = ['btn_give_up', 'btn_peace'];

/** The table of what differs between the two games' club tables. */
export interface ClubFace {
  readonly kind: ClubKind;
  /**
   * A class rather than an instance, since every load of the screen constructs its own controller
   * from the visit.
   */
  readonly controller: new (desk: ClubTableVisit) => ClubTableGame;
  readonly music: BgmType;
  readonly chatSwitch: ChatSwitch;
  /** The board's width over its height. */
  readonly boardAspect: number;
  readonly settings: ScreenTaking<undefined>;
  /** Between games the bottom panel wears the user's own head frame, whoever sits there. */
  readonly wearsOwnFrame: boolean;
}

/** The screen on which a game at a club table is waited for, played, watched and finished. */
export abstract class UIClubGame extends Screen<ClubTableVisit> {
  /** A new one for each showing. */
  @observable private game!: ClubTableGame;
  @observable private popup: 'menu' | 'rules' | undefined = undefined;
  @observable private topAndBottomSpeak = true;
  private readonly segments = computed(() => segmentsOf(this.game));
  /**
   * Reduces the whole board view to one boolean, so the layout hears of it only when the answer
   * flips, not after every change of the line.
   */
  private readonly canMove = computed(() => this.boardView().canMove);
  protected readonly review = new Review(() => this.segments.value);
  private readonly bubbles = new Bubbles();
  private readonly marquee = new MarqueeScript(this);
  /** Holds the question before leaving, which reads otherwise in a game. */
  private readonly leaving = new Owner();

  constructor(private readonly face: ClubFace) {
    super();
  }

  protected abstract board(view: BoardView): ComponentChildren;

  protected abstract onMoved(effect: MoveEffect | undefined): void;

  protected abstract openProfile(data: { id: string; visitId: string }): void;

  /** Drawn over the whole screen. */
  protected overlays(): ComponentChildren {
    return null;
  }

  protected get group() {
    return this.game.group;
  }

  /**
   * The game is unset until the first load, although its type does not say so, and the screen may
   * be asked before then.
   */
  override get hold(): Hold {
    return this.game?.hold ?? Hold.none;
  }

  override readonly leavingNote = '进入后将离开座位';

  /**
   * Gives up a seat only while no game is at stake: under Hold.game it does nothing, and under
   * Hold.none there is no seat to free. The interface is closed straight after the request,
   * because leaveDesk by itself would wait for the server's echo once a table record is known.
   */
  override letGo(): void {
    if (this.hold !== Hold.place) return;
    this.game.leaveDesk();
    this.game.leaveGameUI();
  }

  override bgmType(): BgmType {
    return this.face.music;
  }

  override onLoadCompleted(deskData: ClubTableVisit): void {
    // The inline closures below capture this local instead of reading the field, so they stay with
    // the controller of this load.
    const game = new this.face.controller(deskData);
    this.game = game;
    this.popup = undefined;
    this.topAndBottomSpeak = true;
    this.review.clear();
    // Asked for at another table, or twice at this one.
    uicenter.closeIfOpen('UIClubGameBefore');
    game.start();
    this.onRelease(() => game.end());
    this.listen(game.tableEvents, 'cover', this.showCover);
    this.listen(game.tableEvents, 'seats', this.onSeatsChanged);
    this.listen(game.events, 'started', this.showPlay);
    this.listen(game.events, 'moved', (_, effect) => this.onMoved(effect));
    this.listen(game.events, 'ended', this.gameEndCall);
    this.listen(stageBus, UI_EVENT.STOP_SERVER_PUSH, (tip) => this.marquee.start(tip));
    this.bubbles.start(this, this.face.chatSwitch, () => game.gameId);
    this.onRelease(() => this.leaving.release());
    // The question before leaving is worded, and its answer chosen, for the state at the moment of
    // the tap. When a game begins or ends it is withdrawn; otherwise a plain "leave" could be
    // confirmed in the middle of a game, or a resignation after its end.
    this.watch(
      () => game.isInGame,
      () => this.leaving.release(),
    );
    this.watch(
      () => game.isPlaying,
      // A watcher reads there how the game before it ended.
      (isPlaying) => isPlaying && uicenter.closeIfOpen('GoGameOverBox'),
    );
    // Comes last because the answer is turned into 'cover' or 'seats' events, which need the
    // listeners above. After a later login the controller asks again by itself.
    game.askForTable();
  }

  /**
   * The waiting room and the book chooser are shown through uicenter under their own names, not
   * drawn by render, so they are taken away by name.
   */
  override onDisable(): void {
    this.closeWaiting();
  }

  override onBackPress(): void {
    this.onExitClick();
  }

  /**
   * The live board is restored first in all three cases, and 'play' needs nothing more. Swapping
   * the order would undo the work: showPlay clears a review just started and removes a waiting
   * room just opened.
   */
  private showCover(cover: Cover): void {
    this.showPlay();
    if (cover === 'watch') this.review.startReview();
    else if (cover === 'ready') this.showWaitingRoom();
  }

  /** The live board, with nothing of the wait or of the last game over it. */
  private showPlay(): void {
    this.review.clear();
    this.closeWaiting();
    uicenter.removeUI(this.game.adapter.screens.result);
  }

  private closeWaiting(): void {
    uicenter.removeUI('UIClubChessBook');
    uicenter.removeUI('UIClubSuccess');
  }

  private showWaitingRoom(): void {
    const { game, group, data: deskData } = this;
    // The table is handed over as a function, so the waiting room gets the current record each
    // time it draws, including new sitters and ready flags. Until the first record has come, the
    // visit's own data stand in.
    const data = { gameType: this.face.kind, info: () => game.roomInfo ?? deskData, callFun: () => game.leaveDesk() };
    uicenter.show('UIClubSuccess', UILayer.sceneTop, { data, group });
  }

  /** The countdown may just have closed the waiting room. */
  private onSeatsChanged(): void {
    const { game } = this;
    const isCovered = uicenter.checkShowUI('UIClubSuccess') || uicenter.checkShowUI(game.adapter.screens.result);
    // Only a sitter between games gets the waiting room back, and never over a result he is still
    // reading. If the countdown has closed the room and the opponent then leaves, nothing covers
    // the board and the room opens again.
    if (game.isSeatPlayer() && !game.isPlaying && !isCovered) this.showWaitingRoom();
  }

  /**
   * The controller passes a colour only when the user played the game himself. Without one there
   * is no side to judge by, so a watcher gets the neutral box; a player gets a result and score
   * change reckoned from his colour.
   */
  private gameEndCall(end: DGameEnd, color: ServerColor | undefined): void {
    const { game, group } = this;
    if (color === undefined) {
      uicenter.show('GoGameOverBox', UILayer.dialog, { data: { data: end, game }, group });
      return;
    }
    const data: ResultData = {
      game,
      result: getResultByDGameEnd(end, color),
      dgameEnd: end,
      sc: scoreChange(end, color),
      backCallBack: () => game.leaveDesk(),
      fightAgainCallBack: () => this.onFightAgainClick(),
      reviewCallBack: () => (this.topAndBottomSpeak = false),
    };
    uicenter.popStack(UILayer.dialog);
    this.closeWaiting();
    // The menu and the rules box belong to this screen's own render, so clearing the state is what
    // closes them.
    this.popup = undefined;
    uicenter.show(game.adapter.screens.result, UILayer.sceneTop, { data, group });
  }

  /**
   * With the result gone, the controller no longer spares an unseated player who is still reading,
   * and sends him away at once. The waiting room does not wait for againCall, which merely tells
   * the opponent; the new game depends on both players pressing start there. If the seat was
   * already lost, againCall leads him off the table.
   */
  private onFightAgainClick(): void {
    const { game } = this;
    uicenter.removeUI(game.adapter.screens.result);
    this.showWaitingRoom();
    void game.againCall();
  }

  private onExitClick(): void {
    const { game } = this;
    // In a running game, yes resigns and does not ask to leave the table; at any other time it
    // gives up the seat or the place as a watcher.
    const [content, rightCallBack] = game.isInGame
      ? ['您确定立即退出吗？ 若执意退出，则会立即判负。', () => game.giveUpCall()]
      : ['是否退出？', () => game.leaveDesk()];
    uicenter.askWithin(this.leaving, { content, rightCallBack });
  }

  private menu(): GameAction[] {
    const { game, group } = this;
    const rows = menuRows({
      game,
      reviewing: this.review.reviewEnable,
      partnerDriven: false,
      offersAppeal: isAppealOpen(game),
      extra: [],
      leave: () => this.onExitClick(),
      resign: () =>
        uicenter.show('GoGiveUpBox', UILayer.dialog, { data: { confirmCallBack: () => game.giveUpCall() }, group }),
      draw: () => game.drawCall(),
      settings: () => uicenter.show(this.face.settings, UILayer.dialog, { group }),
    });
    // Spread after the row, so these values win over those from menuRows: the row always reads as
    // not selected, and each tap adds the game.
    const collect = { label: '收藏', selected: false, onTap: () => game.addFavority() };
    return rows
      .filter(({ name }) => game.isSeatPlayer() || !CONCEDING_ROWS.includes(name))
      .map((row) => (row.name === 'btn_collect' ? { ...row, ...collect } : row));
  }

  /**
   * Chooses between the reviewed line and the live one. Moves are barred during a review, as they
   * would be made from a position that is not the current one. The end is marked only at the last
   * step: with 80 steps, going back to 79 takes the mark away.
   */
  private boardView(): BoardView {
    const { game, review } = this;
    return {
      line: review.reviewEnable ? review.line : game.line,
      bottom: game.bottomColor,
      canMove: !review.reviewEnable && game.isSelfTurn(),
      isEnd: !!game.endGameMsg && review.curStep === review.maxStep,
      play: (cmd) => game.sendMove({ cmd }),
    };
  }

  private panel(side: Side): ComponentChildren {
    const { game } = this;
    const player = onlinePlayer(game, side, () => undefined);
    if (!player) return null;
    const seat = game.seats[side];
    const id = seat.player?.id;
    const wearsOwnFrame = this.face.wearsOwnFrame && !game.isPlaying;
    // Undefined for the top side, so between games the spread below also clears the frame of
    // whoever sits there.
    const ownFrame = side === 'bottom' ? DUser.headBox : undefined;
    return (
      <PlayerPanel
        side={side}
        player={wearsOwnFrame ? { ...player, frame: ownFrame } : player}
        isTurn={game.seats.ofColor(game.currentColor) === seat}
        bubble={this.topAndBottomSpeak ? this.bubbles.textOf(id) : undefined}
        onHeadTap={id === DUser.playerId ? () => this.openProfile({ id, visitId: id }) : undefined}
      />
    );
  }

  private header(): ComponentChildren {
    const { game, review } = this;
    const table = game.roomInfo;
    // Follows the review while it is on. The header withholds the step, the title and the view
    // count until a table record has come.
    const step = review.reviewEnable ? review.curStep : game.currentStep;
    return (
      <GameHeader
        title={table ? `${table.roomName ?? ''} 第${table.tableSerial}桌` : ''}
        step={table && step}
        viewCount={table && game.viewCount}
        leading={<IconButton name="btn_rule" icon={Info} label="对局规则" onTap={() => (this.popup = 'rules')} />}
      />
    );
  }

  private bar(): ComponentChildren {
    const { review, game } = this;
    return (
      <>
        <IconButton
          name="btn_more"
          icon={Menu}
          label="更多"
          captioned
          badge={this.bubbles.unread}
          onTap={() => (this.popup = 'menu')}
        />
        {review.reviewEnable && <ReviewBar review={review} moveSound={game.adapter.moveSound} />}
      </>
    );
  }

  private ruleLines(): string[] {
    // Uses the visit's data until a record arrives, so the rules can be opened at once.
    return GameUtils.getRuleDesc(timeRuleOf(this.game.roomInfo ?? this.data), RoomType.CLUB_VS).split('\n');
  }

  render() {
    const { face, popup } = this;
    const closePopup = () => (this.popup = undefined);
    return (
      <GameLayout
        kind={face.kind}
        header={<Apart draw={() => this.header()} />}
        banner={<Marquee of={this.marquee} />}
        top={<Apart draw={() => this.panel('top')} />}
        bottom={<Apart draw={() => this.panel('bottom')} />}
        boardAspect={face.boardAspect}
        board={<Apart draw={() => this.board(this.boardView())} />}
        canMove={this.canMove}
        bar={<Apart draw={() => this.bar()} />}
      >
        {this.overlays()}
        {popup === 'menu' && <GameMenu rows={this.menu()} onClose={closePopup} />}
        {popup === 'rules' && <RulesBox lines={this.ruleLines()} onClose={closePopup} />}
      </GameLayout>
    );
  }
}
