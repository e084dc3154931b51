import { readdirSync, readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname, join, relative } from 'node:path';
import type { Plugin } from 'vite';
import { BRUSH_PACKAGE, cutBrushFont } from '../local/server/pictures/brush-font.ts';

/**
 * What the way from the splash to a hall shows, the halls' titles and tiles included. It is a family of its own, in one
 * file (and another for 高): a browser readies all faces of a family for each new size of text, and the other characters
 * have some 170.
 */
const FIRST_SEEN =
  ' ·枰澜一之上自有波围棋象国际跳五子数独胜负和快速对局排位赛好友战人机力测评弈残闯关每日题楚河汉界将军吃死活金币场教学资讯事课程';
/** The other characters of the source are grouped by their codes, so a new one changes a single piece. */
const CODES_A_PIECE = 256;

const codeOf = (character: string) => character.codePointAt(0) ?? 0;

function sourceCharacters(): Set<string> {
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter((name) =>
    /(?<!\.test)\.tsx?$/.test(name),
  );
  return new Set(files.flatMap((name) => readFileSync(join('src', name), 'utf8').match(/[一-鿿]/g) ?? []));
}

function codesIn(ranges: string): number[] {
  return ranges.split(',').flatMap((range) => {
    const [from = 0, to = from] = (range.match(/[0-9a-f]+/gi) ?? []).map((hex) => Number.parseInt(hex, 16));
    return Array.from({ length: to - from + 1 }, (_, index) => from + index);
  });
}

function rangesOf(codes: readonly number[]): string {
  const all = new Set(codes);
  const starts = [...all].filter((code) => !all.has(code - 1)).sort((a, b) => a - b);
  const ranges = starts.map((from) => {
    let to = from;
    while (all.has(to + 1)) to++;
    return `U+${from.toString(16)}${to > from ? `-${to.toString(16)}` : ''}`;
  });
  return ranges.join(',');
}

const face = (url: string, codes: readonly number[], family = 'Ma Shan Zheng') =>
  `@font-face{font-family:'${family}';font-display:swap;src:url('${url}') format('woff2');unicode-range:${rangesOf(codes)}}`;

/**
 * Rewrites the brush font's style sheet. The characters of our own source come in small pieces, and the package's large
 * slices keep the rest, for titles from a server. No two overlap, so a browser fetches one file for a character.
 */
export const brushPieces: Plugin = {
  name: 'brush-pieces',
  enforce: 'pre',
  load: {
    filter: { id: /ma-shan-zheng\/400\.css$/ },
    async handler(id) {
      const own = new Set([...FIRST_SEEN, ...sourceCharacters()]);
      const pieces = new Map<number, string>();
      for (const character of own) {
        if (FIRST_SEEN.includes(character)) continue;
        const key = Math.floor(codeOf(character) / CODES_A_PIECE);
        pieces.set(key, (pieces.get(key) ?? '') + character);
      }
      const cut = async (text: string, family?: string) => {
        const url = relative(dirname(id), await cutBrushFont(text)).replaceAll('\\', '/');
        return face(url, [...text].map(codeOf), family);
      };
      const faces = [await cut(FIRST_SEEN, 'Brush')];
      for (const text of pieces.values()) faces.push(await cut(text));
      const slices: Record<string, string> = createRequire(import.meta.url)(`${BRUSH_PACKAGE}/unicode.json`);
      for (const [slice, ranges] of Object.entries(slices)) {
        const rest = codesIn(ranges).filter((code) => !own.has(String.fromCodePoint(code)));
        if (rest.length > 0)
          faces.push(face(`./files/ma-shan-zheng-${slice.replace(/\W/g, '')}-400-normal.woff2`, rest));
      }
      return faces.join('\n');
    },
  },
};
