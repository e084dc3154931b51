import { Flag, Gavel, Handshake, LogOut, RotateCw, Settings, Undo2 } from 'lucide-preact';
import { Logger } from '#core/log/log.ts';
import { serverNow } from '#core/time/time.ts';
import { GameState } from '#protocol/game.ts';
import { RoomType } from '#protocol/kinds.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { NOT_OWN_TURN } from '../local/game.ts';
import { DRoom } from '../model/room.ts';
import type { CGameOnline } from '../online/controller.ts';
import type { GameAction } from './layout.tsx';
import { appealRow, favouriteRow } from './review-rows.ts';

export interface MenuOptions {
  /** None against the computer. */
  game: CGameOnline | undefined;
  reviewing: boolean;
  /** The partner platform ends the game: the player can only concede. */
  partnerDriven: boolean;
  offersAppeal: boolean;
  /** The game's own rows, offered during play. */
  extra: readonly GameAction[];
  leave(): void;
  resign(): void;
  /** Without one of these two, its row is left out. */
  draw?(): void;
  undo?(): void;
  settings(): void;
}

export function isAppealOpen(game: CGameOnline): boolean {
  const { appealTime, complaintTime = 0 } = game.gameInfo ?? {};
  return game.isSelfGame() && (appealTime ? appealTime > serverNow() : complaintTime > 0);
}

function reviewRows(game: CGameOnline, offersAppeal: boolean): GameAction[] {
  const { gameId = '', favourite } = game;
  const collect = favouriteRow('btn_collect', favourite);
  const appeal = appealRow('btn_appeal', gameId);
  return offersAppeal ? [appeal, collect] : [collect];
}

function refereeRows(game: CGameOnline | undefined): GameAction[] {
  if (game?.roomType !== RoomType.MATCH || game.gameInfo?.nr !== 1) return [];
  const onTap = () => (game.isSelfTurn() ? game.applyJudge(true) : uicenter.createWaitBox(NOT_OWN_TURN));
  return [{ name: 'btn_judge', icon: Gavel, label: '呼叫裁判', onTap }];
}

/** A reload takes what he has begun with it, here and on the screens beneath. */
export function restart(): void {
  Logger.debug('GameMenu', '重启');
  const okCall = () => location.reload();
  // Another page or game than he has asked on settles it.
  const place = () => `${uicenter.open.filter(({ layer }) => layer < UILayer.dialog).length} ${DRoom.game?.gameId}`;
  const asked = place();
  const isOver = () => place() !== asked;
  if (uicenter.open.some(({ screen }) => screen.hasWork))
    uicenter.showSystemTip({ tip: '刷新会丢失尚未完成的内容\n是否刷新？', cancelTxt: '取消', okCall, isOver });
  else okCall();
}

/** The rows that need no game. */
export function plainMenuRows(leave: () => void, settings: () => void): [GameAction, GameAction, GameAction] {
  return [
    { name: 'btn_leave', icon: LogOut, label: '离开', onTap: leave },
    { name: 'btn_setting', icon: Settings, label: '设置', onTap: settings },
    { name: 'btn_refresh', icon: RotateCw, label: '刷新', onTap: restart },
  ];
}

/** The rows of the "more" menu, by room and by whether the game is being played or reviewed. */
export function menuRows(options: MenuOptions): GameAction[] {
  const { game, reviewing, partnerDriven, offersAppeal, extra, leave, resign, draw, undo, settings } = options;
  const [exit, setting, refresh] = plainMenuRows(leave, settings);
  const concede = [
    { name: 'btn_give_up', icon: Flag, label: '认输', onTap: resign },
    ...(draw ? [{ name: 'btn_peace', icon: Handshake, label: '求和', onTap: draw }] : []),
  ];
  if (partnerDriven) return [...concede, setting];
  if (reviewing) return [exit, ...(game ? reviewRows(game, offersAppeal) : []), setting, refresh];
  return [
    ...(game?.roomType === RoomType.MATCH && game.gameStatus !== GameState.Ended ? [] : [exit]),
    ...concede,
    ...(undo ? [{ name: 'btn_regreat', icon: Undo2, label: '悔棋', onTap: undo }] : []),
    ...refereeRows(game),
    ...extra,
    setting,
    refresh,
  ];
}
