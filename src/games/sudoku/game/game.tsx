/*
 * Runs the online sudoku screen from the wait for a game to its result or review. Each load builds
 * a new CSudoku around the screen's one board, publishes it as CsudokuMgr.game, attaches the
 * listeners and only then calls startLogic, which may start a game at once. The logic answers
 * through events: 'ended' leads to the result, 'roundOver' to the same exit path as the back key.
 * The drawing methods read the logic's state, and taps go back to the logic, the table manager or
 * a dialog.
 */
import { ChevronLeft, Info, Menu, MessageCircle } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { MATCH_EVENT, stageBus, UI_EVENT } from '#core/events.ts';
import { Sounds } from '#core/sound/sounds.ts';
import { FString } from '#core/text/text.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { Apart } from '#engine/view.tsx';
import { calculate } from '#net/analytics/analytics.ts';
import { BehaviorArea, SudokuPlay } from '#net/analytics/analytics-events.ts';
import { jsonFromResp } from '#net/socket/hear.ts';
import type { DGame } from '#play/model/game.ts';
import { getResultByDGameEnd, scoreChange } from '#play/model/result.ts';
import { DRoom } from '#play/model/room.ts';
import { Bubbles } from '#play/screen/bubbles.ts';
import { GiftFlights } from '#play/screen/gift-flights.ts';
import { GameHeader, GameLayout, GameMenu, ResultTitle, RulesBox } from '#play/screen/layout.tsx';
import type { Side } from '#play/screen/player-panel.tsx';
import { ReviewBar } from '#play/screen/review-bar.tsx';
import { CTableMgr } from '#play/tables/table-manager.ts';
import { type DGameEnd, GameState } from '#protocol/game.ts';
import { GameGt, GameKind, RoomType } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { MatchMode } from '#protocol/sudoku-match.ts';
import { SUDOKU_UI_TYPE } from '#rules/sudoku/model.ts';
import { Animation } from '#ui/anim/animation.tsx';
import { SkeAnimPath } from '#ui/anim/skeletons.tsx';
import { EBannedType, isBanned } from '#ui/ban.ts';
import { Button, IconButton } from '#ui/kit/button.tsx';
import { Scrim } from '#ui/kit/dialog.tsx';
import { Spinner } from '#ui/kit/status.tsx';
import { BgmType, Hold, UILayer, uiCreateGroup } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { Marquee, MarqueeScript } from '#ui/widgets/marquee.tsx';
import { UISudokuBoard } from '../board/board.ts';
import { BoardView } from '../board/board-view.tsx';
import { DUEL_TOOLS, PlayPanel, SOLO_TOOLS } from '../board/play-panel.tsx';
import { COMPETITION_GAME, CSudoku } from '../match/controller.ts';
import { CsudokuMgr } from '../match/manager.ts';
import css from './game.module.css';
import { menuRows } from './menu.ts';
import { ReplayBar, ROOM_BESIDE_CLOCK, TimeBox, TopicHeader, WaitTip } from './parts.tsx';
import { SeatRow } from './seat.tsx';

const group = uiCreateGroup.sudoku;
/**
 * Rooms that show a count of watchers even if none has been reported, and that offer the rules
 * button to their players.
 */
const PUBLIC_ROOMS = [RoomType.FAST, RoomType.RANK, RoomType.GOLD];
/**
 * Arguments for calculate.sendApiEvent by room type. A room type without an entry is not counted.
 * Created and joined rooms count alike as friend rooms, and a match also passes the game's kind.
 */
const COUNTED_AS: Partial<Record<RoomType, Parameters<typeof calculate.sendApiEvent>>> = {
  [RoomType.FAST]: ['ENDGAME', BehaviorArea.sudoku, SudokuPlay.match],
  [RoomType.GOLD]: ['ENDGAME', BehaviorArea.sudoku, SudokuPlay.goldTable],
  [RoomType.CREATE]: ['ENDGAME', BehaviorArea.sudoku, SudokuPlay.friendRoom],
  [RoomType.JOIN]: ['ENDGAME', BehaviorArea.sudoku, SudokuPlay.friendRoom],
  [RoomType.MATCH]: ['ENDGAME', BehaviorArea.competitions, COMPETITION_GAME, GameKind.sudoku],
};

