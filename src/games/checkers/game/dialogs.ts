import type { ComponentChildren } from 'preact';
import { UIGameResult } from '#play/dialogs/result.tsx';
import { UIGameSetting } from '#play/dialogs/settings.tsx';
import { DRoom } from '#play/model/room.ts';
import { isSmallBoard } from '#protocol/game.ts';
import { RoomType } from '#protocol/kinds.ts';

/** Draughts has no chat switch of its own. */
export const CHAT_SWITCH = 'chess';

export class UICheckersSetting extends UIGameSetting {
  protected readonly chatSwitch = CHAT_SWITCH;
}

export class UICheckersGameResult extends UIGameResult {
  /** An arranged game on the small board is headed by its title. */
  protected override message(): ComponentChildren {
    const record = this.data.game?.gameInfo ?? {};
    const hasTitle = DRoom.roomType === RoomType.MATCH && DRoom.isArrange && isSmallBoard(record) && record.tt;
    return hasTitle ? [record.tt, '\n', super.message()] : super.message();
  }
}
