/*
 * Builds mate puzzles of up to three moves, either from a few pieces scattered over an empty board
 * or from a game the engine plays against itself. Ending quotas are served first. Otherwise
 * self-play hands out one position at a time, and each must be calm, hold a short mate and fit a
 * wanted kind before pieces are thinned out and the solution line is written. Positions travel as
 * FEN strings, so these later steps do not touch the running game. The first find ends that game.
 */
import { ServerColor } from '#protocol/game.ts';
import { FCColor, type PrettyMove } from '#rules/chess/constants.ts';
import { FCGame } from '#rules/chess/game.ts';
import { makeBestMove } from '#rules/chess/search.ts';
import { type Random, shuffled } from '#rules/opponent.ts';
import { chessMates } from '#server/puzzles/chess/proof.ts';
import { type Find, type IsWanted, numeral, type Recipe } from './frame.ts';
import { identityOf, type MateGame, mateLength, moverOf, pieceCount, thin, withCells } from './mates.ts';

const LONGEST = 3;
/**
 * Counted after the book moves, since ply starts at 0 once the opening has been played.
 */
const OPENING_PLIES = 20;
const MAX_PLIES = 120;
const OPENINGS = [
  'e4 e5 Nf3 Nc6 Bc4 Bc5 O-O Nf6 d3 O-O',
  'e4 c5 Nf3 d6 Be2 Nf6 d3 g6 O-O Bg7 c3 O-O',
  'd4 d5 c4 e6 Nf3 Nf6 e3 Be7 Bd3 O-O O-O',
  'd4 Nf6 c4 g6 Nc3 Bg7 e4 d6 Be3 O-O Qd2 e5 O-O-O',
  'e4 e6 d4 d5 e5 c5 c3 Nc6 Nf3',
  'c4 e5 g3 Nf6 Bg2 d5 cxd5 Nxd5 Nf3 Nc6 O-O',
  'e4 e5 f4 exf4 Nf3 d6 Bc4',
  'e4 d5 exd5 Qxd5 Nc3 Qa5 Nf3 Bg4 Be2 Nc6 O-O O-O-O',
];

/** By the first letter of the mating move. */
const NAMES: Record<string, string> = {
  Q: '王后亲征 一剑封喉 长驱直入 兵临城下 一锤定音 雷霆一击 天罗地网 直捣王城 势不可挡 锋芒毕露 乘虚而入 图穷匕见',
  R: '战车突进 横扫千军 铁壁合围 重炮压阵 破门而入 纵横驰骋',
  B: '斜线奇兵 百步穿杨 冷箭难防 暗藏锋芒',
  N: '骑士突袭 马到成功 跃马扬鞭 神出鬼没',
};
/**
 * Used when the mating move begins with none of Q, R, B and N, as the pawn move g7# does.
 */
const OTHER_NAMES = '小兵建功 出其不意 四两拨千斤';
const SACRIFICE_NAMES = '弃子攻王 抛砖引玉 调虎离山 破釜沉舟 请君入瓮 欲擒故纵';
const PROMOTION_NAMES = '小兵升变 脱胎换骨 一步登天 鱼跃龙门';
/** The pieces beside the kings, and the ending's name. */
const ENDINGS = Object.entries({ RR: '双车杀王', Q: '单后杀王', R: '单车杀王' });

const GAME: MateGame = {
  worth: { q: 9, r: 5, b: 3, n: 3, p: 1 },
  maxLead: 3,
  maxPieces: 22,
  mates: chessMates,
  // Both kings are tested because taking a piece off or moving one back can expose either side.
  isCalm(fen) {
    const game = new FCGame(fen);
    return !game.king_attacked(FCColor.WHITE) && !game.king_attacked(FCColor.BLACK);
  },
};

/** Without castling and en passant, which a diagram does not show. */
const plainFen = (game: FCGame) => `${game.fen().split(' ', 2).join(' ')} - - 0 1`;

function* selfPlay(random: Random): Generator<{ fen: string; last: PrettyMove }> {
  const game = new FCGame();
  for (const san of shuffled(OPENINGS, random)[0]?.split(' ') ?? []) game.move(san);
  for (let ply = 0; ply < MAX_PLIES && !game.game_over(); ply++) {
    const { move } = makeBestMove(game, random() < 0.2 ? 3 : 2, 0, random);
    const last = move && game.move(move);
    // The position is the one after the move, so last is the defender's move and the side now to
    // move is the one that may mate.
    if (last && ply >= OPENING_PLIES) yield { fen: plainFen(game), last };
  }
}

