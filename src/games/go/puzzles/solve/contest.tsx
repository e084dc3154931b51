/*
 * Shows a problem contest between two players, live or in review. On opening, the screen takes the
 * controller from the current room, follows its progress and listens for its end; moves go out
 * through the controller, and its line is what the board draws. In a review the player can also
 * try moves of his own, and then the trial line takes the place of the contest's on the same
 * board. Leaving the screen ends the controller's work and clears the trial.
 */
import { ChevronLeft, Flag, LogOut, Menu, RotateCw, Settings } from 'lucide-preact';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { Apart } from '#engine/view.tsx';
import { localColor } from '#play/model/colors.ts';
import { DRoom } from '#play/model/room.ts';
import { GiftFlights } from '#play/screen/gift-flights.ts';
import { type GameAction, GameMenu } from '#play/screen/layout.tsx';
import { inBrackets, PlayerPanel, type Side } from '#play/screen/player-panel.tsx';
import { STONE_COLORS } from '#play/stones/board.tsx';
import { type DGameEnd, GameState, ServerColor } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import { IconButton } from '#ui/kit/button.tsx';
import { Text } from '#ui/kit/layout.tsx';
import { Hold, UILayer, uiCreateGroup } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { GoLineBoard } from '../../board/board.tsx';
import { UIGoBoard } from '../../board/go-board.ts';
import { readGoLine } from '../../line.ts';
import { CGo } from '../../online/controller.ts';
import { stepButtons } from '../../review/step-buttons.ts';
import { FGoTry } from '../../review/try.ts';
import { PuzzleLayout, promptOf, SeatRow, StoneTag } from '../layout.tsx';
import { contestOutcome } from './outcome.ts';
import { ContestProgress, ProgressStrip } from './progress.tsx';
import css from './solve.module.css';
import { answerButton, offerAnswer, tryButton } from './study.ts';

const group = uiCreateGroup.go;
/**
 * Which side moves first, by the server's colour.
 */
const FIRST = { [ServerColor.Black]: '黑先', [ServerColor.White]: '白先' };

/**
 * Kept as one value, so that the render has all of it or nothing.
 */
interface Followed {
  game: CGo;
  progress: ContestProgress;
  /** The contest was over when the screen opened. */
  isReview: boolean;
}

/** Two players answer the same problems. The controller does the talking; the server judges. */
export class UIGoSolveGame extends Screen {
  @observable private followed: Followed | undefined = undefined;
  @observable private showsMenu = false;
  private readonly goBoard = new UIGoBoard();
  /**
   * Works on the same board as the contest, so a trial has to be cleared before the screen is
   * left.
   */
  private readonly goTry = new FGoTry(this.goBoard);
  private readonly gifts = new GiftFlights(this);

  /**
   * Only a contest being played holds the player here; a watched or finished one does not.
   */
  override get hold(): Hold {
    return this.followed?.game.isBeingPlayed ? Hold.game : Hold.none;
  }

  override onLoadCompleted(): void {
    const { goBoard } = this;
    // The room must already hold a Go controller. Without one there is nothing to draw, so the
    // screen throws instead of opening empty.
    const game = DRoom.rule?.game;
    if (!(game instanceof CGo)) throw new Error('There is no contest to show');
    const progress = new ContestProgress(this, game);
    // Decided once, on opening: a contest that ends while it is on screen does not turn into a
    // review.
    this.followed = { game, progress, isReview: game.gameStatus !== GameState.Playing };
    this.showsMenu = false;
    this.gifts.start(game);
    this.listen(game.events, 'ended', (end) => this.gameEndCall(game, end));
    // A point chosen but not confirmed belongs to the problem it was chosen on, so the mark goes
    // when the problem changes.
    this.watch(
      () => game.contest.solveCurIndex,
      () => goBoard.hideChoice(),
    );
  }

  /**
   * The trial is cleared and the board shut here too, as both outlive a single showing of the
   * screen.
   */
  override onDisable(): void {
    this.followed?.game.end();
    this.goTry.clear();
    this.goBoard.awaitPlay();
    this.goBoard.hideOnePiece();
  }

  override onBackPress(): void {
    this.leave();
  }

  private leave(): void {
    const game = this.followed?.game;
    // Only a player in a running contest is asked first, since leaving would give it up. A
    // watcher, or a player whose contest is over, leaves the room directly.
    if (game?.gameStatus === GameState.Playing && game.isSelfGame()) {
      uicenter.show('GoForceExitBox', UILayer.dialog, { data: { game }, group });
    } else {
      game?.leaveRoom();
    }
  }

  private gameEndCall(game: CGo, end: DGameEnd): void {
    // The end can come before the time is up, so the countdown is stopped here.
    this.followed?.progress.countdown.stopTimer();
    this.showsMenu = false;
    // A watcher has no result of his own and gets the plain end box.
    if (!game.isSelfGame()) {
      uicenter.show('GoGameOverBox', UILayer.dialog, { data: { data: end, game }, group });
      return;
    }
    // The number of problems falls back to 0 when the game's information is absent.
    const outcome = contestOutcome(end, game.seats, game.gameInfo?.sgi?.qn ?? 0);
    if (!outcome) return;
    // Closes open dialogs, such as the question about giving up, which would have no meaning after
    // the end.
    uicenter.popStack(UILayer.dialog);
    const ways = { backCallBack: () => this.leave(), reviewCallBack() {}, fightAgainCallBack() {} };
    uicenter.show('GoResult', UILayer.sceneTop, { data: { ...outcome, ...ways, game, dgameEnd: end }, group });
  }

