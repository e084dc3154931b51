import { decodeEntities, escapeMarkup, tokenize } from './markup.ts';

/** Chat text is plain text in which emoji 7 is written `@7@`. */

export const EMOJI_COUNT = 18;
const NORMAL_SET = 'common/emoji/emoji';
const TEACH_SET = 'teachlive/game/common/emoji';
const INDEXES = Array.from({ length: EMOJI_COUNT }, (_, index) => String(index + 1));
const CODE = /(@.+?@)/;
const PREVIEW_UNITS = 15;
const CODE_UNITS = 2;

export interface EmojiSkin {
  index: string;
  url: string;
}

const urlIn = (set: string, index: string) => (INDEXES.includes(index) ? `${set}${index}.png` : '');

export const emojiIndexTransUrl = (index: string): string => urlIn(NORMAL_SET, index);
export const emojiTeachIndexTransUrl = (index: string): string => urlIn(TEACH_SET, index);
export const getEmojiSkins = (): EmojiSkin[] => INDEXES.map((index) => ({ index, url: emojiIndexTransUrl(index) }));
/** @public */
export const getTeachEmojiSkins = (): EmojiSkin[] =>
  INDEXES.map((index) => ({ index, url: emojiTeachIndexTransUrl(index) }));

/** The emoji that a picture path names, if any. */
export function emojiOfUrl(url: string): { index: number; small: boolean } | undefined {
  const index = INDEXES.find((index) => url === emojiIndexTransUrl(index) || url === emojiTeachIndexTransUrl(index));
  return index === undefined ? undefined : { index: Number(index), small: url.startsWith(TEACH_SET) };
}

export function emojiTransHtml(code: string): string {
  const url = emojiIndexTransUrl(code.replaceAll('@', ''));
  return url ? `<img src='${url}'></img>` : code;
}

/** Splitting at the codes leaves them at the odd places. */
const isCode = (place: number) => place % 2 === 1;

/** The markup of a whole chat line. A message can add no markup of its own. */
export function chatStringTransHtml(text: string): string {
  return escapeMarkup(text)
    .split(CODE)
    .map((piece, place) => (isCode(place) ? emojiTransHtml(piece) : piece))
    .join('');
}

/** The markup of a one-line preview: 15 units, an emoji counting two. What only looks like its code is text. */
export function chatStringTransSingleHtml(text: string): string {
  const pieces = text.split(CODE);
  let preview = '';
  let count = 0;
  for (const [place, piece] of pieces.entries()) {
    const emoji = isCode(place) ? emojiTransHtml(piece) : piece;
    if (emoji !== piece) {
      preview += emoji;
      count += CODE_UNITS;
    } else if (piece || place < pieces.length - 1) {
      const room = PREVIEW_UNITS - count;
      if (piece.length > room) {
        const kept = piece.slice(0, Math.max(0, room)).replace(/[\ud800-\udbff]$/, '');
        return `${preview}${escapeMarkup(kept)}...`;
      }
      preview += escapeMarkup(piece);
      count += piece.length;
    }
  }
  return preview;
}

/** A message that carries a game step. @public */
export function chatStringLink(text: string): string {
  return `<span style='color:green;'>{${escapeMarkup(text)}}</span>`;
}

/** The way back from `chatStringTransHtml`. */
export function htmlStringTransChat(markup: string): string {
  const pieces = tokenize(markup).map((token) => {
    if (token.kind === 'text') return decodeEntities(token.text);
    const src = token.kind === 'open' && token.name.startsWith('i') && token.attributes.get('src');
    return src ? `@${emojiOfUrl(src)?.index ?? src}@` : '';
  });
  return pieces.join('');
}

const EMOJI = /@0*(1[0-8]|[1-9])@/g;

/**
 * Texts and emoji numbers in reading order. More lenient than the markup conversion, on purpose: `@03@` is emoji 3,
 * and an `@` that opens no emoji does not swallow the next one.
 */
export function chatPieces(text: string): (string | number)[] {
  return text
    .split(EMOJI)
    .map((piece, place) => (isCode(place) ? Number(piece) : piece))
    .filter((piece) => piece !== '');
}

/** The beginning of a text, without an emoji whose code would be cut. */
export function chatStart(text: string, length: number): string {
  const cut = [...text.matchAll(EMOJI)].find(({ index, 0: code }) => index < length && index + code.length > length);
  return text.slice(0, cut?.index ?? length);
}
