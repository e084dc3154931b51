import { generateKeyPairSync } from 'node:crypto';
import type { LocalSettings } from '#protocol/deployment.ts';
import { randomDigits, randomText } from './cipher.ts';
import { Service } from './context.ts';

interface StoredSecrets {
  shared: LocalSettings;
  rsaPrivateKey: string;
}

/** The development keys. They are made at the first start and live only in the data file. */
export class Secrets extends Service {
  private readonly stored = this.db.setting<StoredSecrets>('secrets') ?? this.generate();
  /** What the page is given too. */
  readonly shared = this.stored.shared;
  readonly rsaPrivateKey = this.stored.rsaPrivateKey;

  private generate(): StoredSecrets {
    const { publicKey, privateKey } = generateKeyPairSync('rsa', { modulusLength: 1024 });
    const secrets = {
      rsaPrivateKey: privateKey.export({ type: 'pkcs8', format: 'der' }).toString('base64'),
      shared: {
        aesKey: randomText(16),
        aesIv: randomText(16),
        aesSec: randomText(16),
        initSec: randomText(32),
        rsaPubKey: publicKey.export({ type: 'spki', format: 'der' }).toString('base64'),
        KORVEN_APP_ID: randomDigits(11),
        AppSignature: randomText(32).toUpperCase(),
        testLoginCode: randomDigits(4),
      },
    };
    this.db.setSetting('secrets', secrets);
    return secrets;
  }
}
