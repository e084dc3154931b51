/*
 * Holds the keys and codes that the server works with and shares with the page. Each of the two
 * settings is read from the database, or generated and stored at once if it is absent, so later
 * starts find the same values. The shared settings are then put together from both, and sealAnswer
 * encrypts a solution so that the page can open it with the private key it was given.
 */
import { constants, createPrivateKey, generateKeyPairSync, publicEncrypt } from 'node:crypto';
import type { LocalSettings } from '#protocol/deployment.ts';
import { randomDigits, randomText } from './cipher.ts';
import { Service } from './context.ts';

interface StoredSecrets {
  /**
   * The private key is left out because it is stored as a setting of its own and merged in when
   * the service is built.
   */
  shared: Omit<LocalSettings, 'privateKey'>;
  rsaPrivateKey: string;
}

function newKeyPair(): { publicKey: string; privateKey: string } {
  const { publicKey, privateKey } = generateKeyPairSync('rsa', { modulusLength: 1024 });
  return {
    publicKey: publicKey.export({ type: 'spki', format: 'der' }).toString('base64'),
    privateKey: privateKey.export({ type: 'pkcs8', format: 'der' }).toString('base64'),
  };
}

/** The development keys. They are made at the first start and live only in the data file. */
export class Secrets extends Service {
  /**
   * Field initialisers run from top to bottom, so this and the answer key must stay above the
   * fields built from them.
   */
  private readonly stored = this.db.setting<StoredSecrets>('secrets') ?? this.generate();
  /** A pair of its own, because the page holds its private half. */
  private readonly answerKey = this.db.setting<string>('answer_key') ?? this.generateAnswerKey();
  /** What the page is given too. */
  readonly shared: LocalSettings = { ...this.stored.shared, privateKey: this.answerKey };
  readonly rsaPrivateKey = this.stored.rsaPrivateKey;

  /**
   * A 1024-bit key with this padding takes at most 128 - 11 = 117 bytes, so a longer solution
   * makes the call throw. The padding is random, so sealing the same solution twice gives
   * different texts.
   */
  sealAnswer(solution: string): string {
    const key = createPrivateKey({ key: Buffer.from(this.answerKey, 'base64'), type: 'pkcs8', format: 'der' });
    // Node derives the public half from a private key passed here, which is why only the private
    // one is stored.
    return publicEncrypt({ key, padding: constants.RSA_PKCS1_PADDING }, Buffer.from(solution)).toString('base64');
  }

  private generateAnswerKey(): string {
    const { privateKey } = newKeyPair();
    // Stored before it is returned, or the next start would make another key.
    this.db.setSetting('answer_key', privateKey);
    return privateKey;
  }

  private generate(): StoredSecrets {
    const { publicKey, privateKey } = newKeyPair();
    const secrets = {
      rsaPrivateKey: privateKey,
      shared: {
        aesKey: randomText(16),
        aesIv: randomText(16),
        aesSec: randomText(16),
        initSec: randomText(32),
        rsaPubKey: publicKey,
        KORVEN_APP_ID: randomDigits(11),
        AppSignature: randomText(32).toUpperCase(),
        testLoginCode: randomDigits(4),
      },
    };
    this.db.setSetting('secrets', secrets);
    return secrets;
  }
}
