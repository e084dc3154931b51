import type { Page } from '@playwright/test';

/** Markup of every kind that the app reads, a script address, and the bracket that ends a chat code. */
export const MARKUP = `]<img src="/icon.svg" data-hostile onload="hostileRan=1"><script>hostileRan=1</script><a href="javascript:hostileRan=1">链</a>[/url][`;
export const SCRIPT_ADDRESS = 'javascript:hostileRan=1';
export const HOSTILE_TEXT = MARKUP.padEnd(10_000, 'W长');

/** What becomes of every API call. The first three fail, the next three answer nonsense under a good envelope. */
export const MISCHIEFS = ['down', 'refused', 'silent', 'nothing', 'text', 'scrambled', 'hostile'] as const;
export type Mischief = (typeof MISCHIEFS)[number];

declare global {
  var mischief: { kind?: Mischief; struck: number; underWay: number };
  var hostileRan: unknown;
}

/** For a device's `prepare`. It all happens in the page, because a routed request is many times slower. */
export function allowMischief(page: Page, kind?: Mischief): Promise<unknown> {
  return page.addInitScript(install, { kind, text: HOSTILE_TEXT, address: SCRIPT_ADDRESS });
}

export function setMischief(page: Page, kind: Mischief | undefined): Promise<unknown> {
  return page.evaluate((next) => Object.assign(mischief, { kind: next }), kind);
}

function install({ kind, text, address }: { kind?: Mischief; text: string; address: string }): void {
  globalThis.mischief = { kind, struck: 0, underWay: 0 };

  type Leaf = (value: unknown, key: string) => unknown;
  const mapLeaves = (value: unknown, leaf: Leaf, key = ''): unknown => {
    if (Array.isArray(value)) return value.map((each) => mapLeaves(each, leaf, key));
    if (typeof value !== 'object' || value === null) return leaf(value, key);
    return Object.fromEntries(Object.entries(value).map(([name, each]) => [name, mapLeaves(each, leaf, name)]));
  };
  const scrambled: Leaf = (value, key) => [null, { value }, -1e21, [value], 'NaN'][key.length % 5];
  const hostile: Leaf = (value, key) => {
    if (typeof value !== 'string') return value;
    if (/link|url|avatar|cover|picture|image/i.test(key)) return address;
    if (value.startsWith('{"')) return JSON.stringify(mapLeaves(JSON.parse(value), hostile));
    return /name|title|content|desc|remark|signature/i.test(key) ? text : value;
  };

  const realFetch = window.fetch;
  const answer = async (...call: Parameters<typeof fetch>): Promise<Response> => {
    const now = mischief.kind;
    if (now === 'down') throw new TypeError('Failed to fetch');
    if (now === 'refused') return Response.json({ code: 2, msg: text });
    if (now === 'nothing' || now === 'text') return Response.json({ code: 1, result: now === 'text' ? '胡言' : null });
    const reply = await (await realFetch(...call)).json();
    return Response.json({ ...reply, result: mapLeaves(reply.result, now === 'hostile' ? hostile : scrambled) });
  };
  window.fetch = (...call) => {
    // Counting taps is nothing that a screen waits for.
    if (!mischief.kind || !String(call[0]).includes('/api/') || String(call[0]).includes('/behavior/'))
      return realFetch(...call);
    mischief.struck++;
    if (mischief.kind === 'silent') return new Promise(() => {});
    mischief.underWay++;
    return answer(...call).finally(() => mischief.underWay--);
  };
}

export const MISSHAPEN_GAME = '{"cfg":7,"pgn":7,"sgf":[],"record":{},"level":"x","color":9}';
/** What a stored value may have become. */
export const ROT = ['{"cfg":{"le', '[null,7]', MISSHAPEN_GAME, '-1e999'];

/** For a device's `prepare`: whichever key the app looks for, the first time it finds this there. */
export function corruptStorage(page: Page, rot: string): Promise<unknown> {
  return page.addInitScript((text) => {
    const { getItem } = Storage.prototype;
    const asked = new Set<string>();
    Storage.prototype.getItem = function (key) {
      if (this === localStorage && !asked.has(key) && getItem.call(this, key) === null) this.setItem(key, text);
      asked.add(key);
      return getItem.call(this, key);
    };
  }, rot);
}
