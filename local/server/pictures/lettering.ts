import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';

const FONT = '@fontsource/ma-shan-zheng';

const fileOf = (path: string) => readFileSync(createRequire(import.meta.url).resolve(`${FONT}/${path}`));

function covers(ranges: string, code: number): boolean {
  return ranges.split(',').some((range) => {
    const [from = 0, to = from] = range
      .slice(2)
      .split('-')
      .map((hex) => Number.parseInt(hex, 16));
    return code >= from && code <= to;
  });
}

/** The style that gives a drawing the font "brush". An image can fetch no font, so the slices for its text go inside. */
export function brushStyle(text: string): string {
  const slices: Record<string, string> = JSON.parse(fileOf('unicode.json').toString());
  const faces = Object.entries(slices)
    .filter(([, ranges]) => [...text].some((character) => covers(ranges, character.codePointAt(0) ?? 0)))
    .map(([slice, ranges]) => {
      const data = fileOf(`files/ma-shan-zheng-${slice.replace(/\W/g, '')}-400-normal.woff2`).toString('base64');
      return `@font-face{font-family:brush;src:url(data:font/woff2;base64,${data});unicode-range:${ranges}}`;
    });
  return `<style>${faces.join('')}</style>`;
}

export const escapeXml = (text: string) => text.replace(/[<>&]/g, (sign) => `&#${sign.charCodeAt(0)};`);
