import { LEVEL_LADDER, MOCK_LADDER } from '#protocol/sudoku-exams.ts';
import { ESpecialMode, ESudoExamRank, ESudoLevelExamRank } from '#protocol/sudoku-kinds.ts';
import { getNumFromCnnum } from './numerals.ts';

const NO_RANK = '无等级';

const MODE_NAMES: Partial<Record<number, string>> = {
  [ESpecialMode.SixDiagonal]: '六宫对角线',
  [ESpecialMode.SixNoChance]: '六宫无缘',
  [ESpecialMode.SixApposition]: '六宫同位',
  [ESpecialMode.NineNoHorse]: '九宫无马',
  [ESpecialMode.NineNoContinue]: '九宫不连续',
  [ESpecialMode.NineDiagonal]: '九宫对角线',
  [ESpecialMode.NineBendDiagonal]: '九宫弯曲对角线',
  [ESpecialMode.NineConjoined]: '九宫连体',
};

const AMATEUR_STEPS = 9;

/** The indoor names of the level-exam ranks: nine amateur steps, then six professional ones. */
export const CIndoor: Partial<Record<number, string>> = Object.fromEntries(
  LEVEL_LADDER.map((rank, step) => [
    rank,
    `${step < AMATEUR_STEPS ? '业余' : '专业'}${getNumFromCnnum((step % AMATEUR_STEPS) + 1)}段`,
  ]),
);

/** The tens digit of a rank picks its colour, the units digit is its step. */
function rankName(colors: string, rank: number, set?: number, infix = ''): string {
  if (rank < 0) return NO_RANK;
  return `${colors.charAt(Math.floor(rank / 10))}${infix}${getNumFromCnnum(rank % 10)}段${set ? `第${set}套` : ''}`;
}

export const SUDOKU_NAMES = {
  getSpecialModeCn: (mode: ESpecialMode): string => MODE_NAMES[mode] ?? '',

  transitionESudoExamRankToStr: (rank: ESudoExamRank, set?: number): string => rankName('黄蓝红粉彩', rank, set),

  transitionESudoLevelExamRankToStr(rank: ESudoLevelExamRank, set?: number, infix?: string): string {
    return rankName('粉黄蓝红彩', rank, set, infix);
  },

  transitionESudoLevelExamRankToStrbyIndoor(rank: ESudoLevelExamRank): string | undefined {
    return rank === ESudoLevelExamRank.UNKNOW ? NO_RANK : CIndoor[rank];
  },

  /** In the naming system of its record: one with an `area` has the indoor names. */
  levelRankName({ rank, area }: { rank: ESudoLevelExamRank; area?: number }, infix?: string): string {
    if (area) return SUDOKU_NAMES.transitionESudoLevelExamRankToStrbyIndoor(rank) ?? '';
    return SUDOKU_NAMES.transitionESudoLevelExamRankToStr(rank, undefined, infix);
  },

  /** The mock-exam rank one step below. */
  getUpRankStr(rank: ESudoExamRank): ESudoExamRank {
    return MOCK_LADDER[MOCK_LADDER.indexOf(rank) - 1] ?? ESudoExamRank.COLOR_3;
  },

  /** The level-exam rank one step below. The colour ranks have none. */
  getUpRankStr2(rank: ESudoLevelExamRank): ESudoLevelExamRank {
    const below = rank < ESudoLevelExamRank.COLOR_1 ? LEVEL_LADDER[LEVEL_LADDER.indexOf(rank) - 1] : undefined;
    return below ?? ESudoLevelExamRank.UNKNOW;
  },
};
