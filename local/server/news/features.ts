/*
 * Holds the banners and activities as plain data, which the news module turns into lists, pages
 * and pictures. Array order is the order in which they are listed.
 */
import { CANNON_AND_HORSE, type Cover, GO_CORNER, LANTERN } from './pictures.ts';

/** Each leads to the article of that id. */
export const BANNERS: readonly (Cover & { id: number })[] = [
  { id: 24, headline: '冬季棋会开幕', line: '六艺同枰，以棋会友', ground: '#17696b', motif: LANTERN },
  { id: 23, headline: '名手邀请赛', line: '半目之间见真章', ground: '#35705a', motif: GO_CORNER },
  { id: 22, headline: '布局漫谈', line: '中炮对屏风马', ground: '#a8402c', motif: CANNON_AND_HORSE },
];

/**
 * The id goes into page and picture addresses and into each player's stored read marks, so a
 * changed id makes an activity unread again. The first text promises a packet for three wins and
 * must agree with the rule in the new-year module.
 */
export const ACTIVITIES: readonly (Cover & { id: number; title: string; text: readonly string[] })[] = [
  {
    id: 101,
    title: '新春对弈季：赢三局，领红包',
    headline: '新春红包',
    line: '赢下三盘快速对局即可领取',
    ground: '#9c1f14',
    motif: LANTERN,
    text: [
      '在任意棋类的快速对局中累计获胜三盘，下次启动枰澜时即可拆开一个金币红包，每人限领一次。',
      '象棋、国际象棋、围棋和国际跳棋的各个快速场另设新春榜，按胜场排名，胜场相同时胜率高者在前。',
    ],
  },
  {
    id: 102,
    title: '名手邀请赛电子棋盘直播',
    headline: '名手直播',
    line: '足不出户，同步观看现场对局',
    ground: '#35705a',
    motif: GO_CORNER,
    text: [
      '在大厅点击“观战”，切换到“电子棋盘”，即可观看围棋与象棋的现场对局。',
      '已结束的对局也会保留，方便逐手回看。',
    ],
  },
  {
    id: 103,
    title: '周末约棋：和老朋友杀一盘',
    headline: '周末约棋',
    line: '开一间棋室，邀好友入座',
    ground: '#3f517d',
    motif: CANNON_AND_HORSE,
    text: [
      '在任一棋类大厅选择好友对局，创建房间后把房间号告诉朋友即可。',
      '好友对局不影响等级分，尽管放手一试新的开局。',
    ],
  },
];