/**
 * The defaults allow an empty game, which render() passes while there is no gameInfo. The time is
 * turned from seconds into whole minutes, so 600 gives 10 and 90 gives 2. Ticket and stake are
 * listed only for gold and friend games.
 */
function ruleLines({ tm = 0, gt, tf = 0, bot = 0 }: DGame): string[] {
  const time = `局时：${Math.round(tm / 60)}分钟`;
  if (gt !== GameGt.GOLD && gt !== GameGt.FRIEND) return [time];
  return [time, `门票：${FString.moneyTransStr(tf)}金币`, `输赢：${FString.moneyTransStr(bot)}金币`];
}

/** The screen on which every online sudoku game is played, watched and reviewed. */
export class UISudokuGame extends Screen<string | undefined> {
  /**
   * One board serves the screen for its whole life and is handed to each new CSudoku, so it has to
   * be initialised again on every load.
   */
  private readonly board = new UISudokuBoard();
  /**
   * This first logic lets the getters and render() work before a load; onLoadCompleted replaces
   * it.
   */
  @observable private logic = new CSudoku(this.board);
  /**
   * A single field for both popups, so the menu and the rules cannot be open together.
   */
  @observable private popup: 'menu' | 'rules' | undefined = undefined;
  /**
   * Set when a desk's game begins from its stored start message, and cleared when the animation
   * ends or the screen loads again.
   */
  @observable private showsStartAni = false;
  private readonly bubbles = new Bubbles();
  private readonly gifts = new GiftFlights(this);
  private readonly marquee = new MarqueeScript(this);

  /** Also while the round is awaited, and its game is on the way. */
  private get isSolo(): boolean {
    // Until a game is loaded the logic cannot answer for itself, so a competition in a speed room
    // is taken as solo.
    const { logic } = this;
    return logic.isLoaded ? logic.isSolo : logic.isCompetition && DRoom.isSpeed;
  }

  override get hold(): Hold {
    return this.logic.isBeingPlayed ? Hold.game : Hold.none;
  }

  override bgmType(): BgmType {
    return BgmType.sudoku;
  }

  override onLoadCompleted(idOrCode: string | undefined): void {
    const logic = new CSudoku(this.board);
    this.logic = logic;
    this.popup = undefined;
    this.showsStartAni = false;
    CsudokuMgr.game = logic;
    // A desk's game may start over one that was being played or watched.
    for (const name of ['SudokuResult', 'GoGameOverBox', 'GameChat', 'UIGiftHead'] as const) uicenter.removeUI(name);
    // Holds the local logic and not this.logic, so releasing ends the game made by this load even
    // if the field has since been given another.
    this.onRelease(() => logic.end());

    this.board.initGameBoard();
    this.board.followSettings(this);
    this.gifts.start(logic);
    // Gives the game id through a function, since it is not known yet at this point. A match room
    // yields undefined.
    this.bubbles.start(this, 'sudoku', () => (logic.roomType === RoomType.MATCH ? undefined : logic.gameId));
    this.listen(logic.events, 'ended', this.onGameEnd);
    this.listen(logic.arena.events, 'roundOver', this.onExitClick);
    this.listen(stageBus, UI_EVENT.STOP_SERVER_PUSH, (tip) => this.marquee.start(tip));
    // Comes last: startLogic can feed in a start message at once, and the board, the bubbles and
    // the listeners must be ready for it.
    this.startLogic(idOrCode);
  }

  override onDisable(): void {
    CsudokuMgr.clearData();
  }

  override onBackPress(): void {
    this.onExitClick();
  }

