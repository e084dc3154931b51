/*
 * Tests the chess game through its public methods. Fixed cases pin down leaf counts, move order,
 * SAN, refused FENs and draws, while a seeded random game and generated strings check that reading
 * undoes writing and that undo restores the position. Most cases compare FEN text, which makes any
 * leftover change of state visible.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { seededRandom } from '../opponent.ts';
import { readPgnRecord } from '../pgn/parser.ts';
import { DEFAULT_POSITION } from './constants.ts';
import { FCGame } from './game.ts';
import { perft } from './testing/perft.ts';

const TANGLE = 'r3k2r/p1ppqpb1/bn2pnp1/3PN3/1p2P3/2N2Q1p/PPPBBPPP/R3K2R w KQkq - 0 1';

/**
 * Fails at the first move that is refused, with its SAN as the message.
 */
function played(line: string, fen?: string): FCGame {
  const game = new FCGame(fen);
  for (const san of line.split(' ')) expect(game.move(san), san).not.toBeNull();
  return game;
}

test.each([
  [DEFAULT_POSITION, [20, 400, 8902, 197281, 4865609]],
  [TANGLE, [48, 2039, 97862]],
  ['8/2p5/3p4/KP5r/1R3p1k/8/4P1P1/8 w - - 0 1', [14, 191, 2812, 43238]],
])('leaf counts of %s', { timeout: 120_000 }, (fen, counts) => {
  const game = new FCGame(fen);
  // One game serves all depths, so the FEN check that follows also shows that each make was fully
  // undone.
  expect(counts.map((_, i) => perft(game.position, i + 1))).toEqual(counts);
  expect(game.fen()).toBe(fen);
});

test('moves come in a fixed order', () => {
  // The sixteen pawn moves come first, two for each file, so index 14 starts at the h-pawn.
  expect(new FCGame().moves().slice(14)).toEqual(['h3', 'h4', 'Na3', 'Nc3', 'Nf3', 'Nh3']);
  const promotions = new FCGame('k7/4P3/8/8/8/8/8/K7 w - - 0 1').moves({ square: 'e7', verbose: true });
  // Flag 17 is PROMOTION 16 plus NORMAL 1. Only the queen and the rook on e8 check the king on a8.
  expect(promotions.map(({ san, flags }) => `${san} ${flags}`)).toEqual(['e8=Q+ 17', 'e8=R+ 17', 'e8=B 17', 'e8=N 17']);
});

// The knight from b1 is told apart by file when the rival stands on f1, by rank when it stands on
// b3, and by both when there are rivals on each.
test.each([
  ['8/8/1N3N2', 'Nbd2'],
  ['1N6/8/1N6', 'N1d2'],
  ['1N6/8/1N3N2', 'Nb1d2'],
])('knights on %s write %s', (rows, san) => {
  expect(new FCGame(`k6K/8/8/8/8/${rows} w - - 0 1`).move({ from: 'b1', to: 'd2' })?.san).toBe(san);
});

test.each([DEFAULT_POSITION, TANGLE])(
  'SAN, FEN and PGN read back all through a random game from %s',
  { timeout: 60_000 },
  (fen) => {
    const random = seededRandom(3);
    const game = new FCGame(fen);
    for (let ply = 0; ply < 150 && !game.game_over(); ply++) {
      const moves = game.generate_moves();
      expect(moves.map((move) => game.move_from_san(game.move_to_san(move)))).toEqual(moves);
      expect(new FCGame(game.fen()).generate_moves()).toEqual(moves);
      const move = moves[Math.floor(random() * moves.length)];
      if (move) game.make_move(move);
    }
    // The narrow width makes a long game wrap, so the reader also has to cope with line breaks
    // between moves.
    const record = readPgnRecord(game.pgn({ max_width: 40 }));
    expect(played(record.moves.join(' '), record.fen).fen()).toBe(game.fen());
  },
);

// In turn: no rook in the corner, a knight on b1 in the way, a king away from e1, a rook on e4
// where the text means a pawn, and an en-passant square with a knight instead of a pawn behind it.
test.each([
  ['4k3/8/8/8/8/8/8/4K3 w KQ - 0 1', 'O-O'],
  ['4k3/8/8/8/8/8/8/RN2K3 w KQ - 0 1', 'O-O-O'],
  ['4k3/8/8/8/8/8/8/3K3R w K - 0 1', 'O-O'],
  ['4k3/8/8/3p4/4R3/8/8/4K3 w - - 0 1', 'exd5'],
  ['4k3/8/8/3nP3/8/8/8/4K3 w - d6 0 1', 'exd6'],
])('in %s neither the reader nor the generator allows %s', (fen, san) => {
  const game = new FCGame(fen);
  expect([game.move_from_san(san), game.move(san), game.fen()]).toEqual([undefined, null, fen]);
});

