import { refuse } from './reply.ts';

const DEEPEST = 64;
const MOST_VALUES = 100_000;

/**
 * JSON from outside, as a value that is safe to walk, to store and to turn into text. Refuses what is no JSON, what
 * would overflow the stack or hold the server up, and an object whose own `toString` would make `String()` throw.
 */
export function parseInput(text: string): unknown {
  try {
    if (isModest(text)) return JSON.parse(text, (key, value) => (key === 'toString' ? malformed() : value));
  } catch {}
  return malformed();
}

export function malformed(): never {
  return refuse('请求格式错误');
}

function isModest(text: string): boolean {
  let depth = 0;
  let values = 0;
  let quoted = false;
  for (let at = 0; at < text.length; at++) {
    const char = text[at];
    if (char === '\\') at++;
    else if (char === '"') quoted = !quoted;
    else if (quoted) continue;
    else if (char === '[' || char === '{') depth++;
    else if (char === ']' || char === '}') depth--;
    else if (char === ',') values++;
    if (depth > DEEPEST || values > MOST_VALUES) return false;
  }
  return true;
}