  private startLogic(idOrCode: string | undefined): void {
    const { logic } = this;
    const { uitype, seatStartData } = CsudokuMgr;
    // For an arena the argument is the competition's code. The arena drives the start itself, so
    // the ordinary logic.start() below is skipped.
    if (uitype === SUDOKU_UI_TYPE.JJC) {
      CsudokuMgr.copetitionCode = idOrCode ?? '';
      logic.arena.startSpeedMatch();
      return;
    }
    logic.start();
    if (uitype === SUDOKU_UI_TYPE.SEAT && seatStartData) {
      // A desk's start message arrived before this screen was there to hear it, so the stored copy
      // is fed in by hand after logic.start(), in the same two forms that onGameStart takes.
      logic.onGameStart(seatStartData, jsonFromResp(GameOp.GAME_START, seatStartData));
      this.showsStartAni = true;
    } else if (CTableMgr.deskInfo) {
      // There is a desk but no start message to use. Marking the game as a desk's lets
      // onFightAgainClick take the desk's path later.
      CsudokuMgr.uitype = SUDOKU_UI_TYPE.SEAT;
    }
  }

  private onExitClick(): void {
    const { logic } = this;
    // A running game is not left here; the box asks first, and the rest of this method is for
    // games that are waiting, watched or over.
    if (logic.isBeingPlayed) {
      uicenter.show('GoForceExitBox', UILayer.dialog, { data: { game: logic }, group });
      return;
    }
    // The requests depend on the logic's present state, so they go out before leaveGameUI(): a
    // watcher stops watching, and a waiting game is withdrawn.
    if (logic.isOBServal()) logic.reqClearWatch();
    if (logic.gameStatus === GameState.Waiting) logic.reqDelCreate();
    // The back key, which passes through the invitation, is no answer to it.
    if (logic.isJoinRoom() && !uicenter.checkShowUI('ConfirmJoin')) logic.reqRefuseInvite();
    // Watched games and matches have a status shown elsewhere, which this event asks to have
    // refreshed.
    if (logic.isOBServal() || logic.roomType === RoomType.MATCH) stageBus.event(MATCH_EVENT.REFRESH_STATUS);
    logic.leaveGameUI();
  }

  private onGameEnd(end: DGameEnd): void {
    const { logic: game } = this;
    const counted = COUNTED_AS[game.roomType];
    // Watchers and reviewers do not count as having finished a game, so only a player's game is
    // reported.
    if (counted && game.isPlay) calculate.sendApiEvent(...counted);
    // A question still open, such as whether to leave, concerns a game that is now over, so
    // dialogs and popups go before the result is shown.
    uicenter.popStack(UILayer.dialog);
    uicenter.removeUI('UICommonSelectorBox');
    this.popup = undefined;
    // A watcher has no result of his own and gets the general box; the data below is worked out
    // from the player's colour.
    if (game.isOBServal()) {
      uicenter.show('GoGameOverBox', UILayer.dialog, { data: { data: end, game }, group });
      return;
    }
    // Gathered at the moment the game ends, so subimtAnswer is the grid as the player left it.
    const data = {
      game,
      dgameEnd: end,
      result: getResultByDGameEnd(end, game.color),
      sc: scoreChange(end, game.color),
      subimtAnswer: this.board.getBoardNum(),
      // Leaves first and then looks for the hall, since returnToDesk() opens it only if it is not
      // already showing.
      backCallBack: () => {
        this.onExitClick();
        this.returnToDesk();
      },
      fightAgainCallBack: () => this.onFightAgainClick(),
    };
    uicenter.show('SudokuResult', UILayer.sceneTop, { data, group });
  }

  private onFightAgainClick(): void {
    // Copied out before leaving the game, so that whatever leaving changes in the table manager,
    // the ready request below names the same desk.
    const { ruleId, deskId } = CTableMgr;
    if (CsudokuMgr.uitype !== SUDOKU_UI_TYPE.SEAT || ruleId === undefined || deskId === undefined) {
      // Without a desk a rematch has to be offered to the opponent, and this screen stays open
      // meanwhile.
      void this.logic.offers.againCall();
      return;
    }
    // At a desk a new game starts from the hall: leave the game, make sure the hall is open, then
    // report ready at the same desk.
    this.logic.leaveGameUI();
    this.returnToDesk();
    CTableMgr.reqTableReady(GameKind.sudoku, ruleId, deskId, 1);
  }

