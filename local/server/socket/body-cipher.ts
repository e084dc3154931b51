import type { JsonObject } from '#protocol/envelope.ts';
import { aesDecode, aesEncode, randomText } from '../cipher.ts';
import { parseInput } from '../json.ts';

/** A session key, and the sealing of message bodies with it. */
export class BodyCipher {
  constructor(
    private readonly iv: string,
    readonly key = randomText(32),
  ) {}

  seal(text: string): string {
    return aesEncode(text, this.key, this.iv);
  }

  /** Throws when the text was not sealed with this key. */
  open(sealed: string): string {
    return aesDecode(sealed, this.key, this.iv);
  }

  /** An absent or empty body is `{}`; one that does not open to a JSON object is nothing. */
  openBody(sealed: string): JsonObject | undefined {
    try {
      const body = parseInput((sealed && this.open(sealed)) || '{}');
      return typeof body === 'object' && body !== null && !Array.isArray(body) ? { ...body } : undefined;
    } catch {
      return undefined;
    }
  }
}
