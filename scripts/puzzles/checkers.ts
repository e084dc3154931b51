import { ServerColor } from '#protocol/game.ts';
import { FCKGame } from '#rules/checkers/game.ts';
import {
  CK_COLOR,
  CK_PIECE,
  CK_PIECE_TYPE,
  ck_color_of_piece,
  type ck_move,
  ck_type_of_piece,
} from '#rules/checkers/model.ts';
import { MOVEL } from '#rules/checkers/position.ts';
import { type Random, shuffled } from '#rules/opponent.ts';
import type { PuzzleMode } from '#server/puzzles/bank.ts';
import { gameOf, taskOf } from '#server/puzzles/checkers/judge.ts';
import { after, computerMove, isComputersLine, lineFrom, mostTaken, takenBy } from '#server/puzzles/checkers/proof.ts';
import type { Row } from '#server/puzzles/table.ts';
import { type Find, type IsWanted, numeral, type Recipe } from './frame.ts';

const LENGTHS = [2, 3, 4];
const MAX_PIECES = 32;
const MIN_PIECES = 12;
const MAX_KEYS = 2;
/** Trying every first move of a longer combination against the computer takes too long. */
const LONGEST_COUNTED = 3;
const ROUTES_TERMS = { stepLimit: 5, reachLimit: 3 };

const NAMES =
  '抛砖引玉 诱敌深入 顺手牵羊 以退为进 借桥过河 欲取先予 连环出击 一网打尽 移花接木 调虎离山 长途奔袭 曲径通幽 后发制人 声东击西 左右开弓 满载而归';
const CROWNING_NAMES = '直取王座 加冕之路 一步登天 直捣底线';
const FACES: Partial<Record<CK_PIECE, string>> = {
  [CK_PIECE.WP]: 'w',
  [CK_PIECE.BP]: 'b',
  [CK_PIECE.WK]: 'W',
  [CK_PIECE.BK]: 'B',
};

const taken = (move: ck_move) => move.capturedpieces.length;
const playerOf = (game: FCKGame) => (game.playerColor === CK_COLOR.WHITE ? ServerColor.White : ServerColor.Black);

function menOf(game: FCKGame, color: CK_COLOR): number[] {
  return game.getPieces().flatMap(({ square, piece }) => (ck_color_of_piece(piece) === color ? square : []));
}

/** For positions without kings. */
function fenOf(game: FCKGame): string {
  const side = game.playerColor === CK_COLOR.WHITE ? 'W' : 'B';
  return `${side}:W${menOf(game, CK_COLOR.WHITE)}:B${menOf(game, CK_COLOR.BLACK)}`;
}

/** The board has no mirror image; a position is the same for black when it is turned round. */
function identityOf(game: FCKGame): string {
  const seen = (square: number) => (game.playerColor === CK_COLOR.WHITE ? square : 51 - square);
  return [game.playerColor, game.playerColor ^ 1].map((color) => menOf(game, color).map(seen).sort()).join(':');
}

interface Played {
  readonly game: FCKGame;
  /** The position before, and the move that was made in it. */
  readonly earlier: string;
  readonly last: string;
}

/**
 * Two computers play, often any move that gives nothing away at once. Gives what each quiet move would lead to while
 * the middle game is balanced.
 */
function* selfPlay(random: Random): Generator<Played> {
  const game = FCKGame.start();
  const isSafe = (move: ck_move) => after(game, move, () => mostTaken(game) === 0);
  const isMiddleGame = () => {
    const pieces = game.getPieces();
    return pieces.length >= MIN_PIECES && pieces.every(({ piece }) => ck_type_of_piece(piece) === CK_PIECE_TYPE.PAWN);
  };
  while (isMiddleGame()) {
    const earlier = fenOf(game);
    const moves = shuffled(game.getCKMoves(), random);
    const count = game.getPieces().length;
    const isBalanced = Math.abs(2 * menOf(game, game.playerColor).length - count) <= 1;
    for (const move of count <= MAX_PIECES && isBalanced && mostTaken(game) === 0 ? moves : []) {
      game.do_move(move.ckmove);
      if (!move.promotion) yield { game, earlier, last: move.cmd };
      game.undo_move(move.ckmove);
    }
    const move = (random() < 0.5 && moves.find(isSafe)) || computerMove(game);
    if (!move) return;
    game.do_move(move.ckmove);
  }
}

/**
 * The move records of moves that each leave one capture as the only answer, and then of a multiple capture that wins
 * more than was given, what is taken back included.
 */
