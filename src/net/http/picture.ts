import { getJson, isRecord } from '#core/util/objects.ts';
import { FORM_TYPE } from '#protocol/endpoints/endpoint.ts';
import { HttpCode } from '#protocol/http.ts';
import { netPorts } from '../ports.ts';
import { credentials } from '../session/credentials.ts';
import { client } from './methods.ts';
import { failure, type HttpFailure, type HttpSuccess, resultOf } from './result.ts';

export interface UploadFailure extends HttpFailure {
  /** Set when the server answered, but not with a reply that could be read. */
  unreadable?: true;
  /** After an HTTP error: the reply, with `status` and `statusText` added. */
  httpError?: Record<string, unknown>;
}

/** `data` is the address of the stored picture. */
export type UploadResult = HttpSuccess<string> | UploadFailure;

export function pictureUploadUrl(): string {
  return `${client.host ?? ''}api/picture/uploadByBase64`;
}

/**
 * Keeps off the usual road: a large picture may outlast its time-out, and its log must never hold an identity card.
 * `time` is the moment that is signed.
 */
export async function sendPicture(picture: string, time: number): Promise<UploadResult> {
  const { accessToken } = credentials;
  const first = await attempt(picture, time);
  // The form that the picture belongs to would be lost with a new login.
  const isStale = !first.ok && [HttpCode.tokenExpired, HttpCode.notLoggedIn].includes(first.code);
  return isStale && (await netPorts.renewToken(accessToken)) ? attempt(picture, time) : first;
}

async function attempt(picture: string, time: number): Promise<UploadResult> {
  try {
    const response = await fetch(pictureUploadUrl(), {
      method: 'POST',
      headers: {
        Authorization: `Bearer ${credentials.accessToken ?? null}`,
        t: String(time),
        s: client.getBaseSign(time, credentials.apiSalt),
        'Content-type': FORM_TYPE,
      },
      body: `imgStr=${encodeURIComponent(picture)}`,
    });
    return readReply(response, getJson(await response.text()));
  } catch {
    return failure();
  }
}

function readReply({ status, statusText }: Response, body: unknown): UploadResult {
  if (!isRecord(body)) return { ...failure(), unreadable: true };
  const result = resultOf<string>(body);
  if (status >= 400) return { ...failure(result.reply), httpError: { ...body, status, statusText } };
  return result.ok && !result.data ? failure({ ...result.reply, msg: '图片上传失败' }) : result;
}
