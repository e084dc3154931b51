/*
 * Runs one sudoku level from loading to its result. Loading resets the screen, then `start` opens
 * the answer, and only after that do play and the countdown begin. Digits, hints and the end of
 * the countdown all lead to `checkEnd`, which compares the board with the answer and settles the
 * outcome. A solved board is reported first and its result shown after the reply, while a lost one
 * goes straight to the result.
 */
import { Lightbulb, Share2, Trophy } from 'lucide-preact';
import { Dispatcher, UI_EVENT } from '#core/events.ts';
import { Countdown, wallTime } from '#core/time/timer.ts';
import { observable } from '#engine/observable.ts';
import { HintBags } from '#modes/levels/hint-bags.ts';
import { reportLevel } from '#modes/levels/requests.ts';
import { showPassReward } from '#modes/levels/rewards.tsx';
import { Fact, Facts } from '#modes/puzzles/facts.tsx';
import { handIn } from '#modes/puzzles/hand-in.ts';
import { restBeneathGames } from '#modes/puzzles/level-clock.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { telling } from '#net/http/failure.ts';
import { BarButtons } from '#play/screen/layout.tsx';
import { GameKind } from '#protocol/kinds.ts';
import { levelCode, wholeLevel } from '#protocol/level-code.ts';
import { DItemType } from '#protocol/replies/backpack.ts';
import { MOVE_TYPE, SUDOKU_NUM_COLOR } from '#rules/sudoku/model.ts';
import { Button } from '#ui/kit/button.tsx';
import { BgmType, UILayer, uiCreateGroup } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { UICellItem } from '../../board/cell.ts';
import type { Tool } from '../../board/play-panel.tsx';
import { REFRESH_ROW } from '../../game/menu.ts';
import { TimeBox } from '../../game/parts.tsx';
import { openAnswer } from '../answer.ts';
import css from '../puzzles.module.css';
import { OwnSeat, SoloPlay, type SoloScene } from '../solo-play.tsx';
import type { DSudokuEndgamePlay } from './open.ts';
import type { DSudokuEndgameResult } from './result.ts';
import { shareLevel, tellShareReward } from './share.ts';

const kind = GameKind.sudoku;
const group = uiCreateGroup.sudoku;
const WRONG_DIGIT_MS = 1000;

/** A level: every digit is judged at once. Only a pass is reported. */
export class UISudokuEndGame extends SoloPlay<DSudokuEndgamePlay> {
  protected readonly skin = 'style1';
  protected readonly tools: readonly Tool[] = ['btn_move', 'btn_record', 'btn_clear', 'btn_tip'];
  private readonly countdown = new Countdown(this, wallTime);
  private readonly hints = new HintBags(this, kind, 'SudokuEndgameShopBuyItem');
  /**
   * The solved grid as text, one character for each cell index. It is filled in by `start`, before
   * play begins.
   */
  private answer = '';
  @observable private errNum = 0;
  /** The cell that a hint is offered for. */
  @observable private tipCell: UICellItem | undefined = undefined;
  /** One task a cell, so that a second wrong digit there starts its wait afresh. */
  private readonly wipes = new Map<UICellItem, () => void>();

  private get code(): string {
    return levelCode(this.data.code, this.data.nowNum);
  }

  override bgmType(): BgmType {
    return BgmType.sudoku;
  }

  override onLoadCompleted(data: DSudokuEndgamePlay): void {
    this.board.asksConfirm = false;
    super.onLoadCompleted(data);
    this.board.isPK = true;
    this.board.input.tipClickCall = (cell) => this.onTipClick(cell);
    this.errNum = 0;
    this.hideTipBar();
    this.wipes.clear();
    this.hints.count = data.dendGame.tips;
    // Sets the time to be shown while the answer is still being opened; the clock itself is
    // started in `start`.
    this.countdown.secondsLeft = data.dendGame.countDown;
    void this.start();
  }

  override onBackPress(): void {
    this.onExitClick();
  }

  onExitClick(): void {
    this.close();
  }

  private async start(): Promise<void> {
    const { helpBook, chessBook, countDown } = this.data.dendGame;
    const answer = await openAnswer(this, helpBook);
    // Without the answer no digit could be judged, so the screen closes instead of starting.
    if (!answer) return this.onExitClick();
    // Has to be in place before `play`, because each digit entered is compared with it.
    this.answer = answer;
    this.play(chessBook);
    // When the time is up, `checkEnd` finds `isOver` set and settles the level.
    this.countdown.start(countDown, () => this.checkEnd());
    restBeneathGames(this, this.countdown);
    this.control.initMoveTime();
  }

