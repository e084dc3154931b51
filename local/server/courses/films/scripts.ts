/*
 * Holds the board films as data: a starting position, and steps with a caption, moves and points
 * to ring. The script function unpacks each step from one string, which keeps the table readable.
 * Nothing is checked on loading; the moves are tried when a film is replayed. Since replaying runs
 * through the steps on a single game, every move must be legal after those of the steps before it.
 */
import { GameKind, type PlayableKind } from '#protocol/kinds.ts';

/**
 * Sudoku is left out because its films are drawn from lessons, not from moves on a board.
 */
export type BoardKind = Exclude<PlayableKind, GameKind.sudoku>;

export interface Step {
  /** Two lines of ten characters at most. */
  caption: readonly string[];
  /**
   * May be empty for a step that only explains the position. Several moves are shown one after
   * another under the same caption.
   */
  moves: readonly string[];
  /** Points that get a ring once the moves are made. */
  marks: readonly string[];
}

/** What a film shows. Stones are written "Be5" and "Wd4"; the other games use their own FEN and moves. */
export interface Script {
  /**
   * Courses in the catalogue refer to the film by this number.
   */
  id: number;
  kind: BoardKind;
  /**
   * The films test looks up its claims and starting positions by title, so titles have to be
   * unique and change there too.
   */
  title: string;
  detail: string;
  /**
   * Stones already on the board for go and gobang, separated by spaces; a FEN for the other games.
   */
  start: string;
  steps: readonly Step[];
}

/**
 * Dropping empty parts makes a blank or absent text an empty list, so doubled spaces do no harm.
 */
export const words = (text = ''): string[] => text.split(' ').filter(Boolean);

/** A step is "first line second line | moves | marks". */
function script(id: number, kind: BoardKind, title: string, detail: string, start: string, steps: string[]): Script {
  const read = (step: string): Step => {
    // In 再占一口 只剩两口气 | Be6 | f5 e4 the space parts the two caption lines, Be6 is the move and f5
    // and e4 get rings. A caption line therefore cannot contain a space itself. A step may stop
    // after its moves, in which case marks falls back to an empty list.
    const [caption = [], moves = [], marks = []] = step.split('|').map(words);
    return { caption, moves, marks };
  };
  return { id, kind, title, detail, start, steps: steps.map(read) };
}

const { go, cchess, chess, checkers, gobang } = GameKind;

/**
 * Captions quote results, so a changed move can make a later caption untrue. In film 14 the white
 * stone on d6 is joined by d5, c5, c4, b4, b3 and a3, and Ba2 takes the seven that the caption
 * counts. In film 17 White cannot retake on e5 at once, so Wc1 and Bd2 have to come in between.
 * Film 53 rings e5 and never plays it, since gobang replays would accept the forbidden move.
 * Draughts captures list each landing square: 37x28x19x8 jumps 32, 23 and 13.
 */
