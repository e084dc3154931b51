import { FNative } from '#core/native/native.ts';
import { dataUrlOf } from '#core/util/data-url.ts';
import { observable } from '#engine/observable.ts';
import { uicenter } from '#ui/uicenter.ts';
import { pictureUploadUrl, sendPicture, type UploadResult } from '../http/picture.ts';

/** Names for screens that announce an upload; the uploader raises neither. */
export const FILE_UPLOADED = 'EVENT_FILE_UPLOADED';
export const FILE_UPLOAD_PROGRESS = 'EVENT_UPLOAD_PROGRESS';

export enum UploadType {
  Base64 = 0,
  Blob = 1,
}

const SIZE_LIMIT = 512_000;
const SERVER_ERROR = '上传服务器错误';
const DATA_URL = /:(.*?);/;

/** Lets the player choose a picture, from the phone's album or a browser's files, and sends it on request. */
export class FUploader {
  /** While a file is read or sent, no other can be picked. */
  @observable uploading = false;
  private fileStr?: Blob;
  private UpUrl = '';
  private input = FNative.isMobile ? undefined : this.createInput();

  /** The crop size and the upload type are kept for the screen; the uploader applies neither. */
  constructor(
    private readonly loadFun?: (dataUrl: string) => void,
    public cutWidth = 200,
    public cutHeight = 200,
    readonly uploadType = UploadType.Base64,
  ) {}

  /** Whether a file has been chosen; a phone's picker hands over no file. */
  get select(): boolean {
    return this.fileStr !== undefined;
  }

  /** The address of the uploaded picture, empty until there is one. */
  get url(): string {
    return this.UpUrl;
  }

  get uploadUrl(): string {
    return pictureUploadUrl();
  }

  /** Call it inside the tap itself: a browser opens its file chooser for nothing else. */
  pick(): void {
    if (this.uploading) return;
    if (FNative.isMobile)
      FNative.showPhotoPicker((answer) =>
        DATA_URL.test(answer) ? this.loadFun?.(answer) : uicenter.createWaitBox(answer),
      );
    else this.input?.click();
  }

  initLoad(): void {
    this.fileStr = undefined;
    this.UpUrl = '';
  }

  setImgSize(width: number, height: number): void {
    this.cutWidth = width;
    this.cutHeight = height;
  }

  async upFile(): Promise<UploadResult | undefined> {
    return this.fileStr && this.upload(this.fileStr);
  }

  /** A text is bare Base64, without the head of a data URL. */
  async upload(picture: Blob | string): Promise<UploadResult> {
    const result = await this.whileBusy(async () => {
      const dataUrl = typeof picture === 'string' ? `data:image/png;base64,${picture}` : await dataUrlOf(picture);
      // Unlike every other request, this one signs its time in seconds.
      return sendPicture(dataUrl, Math.round(Date.now() / 1000));
    });
    if (result.ok) this.UpUrl = result.data;
    else if (result.httpError) uicenter.createWaitBox(`${SERVER_ERROR} err:${JSON.stringify(result.httpError)}`);
    else if (result.unreadable) uicenter.createWaitBox(SERVER_ERROR);
    return result;
  }

  readBlobAsDataURL(file: Blob): Promise<string> {
    return this.whileBusy(() => dataUrlOf(file));
  }

  base64ToBlob(dataUrl: string): Blob {
    const bytes = Uint8Array.from(atob(dataUrl.slice(dataUrl.indexOf(',') + 1)), (char) => char.charCodeAt(0));
    return new Blob([bytes], { type: DATA_URL.exec(dataUrl)?.[1] });
  }

  /** Lets the same file be chosen again. */
  removePhoto(): void {
    if (this.input) this.input.value = '';
  }

  dispose(): void {
    this.input?.remove();
    this.input = undefined;
  }

  private createInput(): HTMLInputElement {
    const input = Object.assign(document.createElement('input'), {
      type: 'file',
      name: 'hi_file',
      accept: 'image/jpg,image/jpeg,image/png',
      hidden: true,
    });
    input.addEventListener('change', () => void this.choose(input.files?.[0]));
    return document.body.appendChild(input);
  }

  private async choose(file: File | undefined): Promise<void> {
    if (this.uploading || !file || file.size > SIZE_LIMIT) return;
    this.fileStr = file;
    const dataUrl = await this.readBlobAsDataURL(file);
    this.loadFun?.(dataUrl);
  }

  private async whileBusy<T>(work: () => Promise<T>): Promise<T> {
    this.uploading = true;
    try {
      return await work();
    } finally {
      this.uploading = false;
    }
  }
}
