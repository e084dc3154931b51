/*
 * Shows the drawing of lots that decides the opening of a checkers game. In the draw dialog a tap
 * sends a request, the number arrives separately as a `DRAW` event, and the button then changes
 * from drawing to confirming. An overlay covers the wait for the other player, and two further
 * dialogs present the opening, one for a latecomer and one that closes by itself.
 */
import { useMemo } from 'preact/hooks';
import { CHECKERS_EVENT, Dispatcher, stageBus, UI_EVENT } from '#core/events.ts';
import { formatSeconds } from '#core/time/time.ts';
import { appTime, Countdown, wallTime } from '#core/time/timer.ts';
import { observable } from '#engine/observable.ts';
import { answerTo } from '#net/socket/said.ts';
import { CSocket } from '#net/socket/socket.ts';
import { OPENING_SHOWN_MS } from '#protocol/draw-lots.ts';
import { ServerColor } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { Button } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Text } from '#ui/kit/layout.tsx';
import { Screen } from '#ui/screen.ts';
import { CheckersBoard } from '../board/board.tsx';
import { UICheckersBoard } from '../board/play-board.ts';
import { readLine } from '../line.ts';
import type { DrawLots } from './draw-lots.ts';
import css from './lots.module.css';

const LATE_SECONDS = 5;

const LOT_RULES = {
  [ServerColor.White]: '第一局对局执白，将从V-XI中随机抽取一个数字 来决定指定开局局面。',
  [ServerColor.Black]: '第一局对局执黑，将从1-36中随机抽取一个数字 来决定指定开局局面。',
};

/**
 * The position is a bare FEN; `OpeningBoard` adds the tag around it.
 */
interface Opening {
  name: string;
  fen: string;
}

/**
 * Before the draw a placeholder character stands in for the number, and `label_result` is left
 * off, so a lookup by that name finds a drawn lot or nothing.
 */
function Lot({ lot, countdown }: { lot: string | undefined; countdown: Countdown }) {
  return (
    <>
      <b class={css.lot} data-name={lot === undefined ? undefined : 'label_result'} data-drawn={lot !== undefined}>
        {lot ?? '签'}
      </b>
      <p class={css.time}>
        剩余时间 <b data-name="label_time">{formatSeconds(countdown.secondsLeft)}</b>
      </p>
    </>
  );
}

function OpeningBoard({ fen }: { fen: string }) {
  // Kept until the FEN changes. The countdown redraws the dialog again and again, and each time
  // would otherwise build a new board and read the record anew.
  const board = useMemo(() => {
    const still = new UICheckersBoard();
    // `readLine` expects a record, hence the FEN tag, and `is64` selects the small board. An
    // unreadable FEN shows the starting position of a new game instead of throwing.
    still.showLine(readLine(`[FEN "${fen}"]`, { is64: true }));
    return still;
  }, [fen]);
  return <CheckersBoard board={board} name="box_board" still />;
}

/** Lies over the board while the other player has yet to draw. */
export function WaitingLot({ lots }: { lots: DrawLots }) {
  // An undefined and an empty lot both count as not waiting.
  if (!lots.waitingWith) return null;
  return (
    <div class={css.waiting} data-name="box_start">
      <h2>等待对方抽签</h2>
      <Lot lot={lots.waitingWith} countdown={lots.countdown} />
    </div>
  );
}

/** The server leads through the drawing, so the back key does nothing. */
abstract class LotsScreen<Data> extends Screen<Data> {
  override onBackPress(): void {}
}

export class UICheckersDrawDialog extends LotsScreen<{ color: ServerColor; time: number; gameid: string }> {
  /**
   * Observable, so that a number set by the event redraws the dialog and swaps the button.
   */
  @observable private lot: string | undefined = undefined;
  private readonly countdown = new Countdown(this, wallTime);

  override onLoadCompleted(): void {
    // Forgets the lot of an earlier opening; otherwise a reused dialog would offer the confirm
    // button at once.
    this.lot = undefined;
    // Started without a callback, so running out of time does not close the dialog by itself. The
    // background event below closes it, provided the countdown is over by then.
    this.countdown.start(this.data.time);
    this.listen(Dispatcher, CHECKERS_EVENT.DRAW, (lot) => (this.lot = lot));
    this.listen(stageBus, UI_EVENT.UI_BACK_GROUND, () => this.countdown.isOver && this.close());
  }

  /**
   * The answer to this request does not set the lot; that is left to the `DRAW` listener.
   */
  private draw(): void {
    void this.busy(answerTo(GameOp.DRAW_LOTS, CSocket.reqDrawLots(this.data.gameid, GameKind.checkers)));
  }

  /**
   * Closing is tied to the request and does not happen directly on the tap.
   */
  private confirm(): void {
    this.closeAfter(() => CSocket.reqDrawLotsStatus(this.data.gameid, GameKind.checkers));
  }

  render() {
    // The lot alone chooses the button, so a second draw is not offered once a number is there.
    const action =
      this.lot === undefined ? (
        <Button name="btn_draw" onTap={() => this.draw()}>
          抽签
        </Button>
      ) : (
        <Button name="btn_confirm" onTap={() => this.confirm()}>
          确定
        </Button>
      );
    return (
      <Dialog title="开局抽签" actions={action}>
        <Text center>{LOT_RULES[this.data.color]}</Text>
        <Lot lot={this.lot} countdown={this.countdown} />
      </Dialog>
    );
  }
}

/** For a player who arrives after the drawing. `result` is the number drawn for him. */
export class UICheckersDelayDialog extends LotsScreen<Opening & { result: string }> {
  private readonly countdown = new Countdown(this, appTime);

  override onLoadCompleted(): void {
    // Counts down five seconds and then waits another 1000 ms, which leaves time to see the zero.
    // The dialog therefore goes after about six seconds, or sooner if the player confirms.
    this.countdown.start(LATE_SECONDS, () => this.after(1000, () => this.close()));
  }

  render() {
    const { result, name, fen } = this.data;
    const confirm = (
      <Button name="btn_confirm" onTap={() => this.close()}>
        确定（{this.countdown.secondsLeft}）
      </Button>
    );
    return (
      <Dialog title="开局局面" actions={confirm}>
        <Text center>{`您已迟到，本场对局已为您自动抽签，抽签结果为${result}, 开局局面为${name}。`}</Text>
        <OpeningBoard fen={fen} />
      </Dialog>
    );
  }
}

/**
 * Has no button and ignores the back key, so the timer is its own way to close.
 */
export class UICheckersStartDialog extends LotsScreen<Opening> {
  override onLoadCompleted(): void {
    this.after(OPENING_SHOWN_MS, () => this.close());
  }

  render() {
    const { name, fen } = this.data;
    const title = (
      <>
        本场对局的开局局面<span class={css.opening}>{name}</span>
      </>
    );
    return (
      <Dialog title={title}>
        <OpeningBoard fen={fen} />
      </Dialog>
    );
  }
}
