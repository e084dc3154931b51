import { FNative } from '#core/native/native.ts';
import { dataUrlOf } from '#core/util/data-url.ts';
import { FUtils } from '#core/util/utils.ts';
import { observable } from '#engine/observable.ts';
import { uicenter } from '#ui/uicenter.ts';
import { UIAddPhotoItem } from '#ui/widgets/photos.ts';
import { pictureUploadUrl, sendPicture, type UploadResult } from '../http/picture.ts';

/** Names for screens that announce an upload; the uploader raises neither. @public */
export const FILE_UPLOADED = 'EVENT_FILE_UPLOADED';
/** @public */
export const FILE_UPLOAD_PROGRESS = 'EVENT_UPLOAD_PROGRESS';

export enum UploadType {
  Base64 = 0,
  Blob = 1,
}

const SERVER_ERROR = '上传服务器错误';
const DATA_URL = /:(.*?);/;

/** Lets the player choose a picture, from the phone's album or a browser's files, and sends it on request. */
export class FUploader {
  /** Does the picking; `PhotoTile` draws it. */
  readonly photo = new UIAddPhotoItem({
    picked: (dataUrl) => this.loadFun?.(dataUrl),
    refused: (answer) => uicenter.createWaitBox(answer),
  });
  @observable private isBusy = false;
  private fileStr?: Blob;
  private UpUrl = '';
  private input: HTMLInputElement | undefined;

  /** The crop size and the upload type are kept for the screen; the uploader applies neither. */
  constructor(
    private readonly loadFun?: (dataUrl: string) => void,
    public cutWidth = 200,
    public cutHeight = 200,
    readonly uploadType = UploadType.Base64,
  ) {}

  /** While a file is read or sent, no other can be picked. */
  get uploading(): boolean {
    return this.isBusy || this.photo.uploading;
  }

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
    if (FNative.isMobile) this.photo.nativeSelect();
    else this.chooser().click();
  }

  initLoad(): void {
    this.fileStr = undefined;
    this.UpUrl = '';
    this.photo.reset();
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
    return new Blob([FUtils.base64ToBuffer(dataUrl)], { type: DATA_URL.exec(dataUrl)?.[1] });
  }

  /** Lets the same file be chosen again. */
  removePhoto(): void {
    if (this.input) this.input.value = '';
  }

  dispose(): void {
    this.input?.remove();
    this.input = undefined;
  }

  /** Made at the first need: a screen that draws `photo` has a chooser of its own. */
  private chooser(): HTMLInputElement {
    if (this.input) return this.input;
    const input = Object.assign(document.createElement('input'), {
      type: 'file',
      name: 'hi_file',
      accept: 'image/jpg,image/jpeg,image/png',
      hidden: true,
    });
    input.addEventListener('change', () => this.choose(input.files?.[0]));
    this.input = document.body.appendChild(input);
    return input;
  }

  private choose(file: File | undefined): void {
    if (!this.uploading && this.photo.readFile(file)) this.fileStr = file;
  }

  private async whileBusy<T>(work: () => Promise<T>): Promise<T> {
    this.isBusy = true;
    try {
      return await work();
    } finally {
      this.isBusy = false;
    }
  }
}