  private answerAt(cell: UICellItem): number {
    // An answer that begins with '53' gives 5 for the cell with index 0 and 3 for the next.
    return Number(this.answer[cell.index]);
  }

  /**
   * The cell already holds the new digit when this is called. The check follows in both cases: a
   * right digit may complete the board, and a wrong one may be the last error allowed.
   */
  protected override onQuickClick(cell: UICellItem): void {
    if (cell.number === this.answerAt(cell)) this.control.fill(cell);
    else this.onWrongDigit(cell);
    this.checkEnd();
  }

  /** It is recorded, but not committed: the notes under and around it stay. */
  private onWrongDigit(cell: UICellItem): void {
    uicenter.createWaitBox('填数不正确');
    this.errNum++;
    this.control.addMoveList({ old: 0, digit: cell.number, ...cell.cellPoint }, MOVE_TYPE.NORMAL);
    cell.fill(cell.number, SUDOKU_NUM_COLOR.RED);
    // The wipe looks at the cell again when it runs. If a wrong digit is replaced by the right one
    // after 400 ms, the wipe due at 1000 ms finds it correct and leaves it. The stored function is
    // used again for the same cell, so that `after` is given the same task and not a new one.
    const wipe = this.wipes.get(cell) ?? (() => cell.number !== this.answerAt(cell) && this.board.resetOneCell(cell));
    this.wipes.set(cell, wipe);
    this.after(WRONG_DIGIT_MS, wipe);
  }

  protected override onClearCall(cell: UICellItem): void {
    // A correct digit cannot be erased, whether it was entered by the player or came from a hint.
    if (cell.number !== this.answerAt(cell)) this.control.erase(cell);
  }

  private onTipClick(cell: UICellItem | undefined): void {
    this.tipCell = cell;
  }

  protected override onGroundTouch(): void {
    this.hideTipBar();
  }

  private hideTipBar(): void {
    this.tipCell = undefined;
  }

  /** The eraser leaves the hint that is offered for a selected cell. */
  private onTool(tool: Tool): void {
    if (tool !== 'btn_clear' || !this.board.input.selectCell) this.hideTipBar();
    // Written as a negated comparison so that a missing count also leads to the shop, just as 0
    // does.
    if (tool === 'btn_tip' && !(this.hints.count > 0)) this.hints.openShop(() => this.hideTipBar());
  }

  private async onConfirmTipClick(cell: UICellItem): Promise<void> {
    // Checked before the hint is spent: with none left the bar stays, and the cell remains on
    // offer.
    if (this.hints.count > 0) this.hideTipBar();
    // The level may have ended during the wait, for instance by the countdown. The board is then
    // locked, and no digit may be set any more.
    if (!(await this.hints.spend(this.code)) || !this.board.canPlay) return;
    // The digit is set before `fill`, which is handed only the cell and not a number.
    cell.setNum(this.answerAt(cell), SUDOKU_NUM_COLOR.BLUE);
    this.control.fill(cell, true);
    // A hint can place the last missing digit, so it has to be checked like one the player
    // entered.
    this.checkEnd();
  }

  /** A level has one outcome: the first locks the board. */
  private checkEnd(): void {
    const { board, countdown } = this;
    // Both are worked out before anything changes, and a solved board wins over a loss: if the
    // time has run out but the board equals the answer, it counts as a pass.
    const isSolved = board.getBoardNum() === this.answer;
    // With `errorNumber` 3, the third wrong digit loses the level. Without a limit the comparison
    // is with infinity, so only the time can end it in a loss.
    const isLost = this.errNum >= (this.data.dendGame.errorNumber ?? Number.POSITIVE_INFINITY) || countdown.isOver;
    if (!board.canPlay || !(isSolved || isLost)) return;
    board.canPlay = false;
    // Stops the clock once the outcome is settled, so that it does not run on under the result.
    countdown.stopTimer();
    this.hideTipBar();
    this.showsMenu = false;
    if (isSolved) void this.reportPass();
    else this.showResult({ isWin: false });
  }

  private async reportPass(): Promise<void> {
    const { smallPointCode } = this.data.dendGame;
    const reply = await handIn(this, (isRepeat) => this.sendPass(isRepeat));
    if (!reply.ok) return this.showResult({ isWin: false });
    // An accepted pass may come without data. The empty object keeps it a win, with the time and
    // rank left undefined.
    const pass = reply.data ?? {};
    this.showResult({
      isWin: true,
      nextLevel: wholeLevel(pass.nextPoint),
      timeSpent: pass.passTime,
      rank: pass.rank,
    });
    showPassReward(pass, smallPointCode, group);
  }

