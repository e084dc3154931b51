import { escapeMarkup, type MarkupElement, type MarkupNode, parseMarkup, parseStyle, tokenize } from './markup.ts';

const NOTICE_ATTRIBUTES = ['src', 'width', 'height', 'style'];

/** Cuts an announcement down to spans, pictures and line breaks, for `HtmlText`. A span lasts until the next of them. */
export function parseHtml(markup: string, width: number): string {
  const body = tokenize(markup.replace(/\p{Cc}/gu, '')).map((token) => {
    if (token.kind === 'text') return token.text;
    if (token.kind === 'unclosed') return '&lt;';
    if (token.kind === 'close') return '';
    if (token.name === 'br') return '</span><br/><span>';
    const attributes = [...token.attributes]
      .filter(([name]) => NOTICE_ATTRIBUTES.includes(name))
      .map(([name, value]) => ` ${name}="${value.replaceAll('"', escapeMarkup)}"`)
      .join('');
    if (token.name === 'span') return `</span><span${attributes}>`;
    return token.name === 'img' ? `</span><img${attributes}></img><span>` : '';
  });
  return `<div style='width:${width}px'><span>${body.join('')}</span></div>`;
}

export interface HtmlNode {
  nodeName: string;
  /** What stands directly after the opening tag. */
  text?: string;
  style?: Readonly<Record<string, string>>;
  attributes: Readonly<Record<string, string>>;
  children: HtmlNode[];
}

/** The elements of a markup text, under a node named "root". */
export function htmlStrParser(markup: string): HtmlNode {
  return { nodeName: 'root', attributes: {}, children: elementsOf(parseMarkup(markup.replace(/[\r\n]/g, ''))) };
}

function elementsOf(nodes: readonly MarkupNode[]): HtmlNode[] {
  return nodes.filter((node) => typeof node !== 'string').map(toHtmlNode);
}

function toHtmlNode({ name, attributes, children }: MarkupElement): HtmlNode {
  const { style, ...others } = Object.fromEntries(attributes);
  const [first] = children;
  return {
    nodeName: name,
    text: typeof first === 'string' ? first : undefined,
    style: style === undefined ? undefined : Object.fromEntries(parseStyle(style)),
    attributes: others,
    children: elementsOf(children),
  };
}

const FONT_SIZES = [0, 10, 13, 16, 18, 24, 32, 48];

/** The pixel size of a `font` tag's size 1 to 7, else 0. */
export function getFontSizeFromHtmlSize(size: number): number {
  return FONT_SIZES[size] ?? 0;
}
