// Films the teaching videos anew after a lesson has changed: npx tsx scripts/record-lessons.ts
import { writeFileSync } from 'node:fs';
import { chromium } from '@playwright/test';
import { frameSvg, LESSONS } from '#server/lessons/lessons.ts';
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

const browser = await chromium.launch({ executablePath: findChromium() });
for (const lesson of LESSONS) {
  const page = await browser.newPage();
  const frames = lesson.steps.map((step) => frameSvg(lesson, step));
  const bytes = await page.evaluate(film, frames);
  writeFileSync(new URL(`../local/server/lessons/films/${lesson.id}.webm`, import.meta.url), Uint8Array.from(bytes));
}
await browser.close();
