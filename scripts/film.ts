// Recording needs Chromium, which draws the pictures, and an `ffmpeg` with libvpx on the PATH, which encodes them.
import { spawnSync } from 'node:child_process';
import { chromium } from '@playwright/test';
import type { Shot } from '#server/courses/films/films.ts';
import { embedBrush } from '#server/pictures/lettering.ts';
import { findChromium } from './chromium.ts';

const FRAMES_A_SECOND = 2;

/** Runs in the page. */
async function toPng(svg: string): Promise<string> {
  const picture = Object.assign(new Image(), { src: `data:image/svg+xml,${encodeURIComponent(svg)}` });
  await picture.decode();
  const canvas = Object.assign(document.createElement('canvas'), { width: 640, height: 360 });
  canvas.getContext('2d')?.drawImage(picture, 0, 0);
  return canvas.toDataURL().replace(/^.*,/, '');
}

function encode(file: string, frames: Buffer[]): void {
  const input = `-v error -y -f image2pipe -framerate ${FRAMES_A_SECOND} -i -`;
  const output =
    '-c:v libvpx -pix_fmt yuv420p -qmin 14 -qmax 24 -b:v 100k -auto-alt-ref 0 -threads 1 -fflags +bitexact';
  const { error, status, stderr } = spawnSync('ffmpeg', [...`${input} ${output}`.split(' '), file], {
    input: Buffer.concat(frames),
  });
  if (status !== 0) throw new Error(`Recording needs ffmpeg with libvpx on the PATH: ${stderr ?? error}`);
}

/** Writes silent VP8 films, 640 x 360. Their timing is the shots' own, however slow the machine is. */
export async function recordFilms(films: { file: string; shots: Shot[] }[]): Promise<void> {
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const page = await browser.newPage();
    for (const { file, shots } of films) {
      const frames: Buffer[] = [];
      for (const { svg, seconds } of shots) {
        const png = Buffer.from(await page.evaluate(toPng, await embedBrush(svg)), 'base64');
        frames.push(...Array.from({ length: seconds * FRAMES_A_SECOND }, () => png));
      }
      encode(file, frames);
    }
  } finally {
    await browser.close();
  }
}
