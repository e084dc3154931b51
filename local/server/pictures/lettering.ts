import { readFile } from 'node:fs/promises';
import { cutBrushFont } from './brush-font.ts';

const WANTED_FONT = /url\(brush:([\w-]*)\)/g;

/** The style that gives a drawing the font "brush" for this text. The server puts the font in as it sends the drawing. */
export function brushStyle(text: string): string {
  return `<style>@font-face{font-family:brush;src:url(brush:${Buffer.from(text).toString('base64url')})}</style>`;
}

/** An image can fetch no font, so the characters that its `brushStyle` names go inside. */
export async function embedBrush(svg: string): Promise<string> {
  let whole = svg;
  for (const [wanted, text = ''] of svg.matchAll(WANTED_FONT)) {
    const font = await readFile(await cutBrushFont(Buffer.from(text, 'base64url').toString()), 'base64');
    whole = whole.replace(wanted, `url(data:font/woff2;base64,${font})`);
  }
  return whole;
}
