import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { fingerprint, randomText } from '../cipher.ts';
import { Service } from '../context.ts';

export const FILMS_PATH = '/local/films';

export const filmFile = (id: number) => join(import.meta.dirname, `films/${id}.webm`);

/** The film files of lessons and courses. A video element sends no token, so the address itself is the key. */
export class Reels extends Service {
  private readonly secret = this.db.setting<string>('film_secret') ?? this.newSecret();

  address(id: number): string {
    return `${FILMS_PATH}/${fingerprint(`${this.secret}:${id}`).slice(0, 32)}/${id}.webm`;
  }

  /** Nothing for an address that was not handed out. */
  read(address: string): Uint8Array<ArrayBuffer> | undefined {
    const id = Number(/(\d+)\.webm$/.exec(address)?.[1]);
    return address === this.address(id) ? readFileSync(filmFile(id)) : undefined;
  }

  private newSecret(): string {
    const secret = randomText(32);
    this.db.setSetting('film_secret', secret);
    return secret;
  }
}
