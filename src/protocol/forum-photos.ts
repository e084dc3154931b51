import { legacyEscape } from './legacy-escape.ts';

/** Readers decode UTF-8, so only ASCII may take the older escape. */
const escapeAddress = (address: string) =>
  address.replace(/(\p{ASCII}+)|\P{ASCII}+/gu, (run, ascii) => (ascii ? legacyEscape(run) : encodeURIComponent(run)));

/** A post's photos travel as one text: each address escaped, and followed by a comma. */
export const writePhotoList = (addresses: readonly string[]): string =>
  addresses.map((address) => `${escapeAddress(address)},`).join('');

/** The list is the author's own text: a piece that does not decode is passed over. */
export function readPhotoList(url: string | undefined): string[] {
  return (url ?? '').split(',').flatMap((piece) => {
    try {
      return decodeURIComponent(piece) || [];
    } catch {
      return [];
    }
  });
}
