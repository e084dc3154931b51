import { Logger } from '#core/log/log.ts';
import { FNative } from '#core/native/native.ts';
import { observable } from '#engine/observable.ts';

/** A picked picture has `b64Data`, a data URL; one that is on the server has `url`. */
export interface PhotoData {
  b64Data: string;
  url?: string;
}

const MAX_FILE_BYTES = 512_000;

/** Ends a form's note on its pictures: only a browser has this limit. */
export const sizeHint = () => (FNative.isMobile ? '' : `，每张不超过${MAX_FILE_BYTES / 1024}KB`);

export interface PhotoHooks {
  picked?(dataUrl: string): void;
  /** The phone's picker has answered with something else than a picture. */
  refused?(answer: string): void;
}

/** One picture of a form; `PhotoTile` draws it. */
export class UIAddPhotoItem {
  @observable photoData: PhotoData | undefined;
  @observable uploading = false;
  private resets = 0;

  constructor(private readonly hooks: PhotoHooks = {}) {}

  /** Empties the tile, or gives it a picture that is on the server. A pick still under way is dropped. */
  reset(url = ''): void {
    this.resets++;
    this.photoData = url ? { b64Data: '', url } : undefined;
  }

  nativeSelect(): void {
    const take = this.taker();
    FNative.showPhotoPicker((answer) => {
      if (typeof answer === 'string' && /:.*;/.test(answer)) take(answer);
      else if (typeof answer === 'string' && this.hooks.refused) this.hooks.refused(answer);
      else Logger.debug('UIAddPhotoItem', 'no picture was picked', answer);
    });
  }

  /** False when the file is not taken. */
  readFile(file: Blob | undefined): boolean {
    if (!file || this.uploading || file.size > MAX_FILE_BYTES) return false;
    const take = this.taker();
    const reader = new FileReader();
    this.uploading = true;
    reader.onloadend = () => {
      this.uploading = false;
      if (typeof reader.result === 'string') take(reader.result);
    };
    reader.readAsDataURL(file);
    return true;
  }

  private taker(): (b64Data: string) => void {
    const { resets } = this;
    return (b64Data) => {
      if (resets !== this.resets) return;
      this.photoData = { b64Data };
      this.hooks.picked?.(b64Data);
    };
  }
}

/** A row of up to `maxCount` pictures; `PhotoRow` draws it. The form uploads them itself. */
export class UIAddPhoto {
  readonly items: readonly UIAddPhotoItem[];

  constructor(maxCount: number) {
    this.items = Array.from({ length: maxCount }, () => new UIAddPhotoItem());
  }

  /** The filled tiles and the first empty one. */
  get visibleItems(): UIAddPhotoItem[] {
    const adder = this.items.find((item) => !item.photoData);
    return this.items.filter((item) => item.photoData || item === adder);
  }

  /** `urls` are joined by commas. */
  reset(urls = ''): void {
    const list = urls.split(',');
    for (const [index, item] of this.items.entries()) item.reset(list[index]);
  }

  getDatas(): PhotoData[] {
    return this.items.flatMap((item) => item.photoData ?? []);
  }
}
