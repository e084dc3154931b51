const HIDDEN = '***';
const MAX_DEPTH = 8;

const SECRET_NAME =
  /pass(word|wd)|pwd|psw|token|salt|secret|authorization|id_?card|id_?num|identi(fy|ty)_?(code|card|num)|(sms|verify|verification|auth|phone)_?code|captcha|cipher|activation_?code|mobile|addressee|receiver|(real|player)_?name|logonid|(aes|private|session)_?key|^(ak|tk|key|pass|sign|forms|inputContent|authentication|phone|tel|address)$/i;

/**
 * Secret only as a text. `code` is also every reply's status, which is worth seeing: a number, unlike an SMS or login
 * code. `content` and `ct` are what players write to each other.
 */
const SECRET_TEXT_NAME = /^(code|content|ct)$/;

function isSecret(name: string, isText: boolean): boolean {
  return SECRET_NAME.test(name) || (isText && SECRET_TEXT_NAME.test(name));
}

const JSON_MEMBER = /(\\*"(\w+)\\*"\s*:\s*)("(?:[^"\\]|\\.)*"|\\+".*?\\+"|-?\d+)/g;
const ASSIGNMENT = /\b(\w+)(=|[:：] ?)(?=([^\s&,"]+))/g;
const BEARER = /Bearer [^\s",]+/g;
const IDENTITY_NUMBER = /\b\d{6}(19|20)\d\d(0[1-9]|1[0-2])[0-3]\d{4}[\dXx]\b/g;
const MOBILE_NUMBER = /\b1[3-9]\d{9}\b/g;
/** In the real-name form, where a card of another region has a number of any shape. */
const CARD_NUMBER = /(\bct=\d+&id=)[^\s&"]+/g;
const ENCODED_DATA = /[A-Za-z0-9+/%]{200,}={0,2}/g;

function hideAssignments(text: string): string {
  let result = '';
  let copied = 0;
  for (const { 0: lead, 1: name = '', 2: sign, 3: value = '', index } of text.matchAll(ASSIGNMENT)) {
    if (index < copied || !isSecret(name, sign === '=')) continue;
    result += text.slice(copied, index) + lead + HIDDEN;
    copied = index + lead.length + value.length;
  }
  return result + text.slice(copied);
}

/** Hides the secrets in a text that may hold JSON, a query, a header or an encoded picture. */
export function redactText(text: string): string {
  const shapes = [ENCODED_DATA, BEARER, IDENTITY_NUMBER, MOBILE_NUMBER];
  const withoutData = shapes.reduce((rest, shape) => rest.replace(shape, HIDDEN), text);
  return hideAssignments(withoutData.replace(CARD_NUMBER, `$1${HIDDEN}`)).replace(
    JSON_MEMBER,
    (_member, lead: string, name: string, value: string) => {
      if (isSecret(name, value.endsWith('"'))) return `${lead}"${HIDDEN}"`;
      return lead + (value.startsWith('"') ? redactText(value) : value);
    },
  );
}

/** A copy that is safe to log or report, and that `JSON.stringify` always accepts. */
export function redact(value: unknown, parents: readonly object[] = []): unknown {
  if (typeof value === 'string') return redactText(value);
  if (typeof value === 'bigint') return String(value);
  if (typeof value !== 'object' || value === null || value instanceof Date) return value;
  if (value instanceof Error) return redactText(`${value.name}: ${value.message}`);
  if (value instanceof ArrayBuffer || ArrayBuffer.isView(value)) return `[${value.byteLength} bytes]`;
  if (parents.includes(value) || parents.length >= MAX_DEPTH) return '[…]';
  const path = [...parents, value];
  if (Array.isArray(value)) return value.map((item) => redact(item, path));
  return Object.fromEntries(
    Object.entries(value).map(([name, item]) => [
      name,
      isSecret(name, typeof item === 'string') ? HIDDEN : redact(item, path),
    ]),
  );
}