  /** The map hears of a pass even if this screen has been closed meanwhile. */
  private async sendPass(isRepeat: boolean) {
    // What is reported as `answer` is the record of moves, not the solved grid in `this.answer`.
    // The filled board goes to the result screen instead, as `submitAnswer`.
    const { code, moves: answer } = this;
    const { dendGame, passType } = this.data;
    const reply = await reportLevel({ code, kind, passType, answer, isPass: true }, isRepeat);
    // A refused report gives `false`, and no event is sent. Otherwise the event carries the next
    // level, or this level when the reply names no next one that is whole.
    const level = reply.ok && (wholeLevel(reply.data?.nextPoint) || wholeLevel(dendGame.smallPointCode));
    if (level) Dispatcher.dispatch(UI_EVENT.REFRESH_COM_ENDGAME_LEVEL, level);
    return reply;
  }

  /**
   * A loss passes only `isWin`, so the next level, time and rank stay absent from the data. The
   * rest is taken from the level and the board as they stand at this moment.
   */
  private showResult(outcome: Partial<DSudokuEndgameResult>): void {
    const { code, allNum, passType, dendGame } = this.data;
    const data = {
      ...outcome,
      pgn: dendGame.chessBook,
      bigPointCode: code,
      levelNum: dendGame.smallPointCode,
      levelName: dendGame.smallPointTitle,
      bigName: dendGame.bigPointTitle,
      maxLevel: allNum,
      gameScene: this,
      submitAnswer: this.board.getBoardNum(),
      passType,
    };
    uicenter.show('SudokuEndgameOver', UILayer.sceneTop, { data, group, tween: false });
  }

  private onHelpClick(): void {
    const { bigPointCode, smallPointCode, bigPointTitle } = this.data.dendGame;
    shareLevel(levelCode(bigPointCode, smallPointCode), {
      title: '【枰澜】数独闯关',
      desc: `${bigPointTitle}  第${smallPointCode}关`,
      // Handed to the sharing code as a callback; the reward is not claimed merely by opening the
      // share.
      shareBtnCallFun: () => this.claimShareReward(),
    });
  }

  private async claimShareReward(): Promise<void> {
    const reply = await this.own(telling(LHttpAPI.reqCheckPointAddTips(kind, DItemType.KIT)));
    if (!reply.ok || !reply.data) return;
    tellShareReward(reply.data);
    // `tips` replaces the count and is not added to it. When `remaining` is -1 the count is left
    // as it was, though the player is still told of the reply.
    if (reply.data.remaining !== -1) this.hints.count = reply.data.tips;
  }

  private onRankClick(): void {
    // These are the two codes LevelRankData asks for; the ranking adds the game kind itself.
    const data = { bigPointCode: this.data.code, smallCode: this.data.dendGame.smallPointCode };
    uicenter.show('SudokuEndgameSmallRank', UILayer.sceneTop, { data, group });
  }

  private tipBar(cell: UICellItem) {
    // Cell points count from 0 and the text from 1: x 2 and y 0 read '第1行第3列'.
    const { x, y } = cell.cellPoint;
    const onTap = () => this.oneAtATime(() => this.onConfirmTipClick(cell), cell);
    return (
      <div class={css.hintBar} data-name="box_tip">
        {`第${y + 1}行第${x + 1}列`}
        <Button name="btn_use_tip" icon={Lightbulb} onTap={onTap}>
          使用提示
        </Button>
      </div>
    );
  }

  protected scene(): SoloScene {
    const { tipCell } = this;
    const { bigPointTitle, smallPointCode, errorNumber } = this.data.dendGame;
    const buttons = [
      { name: 'btn_share', icon: Share2, label: '分享得提示', onTap: () => this.onHelpClick() },
      { name: 'btn_rank', icon: Trophy, label: '排行', onTap: () => this.onRankClick() },
    ];
    // While a hint is offered for a cell, its bar takes the place of the player's seat below the
    // board. The error count shows '不限' in the same case in which `checkEnd` sets no limit, so the
    // two have to change together.
    return {
      title: bigPointTitle,
      clock: <TimeBox clock={this.countdown} />,
      above: (
        <Facts>
          <Fact name="label_level">第{smallPointCode}关</Fact>
          <Fact name="label_error">{`错误:${this.errNum}/${errorNumber ?? '不限'}`}</Fact>
        </Facts>
      ),
      below: tipCell ? this.tipBar(tipCell) : <OwnSeat />,
      hints: {
        hintPanel: <p class={css.hintPanel}>点选一个空格，即可使用提示</p>,
        hintCount: this.hints.count,
        onTool: (tool) => this.onTool(tool),
      },
      buttons: <BarButtons actions={buttons} />,
      leave: () => this.onExitClick(),
      menuRows: [REFRESH_ROW],
    };
  }
}
