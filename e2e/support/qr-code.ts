import type { Locator } from '@playwright/test';
import jsQR from 'jsqr';

/** Reads the code off the screen as a camera would, with any picture that lies over its centre. */
export async function decode(code: Locator): Promise<string> {
  const png = [...(await code.screenshot({ animations: 'disabled' }))];
  const { pixels, width, height } = await code.evaluate(async (_, bytes) => {
    const picture = await createImageBitmap(new Blob([new Uint8Array(bytes)]));
    const { width, height } = picture;
    const context = new OffscreenCanvas(width, height).getContext('2d');
    context?.drawImage(picture, 0, 0);
    return { pixels: context?.getImageData(0, 0, width, height).data.join() ?? '', width, height };
  }, png);
  return jsQR(Uint8ClampedArray.from(pixels.split(','), Number), width, height)?.data ?? '';
}
