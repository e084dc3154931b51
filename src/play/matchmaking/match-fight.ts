/*
 * Adapts the shared search screen to the board games: it adds the `SOLVE` search and changes what
 * cancelling does in one edition.
 */
import { DVersion } from '#core/config/build.ts';
import { CVeKu } from '#net/session/partner.ts';
import { CSocket } from '#net/socket/socket.ts';
import { GameRespCode } from '#protocol/codes.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import { RoomType } from '#protocol/kinds.ts';
import { uicenter } from '#ui/uicenter.ts';
import { type MatchData, MatchScreen, SEARCHES } from './match-screen.tsx';

/** The search of the board games. Their controller hears the pairing and opens the game. */
export class UIMatchFight extends MatchScreen {
  protected readonly searches = { ...SEARCHES, [RoomType.SOLVE]: CSocket.reqSolveMatch };

  override onLoadCompleted(data: MatchData): void {
    super.onLoadCompleted(data);
    if (DVersion.checkIsVekuSpecail()) CVeKu.sendMatch6();
  }

  /**
   * In this edition the tap, the back key and a stopped search just show a notice, and the search
   * goes on. The time limit still ends it, because `onTimeOut` calls `cancelMatch` directly.
   */
  protected override onCancelClick(): void {
    if (DVersion.checkIsVeku()) uicenter.createWaitBox('请耐心等待匹配');
    else super.onCancelClick();
  }

  /**
   * Successful pairings are ignored here. A stopped search still has its request id, so cancelling
   * can name it to the server.
   */
  protected onQuickJoin(_: unknown, { code }: DGameResp): void {
    if (code === GameRespCode.SEARCH_STOPPED) this.onCancelClick();
  }

  protected onJoinMatch(_: unknown, message: DGameResp): void {
    this.onQuickJoin(_, message);
  }
}
