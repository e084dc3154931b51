/** What a markup text may ask of the page. Everything else is dropped. */

const WEB_ADDRESS = /^https?:\/\/[^\s]+$/i;
const SHIPPED_PATH = /^\/?[\w-][\w./-]*(\?[\w=&%.-]*)?$/;

/** An http(s) address or a path of our own site, else nothing. */
export function safeAddress(address = ''): string | undefined {
  const trimmed = address.trim();
  return WEB_ADDRESS.test(trimmed) || (SHIPPED_PATH.test(trimmed) && !trimmed.includes('..')) ? trimmed : undefined;
}

const COLOUR = /^(#[\da-f]{3,8}|[a-z]+|(rgb|hsl)a?\([\d\s.,%/]+\))$/i;
const LENGTH = /^\d{1,4}(\.\d+)?(px|em|%)?$/;
const WORD = /^[\w -]+$/;

const STYLES = new Map([
  ['color', COLOUR],
  ['background-color', COLOUR],
  ['text-decoration-color', COLOUR],
  ['-webkit-text-stroke-color', COLOUR],
  ['-webkit-text-stroke-width', LENGTH],
  ['font-size', LENGTH],
  ['width', LENGTH],
  ['height', LENGTH],
  ['text-indent', LENGTH],
  ['font-weight', WORD],
  ['font-style', WORD],
  ['text-align', WORD],
  ['text-decoration', WORD],
  ['vertical-align', /^[a-z-]+$/],
  ['font-family', /^[\p{L}\d ,'"-]+$/u],
]);

/** The allowed declarations as a style record. A bare number is a length in pixels. */
export function safeStyle(
  declarations: Iterable<readonly [string, string | number | undefined]>,
): Record<string, string> {
  const style: Record<string, string> = {};
  for (const [property, given] of declarations) {
    const form = STYLES.get(property);
    const value = String(given ?? '');
    if (form?.test(value)) style[property] = form === LENGTH && /\d$/.test(value) ? `${value}px` : value;
  }
  return style;
}
