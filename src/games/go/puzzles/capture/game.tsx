/*
 * Plays one capture level against the server's computer and ties the board to a `CEatGo`. Loading
 * asks for a level, or for the one still running, and `initUIFromData` draws its record once
 * `game.data` is there. A tap goes through `send` to the server, and the board and `lastColor`
 * follow when a move arrives in `movePieceFromCmd`. The end opens the result screen, which answers
 * with an event that `onNext` turns into the next request, so the same screen and controller serve
 * level after level.
 */
import { LogOut, Menu, RotateCw, Settings } from 'lucide-preact';
import { EXAM_EVENT, stageBus } from '#core/events.ts';
import { audio } from '#core/sound/audio.ts';
import { Sounds } from '#core/sound/sounds.ts';
import { getNumFromCnnum } from '#core/text/numerals.ts';
import { formatSeconds } from '#core/time/time.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { Apart } from '#engine/view.tsx';
import { HandingIn } from '#modes/exams/attempt/play-screen.tsx';
import { Fact } from '#modes/puzzles/facts.tsx';
import { type GameAction, GameMenu } from '#play/screen/layout.tsx';
import { restart } from '#play/screen/menu.ts';
import { type PanelPlayer, PlayerPanel, type Side } from '#play/screen/player-panel.tsx';
import { CAPTURE_PASSED, type DCEatEnd } from '#protocol/go-capture.ts';
import { encodeGoMove } from '#rules/go/gtp.ts';
import { GoColor, type GoPoint } from '#rules/go/model.ts';
import { readGoMove } from '#rules/go/replay.ts';
import { otherColor } from '#rules/stones/model.ts';
import { uiloading } from '#ui/busy-lock.ts';
import { Hold, UILayer, uiCreateGroup } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { GoBoard } from '../../board/board.tsx';
import { UIGoBoard } from '../../board/go-board.ts';
import { readGoLine } from '../../line.ts';
import { ownPlayer, PuzzleLayout, SeatRow, StoneTag } from '../layout.tsx';
import { CEatGo, type EatBoard } from './controller.ts';
import { LifeCount } from './life.tsx';
import { UIEatPassHall } from './pages.tsx';

/**
 * Types the event's payload, so that `onNext` receives the end of the level that the result screen
 * was showing.
 */
declare module '#core/events.ts' {
  interface StageEvents {
    [EXAM_EVENT.EXAM_OVER_NEXT]: [end: DCEatEnd];
  }
}

/**
 * The size of the empty board that stands until a level's own record is drawn.
 */
const FIRST_SIZE = 6;
const UNKNOWN = '--------';
const COMPUTER: PanelPlayer = { name: '枰澜围棋棋童', rank: 'AI', isComputer: true };
const group = uiCreateGroup.go;

/**
 * The codes matter only for a fresh start. With `isReload` they are not read.
 */
export interface EatGameData {
  bigCode?: string;
  smallCode?: string;
  /** The server says which level is running. */
  isReload?: boolean;
}

export class UIEatGame extends Screen<EatGameData> implements EatBoard {
  @observable private game: CEatGo | undefined = undefined;
  @observable private showsMenu = false;
  @observable private playColor = GoColor.BLACK;
  /** After his own last stone, the player waits for the computer's. */
  private lastColor = GoColor.EMPTY;
  private readonly goBoard = new UIGoBoard(FIRST_SIZE);

  override onLoadCompleted({ bigCode, smallCode, isReload }: EatGameData): void {
    const { goBoard } = this;
    const game = new CEatGo(this);
    this.game = game;
    // The controller is made here and belongs to this screen, so it is shut down when the screen
    // is released.
    this.onRelease(() => game.onDisable());
    this.showsMenu = false;
    goBoard.awaitPlay();
    goBoard.reset(FIRST_SIZE);
    goBoard.playCall = (x, y) => this.send({ x, y });
    // The listener and `playCall` are in place before the request goes out at the end of this
    // method.
    this.listen(stageBus, EXAM_EVENT.EXAM_OVER_NEXT, this.onNext);
    void UIEatPassHall.reqHpData();
    if (isReload) game.reqExamReconnection();
    else game.reqQuestion(bigCode, smallCode);
  }

  /**
   * Follows the controller's `isRunning`: a level that has ended, was refused or has not arrived
   * holds nothing.
   */
  override get hold(): Hold {
    return this.game?.isRunning ? Hold.place : Hold.none;
  }

  override readonly leavingNote = '本关会继续计时';

  /** The level runs on, and the way back is offered. */
  override onBackPress(): void {
    // While the screen is locked, as it is during a request for a level, the press is ignored.
    if (!uiloading.locked) this.game?.abandon();
  }

  /**
   * Leaving through the menu hands in a running level, whereas the back key abandons it without
   * handing in. The test reads `hold` as a truth value and so relies on `Hold.none` being falsy.
   */
  private leave(): void {
    if (this.hold) this.game?.reqExamSubmit();
    else this.game?.abandon();
  }

