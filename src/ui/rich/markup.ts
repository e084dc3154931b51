/** The one reader of markup. It only describes the text; `html-text.tsx` decides what may reach the page. */

export interface OpenTag {
  kind: 'open';
  /** As written. */
  name: string;
  /**
   * Keys keep their case and values their entities; an attribute without a value is left out.
   */
  attributes: ReadonlyMap<string, string>;
  selfClosing: boolean;
}

export type Token = OpenTag | { kind: 'close'; name: string } | { kind: 'text'; text: string } | { kind: 'unclosed' };

const TAG_NAME = /^[a-z][a-z\d]*/i;
/**
 * The sticky flag makes each match begin where the last one ended, so reading stops at the first
 * character that fits no attribute.
 */
const ATTRIBUTE = /\s*([\w-]+)(?:\s*=\s*(?:"([^"]*)"|'([^']*)'|([^\s"']\S*)))?/gy;

export function tokenize(markup: string): Token[] {
  const tokens: Token[] = [];
  // Found once, so that many `<` with no `>` after them do not each search to the end.
  const lastClose = markup.lastIndexOf('>');
  let position = 0;
  while (position < markup.length) {
    const open = markup.indexOf('<', position);
    const text = markup.slice(position, open < 0 ? undefined : open);
    if (text) tokens.push({ kind: 'text', text });
    if (open < 0) break;
    // Equal positions mark a `<` that no `>` follows, and reading goes on one character later:
    // `a<b` gives text `a`, unclosed, text `b`. A `>` inside a quoted value ends the tag too.
    const close = open < lastClose ? markup.indexOf('>', open) : open;
    tokens.push(close === open ? { kind: 'unclosed' } : readTag(markup.slice(open + 1, close)));
    position = close + 1;
  }
  return tokens;
}

function readTag(source: string): Token {
  if (source.startsWith('/')) return { kind: 'close', name: source.slice(1).trim() };
  const tag = source.trim();
  const name = TAG_NAME.exec(tag)?.[0] ?? '';
  const selfClosing = tag.endsWith('/');
  const attributes = new Map<string, string>();
  for (const [, key = '', double, single, bare] of tag
    .slice(name.length, selfClosing ? -1 : undefined)
    .matchAll(ATTRIBUTE)) {
    // With `??` an empty quoted value such as `alt=""` stays an empty string.
    const value = double ?? single ?? bare;
    if (value !== undefined) attributes.set(key, value);
  }
  return { kind: 'open', name, attributes, selfClosing };
}

/** The declarations of a `style` attribute. */
export function parseStyle(style = ''): Map<string, string> {
  const declarations = new Map<string, string>();
  for (const declaration of style.split(';')) {
    const colon = declaration.indexOf(':');
    // Only the first colon splits, so an address in a value keeps its own. A piece without a
    // property name is skipped, and a repeated property keeps its last value.
    if (colon > 0)
      declarations.set(declaration.slice(0, colon).trim().toLowerCase(), declaration.slice(colon + 1).trim());
  }
  return declarations;
}

export interface MarkupElement {
  /** In lower case. */
  name: string;
  attributes: ReadonlyMap<string, string>;
  children: MarkupNode[];
}

export type MarkupNode = MarkupElement | string;

/**
 * These take no children even without a slash, so the text after `<br>` is its sibling.
 */
const EMPTY_ELEMENTS = new Set(['br', 'img', 'image', 'hr']);
/**
 * Deeper elements are still added but take no children, which bounds the recursion of whatever
 * walks the tree, such as drawNode.
 */
const MAX_DEPTH = 64;

/** A closing tag closes the nearest open element of its name; one that matches nothing is ignored. */
export function parseMarkup(markup: string): MarkupNode[] {
  const top: MarkupNode[] = [];
  const open: MarkupElement[] = [];
  for (const token of tokenize(markup)) {
    const siblings = open.at(-1)?.children ?? top;
    if (token.kind === 'text') siblings.push(token.text);
    else if (token.kind === 'unclosed') siblings.push('<');
    else if (token.kind === 'close') {
      const depth = open.findLastIndex((element) => element.name === token.name.toLowerCase());
      // Cutting the stack also closes what is open inside: in `<b><i>x</b>y` the `y` lands at the
      // top level.
      if (depth >= 0) open.length = depth;
    } else {
      const element: MarkupElement = { name: token.name.toLowerCase(), attributes: token.attributes, children: [] };
      siblings.push(element);
      if (!token.selfClosing && !EMPTY_ELEMENTS.has(element.name) && open.length < MAX_DEPTH) open.push(element);
    }
  }
  return top;
}

const ENTITIES = new Map(
  Object.entries({
    amp: '&',
    lt: '<',
    gt: '>',
    quot: '"',
    apos: "'",
    nbsp: '\u00a0',
    ensp: '\u2002',
    emsp: '\u2003',
    ldquo: '“',
    rdquo: '”',
    lsquo: '‘',
    rsquo: '’',
    hellip: '…',
    mdash: '—',
    ndash: '–',
    middot: '·',
    times: '×',
    yen: '¥',
  }),
);

/**
 * One pass only, so `&amp;lt;` becomes `&lt;` and not `<`. Unknown names stay as written.
 */
export function decodeEntities(text: string): string {
  return text.replace(
    /&(?:#(\d+)|#x([\da-f]+)|([a-z]+));/gi,
    (entity, decimal?: string, hex?: string, name?: string) => {
      if (name) return ENTITIES.get(name.toLowerCase()) ?? entity;
      const code = decimal ? Number(decimal) : Number.parseInt(hex ?? '', 16);
      // String.fromCodePoint throws above 0x10ffff, so such a number stays as written, as does 0.
      return code > 0 && code <= 0x10ffff ? String.fromCodePoint(code) : entity;
    },
  );
}

const ESCAPES: Readonly<Record<string, string>> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  "'": '&#39;',
  '"': '&quot;',
};

/** Makes a text safe to join into markup. */
export function escapeMarkup(text: string): string {
  return text.replace(/[&<>'"]/g, (character) => ESCAPES[character] ?? character);
}
