import { getFirstMove, getLastMove, moveAfter } from '../stones/line.ts';
import { NO_POINT, StoneColor, type StoneMove } from '../stones/model.ts';
import { sgfCoordToPoint, sgfToColor } from './coords.ts';
import { getTokens, isNodeValue, nodeValue, type Token } from './tokens.ts';

const isMoveKey = (text: string) => text === 'B' || text === 'W';
const isSetUpKey = (text: string) => text === 'AB' || text === 'AW';
const numberOrNone = (value: number) => (Number.isNaN(value) ? undefined : value);

/** One go or gobang record. Reading never fails: what cannot be read is passed over. */
export class FSgf {
  readonly tokens: readonly Token[];
  private readonly words: readonly string[];

  constructor(text: string) {
    this.tokens = getTokens(text);
    this.words = this.tokens.filter(({ type }) => type !== 'invalid').map(({ value }) => value);
  }

  /** The root node's properties, each with its first value and without the writer's escapes. */
  getGameCfg(): Map<string, string> {
    const properties = new Map<string, string>();
    const start = this.words.indexOf(';');
    if (start < 0) return properties;
    const end = this.words.indexOf(';', start + 1);
    const root = this.words.slice(start + 1, end < 0 ? undefined : end);
    root.forEach((key, i) => {
      const value = nodeValue(root[i + 1]);
      if (value !== undefined && !isNodeValue(key)) properties.set(key, value.replace(/\\([\]\\])/g, '$1'));
    });
    return properties;
  }

  getCfgAny(key: string): string | undefined {
    return this.getGameCfg().get(key);
  }

  getWholeNumber(key: string): number | undefined {
    return numberOrNone(Number.parseInt(this.getCfgAny(key) ?? '', 10));
  }

  getDecimal(key: string): number | undefined {
    return numberOrNone(Number.parseFloat(this.getCfgAny(key) ?? ''));
  }

  /** The set-up stones of every node, as runs of values such as "[dd][pp]". */
  getAWAB(): { ab: string; aw: string } {
    const runs = { ab: '', aw: '' };
    for (const { color, value } of setUpValues(this.words.slice(0, -1))) {
      runs[color === StoneColor.BLACK ? 'ab' : 'aw'] += value;
    }
    return { ab: runs.ab || '[]', aw: runs.aw || '[]' };
  }

  /**
   * Builds fresh move records and gives the main line's last.
   * A record with set-up stones alone gives a move of number 0 that only carries them.
   */
  analysisGame(): StoneMove | undefined {
    const start = movesStart(this.words);
    const init = readSetUp(this.words.slice(0, start));
    const first = readMoves(this.words.slice(start), init);
    if (first) return getLastMove(first);
    return init && { ...moveAfter(undefined, NO_POINT, StoneColor.EMPTY), init, index: 0 };
  }
}

function* setUpValues(words: readonly string[]): Generator<{ color: StoneColor; value: string }> {
  let key = '';
  for (const word of words) {
    if (!isNodeValue(word)) key = word;
    else if (isSetUpKey(key)) yield { color: sgfToColor(key.charAt(1)), value: word };
  }
}

/** A "(" counts only after a set-up key, so the one that opens the file is never a variation. */
function movesStart(words: readonly string[]): number {
  const setUp = words.findIndex(isSetUpKey);
  const start = words.findIndex((word, i) => isMoveKey(word) || (word === '(' && setUp >= 0 && i > setUp));
  return start < 0 ? words.length : start;
}

function readSetUp(words: readonly string[]): StoneMove | undefined {
  let last: StoneMove | undefined;
  for (const { color, value } of setUpValues(words)) {
    const pt = sgfCoordToPoint(nodeValue(value));
    if (pt.x >= 0 && pt.y >= 0) last = moveAfter(last, pt, color);
  }
  return getFirstMove(last);
}

/** Gives the first move. At every fork the first branch goes on with the line; the others become variations. */
function readMoves(words: readonly string[], init: StoneMove | undefined): StoneMove | undefined {
  const forks: (StoneMove | undefined)[] = [];
  let first: StoneMove | undefined;
  let current: StoneMove | undefined;
  let parent: StoneMove | undefined;
  let branching = false;
  for (const [i, word] of words.entries()) {
    if (word === '(') forks.push(current);
    if (word === ')') {
      if (forks.length === 0) break;
      current = forks.pop();
      branching = true;
    }
    if (!isMoveKey(word)) continue;

    const move = moveAfter(current, sgfCoordToPoint(nodeValue(words[i + 1])), sgfToColor(word));
    if (branching) {
      // An alternative to the first move has nothing before it, so it hangs on the first move itself.
      parent = current ?? first;
      if (parent) {
        parent.branchNext ??= [];
        parent.branchNext.push(move);
      }
    } else if (current) {
      current.next = move;
    }
    move.init = init;
    move.parent = parent;
    first ??= move;
    current = move;
    branching = false;
  }
  return first;
}
