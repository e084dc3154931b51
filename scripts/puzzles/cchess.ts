/*
 * Finds forced mates in Chinese chess by letting a shallow engine play itself. `search` goes
 * through the positions of one game, measures the mate in each calm one, and passes those of a
 * wanted kind to `puzzleFrom`. That thins the board, proves the mate again on what is left, and
 * walks the line to rate and name it. The first puzzle ends the game; a game without one gives
 * undefined. The shared `GAME` holds what the helpers for mates need to know about this game.
 */
import { ServerColor } from '#protocol/game.ts';
import { boardPicture } from '#rules/cchess/dump.ts';
import { DST, PIECE_CANNON, PIECE_KNIGHT, PIECE_PAWN, PIECE_ROOK } from '#rules/cchess/geometry.ts';
import { judge } from '#rules/cchess/judge.ts';
import { iccs2Move, START_FEN } from '#rules/cchess/notation.ts';
import { F_CCPos } from '#rules/cchess/position.ts';
import { FCCSearch } from '#rules/cchess/search.ts';
import type { Random } from '#rules/opponent.ts';
import { cchessMates } from '#server/puzzles/cchess/proof.ts';
import { type Find, type IsWanted, numeral, type Recipe } from './frame.ts';
import { identityOf, type MateGame, mateLength, moverOf, pieceCount, reachFor, swapColors, thin } from './mates.ts';

/**
 * The longest mate looked for, in the winner's own moves. The chapters ask for nothing above
 * `red5`, so a longer kind needs a higher limit here.
 */
const LONGEST = 5;
const OPENING_PLIES = 24;
const MAX_PLIES = 130;
const HASH_EXPONENT = 10;

/** By the piece that makes the last move. */
const NAMES: Record<number, string> = {
  [PIECE_ROOK]:
    '长驱直入 单刀赴会 直捣黄龙 横扫千军 兵临城下 势如破竹 雷霆万钧 风卷残云 大军压境 破门而入 飞车夺寨 一锤定音 铁壁合围 乘虚而入',
  [PIECE_KNIGHT]: '马到成功 跃马扬鞭 一马当先 铁骑突出 马踏连营 天马行空 快马加鞭 金戈铁马',
  [PIECE_CANNON]: '隔山打虎 炮火连天 平地惊雷 百步穿杨 烽火连城 一鸣惊人 声东击西 敲山震虎',
  [PIECE_PAWN]: '小卒建功 步步为营 勇往直前 短兵相接',
};
const SACRIFICE_NAMES = '弃子攻杀 破釜沉舟 抛砖引玉 调虎离山 舍身取义 诱敌深入 背水一战 欲擒故纵 釜底抽薪 请君入瓮';
const OTHER_NAMES = '运筹帷幄 暗度陈仓 不动声色';

const GAME: MateGame = {
  worth: { r: 9, c: 4.5, n: 4, p: 1 },
  maxLead: 4,
  maxPieces: 20,
  mates: cchessMates,
  isCalm(fen) {
    const pos = new F_CCPos(fen);
    pos.changeSide();
    return !pos.inCheck() && !pos.checked();
  },
};

/** The positions of a game between two hasty players, who overlook mates. */
function* selfPlay(random: Random): Generator<string> {
  const pos = new F_CCPos(START_FEN);
  const search = new FCCSearch(pos, HASH_EXPONENT, { random, now: () => 0 });
  for (let ply = 0; ply < MAX_PLIES && !judge(pos); ply++) {
    // Yields the position before the move is made, and none from the first 24 plies.
    if (ply >= OPENING_PLIES) yield `${pos.toFen()} - - 0 1`;
    pos.makeMove(search.searchMain(random() < 0.6 ? 1 : 2, 1));
  }
}

/**
 * Gives the keys that the recipe's chapters and daily sets use, such as `red3` for a mate in three
 * with Red to move.
 */
const kindOf = (fen: string, length: number) => `${moverOf(fen) === ServerColor.White ? 'red' : 'black'}${length}`;

function puzzleFrom(played: string, length: number, random: Random): Find | undefined {
  const start = thin(GAME, played, length, random);
  if (!start) return undefined;
  const mates = cchessMates(start);
  // Thinning changes the board, so the length is checked anew: a mate in fewer moves rules the
  // position out, as the task promises an exact number.
  const line = mates.matesWithin(length - 1, 'all') ? undefined : mates.line(length, reachFor(length), false);
  if (!line) return undefined;

  const pos = new F_CCPos(start);
  let sacrifices = 0;
  let quietMoves = 0;
  // The mating side plays the even plies, the defender the odd ones. A capture by the defender
  // counts as a sacrifice, and a move of the mating side that gives no check as a quiet move. In a
  // mate in three, plies 0, 2 and 4 are the winner's.
  for (const [ply, text] of line.entries()) {
    pos.makeMove(iccs2Move(text));
    if (ply % 2) sacrifices += Number(pos.captured());
    else quietMoves += Number(!pos.inCheck());
  }
  // A win by leaving no move would puzzle a player who was promised a mate.
  if (!pos.inCheck()) return undefined;
  // The piece now standing where the last move ended gave the mate. The mask keeps the low three
  // bits, by which `NAMES` is keyed.
  const finisher = (pos.squares[DST(pos.mvList.at(-1) ?? 0)] ?? 0) & 7;
  // Sacrifices and quiet moves weigh more than pieces: 12 pieces, one sacrifice and one quiet move
  // give 12 + 6 + 10 = 28.
  return {
    kind: kindOf(start, length),
    player: moverOf(start),
    start,
    line,
    terms: [],
    difficulty: pieceCount(start) + 6 * sacrifices + 10 * quietMoves,
    identity: identityOf(start),
    names: sacrifices > 0 ? SACRIFICE_NAMES : (NAMES[finisher] ?? OTHER_NAMES),
    task: `${numeral(length)}步杀`,
  };
}

function search(random: Random, isWanted: IsWanted): Find | undefined {
  for (const played of selfPlay(random)) {
    const length = GAME.isCalm(played) && mateLength(GAME, played, LONGEST);
    if (!length) continue;
    // Each position can serve either side: if its own kind is not wanted, the one with colours
    // swapped is tried. A mate found for Black can so fill a `red` place.
    const fen = [played, swapColors(played)].find((each) => isWanted(kindOf(each, length)));
    const find = fen && puzzleFrom(fen, length, random);
    if (find) return find;
  }
  return undefined;
}

/**
 * Levels are for Red alone, while a third of each daily set is for Black. Every chapter and every
 * daily set adds up to 30.
 */
export const cchessRecipe: Recipe = {
  chapters: {
    初出茅庐: { red1: 16, red2: 14 },
    渐入佳境: { red2: 16, red3: 14 },
    运筹帷幄: { red3: 18, red4: 12 },
    炉火纯青: { red4: 16, red5: 14 },
  },
  daily: [
    { red2: 20, black2: 10 },
    { red3: 20, black3: 10 },
    { red4: 20, black4: 10 },
  ],
  search,
  diagram: ({ start }) => boardPicture(new F_CCPos(start)),
};
