/*
 * Turns markup text into Preact elements along two paths. HtmlText walks the nested tree of
 * parseMarkup, while MarkupLabel goes through the flat runs of HtmlTextParser, whose styles are
 * already inherited. Both filter styles with safeStyle and share Picture and Link, which filter
 * addresses with safeAddress. Parsing is memoised on the markup alone, so a new onLink redraws
 * without parsing again.
 */
import { type ComponentChildren, h } from 'preact';
import { useMemo } from 'preact/hooks';
import { Emoji } from '../art/emoji.tsx';
import { emojiOfUrl } from './chat.ts';
import { decodeEntities, type MarkupElement, type MarkupNode, parseMarkup, parseStyle } from './markup.ts';
import styles from './rich.module.css';
import { HtmlTextParser, type Run } from './runs.ts';
import { safeAddress, safeStyle } from './safe.ts';

type OnLink = (href: string) => void;

export interface MarkupProps {
  html: string;
  name?: string;
  class?: string;
  /** Without it a link is plain text. */
  onLink?: OnLink;
}

/**
 * A tag not listed here, such as `font`, is drawn as a span, so its style and children stay.
 */
const KEPT = new Set(
  'p div span b strong i em u s sub sup h1 h2 h3 h4 h5 h6 ul ol li blockquote table thead tbody tr th td'.split(' '),
);
/**
 * These go with all their content; the span fallback would show a script's source as text.
 */
const DROPPED = new Set(['script', 'style', 'head', 'title', 'iframe', 'object', 'template']);

/** Markup from a server or a chat line, drawn from a fixed list of tags, attributes and styles. */
export function HtmlText({ html, name, class: extra = '', onLink }: MarkupProps) {
  const nodes = useMemo(() => parseMarkup(html), [html]);
  return (
    <div data-name={name} class={`${styles.html} ${extra}`}>
      {nodes.map((node) => drawNode(node, onLink))}
    </div>
  );
}

function drawNode(node: MarkupNode, onLink?: OnLink): ComponentChildren {
  // Entities are decoded only after the tags were split, so `&lt;b&gt;` shows as typed characters
  // and never becomes an element.
  if (typeof node === 'string') return decodeEntities(node);
  if (DROPPED.has(node.name)) return null;
  if (node.name === 'br' || node.name === 'hr') return h(node.name, null);
  const style = styleOf(node);
  // Decoding comes before safeAddress judges the value, so `java&#115;cript:` is refused as
  // `javascript:`.
  const address = (key: string) => decodeEntities(node.attributes.get(key) ?? '');
  if (node.name === 'img') return <Picture src={address('src')} style={style} />;
  const children = node.children.map((child) => drawNode(child, onLink));
  const element = h(KEPT.has(node.name) ? node.name : 'span', { style }, children);
  return node.name === 'a' ? (
    <Link href={address('href')} onLink={onLink}>
      {element}
    </Link>
  ) : (
    element
  );
}

/**
 * A later accepted value replaces an earlier one, so `color="red"` with `style="color:blue"` gives
 * blue, while a refused style value leaves red.
 */
function styleOf({ attributes }: MarkupElement): Record<string, string> {
  return safeStyle([
    ['color', attributes.get('color')],
    ['width', attributes.get('width')],
    ['height', attributes.get('height')],
    ['text-align', attributes.get('align')],
    ...parseStyle(decodeEntities(attributes.get('style') ?? '')),
  ]);
}

/** A label with `font`, `b`, `i`, `u`, `a`, `img` and `br` markup, sizes in pixels; a line feed breaks the line. */
export function MarkupLabel({ html, name, class: extra = '', onLink }: MarkupProps) {
  const runs = useMemo(() => HtmlTextParser.parser(html).htmlStyle, [html]);
  return (
    <div data-name={name} class={`${styles.label} ${extra}`}>
      {runs.map((run) => drawRun(run, onLink))}
    </div>
  );
}

function drawRun({ text, style: run }: Run, onLink?: OnLink): ComponentChildren {
  if (text === '\n') return <br />;
  if (!run) return text;
  // Size 18 becomes `18px`, and a NaN from an unreadable number is dropped. Alignment without a
  // width takes the full line, since text-align shows nothing in a box no wider than its text.
  const style = safeStyle([
    ['color', run.color],
    ['font-size', run.size],
    ['font-family', run.font],
    ['font-weight', run.bold ? 'bold' : undefined],
    ['font-style', run.italic ? 'italic' : undefined],
    ['text-decoration', run.underline ? 'underline' : undefined],
    ['text-decoration-color', run.underlineColor],
    ['-webkit-text-stroke-width', run.stroke],
    ['-webkit-text-stroke-color', run.strokeColor],
    ['width', run.width ?? (run.align ? '100%' : undefined)],
    ['height', run.height],
    ['text-align', run.align],
    ['vertical-align', run.valign],
  ]);
  // An `img` without a closing slash makes no run of its own; its style falls to the text after
  // it, so that text is returned beside the picture.
  if (run.tag === 'img' || run.tag === 'image')
    return [<Picture key="picture" src={run.src} style={{ width: '1em', ...style }} />, text];
  const span = (
    <span class={style.width || style.height ? styles.box : undefined} style={style}>
      {text}
    </span>
  );
  return run.tag === 'a' ? (
    <Link href={run.href} onLink={onLink}>
      {span}
    </Link>
  ) : (
    span
  );
}

function Picture({ src = '', style }: { src?: string; style: Record<string, string> }) {
  const emoji = emojiOfUrl(src);
  if (emoji) return <Emoji index={emoji.index} size={emoji.small ? '1.15em' : '1.4em'} />;
  const address = safeAddress(src);
  if (!address) return null;
  // The key gives a new address a new element, so `hidden` set by one failed load does not stay on
  // the next picture.
  return (
    <img key={address} src={address} alt="" style={style} onError={(event) => (event.currentTarget.hidden = true)} />
  );
}

function Link({ href, onLink, children }: { href?: string; onLink?: OnLink; children: ComponentChildren }) {
  const address = safeAddress(href);
  // Without an accepted address or a handler the content stays, just not as a link.
  if (!address || !onLink) return <>{children}</>;
  const follow = (event: Event) => {
    event.preventDefault();
    onLink(address);
  };
  return (
    <a href={address} onClick={follow}>
      {children}
    </a>
  );
}