  /** The hall with the player's desk lies beneath its game, but not after a restart. */
  private returnToDesk(): void {
    // A game without a desk passes through here without effect, so the result's callback can call
    // this in every case.
    const { deskInfo: desk } = CTableMgr;
    if (desk && !uicenter.checkShowUI('SudokuSeatHall'))
      CTableMgr.showSeatHall({ id: desk.ruleId, si: desk.si, type: GameKind.sudoku });
  }

  private onConfirmAnswerClick(): void {
    const rightCallBack = () => this.logic.sheet.submit();
    uicenter.createSelectorBox2({ content: '提交答案后将无法更改\n是否提交答案？', rightCallBack });
  }

  private onChatClick(): void {
    const { gameId } = this.logic;
    // The unread mark goes with the tap, even when no chat opens because there is no game id or
    // comments are banned.
    this.bubbles.unread = false;
    if (gameId && !isBanned(EBannedType.comment))
      uicenter.show('GameChat', UILayer.dialog, { data: { gameId }, group });
  }

  private onHeaderClick(id: string): void {
    const { gameKind, gameId, gameInfo } = this.logic;
    // One's own head opens the personal page directly. For another player the gift box opens, and
    // infoCall goes along so that the page can be reached from there.
    const infoCall = () =>
      uicenter.show('SudokuPersonalMessage', UILayer.dialog, { data: { id, visitId: DUser.playerId }, group });
    if (id === DUser.playerId) {
      infoCall();
    } else {
      const data = { type: gameKind, gameId, playerId: id, gt: gameInfo?.gt, infoCall };
      uicenter.show('UIGiftHead', UILayer.dialog, { data, group });
    }
  }

  private notes(): string[] {
    const { gameInfo, arena, viewCount, submitCount, isPlayRecord, roomType } = this.logic;
    // The logic's own count comes first. A public room falls back on the game's count and then on
    // 0, so it shows a number from the start; elsewhere undefined means no note at all.
    const watchers = viewCount ?? (PUBLIC_ROOMS.includes(roomType) ? (gameInfo?.viewCount ?? 0) : undefined);
    if (this.isSolo) {
      // While the next game is awaited the round comes from the arena's heading. A missing or zero
      // round reads as unknown, and the count of finishers is left out of a review.
      const { rotation } = gameInfo ?? arena.heading;
      return [rotation ? `第${rotation}轮` : '未知', ...(isPlayRecord ? [] : [`完成：${submitCount}人`])];
    }
    // A friend room shows no count even when one is known.
    return watchers === undefined || this.logic.isFriendRoom ? [] : [`观战：${watchers}`];
  }

  private header(): ComponentChildren {
    const { logic, isSolo } = this;
    const { gameInfo, gameStatus, arena, isPlayRecord } = logic;
    const hasBegun = logic.isLoaded && gameStatus !== GameState.Waiting;
    // The rules describe a duel in progress, so a solo game, a review and a game still waiting do
    // not offer them. A watcher gets them in any kind of room.
    const hasRules =
      hasBegun && !isSolo && !isPlayRecord && (PUBLIC_ROOMS.includes(logic.roomType) || logic.isOBServal());
    const rules = <IconButton name="btn_question" icon={Info} label="对局规则" onTap={() => (this.popup = 'rules')} />;
    const back = <IconButton name="btn_exit" icon={ChevronLeft} label="返回" onTap={() => this.onExitClick()} />;
    // The leading place holds one button, and the rules win it. A watcher of a running duel
    // therefore sees no back arrow and leaves by the menu or the back key. The clock is left out
    // before the start and in a solo review.
    return (
      <GameHeader
        title={gameInfo?.tt || arena.heading.title || (isSolo ? '未知' : '数独')}
        titleRoom={ROOM_BESIDE_CLOCK}
        notes={this.notes()}
        leading={hasRules ? rules : !logic.takesPart && back}
        trailing={hasBegun && !(isSolo && isPlayRecord) && <TimeBox clock={logic.clock} />}
      />
    );
  }

