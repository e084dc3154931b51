/*
 * Gives the sudoku screens for one player their common frame of board, keys, menu and review. A
 * subclass supplies the skin, the tools and a scene, and starts with play or showReview, which
 * decide between the keypad and the review bar. Touches on the board come back through two
 * callbacks that onLoadCompleted sets, so that has to run first. The board lasts as long as the
 * screen, while the control is replaced at each load.
 */
import { ChevronLeft, Menu } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { isHandingIn } from '#modes/puzzles/hand-in.ts';
import { type GameAction, GameHeader, GameLayout, GameMenu } from '#play/screen/layout.tsx';
import { PlayerPanel } from '#play/screen/player-panel.tsx';
import { ReviewBar } from '#play/screen/review-bar.tsx';
import { GameKind } from '#protocol/kinds.ts';
import type { EGong, ESpecialMode } from '#protocol/sudoku-kinds.ts';
import { SudokuColor } from '#rules/sudoku/model.ts';
import { AnimationMgr } from '#ui/anim/queue.ts';
import { IconButton } from '#ui/kit/button.tsx';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { UISudokuBoard } from '../board/board.ts';
import { BoardView } from '../board/board-view.tsx';
import type { UICellItem } from '../board/cell.ts';
import { FSudokuPlayControl } from '../board/play-control.ts';
import { PlayPanel, type PlayPanelProps, type Tool } from '../board/play-panel.tsx';
import { ReviewStepper } from '../board/review-stepper.ts';
import { leaveRow, settingsRow } from '../game/menu.ts';
import { ROOM_BESIDE_CLOCK } from '../game/parts.tsx';

const group = uiCreateGroup.sudoku;

/** What a mode draws around the board. */
export interface SoloScene {
  title: string;
  /** Short facts under the title. */
  notes?: readonly string[];
  /** `TimeBox` or `ClockFace`. A review shows none. */
  clock: ComponentChildren;
  above?: ComponentChildren;
  below?: ComponentChildren;
  /** Lies over the board, whose keys then do nothing either. */
  cover?: ComponentChildren;
  /**
   * Spread over the keypad's props, so a scene without hints adds nothing to it.
   */
  hints?: Pick<PlayPanelProps, 'hintPanel' | 'hintCount' | 'onTool'>;
  /** Follows the menu button in the bar. */
  buttons: ComponentChildren;
  /** The back arrow and the menu's first row; none where the player cannot leave. */
  leave: (() => unknown) | undefined;
  /** Stand between that row and the settings. */
  menuRows: readonly GameAction[];
}

/**
 * isTurn is false throughout, as there is no opponent to take turns with. A tap on the head opens
 * the player's own card.
 */
export function OwnSeat() {
  const { playerId: visitId, nickName: name, sudokuPositionRank: rank, avatar, headBox: frame } = DUser;
  const showCard = () => uicenter.show('SudokuPersonalMessage', UILayer.dialog, { data: { visitId }, group });
  return <PlayerPanel side="bottom" player={{ name, rank, avatar, frame }} isTurn={false} onHeadTap={showCard} />;
}

/** One player and one grid: a daily puzzle, a level, an exam's question, or the review of one. */
export abstract class SoloPlay<Data> extends Screen<Data> {
  /** A board style, or none for the player's own. */
  protected abstract readonly skin: string | undefined;
  protected abstract readonly tools: readonly Tool[];
  protected readonly board = new UISudokuBoard();
  /**
   * Replaced at each load, so go through this.control each time and do not keep a reference to an
   * old one.
   */
  protected control = new FSudokuPlayControl(this.board);
  @observable protected isReview = false;
  @observable protected showsMenu = false;
  private readonly stepper = new ReviewStepper(this.board);

  protected abstract scene(): SoloScene;

  /** A touch on anything but a control. */
  protected onGroundTouch?(): void;

