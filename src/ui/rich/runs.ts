import { Logger } from '#core/log/log.ts';
import { type OpenTag, tokenize } from './markup.ts';

export interface RunStyle {
  tag?: string;
  color?: string;
  stroke?: number;
  strokeColor?: string;
  width?: number;
  height?: number;
  align?: string;
  valign?: string;
  font?: string;
  size?: number;
  italic?: boolean;
  bold?: boolean;
  underline?: boolean;
  underlineColor?: string;
  src?: string;
  href?: string;
}

export interface Run {
  /** Exactly "\n" for a line break, empty for a picture. */
  text: string;
  /** Absent outside every tag. */
  style?: RunStyle;
}

const TAGS = ['font', 'a', 'img', 'image', 'b', 'i', 'u'];
const TEXTS = ['color', 'strokeColor', 'align', 'valign', 'font', 'underlineColor', 'src', 'href'] as const;
const NUMBERS = ['stroke', 'width', 'height', 'size'] as const;
const FLAGS = [
  ['bold', 'b'],
  ['italic', 'i'],
  ['underline', 'u'],
] as const;

function styleOf({ name, attributes }: OpenTag): RunStyle {
  if (!TAGS.includes(name)) return {};
  const style: RunStyle = { tag: name };
  for (const key of TEXTS) if (attributes.has(key)) style[key] = attributes.get(key);
  for (const key of NUMBERS) if (attributes.has(key)) style[key] = Number.parseFloat(attributes.get(key) ?? '');
  for (const [key, letter] of FLAGS) {
    const value = attributes.get(key) ?? attributes.get(letter);
    if (value !== undefined) style[key] = value === 'true';
    else if (name === letter) style[key] = true;
  }
  return style;
}

export const HtmlTextParser = {
  /**
   * Reads label markup into flat runs. A closing tag closes the innermost tag whatever its name, an unknown tag keeps
   * the style around it, and entities stay as written. `text` joins what lies inside tags.
   */
  parser(markup: string): { htmlStyle: Run[]; text: string } {
    const htmlStyle: Run[] = [];
    const open: RunStyle[] = [];
    let text = '';
    for (const token of tokenize(markup.replace(/\n\r?/g, '<br/>'))) {
      const style = open.at(-1);
      if (token.kind === 'unclosed') Logger.error('HtmlTextParser', `文本没有找到结束标签： ${markup}`);
      else if (token.kind === 'close') open.pop();
      else if (token.kind === 'text') {
        htmlStyle.push({ text: token.text, style });
        if (style) text += token.text;
      } else if (token.name.toLowerCase() === 'br') htmlStyle.push({ text: '\n', style });
      else {
        const inner = { ...style, ...styleOf(token) };
        if (inner.tag && token.selfClosing) htmlStyle.push({ text: '', style: inner });
        else open.push(inner);
      }
    }
    return { htmlStyle, text };
  },
};
