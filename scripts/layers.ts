import { posix } from 'node:path';

/** A folder of src/ imports only from those before it. */
const ORDER = 'engine protocol rules core ui net play halls modes games features app dormant'.split(' ');
/** Each folder inside these stands alone. */
const DIVIDED = ['games', 'features'];
/** These run in the page, in a worker and in the server, so they do without the engine too. */
const SHARED = ['protocol', 'rules'];

/** The project's own modules that a source text imports; packages are left out. */
export function importsOf(source: string): string[] {
  return [...source.matchAll(/\b(?:from|import)[\s(]*'([#.][^']*)'/g)].map(([, specifier = '']) => specifier);
}

/** Why `file` may not import `specifier`, if it may not. Paths are from the project's root. */
export function objectionTo(file: string, specifier: string): string | undefined {
  const target = resolve(file, specifier);
  if (isForTests(target) && !isForTests(file)) return 'only tests import test code';

  const [from, to] = [placeOf(file), placeOf(target)];
  if (from.layer === 'server' || SHARED.includes(from.layer)) {
    const allowed = from.layer === 'protocol' ? ['protocol'] : [from.layer, ...SHARED];
    return allowed.includes(to.layer)
      ? undefined
      : `${from.layer} imports only from ${[...new Set(allowed)].join(', ')}`;
  }
  if (!ORDER.includes(from.layer)) return `src/${from.layer} has no place in the order of folders`;
  if (!ORDER.includes(to.layer)) return 'the app imports nothing from outside src/';
  if (ORDER.indexOf(to.layer) > ORDER.indexOf(from.layer)) return `${to.layer} comes after ${from.layer}`;
  if (to.layer === from.layer && DIVIDED.includes(to.layer) && to.member !== from.member) {
    return `${to.layer} do not import each other`;
  }
  return undefined;
}

function resolve(file: string, specifier: string): string {
  if (!specifier.startsWith('#')) return posix.join(posix.dirname(file), specifier);
  return posix.join(specifier.startsWith('#server/') ? 'local' : 'src', specifier.slice(1));
}

function placeOf(path: string) {
  const [root, layer = '', member] = path.split('/');
  return { layer: root === 'src' || path.startsWith('local/server/') ? layer : 'outside', member };
}

function isForTests(path: string): boolean {
  return /\/testing\/|\.test\.tsx?$/.test(path);
}
