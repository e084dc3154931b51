/*
 * Runs the go game screen for both an online game and one against the phone. Where `this.game` is
 * set, the online controller supplies turns, passes and counting; without it, the same buttons go
 * to `this.local`. The line on the board comes from a trial if one is open, and otherwise from the
 * view of the base class, which also covers the review. Trial, estimate and drawing share one
 * `goBoard`, so a step that changes the position first hides the estimate, which belongs to the
 * position before it. Resigning aside, the buttons for moves pass through `onOwnTurn`.
 */
import { Calculator, Flag, GitBranch, Hand, Send } from 'lucide-preact';
import { stageBus, UI_EVENT } from '#core/events.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { tellFailure } from '#net/http/failure.ts';
import { NOT_OWN_TURN } from '#play/local/game.ts';
import { localColor } from '#play/model/colors.ts';
import type { DGame } from '#play/model/game.ts';
import { GameResult } from '#play/model/result.ts';
import type { RoomRule } from '#play/model/room.ts';
import type { BoardView, GameFace } from '#play/screen/face.ts';
import { type GameOutcome, UIBoardGame } from '#play/screen/game-screen.tsx';
import { byoyomiRuleLines } from '#play/screen/game-text.ts';
import { BarButtons, type GameAction } from '#play/screen/layout.tsx';
import { absenceMark } from '#play/screen/panel-players.ts';
import type { Side } from '#play/screen/player-panel.tsx';
import { STONE_COLORS } from '#play/stones/board.tsx';
import { ConfirmPad } from '#play/stones/confirm-pad.tsx';
import { recordHead } from '#play/stones/online.ts';
import { type DGameEnd, DGameResultType, ServerColor } from '#protocol/game.ts';
import { GoResult } from '#rules/go/model.ts';
import { BgmType, UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { GoLineBoard } from '../board/board.tsx';
import { UIGoBoard } from '../board/go-board.ts';
import { GoDataMgr } from '../labels.ts';
import { readGoLine } from '../line.ts';
import { FGameGoLocal } from '../local/game.ts';
import { CGo, goAdapter } from '../online/controller.ts';
import type { CountData } from '../online/counting.ts';
import { stepButtons } from '../review/step-buttons.ts';
import { FGoTry, type TryStart } from '../review/try.ts';
import { Situation } from './situation.tsx';

const FACE: GameFace<CGo> = {
  adapter: goAdapter,
  controller: CGo,
  music: BgmType.go,
  chatSwitch: 'go',
  boardAspect: 1,
  canUndo: false,
  showsColors: true,
  seatStatus: absenceMark,
  marksTurn: { computer: true, eleBoard: true },
  showsWaitingPlayers: true,
  competitionChat: { secondGame: false, review: true },
  appeal: 'afterCompetition',
};

/**
 * As a `Record` over `GoResult`, this stops compiling when a new result has no entry. An invalid
 * result becomes UNKNOWN, so it is not taken for a loss.
 */
const RESULTS: Record<GoResult, GameResult> = {
  [GoResult.win]: GameResult.WIN,
  [GoResult.peace]: GameResult.DRAW,
  [GoResult.lose]: GameResult.LOSS,
  [GoResult.Invalid]: GameResult.UNKNOWN,
};

export class UIGame extends UIBoardGame<CGo> {
  /**
   * Has to stand above `goTry` and `situation`: fields are set in order, and both take this board
   * when they are built.
   */
  private readonly goBoard = new UIGoBoard();
  /** The review stays on beneath it, and takes over again. */
  private readonly goTry = new FGoTry(this.goBoard);
  private readonly situation = new Situation(this.link, this.goBoard);

  /**
   * The same object goes to the base class and stays here under its go type, so both work on one
   * local game.
   */
  constructor(protected override readonly local = new FGameGoLocal()) {
    super(FACE, local);
  }

  /**
   * `goTry` and `goBoard` live as long as this object, so an open trial and a half-made move have
   * to be put away by hand.
   */
  override onDisable(): void {
    super.onDisable();
    this.goTry.clear();
    this.goBoard.awaitPlay();
    this.goBoard.hideOnePiece();
  }

  /**
   * During a trial the first press only ends the trial; the next one reaches the base class and
   * can leave the game.
   */
  override onBackPress(): void {
    if (this.goTry.tryEnable) this.exitTry();
    else super.onBackPress();
  }

  /**
   * A trial counts its own steps, so whatever reads the step through here follows the stones that
   * are on the board.
   */
  protected override get step(): number {
    return this.goTry.tryEnable ? this.goTry.selectStep : super.step;
  }

  /**
   * A local game has no `this.game`, so the negated check is true and the base class alone
   * decides.
   */
  protected override get hasChat(): boolean {
    return super.hasChat && !this.game?.isFriendRoom;
  }

  /**
   * Stones of a trial say nothing about whose turn it is in the real game, so the mark goes while
   * one is open.
   */
  protected override get marksTurn(): boolean {
    return super.marksTurn && !this.goTry.tryEnable;
  }

  /**
   * Sets two fields of the shared board at each drawing, before `GoLineBoard` receives it, so they
   * follow a change between play, review and trial.
   */
  protected board(view: BoardView) {
    const { game, goBoard } = this;
    // An estimate that was paid for during play stays until the player puts it away.
    goBoard.keepsInfluence = !!game && !this.review.reviewEnable && !this.goTry.tryEnable;
    // A local game can give the position after a number of moves from its own record of the game.
    // Online the field is cleared, so that no earlier function stays behind.
    goBoard.positionAfter = game ? undefined : (count) => this.local.boardAfter(count);
    return <GoLineBoard board={goBoard} view={view} numbers={!game?.isEleGame} />;
  }

  protected openSettings(): void {
    uicenter.show('GoSetting', UILayer.dialog, { data: { ishideStep: this.game?.isEleGame }, group: this.group });
  }

  protected openProfile(data: { id: string; visitId: string }): void {
    uicenter.show('PersonalMessage', UILayer.dialog, { data, group: this.group });
  }

  /**
   * The situation listens before the game starts, so an estimate event sent during the start still
   * finds a listener. The watch then follows the position before the first move and hands the
   * board the current line when that position changes.
   */
  protected override startLocal(rule: RoomRule): void {
    this.situation.startLocal(this.local);
    super.startLocal(rule);
    this.watch(
      () => this.local.boardAfter(0),
      () => this.goBoard.showLine(this.boardView().line),
    );
  }

  /**
   * A TRY_GAME event brings the id of a shared line, which `trySharedLine` fetches and opens as a
   * trial.
   */
  protected override follow(game: CGo): void {
    super.follow(game);
    this.situation.start(game);
    this.link.listen(stageBus, UI_EVENT.TRY_GAME, (id) => void this.trySharedLine(id));
  }

  /**
   * The trial line and the estimate belong to the finished game and would otherwise lie over the
   * new one.
   */
  protected override onAgainStart(): void {
    super.onAgainStart();
    this.goTry.clear();
    this.goBoard.hideInfluence();
  }

  protected override notes(record: DGame): string[] {
    return [`黑贴${this.termsOf(record).km}目`];
  }

  protected override ruleLines(record: DGame): string[] {
    const { km, bs } = this.termsOf(record);
    return [...byoyomiRuleLines(record, '第一手'), `规则：贴${km}目,超时判负`, `棋盘：${bs}路盘`];
  }

  /**
   * The result is judged from one player's side, so `color` is first turned from the server's
   * colour into the board's, and the go result is then mapped to the shared one.
   */
  protected override resultOf({ rs = '', tgs }: DGameEnd, color: ServerColor): GameResult {
    return RESULTS[GoDataMgr.getResult(rs, localColor(STONE_COLORS, color), tgs)];
  }

  /**
   * Online the wording is made from the reply's type and text, with Normal where no type came; a
   * local game already holds its own. `showDesc` is spread last and so replaces one in `outcome`.
   * Trial and estimate go before the base class takes over.
   */
  protected override gameOverResult(outcome: GameOutcome): void {
    const { rt = DGameResultType.Normal, rs = '' } = outcome.dgameEnd ?? {};
    const showDesc = this.game ? GoDataMgr.getResultDesc(rt, rs) : this.local.resultDesc;
    this.goTry.clear();
    this.goBoard.hideInfluence();
    super.gameOverResult({ ...outcome, showDesc });
  }

  /**
   * Puts the trial's line in place of the base one. Moving in the real game is barred while a
   * trial line is shown, and also while the online game awaits its echo, so that a second move
   * cannot go out before the first has come back.
   */
  protected override boardView(): BoardView {
    const view = super.boardView();
    const { line } = this.goTry;
    return { ...view, line: line ?? view.line, canMove: view.canMove && !line && !this.game?.awaitsEcho };
  }

  protected override panel(side: Side) {
    return side === 'bottom' && this.goTry.tryEnable ? null : super.panel(side);
  }

  protected override overlays() {
    return this.situation.render();
  }

  protected override onLookAway(): void {
    this.goBoard.hideInfluence();
  }

  protected override onGroundTouch(): void {
    this.goBoard.hideChoice();
  }

  /** Resigning has its place on the bar. */
  protected override menu(): GameAction[] {
    return super.menu().filter(({ name }) => name !== 'btn_give_up');
  }

  protected override extraRows(): GameAction[] {
    // Looks up `this.game` at the tap, not when the row is built, so the pass goes to the game
    // that is then running.
    const pass = () => (this.game ? this.game.passCall() : this.local.reqPass());
    return [{ name: 'btn_pass', icon: Hand, label: '停一手', onTap: () => this.onOwnTurn(pass) }];
  }

  /**
   * There are three cases. A local review gets an empty bar, without even the base buttons. An
   * online review gets the estimate, the trial and the base buttons. Play gets the estimate,
   * counting, resigning and the base buttons.
   */
  protected override barButtons(): GameAction[] {
    const reviewing = [{ name: 'btn_startTry', icon: GitBranch, label: '试下', onTap: () => this.startTry() }];
    const playing = [
      { name: 'btn_counting', icon: Calculator, label: '数子', onTap: () => this.onOwnTurn(() => this.askCount()) },
      { name: 'btn_give_up', icon: Flag, label: '认输', onTap: () => this.onGiveUpClick() },
    ];
    if (this.review.reviewEnable && !this.game) return [];
    return [...this.situationButtons(), ...(this.review.reviewEnable ? reviewing : playing), ...super.barButtons()];
  }

  /**
   * A trial replaces the whole bar, the pad for confirming a move included, since no move of the
   * real game can be made then.
   */
  protected override bar() {
    if (this.goTry.tryEnable) return <BarButtons actions={this.tryButtons()} />;
    return (
      <>
        <ConfirmPad board={this.goBoard} />
        {super.bar()}
      </>
    );
  }

  /**
   * Online the terms come from the record, with a missing `km` taken as 0. A local game ignores
   * the record and reads its own configuration.
   */
  private termsOf({ km = 0, bs }: DGame) {
    return this.game ? { km, bs } : { km: this.local.cfg.komi, bs: this.local.cfg.boardsize };
  }

  /**
   * Hands over a function, not a line, because the line may change between drawing and tapping.
   * The trial comes before the review; undefined stands for the running game.
   */
  private situationButtons(): GameAction[] {
    return this.situation.buttons(() => this.goTry.line ?? (this.review.reviewEnable ? this.review.line : undefined));
  }

  /**
   * The estimate is hidden even when the act is then refused for want of the turn.
   */
  private onOwnTurn(act: () => void): void {
    this.goBoard.hideInfluence();
    if (this.game ? this.game.isSelfTurn() : this.local.canPlay) act();
    else uicenter.createWaitBox(NOT_OWN_TURN);
  }

  /**
   * Online the request goes to the counting controller. A local game checks by itself whether
   * counting is allowed yet, and says so if not.
   */
  private askCount(): void {
    const { game, local } = this;
    if (game) game.counting.countingCall();
    else if (local.checkCanCounting()) this.showLocalCount();
    else uicenter.createWaitBox('未到申请数子阶段');
  }

  private showLocalCount(): void {
    const { local } = this;
    const data: CountData = {
      msg: local.count(),
      names: { black: local.getColorName(ServerColor.Black), white: local.getColorName(ServerColor.White) },
      captureInfo: local.getCurrentKick(),
      timed: false,
      // Agreeing settles the local game by this count; declining does nothing, and play goes on.
      answer: (agreed) => agreed && local.finalScore(),
    };
    uicenter.show('GoConfirmCounting', UILayer.dialog, { data, group: this.group });
  }

  private tryButtons(): GameAction[] {
    const { goTry } = this;
    return [
      ...stepButtons(goTry, () => this.exitTry()),
      ...this.situationButtons(),
      { name: 'btn_send', icon: Send, label: '发送', onTap: () => this.game && goTry.sendTry(recordHead(this.game)) },
    ];
  }

  /**
   * Without an argument the trial starts from the place under review, read anew at each call.
   * `returnStep` keeps the step the review stood at, for `exitTry`. Without a game id
   * `startTryGame` gets undefined.
   */
  private startTry(from: Pick<TryStart, 'line' | 'step'> = this.review.place): void {
    const gameId = this.game?.gameId;
    this.goBoard.hideInfluence();
    this.goTry.startTryGame(gameId ? { gameId, ...from, returnStep: this.review.curStep } : undefined);
  }

  /**
   * Passes a line without a step, unlike a trial from the review. A failed request is told to the
   * player and leaves the board as it was.
   */
  private async trySharedLine(id: string): Promise<void> {
    const reply = await this.link.own(LHttpAPI.reqGetTry(id));
    if (reply.ok) this.startTry({ line: readGoLine(reply.data.content, this.game?.gameInfo) });
    else tellFailure(reply);
  }

  /**
   * The review has to move back before `clear`, while `goTry` still holds the step to return to. A
   * trial opened from a shared line during play has no review to move.
   */
  private exitTry(): void {
    this.goBoard.hideInfluence();
    if (this.review.reviewEnable) this.review.transStep(this.goTry.returnStep);
    this.goTry.clear();
  }
}
