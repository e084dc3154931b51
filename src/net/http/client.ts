import { md5 } from '@noble/hashes/legacy.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';
import { credentials } from '../credentials.ts';
import { type HttpResult, resultOf } from './result.ts';
import { type HttpHeaders, type HttpOutcome, http, type ResponseType } from './transport.ts';

export type { HttpFailure, HttpResult, HttpSuccess } from './result.ts';
export type { HttpHeaders } from './transport.ts';

export const FORM_TYPE = 'application/x-www-form-urlencoded';
export const JSON_TYPE = 'application/json';

export type Verb = 'get' | 'post';
export type ParamValue = string | number | boolean | null | undefined;
export type Params = ReadonlyMap<string, ParamValue> | Readonly<Record<string, ParamValue>>;

export interface RequestOptions {
  contentType?: string;
  /** Replace the built headers entirely. */
  headers?: HttpHeaders;
  /** Send to the teaching base. */
  teach?: boolean;
}

/** The road that every API call takes: address, signed headers, envelope, and one repeat after a token renewal. */
export class HttpClient {
  get host(): string | undefined {
    return '/';
  }

  get teachHost(): string | undefined {
    return this.host;
  }

  /** `params` is the query of a GET or the body of a POST. */
  async httpReq<T = unknown>(
    path: string,
    params?: string,
    verb: Verb = 'post',
    options: RequestOptions = {},
  ): Promise<HttpResult<T>> {
    return resultOf((await this.send(`${this.host ?? ''}${path}`, params, verb, options)).data);
  }

  httpTeachReq<T = unknown>(path: string, params?: string, verb?: Verb, options?: RequestOptions) {
    return this.httpReq<T>(path, params, verb, { ...options, teach: true });
  }

  /** A call to an absolute address, without token renewal or forced logout. */
  async getByUrl<T = unknown>(
    url: string,
    params?: string,
    verb: Verb = 'post',
    options: RequestOptions = {},
  ): Promise<HttpResult<T>> {
    return resultOf((await this.send(url, params, verb, options)).data);
  }

  getHeader(contentType?: string): HttpHeaders {
    return this.getBaseHeader(credentials.accessToken, credentials.apiSalt, contentType);
  }

  getBaseHeader(token: string | undefined, salt: string | undefined, contentType = FORM_TYPE): HttpHeaders {
    const t = Date.now();
    return {
      'Content-Type': contentType,
      Authorization: `Bearer ${token ?? null}`,
      t: String(t),
      s: this.getBaseSign(t, salt),
    };
  }

  getBaseSign(t: number | string, salt = ''): string {
    return bytesToHex(md5(utf8ToBytes(`${t}${salt}`)));
  }

  /** Form-encodes in the given order. An undefined value is left out; no entries give no text at all. */
  prodeceParam(params?: Params): string | undefined {
    const form = new URLSearchParams();
    for (const [key, value] of params instanceof Map ? params : Object.entries(params ?? {})) {
      if (value !== undefined) form.append(key, String(value));
    }
    return form.toString() || undefined;
  }

  private send(
    url: string,
    params: string | undefined,
    verb: Verb,
    options: RequestOptions,
    responseType?: ResponseType,
  ): Promise<HttpOutcome> {
    const headers = options.headers ?? this.getHeader(options.contentType);
    if (verb === 'post') return http.post(url, headers, params, responseType);
    return http.get(params ? `${url}?${params}` : url, headers, responseType);
  }
}