function combination(game: FCKGame, length: number, least: number, gain = 0): Uint8Array[] | undefined {
  const { position, generator } = game;
  const own = generator.move_list(2 * length, position.playerColor);
  for (let at = 0; at < own.count * MOVEL; at += MOVEL) {
    if (length === 1 && takenBy(own.records, at) < least) return undefined;
    position.apply(own.records, at);
    const replies = generator.move_list(2 * length - 1, position.playerColor);
    const lost = replies.count > 0 ? takenBy(replies.records, 0) : 0;
    const left = gain + takenBy(own.records, at) - lost;
    let rest: Uint8Array[] | undefined;
    if (length === 1) rest = left > 0 ? [] : undefined;
    else if (lost > 0 && replies.count === 1) {
      position.apply(replies.records);
      rest = combination(game, length - 1, least, left);
      position.revert(replies.records);
      rest?.unshift(replies.records.slice(0, MOVEL));
    }
    position.revert(own.records, at);
    if (rest) return [own.records.slice(at, at + MOVEL), ...rest];
  }
  return undefined;
}

/** Under the mode's own rules the computer answers as the line says, no way is shorter, and few first moves succeed. */
function isSound(find: Find, mode: PuzzleMode): boolean {
  const task = taskOf(find, mode);
  if (!isComputersLine(task, find.line)) return false;
  const game = gameOf(task);
  if (game.playerColor !== task.player) game.play(find.line[0] ?? '');
  const length = Math.ceil(find.line.length / 2);
  const keys = (within: number) => game.getCKMoves().filter((move) => lineFrom(game, move, task.target, within)).length;
  return keys(length - 1) === 0 && (length > LONGEST_COUNTED || keys(length) <= MAX_KEYS);
}

function combinationFrom({ game, earlier, last }: Played, isWanted: IsWanted): Find | undefined {
  if (mostTaken(game) > 0) return undefined;
  for (const length of LENGTHS) {
    const moves = combination(game, length, length === 2 ? 2 : 3)?.map((record) => game.describe(record));
    if (!moves) continue;
    const target = moves.reduce((sum, move, ply) => sum + (ply % 2 ? 0 : taken(move)), 0);
    // With fewer pieces than moves, plain exchanges might do.
    if (target < length) return undefined;
    const size = target === 2 ? 'small' : '';
    const level: Find = {
      kind: `level${length}${size}`,
      player: playerOf(game),
      start: fenOf(game),
      line: moves.map(({ cmd }) => cmd),
      terms: [length, target],
      difficulty: game.getPieces().length + 2 * target,
      identity: identityOf(game),
      names: moves.at(-1)?.promotion ? CROWNING_NAMES : NAMES,
      task: `${numeral(length)}步吃${numeral(target)}子`,
    };
    // White opens every daily puzzle, so a player with black sees the computer walk into the combination.
    const daily: Find =
      level.player === ServerColor.White
        ? { ...level, kind: `white${length}${size}` }
        : { ...level, kind: `black${length}${size}`, start: earlier, line: [last, ...level.line] };
    if (isWanted(daily.kind) && isSound(daily, 'daily')) return daily;
    return isWanted(level.kind) && isSound(level, 'level') ? level : undefined;
  }
  return undefined;
}

/** An easy level that shows the choice between two routes to one square. Its line takes such a route first. */
function routesFrom({ game: played }: Played): Find | undefined {
  const { stepLimit, reachLimit } = ROUTES_TERMS;
  if (played.playerColor !== CK_COLOR.WHITE || mostTaken(played) < 2) return undefined;
  const start = fenOf(played);
  const game = FCKGame.start({ fen: start });
  game.setIsExam(true);
  const short = game.getCKMoves().filter((move) => taken(move) < reachLimit);
  const route = short.find((move) =>
    short.some(
      (other) => other !== move && other.from.square === move.from.square && other.to.square === move.to.square,
    ),
  );
  const line = route && (lineFrom(game, route, reachLimit, 2) ?? lineFrom(game, route, reachLimit, 3));
  if (!line) return undefined;
  return {
    kind: 'routes',
    player: ServerColor.White,
    start,
    line,
    terms: [stepLimit, reachLimit],
    difficulty: 0,
    identity: identityOf(game),
    names: '殊途同归',
    task: '选择路线',
  };
}

function search(random: Random, isWanted: IsWanted): Find | undefined {
  for (const played of selfPlay(random)) {
    const find = (isWanted('routes') && routesFrom(played)) || combinationFrom(played, isWanted);
    if (find) return find;
  }
  return undefined;
}

function diagram({ start }: Row): string {
  const faces = new Map(
    FCKGame.start({ fen: start })
      .getPieces()
      .map(({ square, piece }) => [square, FACES[piece]]),
  );
  const row = (y: number) => [1, 2, 3, 4, 5].map((x) => faces.get(5 * y + x) ?? '.').join('   ');
  return Array.from({ length: 10 }, (_, y) => (y % 2 ? '' : '  ') + row(y)).join('\n');
}

export const checkersRecipe: Recipe = {
  chapters: {
    初识跳吃: { routes: 1, level2small: 14, level2: 5 },
    弃子引入: { level2: 20 },
    连环打击: { level3: 35 },
    搭桥借力: { level3: 20 },
    深算远谋: { level4: 20 },
    百格大师: { level4: 20 },
  },
  daily: [
    { white2: 22, black2: 8 },
    { white3: 22, black3: 8 },
    { white4: 22, black4: 8 },
  ],
  search,
  diagram,
};
