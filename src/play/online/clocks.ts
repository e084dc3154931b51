import { Dispatcher, SOCKET_EVENT, UI_EVENT } from '#core/events.ts';
import { CSocket } from '#net/socket/socket.ts';
import type { ClockFields } from '#protocol/game.ts';
import type { DGame } from '../model/game.ts';
import type { DGamePlayer } from '../model/player.ts';
import type { CGameOnline } from './controller.ts';

const TICK_MS = 200;
/** How long a pause outlasts the wait it was made for, should the answer never come. */
const PAUSE_GRACE_S = 5;
/**
 * Half a round trip; a move that takes longer starts the next clock too late. Below the first report of an answer that is
 * still awaited, which would pass for a quick one.
 */
const STALL_PING_MS = 450;

/** Counts down the time of the player to move. The server alone decides when it has run out. */
export class Clocks {
  private paused = false;
  private hasStalled = false;

  constructor(private readonly game: CGameOnline) {}

  start(): void {
    this.paused = false;
    this.hasStalled = false;
    this.game.every(TICK_MS, this.tick);
    // What ended the pause may have been missed, and a clock that stands too long loses the game.
    this.game.listen(CSocket, SOCKET_EVENT.LOGIN_SUCCESS, this.resume);
    this.game.listen(Dispatcher, UI_EVENT.PING_CHANGE, ({ ping }) => this.onPing(ping));
  }

  /** Holds the clock while an offer or the referee is awaited. A new record does not lift the pause; a move does. */
  pause(seconds: number, grace = PAUSE_GRACE_S): void {
    this.paused = true;
    this.withMover((player) => player.pauseTime());
    this.game.after((seconds + grace) * 1000, this.resume);
  }

  readonly resume = (): void => {
    this.paused = false;
    this.game.clearTimer(this.resume);
  };

  /** An offer that nobody heard of here, the line being down, has held the server's clocks while these ran on. */
  afterRefusal(): void {
    if (!this.paused) this.game.reqGame();
    this.resume();
  }

  /** Call it before the turn passes. `mover` takes over the server's figures. */
  endTurn(mover: DGamePlayer | undefined, clock: ClockFields): void {
    this.withMover((player, record) => player.stopCutDown(record));
    mover?.asyncTimeAfterMove(clock, this.game.gameKind);
    this.resume();
  }

  /** Once the line is quick again, the server's figures are fetched. */
  private onPing(ping: number): void {
    if (ping > STALL_PING_MS) {
      this.hasStalled = true;
    } else if (this.hasStalled) {
      this.hasStalled = false;
      if (!this.paused) this.game.reqGame();
    }
  }

  private readonly tick = (): void => {
    if (!this.paused && !this.game.isEleGame) this.withMover((player, record) => player.startCutDown(record));
  };

  private withMover(act: (player: DGamePlayer, record: DGame) => void): void {
    const { gameInfo, seats, currentColor, currentStep } = this.game;
    const player = seats.ofColor(currentColor)?.player;
    if (gameInfo && player) act(player, { ...gameInfo, stp: currentStep });
  }
}