  /**
   * Clears what the last puzzle left on the screen. A subclass that overrides this has to call it
   * before play or showReview, since it resets isReview and lays out an empty board.
   */
  override onLoadCompleted(_data: Data): void {
    const { board } = this;
    this.isReview = false;
    this.showsMenu = false;
    this.control = new FSudokuPlayControl(board);
    board.initGameBoard();
    board.followSettings(this);
    board.setPlayColor(SudokuColor.BLUE);
    // Both callbacks call methods of the screen, which look up this.control at the time of the
    // touch. They thus reach the current control, and a subclass can override how a touch is
    // handled.
    board.input.qucikClickPosCall = (cell) => this.onQuickClick(cell);
    board.input.clearCall = (cell) => this.onClearCall(cell);
  }

  /**
   * A hand-in still counts as work after the board has been closed to moves.
   */
  override get hasWork(): boolean {
    return this.board.canPlay || isHandingIn(this);
  }

  override onDisable(): void {
    AnimationMgr.endAnimations();
    // This ends hasWork as well, unless a hand-in is still running.
    this.board.canPlay = false;
    this.control.clear();
  }

  /** Every move since the puzzle was laid out. */
  protected get moves(): string {
    // Parted by commas, as in 0100N,0210N, and an empty string before the first move.
    return this.control.totalMoveList.join();
  }

  protected play(puzzle: string, gong?: EGong, mode?: ESpecialMode): void {
    this.board.initGameBoard(gong, mode);
    this.control.initBoard(puzzle);
    // Comes last, so the board takes moves only once the puzzle lies on it.
    this.board.canPlay = true;
  }

  protected showReview(
    puzzle: string,
    moves: string | readonly string[] | undefined,
    gong?: EGong,
    mode?: ESpecialMode,
  ): void {
    // Not taken back by play. Only the next onLoadCompleted does that, so a screen must load again
    // to go from a review to playing.
    this.isReview = true;
    this.board.initGameBoard(gong, mode);
    this.stepper.setReviewData(puzzle, moves);
  }

  /** The cell shows the digit already. */
  protected onQuickClick(cell: UICellItem): void {
    this.control.fill(cell);
  }

  protected onClearCall(cell: UICellItem): void {
    this.control.erase(cell);
  }

  /**
   * A review has its stepper in place of the keypad, and neither hints nor cover matter to it.
   * Otherwise any cover, whatever it draws, also blocks the keys.
   */
  private keys({ hints, cover }: SoloScene): ComponentChildren {
    if (this.isReview) return <ReviewBar review={this.stepper} moveSound={undefined} />;
    const { board, tools, skin } = this;
    const onAllClear = () => this.control.allClear();
    return <PlayPanel {...{ board, tools, skin, onAllClear }} covered={!!cover} {...hints} />;
  }

  render() {
    const { board, skin, isReview } = this;
    // Asked for once per drawing and passed on to keys, so that both work from the same scene.
    const scene = this.scene();
    const { title, notes, clock, leave } = scene;
    const back = leave && <IconButton name="btn_exit" icon={ChevronLeft} label="返回" onTap={leave} />;
    const rows = [...(leave ? [leaveRow(leave)] : []), ...scene.menuRows, settingsRow(group)];
    const onPointerDown = ({ target }: PointerEvent) => {
      // A touch often lands on the icon within a button, so closest searches upwards from the
      // target. Element also takes in SVG parts, which a check for HTMLElement would miss.
      if (target instanceof Element && !target.closest('button')) this.onGroundTouch?.();
    };
    return (
      <GameLayout
        kind={GameKind.sudoku}
        skin={skin}
        onPointerDown={onPointerDown}
        header={
          <GameHeader
            title={title}
            titleRoom={ROOM_BESIDE_CLOCK}
            notes={notes}
            leading={back}
            trailing={!isReview && clock}
          />
        }
        top={scene.above}
        bottom={scene.below}
        boardAspect={1}
        board={
          <>
            <BoardView board={board} skin={skin} />
            {scene.cover}
          </>
        }
        canMove={board.canPlay}
        keys={this.keys(scene)}
        bar={
          <>
            <IconButton
              name={isReview ? 'btn_rMore' : 'btn_more'}
              icon={Menu}
              label="更多"
              captioned
              onTap={() => (this.showsMenu = true)}
            />
            {scene.buttons}
          </>
        }
      >
        {this.showsMenu && <GameMenu rows={rows} onClose={() => (this.showsMenu = false)} />}
      </GameLayout>
    );
  }
}