export const SCRIPTS: readonly Script[] = [
  script(11, go, '气与提子', '数清棋子的气，把没有气的棋子提走。', 'We5', [
    '紧挨棋子的空点 叫作它的气 | | d5 e6 f5 e4',
    '黑棋占去一口 白子还剩三口气 | Bd5 | e6 f5 e4',
    '再占一口 只剩两口气 | Be6 | f5 e4',
    '只剩一口气时 叫作打吃 | Bf5 | e4',
    '最后一口气没了 白子被提走 | Be4 | e5',
  ]),
  script(12, go, '打吃与逃子', '被打吃时长出一子，气就多了。', 'Be5 Wd5 We6', [
    '中间的黑子 还有两口气 | | f5 e4',
    '白棋打吃 黑子只剩一口气 | Wf5 | e4',
    '顺着气长出去 变成三口气 | Be4 | d4 f4 e3',
    '白棋再追 黑棋还有两口气 | Wd4 | f4 e3',
    '拐向开阔处 黑棋逃出来了 | Bf4 | e3 f3 g4',
  ]),
  script(13, go, '双打吃', '一手棋同时打吃两处，对方只能救一边。', 'Wd5 Wf5 Bc5 Bd6 Bg5 Bf6', [
    '两颗白子 各有两口气 | | d5 f5',
    '找到它们 共用的那口气 | | e5',
    '黑棋下在这里 两边同时被打吃 | Be5 | d4 f4',
    '白棋只来得及 救出一边 | Wd4',
    '黑棋提掉 另一边的白子 | Bf4 | f5',
  ]),
  script(14, go, '征子', '左一下右一下连续打吃，一路追到棋盘边。', 'Wd6 Bc6 Bd7 Be5', [
    '白子有两口气 逃跑的路上没有援兵 | | e6 d5',
    '黑棋打吃 白棋逃出仍是两口气 | Be6 Wd5 | c5 d4',
    '每次都迎头打吃 逼白棋拐弯 | Bd4 Wc5 Bb5 Wc4',
    '像下楼梯一样 一路追到边上 | Bc3 Wb4 Ba4 Wb3',
    '再也无路可逃 七颗白子全被提走 | Bb2 Wa3 Ba2',
  ]),
  script(15, go, '枷吃', '不急着打吃，虚虚一罩就封住两条出路。', 'We5 Bd5 Bd4 Be6 Bf6', [
    '白子有两条出路 怎样一手封住？ | | f5 e4',
    '斜着罩住它 这一手叫作枷 | Bf4',
    '白棋往右冲 黑棋挡住就是打吃 | Wf5 Bg5 | e4',
    '白棋再往下冲 还是只有一口气 | We4 | e3',
    '黑棋一挡 提掉三颗白子 | Be3',
  ]),
  script(16, go, '倒扑', '先送一子，再把对方整块提回来。', 'Wc2 Wd2 We1 Wf1 Wf2 Bb1 Bb2 Bc3 Bd3 Be2 Be3', [
    '两颗白子 眼看就要连回家 | | c2 d2',
    '黑棋扑进虎口 故意送吃一子 | Bd1 | c1',
    '白棋提掉黑子 自己也只剩一口气 | Wc1 | d1',
    '黑棋再下回原处 反提三颗白子 | Bd1',
    '舍一子得三子 这就是倒扑 | | c1 c2 d2',
  ]),
  script(17, go, '打劫', '不能马上提回，先找劫材再回来。', 'Bd5 Be6 Be4 Wf6 Wf4 Wg5 We5 Bc2 Be2 Wb2 Wc3', [
    '双方都能提一子 这个形状叫作劫 | | e5',
    '黑棋提劫 白棋不能马上提回 | Bf5 | e5',
    '白棋先在别处打吃 这叫找劫材 | Wc1 | c2',
    '黑棋应了一手 把黑子接回 | Bd2',
    '隔了一个回合 白棋可以提回了 | We5 | f5',
  ]),
  script(18, go, '两眼做活', '抢到直三的中点，做出两只真眼。', 'Ba2 Bb2 Bc2 Bd2 Bd1 Wa3 Wb3 Wc3 Wd3 We3 We2 We1', [
    '角上的黑棋 被白棋团团围住 | | a2 b2 c2 d2 d1',
    '里面三个空点 叫作直三 | | a1 b1 c1',
    '中间是要点 白棋占到黑棋就死 | | b1',
    '黑棋抢先占住 分出两只眼 | Bb1 | a1 c1',
    '两处都是禁入点 黑棋活了 | | a1 c1',
  ]),

  script(21, cchess, '重炮杀', '两炮叠在一线，垫子也解不了将。', '3aka3/9/9/8p/1C7/9/7C1/9/9/3K5 w', [
    '黑将两边是士 中路没有遮挡 | | E9',
    '红炮平到中路 叫作空头炮 | B5-E5',
    '黑方没有察觉 随手挺了边卒 | I6-I5',
    '后炮再平中 借前炮作炮架将军 | H3-E3 | E9',
    '垫士则前炮将军 黑方无解 | | E8',
  ]),
  script(22, cchess, '马后炮', '马管住两肋，炮在马后将军。', '4k4/9/9/p8/3N5/9/7C1/9/9/3K5 w', [
    '红方一马一炮 怎样配合成杀？ | | D5 H3',
    '马跳到将的正前方 管住左右两点 | D5-E7 | D9 F9',
    '黑方没有察觉 随手挺了边卒 | A6-A5',
    '炮平到马的身后 借马作炮架将军 | H3-E3 | E9',
    '上将仍在炮口 黑方被将死 | | E8',
  ]),
  script(23, cchess, '双车错', '两车交替将军，一层一层逼死老将。', '4k4/9/9/9/9/9/R8/8R/9/3K5 w', [
    '两车分在两翼 各管一条横线 | | A3 I2',
    '一车沉底将军 黑将只好上来 | I2-I9 E9-E8',
    '另一车再将 黑将被逼到宫顶 | A3-A8 E8-E7',
    '底车退回将军 两条横线都被封住 | I9-I7 | E7',
    '两车交错而进 这就是双车错 | | A8 I7',
  ]),

  script(31, chess, '马的捉双', '一步马同时攻击王和车。', 'r3k3/8/8/P2N4/8/8/4P3/4K3 w - - 0 1', [
    '黑方的王和车 都停在底线 | | a8 e8',
    '找一个格子 让马同时攻击它们 | | c7',
    '跳马将军 另一边捉着车 | Nc7+ | a8 e8',
    '黑方必须先应将 顾不上车了 | Kd7',
    '白马吃车 捉双得子 | Nxa8',
  ]),
  script(32, chess, '底线杀', '王被自己的兵挡住，叠车冲下底线。', '2r3k1/5ppp/8/8/8/8/4RPPP/4R1K1 w - - 0 1', [
    '三个兵没有动过 黑王没有出气口 | | f7 g7 h7',
    '白方两车叠起 黑方只有一车守底线 | | e1 e2 c8',
    '前车冲下去将军 后车保护着它 | Re8+',
    '黑方只能吃车 底线再没有守卫 | Rxe8',
    '后车吃回 黑王被将杀 | Rxe8# | g8',
  ]),
  script(33, chess, '象的牵制', '后的身后是王，被象盯住就走不开。', '4k3/8/2q5/8/P7/8/8/4KB2 w - - 0 1', [
    '黑后和黑王 站在同一条斜线 | | c6 e8',
    '白象走上斜线 有兵在保护它 | Bb5 | a4',
    '后一离开斜线 王就被将军 | | c6 d7 e8',
    '黑后逃不掉 只好拿后换象 | Qxb5',
    '白兵吃回 一象换得一后 | axb5',
  ]),

  script(41, checkers, '连跳吃子', '落点旁还有子可吃，就要一口气跳完。', 'W:W37,45:B32,23,13,5', [
    '黑子身后有空格 就能跳过去吃掉 | | 32 28',
    '落下后还能再吃 就必须接着跳 | | 23 19',
    '连跳可以拐弯 一直跳到不能再吃 | | 13 8',
    '一步连吃三子 跳完再一起拿走 | 37x28x19x8',
    '有吃必吃 有多吃多 | | 32 23 13',
  ]),
  script(42, checkers, '弃一吃二', '利用有吃必吃，送一子换两子。', 'W:W31,32,36,40,43,44:B8,12,13,18,21,22', [
    '有吃必吃 可以用来调动对方 | | 21 22',
    '白方送上一子 黑方不得不吃 | 31-27',
    '黑子跳了过来 正好落在白子面前 | 22x31 | 36',
    '白方连跳两次 吃回两子 | 36x27x16',
    '弃一吃二 净赚一子 | | 31 21',
  ]),
  script(43, checkers, '升王与飞吃', '兵到底线升为王，王能隔着远处吃子。', 'W:W7,45:B24,15', [
    '白兵再走一步 就到对方底线 | | 7',
    '停在底线 兵升变为王 | 7-2',
    '王沿着斜线 想走多远都可以 | | 8 13 19',
    '黑方走了别处 斜线上的子没有躲开 | 15-20 | 24',
    '王从远处飞过去 把它吃掉 | 2x30',
  ]),

  script(51, gobang, '活三与活四', '两头都空的三不挡，就会变成挡不住的四。', 'Bd5 Be5 We6 Wd4', [
    '黑棋三子相连 两头都空叫活三 | Bf5 | c5 g5',
    '白棋没有去挡 这是致命的疏忽 | Wg7',
    '黑棋连成活四 两头都能成五 | Bg5 | c5 h5',
    '白棋挡住一头 已经来不及了 | Wh5',
    '黑棋下另一头 五子连珠 | Bc5',
  ]),
  script(52, gobang, '四三取胜', '一子同时做出冲四和活三。', 'Bc5 Bd5 Be5 Bf6 Bf7 Wb5 Wd6 We4 Wd7 Wc3', [
    '横线和竖线 在这一点相交 | | f5',
    '一子落下 横成冲四竖成活三 | Bf5 | g5',
    '白棋必须先挡四 顾不上活三 | Wg5',
    '活三变成活四 两头都能成五 | Bf4 | f3 f8',
    '挡得住一头 挡不住另一头 | Wf3 Bf8',
  ]),
  script(53, gobang, '三三禁手', '有禁手的规则里，黑棋不能一子做出两个活三。', 'Bc5 Bd5 Be6 Be7 Wc7 Wg7 Wg3 Wc3', [
    '横线上 黑棋有一个活二 | | c5 d5',
    '竖线上 还有一个活二 | | e6 e7',
    '下在交点 会同时出现两个活三 | | e5',
    '这是三三禁手 黑棋下了就判负 | | e5',
    '改下别处 只做一个活三就可以 | Be8',
  ]),
];
