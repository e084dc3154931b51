/*
 * Runs a board game's screen against the computer, in online play, when watching and in review,
 * while subclasses supply the board, the settings and the profile. `onLoadCompleted` starts the
 * local game or waits for `DRoom` to name a controller, which `follow` attaches through `link`.
 * From then on `game` decides where moves, players and dialogs come from; while it is undefined,
 * `local` stands in. An enabled `review` takes over the shown line and step and blocks moves. An
 * ending leads to the result dialog, whose buttons go on to a rematch, the review or the way out.
 */
import { computed } from '@preact/signals';
import { Menu, MessageCircle } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { Dispatcher, stageBus, UI_EVENT, VEKU_EVENT } from '#core/events.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { Owner } from '#engine/owner.ts';
import { Apart } from '#engine/view.tsx';
import { CSocket } from '#net/socket/socket.ts';
import { type DGameEnd, GameState, otherColor, ServerColor } from '#protocol/game.ts';
import { RoomType } from '#protocol/kinds.ts';
import { HeadGameTag } from '#ui/art/head-tag.tsx';
import { EBannedType, isBanned } from '#ui/ban.ts';
import { IconButton } from '#ui/kit/button.tsx';
import { type BgmType, Hold, UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { Marquee, MarqueeScript } from '#ui/widgets/marquee.tsx';
import type { LocalGame } from '../local/game.ts';
import type { DGame } from '../model/game.ts';
import { type GameResult, getResultByDGameEnd, scoreChange } from '../model/result.ts';
import { DRoom, type RoomRule } from '../model/room.ts';
import { isPartnerDriven, type MoveEffect } from '../online/adapter.ts';
import type { CGameOnline } from '../online/controller.ts';
import type { ResultData } from '../online/dialogs.ts';
import { Bubbles } from './bubbles.ts';
import { showAwards } from './end-chain.ts';
import type { BoardView, GameFace } from './face.ts';
import { resultTitle, roundText, timeRuleLines, winnerText } from './game-text.ts';
import { GiftFlights } from './gift-flights.ts';
import { BoardGameHeader } from './header.tsx';
import { BarButtons, type GameAction, GameLayout, GameMenu, ResultTitle, RulesBox } from './layout.tsx';
import { isAppealOpen, menuRows } from './menu.ts';
import { localPlayer, onlinePlayer } from './panel-players.ts';
import { PlayerPanel, type Side } from './player-panel.tsx';
import { Review, type Segments } from './review.ts';
import { ReviewBar } from './review-bar.tsx';
import { segmentsOf } from './segments.ts';

/**
 * What the source of an ending knows about it. `gameOverResult` adds the game and the button
 * callbacks.
 */
export type GameOutcome = Pick<ResultData, 'result' | 'dgameEnd' | 'sc' | 'showDesc'>;

/** The screen on which a board game is played, watched and reviewed, online or against the computer. */
export abstract class UIBoardGame<Online extends CGameOnline> extends Screen {
  /** None against the computer. */
  @observable protected game: Online | undefined = undefined;
  @observable private popup: 'menu' | 'rules' | undefined = undefined;
  /** Bubbles would only disturb a player who studies his finished game. */
  @observable private topAndBottomSpeak = true;
  /** From the game's end until its review, or until the board shows another move. */
  @observable private isEnd = false;
  /**
   * The review reads its moves from here through a callback, so it follows a change of game
   * without being built again. A local game is one single segment.
   */
  private readonly segments = computed((): Segments => (this.game ? segmentsOf(this.game) : [this.local.line]));
  /**
   * Being computed, it wakes its readers when the number changes, not at every change of the game
   * or the review behind it.
   */
  private readonly shownStep = computed(() => this.step);
  private readonly canMove = computed(() => this.boardView().canMove);
  protected readonly review = new Review(() => this.segments.value);
  /** Holds what is heard of the game on the screen, and ends when the screen turns to another. */
  protected readonly link = new Owner();
  private readonly bubbles = new Bubbles();
  /**
   * Tied to `link`, and so to one game. The bubbles are tied to the screen instead and ask for the
   * current game's id at each message.
   */
  private readonly gifts = new GiftFlights(this.link);
  private readonly marquee = new MarqueeScript(this);

  constructor(
    private readonly face: GameFace<Online>,
    protected readonly local: LocalGame,
  ) {
    super();
  }

  protected abstract board(view: BoardView): ComponentChildren;

  protected abstract openSettings(): void;

  protected abstract openProfile(data: { id: string; visitId: string }): void;

  /** After every move of either side. */
  protected onMoved(_effect: MoveEffect | undefined): void {}

  /** The player turns from the board to the menu, the chat, a head or a question. */
  protected onLookAway(): void {}

  /** A press on the screen's background, away from the board and the controls. */
  protected onGroundTouch(): void {}

  /** Menu rows of this game alone, offered during play. */
  protected extraRows(): GameAction[] {
    return [];
  }

  /** Drawn over the whole screen. */
  protected overlays(): ComponentChildren {
    return null;
  }

  /** The record is empty against the computer. */
  protected ruleLines(record: DGame): string[] {
    return timeRuleLines(record, this.game?.roomType);
  }

  protected notes(record: DGame): string[] {
    const round = roundText(record);
    return round ? [round] : [];
  }

  protected resultOf(end: DGameEnd, color: ServerColor): GameResult {
    return getResultByDGameEnd(end, color);
  }

  /**
   * The dialogs opened here carry this group, and `leaveLocal` clears by it.
   */
  protected get group() {
    return this.face.adapter.screens.group;
  }

  /**
   * Online, the colour may still be unset before the seats are settled; White then stands in, so
   * the board has a side to draw from.
   */
  protected get bottomColor(): ServerColor {
    return this.game ? (this.game.seats.bottom.color ?? ServerColor.White) : this.local.playerColor;
  }

  /** The number of the move on the board. */
  protected get step(): number {
    return this.review.reviewEnable ? this.review.curStep : (this.game?.currentStep ?? this.local.step);
  }

  /**
   * Local games, watched games that are not being played by him, and finished ones hold nothing.
   * The router's `checkFree` looks at the hold before it lets another game open.
   */
  override get hold(): Hold {
    return this.game?.isBeingPlayed ? Hold.game : Hold.none;
  }

  override bgmType(): BgmType {
    return this.face.music;
  }

  override onLoadCompleted(): void {
    // Starts blank even if this object has shown a game before. The controller is attached by the
    // watch below.
    this.game = undefined;
    this.popup = undefined;
    this.isEnd = false;
    this.review.clear();
    this.onRelease(() => this.link.release());
    if (DRoom.roomType === RoomType.AI) this.startLocal(DRoom.rule ?? {});
    // The room may name its controller later than the screen opens, or replace it. Controllers of
    // another class are ignored, and the one already followed is not attached twice, which would
    // end it.
    this.watch(
      () => DRoom.rule?.game,
      (game) => game instanceof this.face.controller && game !== this.game && this.follow(game),
    );
    // Any other step on the board, by a move, an undo or the review's cursor, takes the end state
    // off.
    this.watch(
      () => this.shownStep.value,
      () => (this.isEnd = false),
    );
    // A room without a chat button has them too: whoever already reviews the game has the button.
    const gameId = () => (this.game?.roomType === RoomType.MATCH ? undefined : this.game?.gameId);
    this.bubbles.start(this, this.face.chatSwitch, gameId);
    this.listen(stageBus, UI_EVENT.STOP_SERVER_PUSH, (tip) => this.marquee.start(tip));
    // Leaving through the partner's own exit counts as giving up the game.
    if (this.face.adapter.followsPartner) this.listen(Dispatcher, VEKU_EVENT.VEKU_EXIT, () => this.game?.giveUpCall());
  }

  /**
   * The listeners on the online game go with `link`, released through `onRelease`; here both
   * possible games are stopped as well.
   */
  override onDisable(): void {
    this.game?.end();
    this.local.stop();
  }

  override onBackPress(): void {
    this.onExitClick();
  }

  protected startLocal(rule: RoomRule): void {
    // Listens before `start`, so that an event raised while the game is being set up or restored
    // is heard too. These listeners belong to the screen and not to `link`.
    this.listen(this.local.events, 'moved', (effect) => this.onMoved(effect));
    this.listen(this.local.events, 'ended', (result) => this.gameOverResult({ result }));
    try {
      this.local.start(rule);
    } catch (error) {
      // A saved game that cannot be read would stand in the way of every later one.
      this.local.dropSavedGame();
      throw error;
    }
  }

  /** Turns the screen to an online game. */
  protected follow(game: Online): void {
    // The computer's game must not run on behind an online one.
    this.local.stop();
    // Released before the old game ends, so that nothing `end` may emit reaches this screen as
    // news of the new one.
    this.link.release();
    this.game?.end();
    this.game = game;
    // Needs `game` to be set already, since it decides by it whether to open the review or clear
    // it.
    this.onAgainStart();
    this.gifts.start(game);
    if (game.isOBServal()) CSocket.reqViewCount(game.gameId, game.gameKind);
    this.link.listen(game.events, 'started', () => this.onAgainStart());
    this.link.listen(game.events, 'moved', (_, effect) => this.onMoved(effect));
    this.link.listen(game.events, 'ended', (end, color) => this.gameEndCall(game, end, color));
    this.link.listen(game.events, 'halfEnded', (end, color) => this.gameHalfEndCall(game, end, color));
    this.link.listen(game.events, 'reviewWanted', () => this.lookBack());
  }

  /** A watcher sees the game through the review. */
  protected onAgainStart(): void {
    this.topAndBottomSpeak = true;
    this.isEnd = false;
    if (this.game?.isOBServal()) this.review.startReview();
    else this.review.clear();
  }

  /**
   * Leaves at once when nothing is at stake: a local game, a watched one, or one that is not in
   * play. In a running game of his own he is asked first. Where the partner drives the game, the
   * press does nothing.
   */
  protected onExitClick(): void {
    const { game } = this;
    if (isPartnerDriven(this.face.adapter)) return;
    this.onLookAway();
    if (!game) this.leaveLocal();
    else if (game.isOBServal() || game.gameStatus !== GameState.Playing) game.leaveRoom();
    else uicenter.show('GoForceExitBox', UILayer.dialog, { data: { game }, group: this.group });
  }

  protected restartLocal(): void {
    this.local.restart();
  }

  protected leaveLocal(): void {
    uicenter.clearGroup(this.group);
  }

  protected onGiveUpClick(): void {
    // Looks up `game` when he confirms, not when the box opens.
    const confirmCallBack = () => (this.game ? this.game.giveUpCall() : this.local.reqLose());
    this.onLookAway();
    uicenter.show('GoGiveUpBox', UILayer.dialog, { data: { confirmCallBack }, group: this.group });
  }

  /** Closes whatever lies over the board, as before a result. */
  protected closeDialogs(): void {
    uicenter.popStack(UILayer.dialog);
    this.popup = undefined;
  }

  protected gameOverResult(outcome: GameOutcome): void {
    const data: ResultData = {
      ...outcome,
      game: this.game,
      backCallBack: () => this.onExitClick(),
      fightAgainCallBack: () => this.onFightAgainClick(),
      reviewCallBack: () => this.reviewCallback(),
    };
    // Set after the last move has been shown, so the watch on `shownStep` does not take it off
    // again until the board changes.
    this.isEnd = true;
    // Comes before `show`, so that no open question or menu stays over the result.
    this.closeDialogs();
    uicenter.show(this.face.adapter.screens.result, UILayer.sceneTop, { data, group: this.group });
  }

  protected menu(): GameAction[] {
    const { game, local, face } = this;
    // Against the computer a draw can be asked for in every game; online only where the adapter
    // names a dialog for the offer. Undo is the reverse: it is for local games, and only if the
    // face allows it.
    const offersDraw = !game || !!face.adapter.screens.drawOffer;
    return menuRows({
      game,
      reviewing: this.review.reviewEnable,
      partnerDriven: isPartnerDriven(face.adapter),
      offersAppeal: this.offersAppeal,
      extra: this.extraRows(),
      leave: () => this.onExitClick(),
      resign: () => this.onGiveUpClick(),
      draw: offersDraw ? () => (game ? game.drawCall() : local.reqDraw()) : undefined,
      undo: face.canUndo && !game ? () => local.undoMove() : undefined,
      settings: () => this.openSettings(),
    });
  }

  /** The bar's buttons after "more". */
  protected barButtons(): GameAction[] {
    if (!this.hasChat || isPartnerDriven(this.face.adapter)) return [];
    const badge = this.bubbles.unread;
    return [{ name: 'btn_message', icon: MessageCircle, label: '聊天', badge, onTap: () => this.onChatClick() }];
  }

  protected bar(): ComponentChildren {
    const { review, face } = this;
    return (
      <>
        <IconButton name="btn_more" icon={Menu} label="更多" captioned onTap={() => this.onMoreClick()} />
        {review.reviewEnable && <ReviewBar review={review} moveSound={face.adapter.moveSound} />}
        <BarButtons actions={this.barButtons()} />
      </>
    );
  }

  /**
   * The one place that joins the three sources. With the review on, the line is cut at its cursor
   * and `canMove` is false, even when it is his turn in the live game. Otherwise moves go to the
   * server through `sendMove`, or to the local game.
   */
  protected boardView(): BoardView {
    const { game, local, review } = this;
    return {
      line: review.reviewEnable ? review.line : (game ?? local).line,
      bottom: this.bottomColor,
      canMove: !review.reviewEnable && (game ? game.isSelfTurn() : local.canPlay),
      isEnd: this.isEnd,
      play: (cmd) => (game ? game.sendMove({ cmd }) : local.playerMove(cmd)),
    };
  }

  protected panel(side: Side): ComponentChildren {
    const { game, local, face } = this;
    const player = game ? onlinePlayer(game, side, face.seatStatus) : localPlayer(local, side);
    if (!player) return null;
    // The top panel takes the colour opposite to the bottom one, so both follow when the seats
    // turn round.
    const color = side === 'bottom' ? this.bottomColor : otherColor(this.bottomColor);
    // The computer's side has no id, which leaves it without a bubble and without a card to tap.
    const playerId = game ? game.seats[side].player?.id : side === 'bottom' ? DUser.playerId : undefined;
    // Heads in a game from an electronic board cannot be tapped either.
    const hasCard = playerId && !player.isComputer && !game?.isEleGame;
    return (
      <PlayerPanel
        side={side}
        player={player}
        isTurn={this.marksTurn && (game ?? local).currentColor === color}
        tag={face.showsColors && <HeadGameTag kind={face.adapter.kind} color={color} size={38} />}
        bubble={this.topAndBottomSpeak ? this.bubbles.textOf(playerId) : undefined}
        headRef={this.gifts.heads[side]}
        onHeadTap={hasCard ? () => this.onHeaderClick(playerId) : undefined}
      />
    );
  }

  /**
   * No chat against the computer, local or on the server. Other games have it, but a competition
   * game needs leave from the face: for example, with `secondGame` set, the button is there when
   * `gn` is 2 and missing when it is 1.
   */
  protected get hasChat(): boolean {
    const { game } = this;
    const { secondGame, review } = this.face.competitionChat;
    if (!game || game.roomType === RoomType.SERVER_AI) return false;
    if (!game.isCompetition) return true;
    return (review && game.isPlayRecord) || (secondGame && game.gameInfo?.gn === 2);
  }

  /**
   * A normal online game marks the turn whatever the face says; the two flags only decide for
   * local games and those from an electronic board.
   */
  protected get marksTurn(): boolean {
    const { computer, eleBoard } = this.face.marksTurn;
    return this.game ? eleBoard || !this.game.isEleGame : computer;
  }

  /**
   * A match room offers it whatever the face says, and a local game has nobody to appeal to.
   */
  private get offersAppeal(): boolean {
    const { game, face } = this;
    if (game?.roomType === RoomType.MATCH) return true;
    return !!game && (face.appeal === 'afterCompetition' ? game.isCompetition : isAppealOpen(game));
  }

  private gameEndCall(game: Online, end: DGameEnd, color: ServerColor | undefined): void {
    this.isEnd = true;
    // Without a colour there is no side whose win, prize or score could be told, so a plain box
    // shows the end.
    if (color === undefined) {
      uicenter.show('GoGameOverBox', UILayer.dialog, { data: { data: end, game }, group: this.group });
      return;
    }
    showAwards(end, color, () => {
      // The awards wait for his taps. Meanwhile the screen may have closed or the game may have
      // begun anew, and a late result would then cover the wrong thing. The same `end` object
      // still being there shows that nothing has moved on.
      if (!this.isOpen || game.endGameMsg !== end) return;
      this.gameOverResult({ result: this.resultOf(end, color), dgameEnd: end, sc: scoreChange(end, color) });
    });
  }

  private gameHalfEndCall({ adapter, gameInfo, twoGames }: Online, end: DGameEnd, color: ServerColor): void {
    const { interval, group } = adapter.screens;
    const result = this.resultOf(end, color);
    const data = {
      title: gameInfo?.tt ?? '',
      result,
      showDesc: winnerText(result, color),
      cdt: end.cdt ?? 0,
      // A function, so that the dialog gets the present answer and not the one from the moment it
      // opened.
      isInVain: () => twoGames.isInVain,
    };
    this.closeDialogs();
    // Open dialogs are closed in either case; a game that names no interval dialog simply stays on
    // its board.
    if (interval) uicenter.show(interval, UILayer.sceneTop, { data, group });
  }

  private onFightAgainClick(): void {
    if (this.game) {
      // Online this only passes the wish on, and the result is not closed here. A local game can
      // restart at once, so its result is removed straight away.
      this.game.againCall();
    } else {
      this.restartLocal();
      uicenter.removeUI(this.face.adapter.screens.result);
    }
  }

  private reviewCallback(): void {
    // Marks the game as under review by its player, which `hasChat` reads for competition games.
    if (this.game) this.game.isPlayRecord = true;
    // Stays off until `onAgainStart` turns it on for the next game.
    this.topAndBottomSpeak = false;
    this.lookBack();
  }

  /** At the game that has just ended. */
  private lookBack(): void {
    this.isEnd = false;
    this.review.startReview();
    // The review opens at once with the moves at hand, and the ended game's record is asked for
    // afterwards. A local game has nothing to fetch.
    this.game?.fetchEndedRecord();
  }

  private onMoreClick(): void {
    this.onLookAway();
    this.popup = 'menu';
  }

  private onChatClick(): void {
    const gameId = this.game?.gameId;
    // Cleared even when he is banned from commenting and the chat does not open.
    this.bubbles.unread = false;
    if (!gameId || isBanned(EBannedType.comment)) return;
    this.onLookAway();
    uicenter.show('GameChat', UILayer.dialog, { data: { gameId }, group: this.group });
  }

  private onHeaderClick(id: string): void {
    const { game, group } = this;
    const infoCall = () => this.openProfile({ id, visitId: DUser.playerId });
    this.onLookAway();
    // His own head, and any head in a local game, opens the profile directly. Another player's
    // head opens the gift dialog, which receives `infoCall` as its way to the profile.
    if (!game || id === DUser.playerId) {
      infoCall();
    } else {
      const data = { type: game.gameKind, gameId: game.gameId, playerId: id, gt: game.gameInfo?.gt, infoCall };
      uicenter.show('UIGiftHead', UILayer.dialog, { data, group });
    }
  }

  private header(record: DGame): ComponentChildren {
    return (
      <BoardGameHeader
        game={this.game}
        local={this.local}
        shareTitle={this.face.shareTitle}
        step={this.shownStep}
        notes={this.notes(record)}
        onRules={() => (this.popup = 'rules')}
        onBack={() => this.onExitClick()}
      />
    );
  }

  render() {
    const { game, face, popup } = this;
    const record = game?.gameInfo ?? {};
    // False without an online game, so a local one has its panels and bar from the start.
    const isWaiting = game?.gameStatus === GameState.Waiting;
    const hasPanels = !isWaiting || face.showsWaitingPlayers;
    // The title belongs to a finished online game under review; while the game still runs, a
    // watcher's review shows none.
    const isOver = this.review.reviewEnable && game?.gameStatus === GameState.Ended;
    const result = isOver && resultTitle(record);
    const closePopup = () => (this.popup = undefined);
    const onPointerDown = ({ target }: PointerEvent) => {
      // Presses on a button, in a `nav` or on a part marked `data-can-move` have their own meaning
      // and do not count as background.
      if (target instanceof Element && !target.closest('button, nav, [data-can-move]')) this.onGroundTouch();
    };
    return (
      <GameLayout
        kind={face.adapter.kind}
        onPointerDown={onPointerDown}
        header={<Apart draw={() => this.header(record)} />}
        banner={
          <>
            <Marquee of={this.marquee} />
            {result && <ResultTitle text={result} />}
          </>
        }
        top={hasPanels && <Apart draw={() => this.panel('top')} />}
        bottom={hasPanels && <Apart draw={() => this.panel('bottom')} />}
        boardAspect={face.boardAspect}
        board={<Apart draw={() => this.board(this.boardView())} />}
        canMove={this.canMove}
        bar={!isWaiting && <Apart draw={() => this.bar()} />}
      >
        {this.gifts.render()}
        {this.overlays()}
        {popup === 'menu' && <GameMenu rows={this.menu()} onClose={closePopup} />}
        {popup === 'rules' && <RulesBox lines={this.ruleLines(record)} onClose={closePopup} />}
      </GameLayout>
    );
  }
}
