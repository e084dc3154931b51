import { type JsonObject, parseJsonObject } from '#protocol/envelope.ts';
import { aesDecode, aesEncode, randomText } from '../cipher.ts';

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
      return parseJsonObject((sealed && this.open(sealed)) || '{}');
    } catch {
      return undefined;
    }
  }
}
