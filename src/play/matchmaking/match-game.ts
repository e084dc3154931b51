/*
 * Runs the search screen for sudoku and acts on the answers itself. The base class sends the
 * search and passes each answer to `onQuickJoin` or `onJoinMatch`. A success leads through
 * `openGame` to `enterOwnGame`, while a refusal shows its message and closes the match group.
 */
import { MATCH_EVENT, stageBus } from '#core/events.ts';
import { calculate } from '#net/analytics/analytics.ts';
import { BehaviorArea, SudokuPlay } from '#net/analytics/analytics-events.ts';
import { GameRespCode } from '#protocol/codes.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import type { GameRecord } from '#protocol/game.ts';
import { RoomType } from '#protocol/kinds.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { DRoom } from '../model/room.ts';
import { enterOwnGame } from '../online/own-game.ts';
import { MatchScreen, SEARCHES } from './match-screen.tsx';

/**
 * Room types without an entry, such as `GOLD`, open their game without being counted.
 */
const COUNTED_AS: Partial<Record<RoomType, SudokuPlay>> = {
  [RoomType.FAST]: SudokuPlay.match,
  [RoomType.CREATE]: SudokuPlay.friendRoom,
  [RoomType.JOIN]: SudokuPlay.friendRoom,
};

/** The sudoku search, which opens the game itself. */
export class UIMatchGame extends MatchScreen {
  /**
   * A `GOLD` room sends the same request as a `FAST` one; the room type itself stays `GOLD` in
   * `DRoom`.
   */
  protected readonly searches = { ...SEARCHES, [RoomType.GOLD]: SEARCHES[RoomType.FAST] };

  protected onQuickJoin(game: GameRecord | undefined, { code, msg }: DGameResp): void {
    if (code === GameRespCode.SUCCESS) {
      const play = COUNTED_AS[DRoom.nextType];
      if (play) calculate.sendApiEvent('MATCHING_SUCCESS', BehaviorArea.sudoku, play);
      this.openGame(game);
      return;
    }
    // The tip replaces the server's message, and the shop opens from its confirm callback. Either
    // way the match group is closed below.
    if (code === GameRespCode.TOO_FEW_COINS) {
      const okCall = () => uicenter.show('Mall', UILayer.sceneTop, { data: { tab: 'coin' } });
      uicenter.showSystemTip({ tip: '金币不足去补充点吧', okCall });
    } else if (msg) {
      uicenter.createWaitBox(msg);
    }
    this.closeGroup();
  }

  protected onJoinMatch(game: GameRecord | undefined, { code, msg }: DGameResp): void {
    if (code !== GameRespCode.SUCCESS && msg) {
      // Tells the stage to refresh its status, since the refused match may still be shown there as
      // open to join.
      stageBus.event(MATCH_EVENT.REFRESH_STATUS);
      uicenter.createWaitBox(msg);
      this.closeGroup();
    } else {
      this.openGame(game);
    }
  }

  private openGame(game: GameRecord | undefined): void {
    // A success may come without a game record, and then nothing is opened. The id is turned into
    // text, so 7 is passed on as "7".
    if (game) enterOwnGame({ type: this.data.gameType, gameId: String(game.id ?? '') });
  }
}
