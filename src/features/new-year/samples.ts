/*
 * Gives one ready-made showing for each new year screen: a packet that is already open, so nothing
 * is claimed, and the first ranking for cchess.
 */
import { GameKind } from '#protocol/kinds.ts';
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

export const samples: Samples = {
  UINewYearRedPacketDlg: () =>
    uicenter.show('UINewYearRedPacketDlg', UILayer.dialog, {
      data: { isOpen: true, tip: '恭喜获得新春红包', value: '8.88', unit: '元' },
    }),
  UINewYearRank: () => uicenter.show('UINewYearRank', UILayer.sceneTop, { data: { since: 1, type: GameKind.cchess } }),
};