  initUIFromData(): void {
    const { goBoard, game } = this;
    if (!game?.data) return;
    const { book, color } = game.data;
    // Any colour other than white counts as black.
    this.playColor = color === GoColor.WHITE ? GoColor.WHITE : GoColor.BLACK;
    goBoard.hideChoice();
    goBoard.hideOnePiece();
    const line = readGoLine(book);
    goBoard.showLine(line);
    // The last stone decides whether the player may move. With Black to play, a record that ends
    // in a white stone lets him move and one that ends in a black stone makes him wait. A record
    // without moves gives `EMPTY`, which holds back neither colour.
    this.lastColor = readGoMove(line.moves.at(-1) ?? '', goBoard.lineCnt)?.color ?? GoColor.EMPTY;
    goBoard.startPlay(this.playColor);
  }

  /**
   * A `cmd` that can't be read as a move leaves the stones and `lastColor` as they are. The sound
   * and the clearing of the choice follow in either case.
   */
  movePieceFromCmd(cmd: string): void {
    const play = readGoMove(cmd, this.goBoard.lineCnt);
    if (play) {
      this.goBoard.move(play);
      this.lastColor = play.color;
    }
    audio.playPiece(Sounds.piece.go_move);
    this.goBoard.hideChoice();
  }

  /**
   * The controller calls this when the server refuses a move. In spite of its name it opens
   * nothing and only takes the one piece off the board.
   */
  showAnwerUI(): void {
    this.goBoard.hideOnePiece();
  }

  refreshHall(): void {
    stageBus.event(EXAM_EVENT.EXAM_HALL_REFRESH);
  }

  /**
   * The menu and the dialogs, such as the settings opened from that menu, are cleared first so
   * that they don't stay open around the result.
   */
  showEnd(end: DCEatEnd): void {
    this.showsMenu = false;
    this.goBoard.hideChoice();
    uicenter.popStack(UILayer.dialog);
    uicenter.show('EatOver', UILayer.sceneTop, { data: end, group });
  }

  /**
   * Returns false when nothing went out: there is no level, the last stone is the player's own, or
   * the request could not be sent.
   */
  private send(point: GoPoint): boolean {
    const { game, playColor, goBoard } = this;
    if (!game?.data || this.lastColor === playColor) return false;
    return game.reqExamMove(game.data.bigCode, game.data.smallCode, encodeGoMove(playColor, point, goBoard.lineCnt));
  }

  /**
   * After a pass `lastSmallCode` serves as the level to go on to. After a failure the same
   * `smallCode` is asked for again. The chapter stays the same in both cases.
   */
  private onNext({ result, lastSmallCode }: DCEatEnd): void {
    const { game } = this;
    if (game?.data)
      game.reqQuestion(game.data.bigCode, result === CAPTURE_PASSED ? lastSmallCode : game.data.smallCode);
    else uicenter.createWaitBox('数据获取失败请刷新后重试');
  }

  private menu(): GameAction[] {
    const settings = () => uicenter.show('GoSetting', UILayer.dialog, { data: { ishideStep: false }, group });
    return [
      { name: 'btn_back', icon: LogOut, label: '退出', onTap: () => this.leave() },
      { name: 'btn_setting', icon: Settings, label: '设置', onTap: settings },
      { name: 'btn_refresh', icon: RotateCw, label: '刷新', onTap: restart },
    ];
  }

  /**
   * Zero seconds and a level not yet loaded both show as dashes.
   */
  private timeLeft() {
    const seconds = this.game?.data && this.game.countdown.secondsLeft;
    return <b data-name="label_left_time">{seconds ? `${formatSeconds(seconds)} ` : '--'}</b>;
  }

  /**
   * `captures` falls back to 0 while there is no record, and the stone tag waits for the data
   * because the colour isn't known before.
   */
  private seat(side: Side, player: PanelPlayer, color: GoColor, captures = 0) {
    return (
      <SeatRow>
        <PlayerPanel side={side} player={player} isTurn={false} tag={this.game?.data && <StoneTag color={color} />} />
        <Fact name={`label_${side}_num`}>{`吃子数：${captures}`}</Fact>
      </SeatRow>
    );
  }

  render() {
    const { goBoard, playColor } = this;
    // Undefined until the first question arrives, so the texts below fall back to `UNKNOWN`.
    const record = this.game?.data;
    return (
      <PuzzleLayout
        board={goBoard}
        picture={
          <>
            <GoBoard board={goBoard} coords={false} />
            {this.game?.isHandingIn && <HandingIn />}
          </>
        }
        title={record?.title ?? UNKNOWN}
        task={
          <>
            <span data-name="label_tips">
              {record ? `先吃到${getNumFromCnnum(record.captureLimit)}个棋子过关` : UNKNOWN}
            </span>
            <Apart draw={() => this.timeLeft()} />
            <LifeCount count={DUser.eatHp} />
          </>
        }
        top={this.seat('top', COMPUTER, otherColor(playColor), record?.aiCaptureNum)}
        bottom={this.seat('bottom', ownPlayer(), playColor, record?.captureNum)}
        actions={[{ name: 'btn_more', icon: Menu, label: '更多', onTap: () => (this.showsMenu = true) }]}
      >
        {this.showsMenu && <GameMenu rows={this.menu()} onClose={() => (this.showsMenu = false)} />}
      </PuzzleLayout>
    );
  }
}
