import { randomText } from './cipher.ts';
import { Service } from './context.ts';

/** The values shared with the client. They are made at the first start and kept in the database. */
export class Deployment extends Service {
  get secrets(): { aesIv: string } {
    this.db.seed('aesIv', () => this.db.setSetting('aesIv', randomText(16)));
    return { aesIv: this.db.setting<string>('aesIv') ?? '' };
  }
}