  private seat(side: Side): ComponentChildren {
    return (
      <SeatRow
        game={this.logic}
        side={side}
        bubbleOf={(playerId) => this.bubbles.textOf(playerId)}
        headRef={this.gifts.heads[side]}
        onHeadTap={(playerId) => this.onHeaderClick(playerId)}
      />
    );
  }

  private keys(): ComponentChildren {
    const { logic, board, isSolo } = this;
    // Outside a review the player gets the number keys. A solo game and a duel differ in their
    // tools, and allowKey asks the duel's pace check whether a key may be used.
    if (!logic.isPlayRecord) {
      return (
        <PlayPanel
          board={board}
          tools={isSolo ? SOLO_TOOLS : DUEL_TOOLS}
          allowKey={() => logic.duel.checkPace()}
          onAllClear={() => logic.sheet.allClear()}
        />
      );
    }
    // A solo review is stepped through move by move, while a duel's is played back as a recording.
    const { stepper, recordPlay } = logic.review;
    return isSolo ? (
      <ReviewBar review={stepper} moveSound={Sounds.piece.sudoku_move} />
    ) : (
      <ReplayBar replay={recordPlay} />
    );
  }

  private bar(): ComponentChildren {
    const { isPlayRecord, sheet } = this.logic;
    const openMenu = () => (this.popup = 'menu');
    // The submit button is there only while the sheet can be submitted. Chat is missing from a
    // solo game being played but returns in its review, where the buttons also carry other names.
    return (
      <>
        <IconButton
          name={isPlayRecord ? 'btn_rMore' : 'btn_more'}
          icon={Menu}
          label="更多"
          captioned
          onTap={openMenu}
        />
        {sheet.canSubmit && (
          <Button name="btn_answer" class={css.submit} onTap={() => this.onConfirmAnswerClick()}>
            提交答案
          </Button>
        )}
        {(isPlayRecord || !this.isSolo) && (
          <IconButton
            name={isPlayRecord ? 'btn_rChat' : 'btn_chat'}
            icon={MessageCircle}
            label="聊天"
            captioned
            badge={this.bubbles.unread}
            onTap={() => this.onChatClick()}
          />
        )}
      </>
    );
  }

  render() {
    const { logic, board, popup } = this;
    const { resultText } = logic.review;
    const closePopup = () => (this.popup = undefined);
    // The topics take the place of the opponent's seat, so they appear only in a solo game of the
    // MoreSpeed mode; in other solo modes that place stays empty.
    const topics = logic.matchMode === MatchMode.MoreSpeed && <TopicHeader topics={logic.topics} />;
    // The header, the seats and the bar are passed to Apart as functions, so their state is read
    // when Apart draws them and not while this method runs.
    return (
      <GameLayout
        kind={GameKind.sudoku}
        header={<Apart draw={() => this.header()} />}
        banner={
          <>
            <Marquee of={this.marquee} />
            {resultText && <ResultTitle text={resultText} />}
          </>
        }
        top={this.isSolo ? topics : <Apart draw={() => this.seat('top')} />}
        bottom={<Apart draw={() => this.seat('bottom')} />}
        boardAspect={1}
        board={
          <>
            <BoardView board={board} />
            {logic.arena.isWaiting && <WaitTip clock={logic.clock} />}
          </>
        }
        canMove={board.canPlay}
        keys={this.keys()}
        bar={<Apart draw={() => this.bar()} />}
      >
        {this.gifts.render()}
        {this.showsStartAni && (
          <div class={css.start} data-name="box_ani">
            <Animation
              of={SkeAnimPath.sudoku_Start}
              animations={['newAnimation']}
              onEnd={() => (this.showsStartAni = false)}
            />
          </div>
        )}
        {logic.sheet.isWaitingForResult && (
          <Scrim class={css.waitOver}>
            <Spinner size={96} />
            <p data-name="box_wait_over">答案已提交，正在等待结果…</p>
          </Scrim>
        )}
        {popup === 'menu' && <GameMenu rows={menuRows(logic, () => this.onExitClick())} onClose={closePopup} />}
        {popup === 'rules' && <RulesBox lines={ruleLines(logic.gameInfo ?? {})} onClose={closePopup} />}
      </GameLayout>
    );
  }
}
