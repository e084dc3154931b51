/*
 * Asks the person for a photo, a game record file or the text of a QR code. Each function shows a
 * sheet through `present` and gets back the value handed to `close`, or undefined when the sheet
 * is closed without one. Photos come back as data URLs, whether painted here or read from a chosen
 * file.
 */
import { ScanLine } from 'lucide-preact';
import { dataUrlOf } from '#core/util/data-url.ts';
import { present } from './overlay.tsx';
import { Entry, FileChoice, Sheet } from './parts.tsx';
import css from './phone.module.css';

const ALBUM = [
  { name: '晨山', sky: '#f6e2b8', sun: '#d9573b', hills: '#35705a' },
  { name: '夜月', sky: '#1d2f4d', sun: '#f0d89f', hills: '#4a6496' },
  { name: '秋原', sky: '#fbeedd', sun: '#e0a23c', hills: '#86562c' },
];

/**
 * Draws the sky, the sun, the far hills and the near hills in this order, since each shape covers
 * those before it. The suffix `88` makes the far hills about half transparent, so that the sky
 * shows through.
 */
function paint({ sky, sun, hills }: (typeof ALBUM)[number]): string {
  const canvas = Object.assign(document.createElement('canvas'), { width: 300, height: 300 });
  const context = canvas.getContext('2d');
  const shapes = [
    [sky, 'M0 0h300v300H0z'],
    [sun, 'M170 90a38 38 0 1 0 76 0a38 38 0 1 0-76 0'],
    [`${hills}88`, 'M0 210Q70 90 140 190T300 170V300H0z'],
    [hills, 'M0 260Q90 190 170 240T300 230V300H0z'],
  ] as const;
  for (const [colour, path] of shapes) {
    // Without a 2D context the picture stays blank, but the caller still gets a PNG data URL.
    if (!context) break;
    context.fillStyle = colour;
    context.fill(new Path2D(path));
  }
  return canvas.toDataURL('image/png');
}

export function pickPhoto(): Promise<string | undefined> {
  return present<string>((close) => (
    <Sheet title="选择照片" onClose={close}>
      <div class={css.album}>
        {ALBUM.map((photo) => (
          <button type="button" key={photo.name} onClick={() => close(paint(photo))}>
            <img src={paint(photo)} alt={photo.name} />
          </button>
        ))}
      </div>
      <FileChoice label="从电脑选择照片" accept="image/*" onPick={async (file) => close(await dataUrlOf(file))} />
    </Sheet>
  ));
}

export async function pickRecordFile(): Promise<string> {
  const file = await present<File>((close) => (
    <Sheet title="选择文件" onClose={close}>
      <FileChoice label="从电脑选择棋谱文件" onPick={close} />
    </Sheet>
  ));
  // Closing the sheet gives an empty text, which still counts as an answer to the app. The
  // undefined of `pickPhoto` and `scan` leaves the call unanswered instead.
  return file ? JSON.stringify({ command: file.name, data: await file.text() }) : '';
}

export function scan(): Promise<string | undefined> {
  return present<string>((close) => (
    <Sheet title="扫一扫" onClose={close}>
      <div class={css.viewfinder}>
        <ScanLine size={120} strokeWidth={1} />
      </div>
      <Entry label="二维码内容" action="识别" onSubmit={close} />
    </Sheet>
  ));
}
