import { LHttpAPI } from '#net/http/api.ts';
import { CSocket } from '#net/socket/socket.ts';
import { GameState } from '#protocol/game.ts';
import { FConst, GameOp } from '#protocol/operations.ts';
import type { GameController } from './controller.ts';

const IN_GAME_NOTICE = 2;
const NOTICE_EVENT = FConst.gameEvent.get(GameOp.GAME_NOTICE);

/** What a competition has to tell the players of a game, shown as a banner while they play. */
export class Announcement {
  private noticeGameId: string | undefined;

  constructor(private readonly game: GameController) {}

  /** Asks once for each game, whether or not the request succeeds. */
  async load(): Promise<void> {
    const { gameId, gameStatus } = this.game;
    if (!gameId || gameId === this.noticeGameId || gameStatus !== GameState.Playing || !this.game.isSelfGame()) return;
    this.noticeGameId = gameId;
    const reply = await this.game.own(LHttpAPI.getGameNotice(gameId, IN_GAME_NOTICE));
    if (reply.ok && reply.data?.content) CSocket.event(NOTICE_EVENT, { show: true, data: reply.data });
  }

  hide(): void {
    CSocket.event(NOTICE_EVENT, { show: false });
  }
}
