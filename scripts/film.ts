import { writeFileSync } from 'node:fs';
import { chromium } from '@playwright/test';
import { embedBrush } from '#server/pictures/lettering.ts';
import { findChromium } from './chromium.ts';

/** Runs in the page. */
async function film(frames: string[]): Promise<number[]> {
  const canvas = Object.assign(document.createElement('canvas'), { width: 640, height: 360 });
  const recorder = new MediaRecorder(canvas.captureStream(), { mimeType: 'video/webm', videoBitsPerSecond: 150_000 });
  const recorded = new Promise<BlobEvent>((resolve) => recorder.addEventListener('dataavailable', resolve));
  recorder.start();
  for (const svg of frames) {
    const picture = Object.assign(new Image(), { src: `data:image/svg+xml,${encodeURIComponent(svg)}` });
    await picture.decode();
    // A canvas that is not drawn on gives no frames.
    for (let tick = 0; tick < 15; tick++) {
      canvas.getContext('2d')?.drawImage(picture, 0, 0);
      await new Promise((resolve) => setTimeout(resolve, 200));
    }
  }
  recorder.stop();
  return [...new Uint8Array(await (await recorded).data.arrayBuffer())];
}

/** Writes a film that shows each drawing, 640 x 360, for three seconds. */
export async function recordFilm(file: URL, frames: string[]): Promise<void> {
  const browser = await chromium.launch({ executablePath: findChromium() });
  const page = await browser.newPage();
  writeFileSync(file, Uint8Array.from(await page.evaluate(film, await Promise.all(frames.map(embedBrush)))));
  await browser.close();
}
