/*
 * Registers the red packet and the ranking. The packet may be shown without data, while the
 * ranking needs its RankData.
 */
import { registerScreens } from '#ui/registry.ts';
import { type RankData, UINewYearRank } from './rank.tsx';
import { type RedPacketData, UINewYearRedPacketDlg } from './red-packet.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    UINewYearRedPacketDlg: RedPacketData | undefined;
    UINewYearRank: RankData;
  }
}

registerScreens({ UINewYearRedPacketDlg, UINewYearRank });
