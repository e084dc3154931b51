import { HttpCode } from '#protocol/http.ts';
import { uiloading } from '#ui/busy-lock.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { PhotoData } from '#ui/widgets/photos.ts';
import { LHttpAPI } from '../http/api.ts';
import { type ToldResult, telling } from '../http/failure.ts';
import { type HttpResult, resultOf } from '../http/result.ts';

const UPLOAD_FAILED = '图片上传错误';

/** Uploads with the stage locked and gives the picture's address. A failure is shown, and rejects. @public */
export async function uploadPhoto(picture: string, escaped = false): Promise<string> {
  const result = await uicenter.lockUntil(LHttpAPI.uploadPic(picture));
  if (result.ok) return escaped ? encodeURIComponent(result.data) : result.data;
  uicenter.createWaitBox(UPLOAD_FAILED);
  throw new Error(result.msg, { cause: result });
}

/**
 * Uploads a form's photos in order and gives their addresses. Each photo keeps its address, so a further attempt
 * uploads only what is missing.
 */
export async function uploadPhotos(photos: readonly PhotoData[]): Promise<HttpResult<readonly string[]>> {
  for (const photo of photos) {
    if (photo.url || !photo.b64Data) continue;
    const upload = await LHttpAPI.uploadPic(photo.b64Data);
    if (!upload.ok) return { ...upload, msg: UPLOAD_FAILED };
    photo.url = upload.data;
  }
  return resultOf({ code: HttpCode.ok, result: photos.flatMap(({ url }) => url || []) });
}

/** Uploads a form's photos, then sends the form with their addresses. */
export function submitWithPhotos<Reply>(
  photos: readonly PhotoData[],
  submit: (addresses: readonly string[]) => Promise<ToldResult<Reply>>,
): Promise<ToldResult<Reply>> {
  const send = async () => {
    const upload = await telling(uploadPhotos(photos));
    return upload.ok ? submit(upload.data) : upload;
  };
  return uiloading.hearOut(send());
}
