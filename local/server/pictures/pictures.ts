import { fingerprint } from '../cipher.ts';
import { Service } from '../context.ts';
import { refuse } from '../reply.ts';

export const PICTURES_PATH = '/local/pictures';

interface Picture {
  type: string;
  base64: string;
}

const MAX_BYTES = 4 * 1024 * 1024;

/** By the first bytes, in hexadecimal: what a file calls itself is not trusted. */
const FORMATS = [
  { type: 'image/png', start: /^89504e47/ },
  { type: 'image/jpeg', start: /^ffd8ff/ },
  { type: 'image/gif', start: /^47494638/ },
  { type: 'image/webp', start: /^52494646.{8}57454250/ },
];

const addressOf = (name: string) => `${PICTURES_PATH}/${name}`;

/** Stored pictures. An address is made from the content, so nobody can guess that of someone's identity card. */
export class Pictures extends Service {
  private readonly pictures = this.db.collection<Picture>('pictures');
  private readonly uploads = this.db.collection<{ playerId: string; name: string }>('picture_uploads');

  /** Takes Base64 text, bare or as a data URL, and gives the picture's address. */
  upload(playerId: string, text: string): string {
    const bytes = Buffer.from(text.replace(/^data:[^,]*,/, ''), 'base64');
    if (bytes.length > MAX_BYTES) refuse('图片过大');
    const head = bytes.toString('hex', 0, 12);
    const { type } = FORMATS.find(({ start }) => start.test(head)) ?? refuse('图片格式不正确');
    const name = this.store(type, bytes);
    this.uploads.put(`${playerId}:${name}`, { playerId, name });
    return addressOf(name);
  }

  /** A picture that someone else has uploaded too stays. */
  forget(playerId: string): void {
    const own = this.uploads.where('playerId', playerId);
    this.uploads.removeWhere('playerId', playerId);
    for (const { name } of own) if (this.uploads.where('name', name).length === 0) this.pictures.remove(name);
  }

  /** For seed content: covers, banners and the like, drawn as SVG text. Gives the address. */
  drawn(svg: string): string {
    return addressOf(this.store('image/svg+xml', Buffer.from(svg)));
  }

  /** A drawing that shows a player's own data, and so goes with his account. */
  drawnFor(playerId: string, svg: string): string {
    const name = this.store('image/svg+xml', Buffer.from(svg));
    this.uploads.put(`${playerId}:${name}`, { playerId, name });
    return addressOf(name);
  }

  /** Gives the address back, or refuses one that no upload has made. */
  stored(address: string): string {
    const isOurs = address.startsWith(`${PICTURES_PATH}/`) && this.find(address.slice(PICTURES_PATH.length + 1));
    return isOurs ? address : refuse('图片不存在，请重新上传');
  }

  find(name: string): Picture | undefined {
    return this.pictures.get(name);
  }

  private store(type: string, bytes: Buffer): string {
    const base64 = bytes.toString('base64');
    const name = `${fingerprint(base64).slice(0, 32)}.${type.replace(/^image\/|\+xml$/g, '')}`;
    this.pictures.put(name, { type, base64 });
    return name;
  }
}
