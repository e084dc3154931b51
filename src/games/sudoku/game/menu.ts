/*
 * Builds the list of actions in the sudoku game's menu. menuRows puts the rows that depend on the
 * state of the game first, then settings and refresh, which are there in every state. The caller
 * supplies what leaving does, and roomRows decides whether that row appears at all.
 */
import { Flag, Gavel, LogOut, RotateCw, Settings } from 'lucide-preact';
import type { GameAction } from '#play/screen/layout.tsx';
import { restart } from '#play/screen/menu.ts';
import { appealRow, favouriteRow } from '#play/screen/review-rows.ts';
import { GameGt, RoomType } from '#protocol/kinds.ts';
import { UILayer, type uiCreateGroup } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { CSudoku } from '../match/controller.ts';

/**
 * The appeal row is added just for a finished MATCH game; a record with no gameInfo still gets the
 * collect row.
 */
function reviewRows({ favourite, gameInfo, gameId = '' }: CSudoku): GameAction[] {
  const collect = favouriteRow('box_collect', favourite);
  const appeal = appealRow('box_appeal', gameId);
  return gameInfo?.gt === GameGt.MATCH ? [appeal, collect] : [collect];
}

/**
 * The checks run from the least to the most involved role, and the first that fits decides. The
 * replay check comes first because a record gets review rows that the watcher's branch would leave
 * out.
 */
function roomRows(game: CSudoku, leave: GameAction): GameAction[] {
  if (game.isPlayRecord) return [leave, ...reviewRows(game)];
  if (game.isOBServal() || !game.gameInfo || !game.isLoaded) return [leave];
  const confirmCallBack = () => game.giveUpCall();
  if (game.isSolo) {
    const onTap = () => uicenter.createSelectorBox2({ content: '确定放弃答题?', rightCallBack: confirmCallBack });
    return [leave, { name: 'box_abandon', icon: Flag, label: '放弃', onTap }];
  }
  const giveUp = {
    name: 'box_give_up',
    icon: Flag,
    label: '认输',
    onTap: () => uicenter.show('GoGiveUpBox', UILayer.dialog, { data: { confirmCallBack }, group: game.group }),
  };
  // Outside a MATCH room the player may either leave or concede. In a MATCH room the leave row is
  // dropped, and the judge row joins only when nr is 1.
  if (game.roomType !== RoomType.MATCH) return [leave, giveUp];
  // A referee can be called only on a player's turn, and sudoku has none.
  const judge = { name: 'box_judge', icon: Gavel, label: '呼叫裁判', disabled: true, onTap: () => {} };
  return game.gameInfo.nr === 1 ? [giveUp, judge] : [giveUp];
}

export const leaveRow = (onTap: () => unknown): GameAction => ({
  name: 'box_leave',
  icon: LogOut,
  label: '离开',
  onTap,
});

export const settingsRow = (group: uiCreateGroup): GameAction => ({
  name: 'box_setting',
  icon: Settings,
  label: '设置',
  onTap: () => uicenter.show('SudokuSetting', UILayer.dialog, { group }),
});

export const REFRESH_ROW: GameAction = {
  name: 'box_refresh',
  icon: RotateCw,
  label: '刷新',
  onTap: restart,
};

export function menuRows(game: CSudoku, onLeave: () => void): GameAction[] {
  return [...roomRows(game, leaveRow(onLeave)), settingsRow(game.group), REFRESH_ROW];
}
