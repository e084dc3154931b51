/*
 * Opens three of the panels on the scene's top layer for trying out, each with data of the kind
 * its screen expects. The watch list fetches its rows first and opens nothing unless the reply is
 * ok.
 */
import { DUser } from '#core/user.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { GameKind, GameListType } from '#protocol/kinds.ts';
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

export const samples: Samples = {
  CChessPersonalMessage: () =>
    uicenter.show('CChessPersonalMessage', UILayer.sceneTop, { data: { id: DUser.playerId } }),
  CChessDownload: () => uicenter.show('CChessDownload', UILayer.sceneTop, { data: 1280 }),
  async CChessWatchFight() {
    const reply = await LHttpAPI.reqGameList(GameListType.all, GameKind.cchess, 10, 1);
    if (reply.ok) uicenter.show('CChessWatchFight', UILayer.sceneTop, { data: reply.data });
  },
};
