import { FNative } from '#core/native/native.ts';
import { SAVED } from '#core/native/values.ts';
import type { Owner } from '#engine/owner.ts';
import { isPictureAddress } from './kit/picture.tsx';
import { uicenter } from './uicenter.ts';

interface SaveOptions {
  /** The start of the file's name in a browser. */
  prefix?: string;
  /** What a phone says afterwards. */
  saved?: string;
  failed?: string;
}

/** Hands a picture to the browser's downloads. */
export function downloadPicture(address: string, prefix = 'cer'): void {
  if (!isPictureAddress(address)) return;
  // A drawing under a photograph's name would not open.
  downloadAs(address, `${prefix}_${Date.now()}.${address.endsWith('.svg') ? 'svg' : 'jpg'}`);
}

export function downloadAs(address: string, name: string): void {
  const link = Object.assign(document.createElement('a'), { href: address, download: name, hidden: true });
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