/** The position before the defender's last move, if that move can be taken back and shown. */
function before(fen: string, last: PrettyMove): { start: string; opening: string } | undefined {
  const game = new FCGame(fen.replace(/ [wb] /, ` ${last.color} `));
  const piece = game.remove(last.to);
  // Thinning may have taken the moved piece off, and a promoted piece is not what stood on the
  // square it came from.
  if (!piece || last.promotion) return undefined;
  game.put(piece, last.from);
  // The captured piece belonged to the side that is to move in fen, the opponent of the one who
  // made the last move.
  if (last.captured) game.put({ type: last.captured, color: new FCGame(fen).turn }, last.to);
  const start = plainFen(game);
  const replay = new FCGame(start);
  const opening = GAME.isCalm(start) && replay.move(last)?.san;
  // The replay must reproduce placement, mover, castling and en passant. The move counters are
  // left out because they can differ.
  return opening && replay.fen().startsWith(fen.split(' ', 4).join(' ')) ? { start, opening } : undefined;
}

function findOf(kind: string, start: string, line: string[]): Find {
  // Even plies are the attacker's and odd ones the defender's, so a capture on an odd ply took
  // something the attacker gave up.
  const sacrifices = line.filter((san, ply) => ply % 2 && san.includes('x')).length;
  const quietMoves = line.filter((san, ply) => ply % 2 === 0 && !/[+#]/.test(san)).length;
  // With 12 pieces, one sacrifice and one quiet move the difficulty is 12 + 6 + 10 = 28.
  return {
    kind,
    player: moverOf(start),
    start,
    line,
    terms: [],
    difficulty: pieceCount(start) + 6 * sacrifices + 10 * quietMoves,
    identity: identityOf(start),
    names: sacrifices > 0 ? SACRIFICE_NAMES : (NAMES[line.at(-1)?.charAt(0) ?? ''] ?? OTHER_NAMES),
    task: `${numeral(Math.ceil(line.length / 2))}步杀`,
  };
}

function puzzleFrom(fen: string, last: PrettyMove, length: number, isWanted: IsWanted): Find | undefined {
  const line = chessMates(fen).line(length, 'all', true);
  if (!line) return undefined;
  const find = findOf(`${moverOf(fen) === ServerColor.White ? 'white' : 'black'}${length}`, fen, line);
  const promotes = line.some((san, ply) => ply % 2 === 0 && san.includes('='));
  const earlier = before(fen, last);
  // The first wanted kind wins, so a promotion goes to its own scarce quota before the plain one.
  // The opened variant keeps the identity of the mating position, so both variants count as the
  // same puzzle.
  return [
    promotes ? { ...find, kind: `promotion${length}`, names: PROMOTION_NAMES } : undefined,
    find,
    earlier && { ...find, kind: `opened${length}`, start: earlier.start, line: [earlier.opening, ...line] },
  ].find((each) => each && isWanted(each.kind));
}

/** Played freely against the computer, so it may have many solutions. */
function basicEnding(pieces: string, name: string, random: Random): Find | undefined {
  const cells = shuffled([...`Kk${pieces}`.padEnd(64, '.')], random).join('');
  // The 64 cells are cut into eight rows; the lookahead keeps a slash from following the last one.
  const fen = withCells('8 w - - 0 1', cells.replace(/.{8}(?!$)/g, '$&/'));
  if (!GAME.isCalm(fen)) return undefined;
  const mates = chessMates(fen);
  // A mate within two moves rules the position out, so the ending needs all three.
  const line = mates.matesWithin(LONGEST - 1, 'all') ? undefined : mates.line(LONGEST, 'all', false);
  return line && { ...findOf(`ending${pieces}`, fen, line), terms: [1], names: name, task: '基本残局' };
}

function search(random: Random, isWanted: IsWanted): Find | undefined {
  const ending = ENDINGS.find(([pieces]) => isWanted(`ending${pieces}`));
  if (ending) return basicEnding(...ending, random);
  for (const { fen: played, last } of selfPlay(random)) {
    const length = GAME.isCalm(played) && mateLength(GAME, played, LONGEST);
    // Thinning searches for the mate again after each removal, so a length that no quota needs is
    // dropped first.
    if (!length || !['white', 'black', 'opened', 'promotion'].some((kind) => isWanted(kind + length))) continue;
    const fen = thin(GAME, played, length, random);
    const find = fen && puzzleFrom(fen, last, length, isWanted);
    if (find) return find;
  }
  return undefined;
}

/**
 * Every kind here must be one that search can produce, or collecting would not end. Quotas add up
 * across mixes: white2 needs 5 + 14 + 18 = 37.
 */
export const chessRecipe: Recipe = {
  chapters: {
    初识王城: { white1: 14, black1: 12, opened1: 4, white2: 5 },
    战术入门: { white2: 14, black2: 13, opened2: 4, promotion2: 2, endingRR: 2 },
    攻王组合: { black2: 6, opened2: 4, endingQ: 2, white3: 12, black3: 11 },
    大师之路: { endingR: 2, white3: 14, black3: 12, opened3: 5, promotion3: 2 },
  },
  daily: [
    { white1: 18, black1: 12 },
    { white2: 18, black2: 12 },
    { white3: 18, black3: 12 },
  ],
  search,
  diagram: ({ start }) => new FCGame(start).boardDes(),
};