  private onHeaderClick(game: CGo, id: string): void {
    // Shared by both ways: called at once for the user's own head, and passed along to the gift
    // dialog for another player's.
    const infoCall = () =>
      uicenter.show('PersonalMessage', UILayer.dialog, { data: { id, visitId: DUser.playerId }, group });
    const data = { type: GameKind.go, gameId: game.gameId, playerId: id, gt: game.gameInfo?.gt, infoCall };
    if (id === DUser.playerId) infoCall();
    else uicenter.show('UIGiftHead', UILayer.dialog, { data, group });
  }

  private menu(game: CGo): GameAction[] {
    // Asks first; the controller hears of it only after the confirmation.
    const giveUp = () =>
      uicenter.show('GoGiveUpBox', UILayer.dialog, { data: { confirmCallBack: () => game.giveUpCall() }, group });
    // Giving up is offered to the players alone, so a watcher's menu has one row fewer.
    return [
      { name: 'btn_leave', icon: LogOut, label: '离开', onTap: () => this.leave() },
      ...(game.isSelfGame() ? [{ name: 'btn_give_up', icon: Flag, label: '认输', onTap: giveUp }] : []),
      {
        name: 'btn_setting',
        icon: Settings,
        label: '设置',
        onTap: () => uicenter.show('GoSetting', UILayer.dialog, { group }),
      },
      { name: 'btn_refresh', icon: RotateCw, label: '刷新', onTap: () => location.reload() },
    ];
  }

  private actions({ game, isReview }: Followed): GameAction[] {
    const { goTry } = this;
    // A running trial comes first, as its step buttons replace the review's. Their last callback
    // ends the trial and brings the review buttons back.
    if (goTry.tryEnable) return stepButtons(goTry, () => goTry.clear());
    // Live play has a single button, and the rest sits in the menu it opens.
    if (!isReview) return [{ name: 'btn_more', icon: Menu, label: '更多', onTap: () => (this.showsMenu = true) }];
    return [
      // Read anew, the line gives the turn to the side that did not move last.
      tryButton(() => goTry.startTryGame({ gameId: game.gameId ?? '', line: readGoLine(game.line.text) })),
      answerButton(() => offerAnswer(this, { declined: () => this.close() })),
    ];
  }

  private seat({ game, progress }: Followed, side: Side) {
    const { player, online } = game.seats[side];
    // An empty seat draws nothing. The bottom seat also goes during a trial, while the top one
    // stays.
    if (!player || (side === 'bottom' && this.goTry.tryEnable)) return null;
    const { nn: name, a: avatar, ab: frame, id } = player;
    // Only an explicit false counts as offline; an unknown state shows no status.
    const status = online === false ? '离线' : undefined;
    return (
      <SeatRow>
        <PlayerPanel
          side={side}
          player={{ name, avatar, frame, status, rank: inBrackets(player.getRank(GameKind.go)) }}
          isTurn={false}
          tag={side === 'bottom' && <StoneTag color={localColor(STONE_COLORS, game.line.turn)} />}
          headRef={this.gifts.heads[side]}
          onHeadTap={() => this.onHeaderClick(game, id)}
        />
        <ProgressStrip side={side} states={progress.strips[side]} />
      </SeatRow>
    );
  }

  /**
   * The prompt is for a player who still has problems to solve; a watcher sees just the seconds
   * left.
   */
  private task({ game, progress }: Followed) {
    return (
      <>
        {game.isSelfGame() && !progress.isThrough && (
          <span data-name="label_notify">{promptOf(localColor(STONE_COLORS, game.line.turn))}</span>
        )}
        <Apart draw={() => <b data-name="label_left_time">{`${progress.countdown.secondsLeft}s`}</b>} />
      </>
    );
  }

  render() {
    const { followed, goBoard, goTry } = this;
    // Nothing can be drawn before `onLoadCompleted` has found the game.
    if (!followed) return null;
    const { game, progress, isReview } = followed;
    // May be absent for a while. The title is then empty and the tip shows zeros.
    const { sgi, st } = game.gameInfo ?? {};
    // Counts from 0, so the title adds 1: index 0 reads as problem 1.
    const index = game.contest.solveCurIndex;
    const title = sgi && `第${index + 1}题 ${sgi.subject[index]?.title ?? ''} ${FIRST[game.line.turn]}`;
    const tip = `死活题挑战共${sgi?.qn ?? 0}题，每题答题时间为${st ?? 0}秒，题目难度根据棋友双方的段位而定。`;
    const leave = <IconButton name="btn_leave" icon={ChevronLeft} label="离开" onTap={() => this.leave()} />;
    // A trial line is drawn in place of the contest's. Moves are open only on the player's own
    // turn, with no earlier move still awaiting its echo and with problems left to solve;
    // otherwise a quick second tap could send another move before the first is answered.
    const view = {
      line: goTry.line ?? game.line,
      bottom: ServerColor.Black,
      canMove: game.isSelfTurn() && !game.awaitsEcho && !progress.isThrough,
      // Only sends the move; this screen puts no stone on the line itself.
      play: (cmd: string) => game.sendMove({ cmd }),
    };
    return (
      <PuzzleLayout
        board={goBoard}
        picture={<GoLineBoard board={goBoard} view={view} numbers="always" />}
        title={title ?? ''}
        leading={leave}
        task={!isReview && this.task(followed)}
        top={this.seat(followed, 'top')}
        bottom={this.seat(followed, 'bottom')}
        footnote={
          <Text name="label_tip" class={css.tip} size="s" tone="soft" center>
            {tip}
          </Text>
        }
        actions={this.actions(followed)}
      >
        {this.gifts.render()}
        {this.showsMenu && <GameMenu rows={this.menu(game)} onClose={() => (this.showsMenu = false)} />}
      </PuzzleLayout>
    );
  }
}
