import { FNative } from '#core/native/native.ts';
import { SAVED } from '#core/native/values.ts';
import type { Owner } from '#engine/owner.ts';
import { isPictureAddress } from './kit/picture.tsx';
import { uicenter } from './uicenter.ts';

/** A browser needs a file's address until it has begun the download. */
const DOWNLOAD_MS = 10_000;

interface SaveOptions {
  /** The start of the file's name in a browser. */
  prefix?: string;
  /** What a phone says afterwards. */
  saved?: string;
  failed?: string;
}

/**
 * Hands a picture to the browser's downloads. A link to another origin would open it in the app's place, so its bytes
 * are fetched; where that is forbidden, it opens beside the app.
 */
export async function downloadPicture(address: string, prefix = 'cer'): Promise<void> {
  if (!isPictureAddress(address)) return;
  const picture = await bytesOf(address);
  // A drawing under a photograph's name would not open.
  if (picture) downloadAs(picture, `${prefix}_${Date.now()}.${picture.type.includes('svg') ? 'svg' : 'jpg'}`);
  else follow({ href: address, target: '_blank', rel: 'noopener' });
}

export function downloadAs(file: Blob, name: string): void {
  const address = URL.createObjectURL(file);
  follow({ href: address, download: name });
  setTimeout(() => URL.revokeObjectURL(address), DOWNLOAD_MS);
}

async function bytesOf(address: string): Promise<Blob | undefined> {
  try {
    const response = await fetch(address);
    return response.ok ? await response.blob() : undefined;
  } catch {
    return undefined;
  }
}

function follow(target: Partial<HTMLAnchorElement>): void {
  const link = Object.assign(document.createElement('a'), target, { hidden: true });
  document.body.append(link);
  link.click();
  link.remove();
}

/** A phone puts it into its gallery, with the stage locked, and says how that went; a browser downloads it. */
export async function savePicture(owner: Owner, address: string, options: SaveOptions = {}): Promise<void> {
  const { prefix, saved = '保存图片成功，请到相册查看!', failed = '保存图片失败，请检查相册权限设置!' } = options;
  if (!FNative.isMobile) return downloadPicture(address, prefix);
  const answer = await uicenter.lockWhile(owner, new Promise((done) => FNative.savePhotoToGallery(address, done)));
  uicenter.createWaitBox(answer === SAVED ? saved : failed);
}