test('whatever the reader accepts can be taken back exactly', () => {
  // Strings shaped like SAN often reach the reader's deeper branches, which arbitrary strings
  // would rarely do.
  const texts = fc.stringMatching(/^[NBKRQ]?[a-h1-8]?x?[a-h][1-8](=Q)?$/);
  fc.assert(
    fc.property(fc.oneof(texts, fc.string()), (text) => {
      const game = new FCGame(TANGLE);
      const move = game.move_from_san(text);
      if (move) game.make_move(move);
      // When the text was refused there is nothing to undo, and the call must leave the position
      // alone.
      game.undo();
      expect(game.fen()).toBe(TANGLE);
    }),
    { numRuns: 1000 },
  );
});

// The last row of cases has two faults, a width of 9 and the digits 44; the earlier rank decides,
// hence 10.
test.each([
  ['8/8/8/8/8/8/8/8 w - -', 1],
  ['8/8/8/8/8/8/8/8 w - - 0 0', 2],
  ['8/8/8/8/8/8/8/8 w - - x 1', 3],
  ['8/8/8/8/8/8/8/8 w - e4 0 1', 4],
  ['8/8/8/8/8/8/8/8 w QK - 0 1', 5],
  ['8/8/8/8/8/8/8/8 r - - 0 1', 6],
  ['8/8 w - - 0 1', 7],
  ['44/8/8/8/8/8/8/8 w - - 0 1', 8],
  ['7x/8/8/8/8/8/8/8 w - - 0 1', 9],
  ['9/44/8/8/8/8/8/8 w - - 0 1', 10],
])('%s is refused with error %i', (fen, number) => {
  const game = new FCGame();
  expect([game.validate_fen(fen).error_number, game.loadFen(fen), game.fen()]).toEqual([
    number,
    false,
    DEFAULT_POSITION,
  ]);
});

// Bishops on b1 and d1 share a square colour and draw; on b1 and c1 they do not.
test.each([
  ['K7', true],
  ['KN6', true],
  ['KB1b4', true],
  ['KBb5', false],
  ['KNN5', false],
])('material %s against a king: drawn %s', (row, drawn) => {
  expect(new FCGame(`7k/8/8/8/8/8/8/${row} w - - 0 1`).in_draw()).toBe(drawn);
});

test('a threefold repetition holds after play moves on, until it is taken back', () => {
  // The start position occurs for the third time after eight plies. The first undo takes back e4
  // and keeps the repetition, the second takes back Ng8 and ends it.
  const game = played('Nf3 Nf6 Ng1 Ng8 Nf3 Nf6 Ng1 Ng8 e4');
  const seen = [0, 1, 2].map(() => {
    const repeated = game.in_threefold_repetition();
    game.undo();
    return repeated;
  });
  expect(seen).toEqual([true, true, false]);
});

test('with a spare king on the board, listing the moves does not change which king counts', () => {
  // The rook on h8 attacks the king on a8, so `in_check` being false shows that the one on e1
  // counts.
  const game = new FCGame('K6r/8/8/8/4k3/8/8/4K3 w - - 0 1');
  const before = game.moves();
  expect([game.in_check(), game.moves()]).toEqual([false, before]);
});

test('a set-up game with black to move', () => {
  const fen = '4k3/8/8/8/8/8/4P3/4K3 b - - 0 9';
  expect(played('Kd7 e4', fen).pgn()).toBe(`[SetUp "1"]\n[FEN "${fen}"]\n\n1. ... Kd7 2. e4`);
});

test('the state of a game names pieces, kings and castlings by colour', () => {
  const game = played('e4 e5 Nf3 Nc6 Bc4 Bc5 Ke2 Rb8');
  // Cell 100 is e2, 6 * 16 + 4. White's king move lost both castlings; Black's rook move from a8
  // leaves only the kingside flag, 32.
  expect([game.board[0], game.board[1], game.kings, game.castling]).toEqual([
    null,
    { type: 'r', color: 'b' },
    { w: 100, b: 4 },
    { w: 0, b: 32 },
  ]);
});
