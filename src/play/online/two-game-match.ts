import { SOCKET_EVENT } from '#core/events.ts';
import { observable } from '#engine/observable.ts';
import { CSocket } from '#net/socket/socket.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import { type DGameEnd, GameState, otherColor, ServerColor, TWO_GAME_MATCH } from '#protocol/game.ts';
import { RoomType } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { DGame } from '../model/game.ts';
import type { CGameOnline } from './controller.ts';
import { findOwnGame } from './own-game.ts';

export const isSecondOfTwo = ({ gameRule, gn }: DGame): boolean => gameRule === TWO_GAME_MATCH && gn === 2;

/** A competition pairing of two games. Between them the controller goes on listening, but to no game. */
export class TwoGameMatch {
  isInterval = false;
  /** Game 2 has followed game 1 on this controller. It is played without the periodic check. */
  isSecondGame = false;
  /** The user waits in the interval, but the server has no game for him. */
  @observable isInVain = false;
  /** The game that the server has named as the user's, until its record comes. */
  private soughtId: string | undefined;

  constructor(private readonly game: CGameOnline) {}

  get isOn(): boolean {
    const { adapter, gameInfo } = this.game;
    return !!adapter.screens.interval && this.game.roomType === RoomType.MATCH && gameInfo?.gameRule === TWO_GAME_MATCH;
  }

  start(): void {
    const { game } = this;
    this.isInterval = false;
    this.isSecondGame = false;
    game.listen(CSocket, SOCKET_EVENT.LOGIN_SUCCESS, () => void this.seekSecondGame());
    game.hear(GameOp.GAME, (record, message) => this.onSoughtGame(message, record));
  }

  /** Whether this end was that of game 1, and the interval has begun. Without `cdt` no game 2 follows. */
  takeEnd(end: DGameEnd): boolean {
    const { gameInfo, seats, events } = this.game;
    if (!this.isOn || gameInfo?.gn === 2 || end.cdt === undefined) return false;
    this.beginInterval();
    if (seats.bottom.color !== undefined) events.event('halfEnded', end, seats.bottom.color);
    return true;
  }

  /** A record that the screen now shows. Whoever comes during the interval finds game 2 waiting. */
  takeRecord(record: DGame): void {
    const { game } = this;
    const { interval } = game.adapter.screens;
    if (!interval) return;
    if (isSecondOfTwo(record) && record.s === GameState.Waiting) {
      const own = game.isSelfGame() ? game.seats.bottom.color : undefined;
      const colorInFirst = own === undefined ? ServerColor.Black : otherColor(own);
      this.beginInterval();
      game.events.event('halfEnded', { ...record.lg, cdt: record.cdt }, colorInFirst);
    } else if (this.isInterval) {
      this.isInterval = false;
      this.isSecondGame = isSecondOfTwo(record);
      game.endGameMsg = undefined;
      game.clocks.resume();
      uicenter.removeUI(interval);
    }
  }

  /** Game 2 is pushed once, and may have begun while the socket was down. */
  async seekSecondGame(): Promise<void> {
    const { game } = this;
    if (!this.isInterval || !game.isSelfGame()) return;
    const gameId = (await findOwnGame(game))?.gameId;
    if (!this.isInterval) return;
    this.soughtId = gameId;
    this.isInVain = !gameId;
    if (gameId) CSocket.reqGame(gameId, game.gameKind);
  }

  private onSoughtGame({ group_id }: DGameResp, record: DGame | undefined): void {
    if (!this.isInterval || !group_id || group_id !== this.soughtId) return;
    this.soughtId = undefined;
    if (record?.s === GameState.Playing) this.game.entry.takePairing(record);
    else this.isInVain = record?.s !== GameState.Waiting;
  }

  /** The record stays for the screen, but without its id no message or request concerns it. */
  private beginInterval(): void {
    const { game } = this;
    this.isInterval = true;
    this.isInVain = !game.isSelfGame();
    game.gameInfo = { ...game.gameInfo, id: undefined, s: GameState.Ended };
  }
}
