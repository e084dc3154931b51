/*
 * Builds the invitation to watch a game, from its link, title and players' names, and opens the
 * share sheet with it.
 */
import { DNetCfg } from '#core/config/config.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { CGameOnline } from '../online/controller.ts';

export function shareGame(game: CGameOnline, title = '【枰澜平台】我发现一场精彩的对局，快来观战吧'): void {
  const { gameId = '', gameKind, gameInfo, isEleGame, seats } = game;
  const [top, bottom] = [seats.top.player, seats.bottom.player];
  // The description names the players only when both seats are filled, and is otherwise a single
  // space.
  const data = {
    url: isEleGame
      ? DNetCfg.get_Url_Ele_InviteGame(gameInfo?.tt ?? '', gameId, gameKind)
      : DNetCfg.get_Url_Share_InviteGame(gameId, gameKind),
    title,
    desc: top && bottom ? `${top.nn} VS ${bottom.nn}` : ' ',
  };
  uicenter.show('ShareBottom', UILayer.guideMask, { data });
}
