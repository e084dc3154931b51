import { CSocket } from '#net/socket/socket.ts';
import { SYNC_MS } from '#play/online/resync.ts';
import { GameState } from '#protocol/game.ts';
import { GameOp } from '#protocol/operations.ts';
import type { CSudoku } from './controller.ts';

/** Makes up for a lost entry of a duel, and for the lost end of any game. */
export class Resync {
  /** The number of the last entry that the server has judged. */
  step = 0;

  constructor(private readonly game: CSudoku) {}

  start(): void {
    const { game } = this;
    game.every(SYNC_MS, () => game.endGameMsg || this.catchUp());
    game.hear(GameOp.SNAPSHOT, (_, record) => {
      // Drawing a record takes the selection away, so only one with news is drawn.
      if (record?.id && record.id === game.gameId && record.stp !== this.step) game.takeRecord(record);
    });
  }

  /** The server answers with what is missing, and with the end if there is one. */
  catchUp(): void {
    const { gameId, gameKind, gameStatus, isPlayRecord, isSolo, isVariant, endGameMsg } = this.game;
    if (!gameId || isPlayRecord || gameStatus === GameState.Waiting || CSocket.checkLoginOff()) return;
    if (!isSolo && !isVariant) CSocket.reqSyncGame({ stp: this.step }, gameKind, gameId);
    else if (!endGameMsg) CSocket.reqCheckGameEnd(gameKind, gameId);
  }

  /** False for an entry that is on the board already. One after a gap is drawn, and the gap is fetched. */
  takeEntry(step: number | undefined): boolean {
    if (step === undefined || this.game.isPlayRecord) return true;
    if (step <= this.step) return false;
    if (step === this.step + 1) this.step = step;
    else this.catchUp();
    return true;
  }
}
