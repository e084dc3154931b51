import { uicenter } from '#ui/uicenter.ts';
import { LHttpAPI } from './http/api.ts';

/** Uploads with the stage locked and gives the picture's address. A failure is shown, and rejects. */
export async function uploadPhoto(picture: string, escaped = false): Promise<string> {
  uicenter.lock(true);
  const result = await LHttpAPI.uploadPic(picture).finally(() => uicenter.lock(false));
  if (result.ok) return escaped ? encodeURIComponent(result.data) : result.data;
  uicenter.createWaitBox('图片上传错误');
  throw new Error(result.msg, { cause: result });
}
