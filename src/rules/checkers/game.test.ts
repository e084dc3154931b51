/*
 * Checks the draughts rules through the public game object: the moves generated, captures,
 * crowning, draws, position keys and the reading of FEN text. Most cases set up a position from
 * FEN and compare move texts or results exactly. The draw cases play on until the game itself
 * reports an ending, and the last test feeds random text to the reader.
 */
import fc from 'fast-check';
import { expect, it } from 'vitest';
import { FCKGame } from './game.ts';
import { CK_PIECE, CK_PIECE_TYPE, type ck_move, ck_type_of_piece } from './model.ts';
import { perft } from './testing/perft.ts';

const texts = (game: FCKGame) =>
  game
    .getCKMoves()
    .map(({ cmd }) => cmd)
    .join(' ');

// The entries are the leaves at depths 1, 2, 3 and so on, so the first wrong one shows the depth
// at which generation goes astray.
it.each([
  [false, [9, 81, 658, 4265, 27117, 167140, 1049442]],
  [true, [7, 49, 302, 1469, 7473, 37628]],
])('counts the known leaves (small board: %s)', (is64, counts) => {
  const game = FCKGame.start({ is64 });
  expect(counts.map((_, i) => perft(game, i + 1))).toEqual(counts);
});

// The moves are compared as one joined string, so a change of order fails as well. A king that can
// take the same men both ways round must offer both routes.
it.each([
  ['B:W31-50:B1-20', '20-25 20-24 19-24 19-23 18-23 18-22 17-22 17-21 16-21'],
  ['W:W28,45:B32', '28x37'],
  ['W:WK46:B28', '46x23 46x19 46x14 46x10 46x5'],
  ['W:K26:B4,20,21,28,37,41,43,44', '26x48x25x14x32x16'],
  ['W:K31:B13,23,24,27,32,33,36,37', '31x18x29x42x31 31x18x29x42x26 31x42x29x18x31 31x42x29x18x9 31x42x29x18x4'],
])('offers the moves of %s in order, and takes each back', (fen, moves) => {
  const game = FCKGame.start({ fen });
  const key = game.fkvalue();
  expect(texts(game)).toBe(moves);
  for (const { ckmove } of game.getCKMoves()) {
    game.do_move(ckmove);
    game.undo_move(ckmove);
    expect(game.fkvalue()).toBe(key);
  }
});

// The longer capture passes over square 3 on the last row and goes on to 14, so the piece stays a
// man; the shorter one stops on 3.
it('crowns a man only where its move ends', () => {
  expect(FCKGame.start({ fen: 'W:W12:B8,9' }).play('12x3x14')?.to.piece).toBe(CK_PIECE.WP);
  const game = FCKGame.start({ fen: 'W:W12:B8' });
  expect(game.play('12x3')?.promotion).toBe(true);
  expect(game.check_over()).toBe('1-0');
});

it('names the small board by file and rank', () => {
  expect(texts(FCKGame.start({ is64: true, fen: 'W:W22:B18' }))).toBe('c3xe5');
});

it('lets an examinee decline or break off a capture', () => {
  const game = FCKGame.start({ fen: 'W:W28,40:B13,22,23' });
  // Taking on 19 alone is refused because the same man can go on to 8 and take two.
  expect(game.play('28x19')).toBeUndefined();
  game.setIsExam(true);
  expect(texts(game)).toBe('28x17 28x19 28x19x8 40-34 40-35');
  game.play('28x19');
  expect(game.getPieces().map(({ square }) => square)).toEqual([13, 19, 22, 40]);
});

it('offers every move, however many', () => {
  // A move list capped at 64 entries would fail here.
  expect(FCKGame.start({ fen: 'W:K21,K22,K23,K24,K25,K26,K46,K47:B1' }).getCKMoves().length).toBeGreaterThan(64);
});

// In the first line the position after ply 1 returns after plies 5 and 9, and the draw falls on
// ply 9. The set-up position also returns, after plies 4 and 8, but no result is expected there.
it.each([
  ['W:WK50,W31:BK1,B20', '50-45 1-6 45-50 6-1 50-45 1-6 45-50 6-1 50-45'],
  ['W:WK50:BK5', '50-45 5-10 45-40 10-15 40-35 15-4 35-49 4-36 49-16 36-47 16-2'],
])('draws %s with the last of its moves', (fen, line) => {
  const game = FCKGame.start({ fen });
  // A refused move leaves a non-empty text, so it cannot pass for a game still going on.
  const results = line.split(' ').map((cmd) => (game.play(cmd) ? game.check_over() : `refused ${cmd}`));
  expect(results.pop()).toBe('1/2-1/2');
  expect(results.filter(Boolean)).toEqual([]);
});

it.each([
  ['three kings against one', 'W:K47,K48,K49:BK4', 33],
  ['two kings against three', 'W:K47,K48:BK2,K3,K4', 33],
  ['two kings against one', 'W:K47,K48:BK4', 11],
  ['two kings against two', 'W:K47,K48:BK3,K4', 51],
  ['four kings against one', 'W:K1,K2,K3,K6:BK46', 51],
  ['kings that move while a man is left', 'W:K47,45:BK4', 51],
  ['a king each, counted from after the capture', 'W:K47:B42,K4', 12],
])('draws %s', (_, fen, plies) => {
  const game = FCKGame.start({ fen });
  const seen = new Set<string>();
  // A king's move to a new position in which nothing can be taken.
  const wander = ({ from, ckmove }: ck_move) => {
    // The move stays on the board when it is accepted and is taken back otherwise. Since no
    // position is visited twice, repetition cannot cause the draw, and the size of the set equals
    // the number of plies played.
    game.do_move(ckmove);
    const safe = !game.getCKMoves().some(({ captured }) => captured);
    if (ck_type_of_piece(from.piece) === CK_PIECE_TYPE.KING && safe && !seen.has(game.fkvalue())) return true;
    game.undo_move(ckmove);
    return false;
  };
  while (!game.check_over() && game.getCKMoves().some(wander)) seen.add(game.fkvalue());
  expect([game.check_over(), seen.size]).toEqual(['1/2-1/2', plies]);
});

it('tells apart positions whose squares add up alike, and the side to move', () => {
  // 31 + 34 and 32 + 33 both make 65, so a key that merely added squares would clash. The last two
  // positions differ only in the side to move.
  const keys = ['W:K31,K34:BK1', 'W:K32,K33:BK1', 'B:K32,K33:BK1'].map((fen) => FCKGame.start({ fen }).fkvalue());
  expect(new Set(keys).size).toBe(3);
});

it('reads any text or refuses it', () => {
  expect(FCKGame.loadFen('W:W31')).toBeUndefined();
  // The range stops at square 50, the later K49 replaces the man placed there by the range, and
  // the unreadable x is skipped.
  expect(FCKGame.start({ fen: 'W:W49-99999999999,K49,x:B' }).getPieces()).toEqual([
    { square: 49, piece: CK_PIECE.WK },
    { square: 50, piece: CK_PIECE.WP },
  ]);
  // Colons and commas are listed twice to make them likelier, so that more of the texts have
  // several parts.
  const text = fc.string({ unit: fc.constantFrom(...'WBK::,,-0123459'), maxLength: 40, size: 'max' });
  // Refused text passes too; void drops the result, so only a thrown error fails the property.
  fc.assert(fc.property(text, (fen) => void FCKGame.loadFen(fen)?.getCKMoves()));
});
