/*
 * Finds exam positions by playing random games and keeping the first position that meets a task's
 * condition. For each rank, `checkersPositions` asks `search` for twenty positions: one with a
 * choice of path, nine with a large enough capture, and ten of the rank's other task. `search`
 * hands the live game to the condition and turns it into a FEN only once it suits. All randomness
 * comes from the one generator passed in, so the order of the searches affects what is found.
 */
import { CHECKERS_EXAM_RANKS, ECheckersExamRank } from '#protocol/exams.ts';
import { FCKGame } from '#rules/checkers/game.ts';
import { CK_COLOR, CK_PIECE, CK_PIECE_TYPE, ck_color_of_piece, ck_type_of_piece } from '#rules/checkers/model.ts';
import type { Random } from '#rules/opponent.ts';
import { rightMoves, type Task } from '#server/exams/checkers/tasks.ts';

const EACH_TASK = 10;

/** Beside captures of at least that many pieces, each level has one other task. */
const LEVELS: Record<ECheckersExamRank, { captured: number; other: Task; mostPieces: number }> = {
  [ECheckersExamRank.FIFTEEN]: { captured: 2, other: 'rescue', mostPieces: 14 },
  [ECheckersExamRank.FOURTEEN]: { captured: 3, other: 'rescue', mostPieces: 22 },
  [ECheckersExamRank.THIRTEEN]: { captured: 3, other: 'shot', mostPieces: 20 },
  [ECheckersExamRank.TWELVE]: { captured: 4, other: 'shot', mostPieces: 30 },
};

/**
 * Writes White as the side to move whatever the game says, so callers must pass a position with
 * White to move. The square lists join with commas, as in `W:W31,K40:B5`.
 */
function fenOf(game: FCKGame): string {
  const squares = (color: CK_COLOR) =>
    game
      .getPieces()
      .filter(({ piece }) => ck_color_of_piece(piece) === color)
      .map(({ piece, square }) => `${ck_type_of_piece(piece) === CK_PIECE_TYPE.KING ? 'K' : ''}${square}`);
  return `W:W${squares(CK_COLOR.WHITE)}:B${squares(CK_COLOR.BLACK)}`;
}

/** The first fairly even position of a random game, with White to move, that suits. */
function search(random: Random, mostPieces: number, suits: (game: FCKGame) => boolean): string {
  // Plays game after game without a limit, so a condition that no position can meet would keep it
  // here for good.
  for (;;) {
    const game = FCKGame.start();
    for (let ply = 0; ply < 120; ply++) {
      const moves = game.getCKMoves();
      const move = moves[Math.floor(random() * moves.length)];
      // Without moves the index is 0 and the entry undefined: the game is over, and a new one
      // starts.
      if (!move) break;
      game.do_move(move.ckmove);
      const pieces = game.getPieces();
      const white = pieces.filter(({ piece }) => ck_color_of_piece(piece) === CK_COLOR.WHITE).length;
      // Twice White's count less the total is White's lead. With 9 white of 15 pieces it is 3,
      // which passes; with 10 of 15 it is 5, which does not.
      const isEven = Math.abs(2 * white - pieces.length) <= 3 && pieces.length >= 8 && pieces.length <= mostPieces;
      if (game.playerColor === CK_COLOR.WHITE && isEven && suits(game)) return fenOf(game);
    }
  }
}

const hasKings = (game: FCKGame) => game.getPieces().some(({ piece }) => piece >= CK_PIECE.WK);
/**
 * Reads the first move only, which is enough while all listed moves capture equally many, as the
 * majority rule demands.
 */
const longestCapture = (game: FCKGame, color?: CK_COLOR) => game.getCKMoves(color)[0]?.capturedpieces.length ?? 0;

/**
 * The two moves must be the only ones and share both ends, so that nothing but the path tells them
 * apart. A capture that ends where it began is left out.
 */
function hasTwoPaths(game: FCKGame): boolean {
  const [one, other, ...more] = game.getCKMoves();
  if (!one || !other || more.length > 0) return false;
  return (
    one.from.square === other.from.square && one.to.square === other.to.square && one.to.square !== one.from.square
  );
}

/**
 * Neither task starts with a capture for White. A rescue needs a black capture to be threatened, a
 * shot needs that there is none. One or two right answers among at least five moves keep guessing
 * from paying off.
 */
function suitsQuietTask(task: Task, game: FCKGame): boolean {
  const isThreatened = longestCapture(game, CK_COLOR.BLACK) > 0;
  if (hasKings(game) || longestCapture(game) > 0 || isThreatened !== (task === 'rescue')) return false;
  const keys = rightMoves(task, fenOf(game)).length;
  return keys > 0 && keys <= 2 && game.getCKMoves().length > 4;
}

export function checkersPositions(random: Random) {
  const found = CHECKERS_EXAM_RANKS.map((rank) => {
    const { captured, other, mostPieces } = LEVELS[rank];
    const find = (task: Task, count: number, suits: (game: FCKGame) => boolean) =>
      Array.from({ length: count }, () => ({ task, fen: search(random, mostPieces, suits) }));
    // The position with two paths comes first and is not held to the rank's `captured` minimum.
    const positions = [
      ...find('capture', 1, (game) => hasTwoPaths(game) && !hasKings(game)),
      ...find('capture', EACH_TASK - 1, (game) => longestCapture(game) >= captured && !hasKings(game)),
      ...find(other, EACH_TASK, (game) => suitsQuietTask(other, game)),
    ];
    return [rank, positions];
  });
  return Object.fromEntries(found);
}
