const MAX_LENGTH = 16;

/** The house speaks under these. */
const RESERVED = /系统消息|官方客服/;

/** Takes no room or only turns the text round: control and format characters, and blanks that pass for letters. */
const UNSEEN = /[\p{C}\p{Default_Ignorable_Code_Point}\u2800]/gu;

export function isReserved(name: string): boolean {
  return RESERVED.test(name.normalize('NFKC').replace(/[^\p{L}\p{N}]/gu, ''));
}

/** What others can see of a line that a player has written. */
export function visible(text: string): string {
  return text.replace(/\s+/g, ' ').replace(UNSEEN, '').trim();
}

/** What can be shown of a name that another app has sent. Empty if that is nothing, or the house's own name. */
export function nameFrom(text: string): string {
  const name = visible(text);
  return isReserved(name) ? '' : [...name].slice(0, MAX_LENGTH).join('').trim();
}
