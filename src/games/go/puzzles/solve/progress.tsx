/*
 * Tracks how far both contest players have come and how long is left for the current problem. A
 * refresh event takes the server's clock and rebuilds both strips from the game record. A notice
 * event writes the new state into that record itself, then redraws the strip of the player
 * concerned. ProgressStrip draws the states held in `strips`, which is replaced as a whole on
 * every redraw so that observers see the change.
 */
import { Check, X } from 'lucide-preact';
import { Dispatcher, UI_EVENT } from '#core/events.ts';
import { Countdown, wallTime } from '#core/time/timer.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import type { Owner } from '#engine/owner.ts';
import { playerIdOf } from '#play/model/game.ts';
import type { Side } from '#play/screen/player-panel.tsx';
import { ClockType } from '#protocol/game.ts';
import { type SolveNotice, SolveNoticeType, SolveState } from '#protocol/go-contest.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { CGo } from '../../online/controller.ts';
import css from './solve.module.css';

const REST_SECONDS = 5;

/**
 * These notices leave the problem open and only announce a rest. The ones in OUTCOMES settle it.
 * No type stands in both tables, and `onNotice` relies on that by returning early for a rest.
 */
const RESTS: Partial<Record<SolveNoticeType, string>> = {
  [SolveNoticeType.Wrong]: '很遗憾，答错了，休息一会吧',
  [SolveNoticeType.TimedOut]: '答题超时，休息一会吧',
};

const OUTCOMES: Partial<Record<SolveNoticeType, SolveState>> = {
  [SolveNoticeType.Right]: SolveState.Right,
  [SolveNoticeType.Failed]: SolveState.Failed,
};

type States = readonly (SolveState | undefined)[];

/** Where both players of a contest stand, and the time that is left for the problem. */
export class ContestProgress {
  @observable strips: Readonly<Record<Side, States>> = { top: [], bottom: [] };
  readonly countdown: Countdown;

  constructor(
    owner: Owner,
    private readonly game: CGo,
  ) {
    this.countdown = new Countdown(owner, wallTime);
    owner.listen(Dispatcher, UI_EVENT.SOLVE_REFRESH, () => this.refresh());
    owner.listen(Dispatcher, UI_EVENT.SOLVE_TIME_OUT, (notice) => this.onNotice(notice));
    // The full time for a problem comes first; the refresh then replaces it if the record holds a
    // clock for the player.
    this.restartCountdown();
    this.refresh();
  }

  /** The player has no problem left, and waits for his rival. */
  get isThrough(): boolean {
    const states = this.strips.bottom;
    // Relies on the numeric order of SolveState, where values from Right upwards count as done. A
    // gap counts as Ahead. The length check is needed because `every` is true for an empty strip,
    // which is what stands here before a record arrives.
    return states.length > 0 && states.every((state = SolveState.Ahead) => state >= SolveState.Right);
  }

  private restartCountdown(): void {
    this.countdown.start(this.game.gameInfo?.st ?? 0);
  }

  /** A countdown that has run out shows the server's figure, but stays still. */
  private refresh(): void {
    const { countdown, game } = this;
    // The default of -1 makes a missing clock fail the test below, while a real 0 passes and is
    // shown.
    const { tp, t = -1 } =
      game.gameInfo?.pp?.find((player) => playerIdOf(player) === game.seats.bottom.player?.id) ?? {};
    if (tp === ClockType.PerProblem && t >= 0) {
      // Has to be read before `start`, because the decision to stop again depends on how the
      // countdown stood until now.
      const wasRunning = countdown.countTimeIsRun();
      countdown.start(t);
      if (!wasRunning) countdown.stopTimer();
    }
    this.redraw('top');
    this.redraw('bottom');
  }

  private redraw(side: Side): void {
    const { seats, gameInfo } = this.game;
    const id = seats.top.player && seats.bottom.player && seats[side].player?.id;
    const before = this.strips[side];
    // A problem without a status for this player keeps the state it had in the last strip. The
    // same holds for the whole strip until both seats are taken, as `id` is empty then. Without a
    // record the strip becomes empty.
    const states = gameInfo?.sgi?.subject.map(({ status }, index) => (id ? status?.[id] : undefined) ?? before[index]);
    this.strips = { ...this.strips, [side]: states ?? [] };
  }

  /** A notice is about the problem that its player was on in the last record. */
  private onNotice({ playerId, type }: SolveNotice): void {
    const { game } = this;
    const { sgi } = game.gameInfo ?? {};
    const rest = RESTS[type];
    if (sgi && rest && playerId === DUser.playerId) uicenter.createWaitBox(rest, REST_SECONDS);
    const index = sgi?.ci[playerId];
    if (rest || index === undefined) return;
    const mark = (at: number, state: SolveState) => {
      // Past the last problem there is nothing to mark: with 10 problems, `index + 1` after index
      // 9 is 10 and finds none.
      const problem = sgi?.subject[at];
      if (problem) problem.status = { ...problem.status, [playerId]: state };
    };
    const outcome = OUTCOMES[type];
    if (outcome !== undefined) {
      const isBottom = playerId === game.seats.bottom.player?.id;
      mark(index, outcome);
      this.redraw(isBottom ? 'bottom' : 'top');
      // The rival's outcome changes his strip but must not touch this player's clock or board.
      if (isBottom) {
        this.restartCountdown();
        game.contest.renderBoard();
      }
    }
    // Also reached by notices found in neither table. It comes after the redraw, so the strip
    // takes up this state at its next redraw.
    mark(index + 1, SolveState.Current);
  }
}

/**
 * Right gets a tick, Wrong and Failed a cross, and a problem still ahead or in play its number. An
 * undefined state leaves the item blank.
 */
function GameStatusItem({ state, number }: { state: SolveState | undefined; number: number }) {
  const isFailed = state === SolveState.Wrong || state === SolveState.Failed;
  return (
    <li data-state={state}>
      {state === SolveState.Right && <Check size={36} strokeWidth={3} aria-label="答对" />}
      {isFailed && <X size={36} strokeWidth={3} aria-label="答错" />}
      {(state === SolveState.Ahead || state === SolveState.Current) && number}
    </li>
  );
}

export function ProgressStrip({ side, states }: { side: Side; states: States }) {
  return (
    <ol class={css.strip} data-name={`list_${side}_status`}>
      {states.map((state, index) => (
        <GameStatusItem key={index} state={state} number={index + 1} />
      ))}
    </ol>
  );
}
