/*
 * Fits the shared settings, interval and result dialogs to checkers. The base classes do the work,
 * and the subclasses supply the music, the adapter and a few switches.
 */
import { UIGameInterval } from '#play/dialogs/interval.tsx';
import { UIGameResult } from '#play/dialogs/result.tsx';
import { UIGameSetting } from '#play/dialogs/settings.tsx';
import { isSmallBoard } from '#protocol/game.ts';
import { BgmType } from '#ui/layers.ts';
import { checkersAdapter } from '../online/controller.ts';

/** Draughts has no chat switch of its own. */
export const CHAT_SWITCH = 'chess';

export class UICheckersSetting extends UIGameSetting {
  protected readonly colon = '：';
  protected readonly closesOutside = true;
  protected readonly chatSwitch = CHAT_SWITCH;

  override bgmType(): BgmType {
    return BgmType.checkers;
  }
}

export class UICheckersHalf extends UIGameInterval {
  override bgmType(): BgmType {
    return BgmType.checkers;
  }
}

export class UICheckersGameResult extends UIGameResult {
  protected readonly adapter = checkersAdapter;
  protected readonly showsRankChange = true;

  override bgmType(): BgmType {
    return BgmType.checkers;
  }

  /**
   * Needs both an arranged game and the small board. A missing game gives false, and missing game
   * info is tested as an empty object.
   */
  protected override showsTitle(): boolean {
    const { game } = this.data;
    return !!game?.arrange && isSmallBoard(game.gameInfo ?? {});
  }
}
