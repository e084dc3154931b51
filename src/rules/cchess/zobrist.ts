// The opening book is keyed by these numbers: neither the generator nor the order of the draws may change.

/** The RC4 key stream of the one-byte key 0, as little-endian 32-bit words. */
function numberSource(): () => number {
  const state = Uint8Array.from({ length: 256 }, (_, i) => i);
  const at = (i: number) => state[i & 255] ?? 0;
  const swap = (i: number, j: number) => {
    [state[i], state[j]] = [at(j), at(i)];
  };
  for (let i = 0, j = 0; i < 256; i++) {
    j = (j + at(i)) & 255;
    swap(i, j);
  }
  let x = 0;
  let y = 0;
  const nextByte = () => {
    x = (x + 1) & 255;
    y = (y + at(x)) & 255;
    swap(x, y);
    return at(at(x) + at(y));
  };
  return () => nextByte() | (nextByte() << 8) | (nextByte() << 16) | (nextByte() << 24);
}

const nextLong = numberSource();

function drawPair(): [key: number, lock: number] {
  const key = nextLong();
  nextLong();
  return [key, nextLong()];
}

export const [SIDE_KEY, SIDE_LOCK] = drawPair();

/** Indexed by 256 × (type, plus 7 for black) + square. */
export const PIECE_KEYS = new Int32Array(14 * 256);
export const PIECE_LOCKS = new Int32Array(14 * 256);
for (let i = 0; i < PIECE_KEYS.length; i++) [PIECE_KEYS[i], PIECE_LOCKS[i]] = drawPair();
