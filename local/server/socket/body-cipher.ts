import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto';
import { type JsonObject, parseJsonObject } from '#protocol/envelope.ts';

const ALGORITHM = 'aes-256-cbc';

/** A session key, and the sealing of message bodies with it. */
export class BodyCipher {
  constructor(
    private readonly iv: string,
    readonly key = randomBytes(24).toString('base64url'),
  ) {}

  seal(text: string): string {
    const cipher = createCipheriv(ALGORITHM, this.key, this.iv);
    return Buffer.concat([cipher.update(text, 'utf8'), cipher.final()]).toString('base64');
  }

  /** Throws when the text was not sealed with this key. */
  open(sealed: string): string {
    const decipher = createDecipheriv(ALGORITHM, this.key, this.iv);
    return Buffer.concat([decipher.update(sealed, 'base64'), decipher.final()]).toString('utf8');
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
