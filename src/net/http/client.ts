import { DVersion } from '#core/config/build.ts';
import { DNetCfg } from '#core/config/config.ts';
import { Logger } from '#core/log/log.ts';
import { native } from '#core/native/native.ts';
import { isRecord } from '#core/util/objects.ts';
import { FORM_TYPE, JSON_TYPE } from '#protocol/endpoints/endpoint.ts';
import { HttpCode } from '#protocol/http.ts';
import { uicenter } from '#ui/uicenter.ts';
import { PCrypto } from '../session/cipher.ts';
import { credentials } from '../session/credentials.ts';
import { asRenewal, withRenewal } from './renewal.ts';
import { failure, type HttpResult, resultOf } from './result.ts';
import { type HttpHeaders, type HttpOutcome, http, type ResponseType } from './transport.ts';

export type { HttpResult } from './result.ts';
export type { HttpHeaders } from './transport.ts';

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

const BROWSER_AGENT =
  'Dalvik/2.1.0 (Linux; U; Android 6.0.1; Generic Phone Build/A100) PingLan/3.0.0 (Generic Phone;6.0.1;zh/CN;pinglan;02:00:00:00:00:01;0;Android)';

function succeeded<T>(data: T): HttpResult<T> {
  return { ok: true, data, reply: { code: HttpCode.ok, result: data } };
}

/** The road that every API call takes: address, signed headers, envelope, and one repeat after a token renewal. */
export class L_HttpAPI {
  /** Empty until the server lines are loaded. */
  get host(): string {
    return DNetCfg.api;
  }

  get teachHost(): string {
    return this.host;
  }

  get testHost(): string {
    return DNetCfg.testApi;
  }

  /** `params` is the query of a GET or the body of a POST. */
  httpReq<T = unknown>(
    path: string,
    params?: string,
    verb: Verb = 'post',
    options: RequestOptions = {},
  ): Promise<HttpResult<T>> {
    const attempt = () => this.getByUrl<T>(this.addressOf(path, options), params, verb, options);
    const refreshToken = options.headers?.RAuthorization?.replace('Bearer ', '');
    return refreshToken ? asRenewal(attempt, refreshToken) : withRenewal(attempt);
  }

  httpTeachReq<T = unknown>(path: string, params?: string, verb?: Verb, options?: RequestOptions) {
    return this.httpReq<T>(path, params, verb, { ...options, teach: true });
  }

  /** Like `httpReq`, but the `data` of a GET is the reply as it came, bytes unless another type is asked for. */
  httpReqBuffer(
    path: string,
    params?: string,
    verb: Verb = 'post',
    options: RequestOptions & { responseType?: ResponseType } = {},
  ): Promise<HttpResult> {
    if (verb === 'post') return this.httpReq(path, params, verb, options);
    return withRenewal(async () => {
      const url = this.addressOf(path, options);
      const { state, data } = await this.send(url, params, verb, options, options.responseType ?? 'arraybuffer');
      return state === 200 && data ? succeeded(data) : resultOf(data);
    });
  }

  /** A call to an absolute address, without token renewal or forced logout. */
  async getByUrl<T = unknown>(
    url: string,
    params?: string,
    verb: Verb = 'post',
    options: RequestOptions = {},
  ): Promise<HttpResult<T>> {
    const { state, data } = await this.send(url, params, verb, options);
    const result = resultOf<T>(data);
    return result.ok && state !== 200 ? failure() : result;
  }

  /** Posts JSON to the line's test host, which has an envelope of its own. Nothing is sent on a line without one. */
  async httpReqTest(path: string, body: unknown = { id: 1 }, headers?: HttpHeaders): Promise<HttpResult> {
    if (!this.testHost) return failure();
    const options = { contentType: JSON_TYPE, headers };
    const { data } = await this.send(this.testHost + path, JSON.stringify(body), 'post', options);
    if (!isRecord(data)) return failure();
    return data.isSucc === true ? succeeded(data.res) : failure({ code: HttpCode.refused, result: data });
  }

  getHeader(contentType?: string): HttpHeaders {
    return this.getBaseHeader(credentials.accessToken, credentials.apiSalt, contentType);
  }

  getBaseHeader(token: string | undefined, salt: string | undefined, contentType = FORM_TYPE): HttpHeaders {
    const t = Date.now();
    return {
      ...this.getPlainHeader(contentType),
      appVersionCode: String(DVersion.app_version_code),
      Authorization: `Bearer ${token ?? null}`,
      t: String(t),
      s: this.getBaseSign(t, salt),
    };
  }

  /** What every request starts with. A browser engine drops the phone's two, and refuses any that is not ASCII. */
  getPlainHeader(contentType: string): HttpHeaders {
    const phone = native.isMobile && {
      'User-agent': this.getUserAgent().replace(/[^ -~]/g, '?'),
      'Accept-Encoding': 'gzip',
    };
    return { 'Content-Type': contentType, ...phone };
  }

  getBaseSign(t: number | string, salt = ''): string {
    return PCrypto.md5(`${t}${salt}`);
  }

  getUserAgent(): string {
    if (!native.isMobile) return BROWSER_AGENT;
    const { MODEL, VERSION_RELEASE } = native.getNativeBuild();
    const { language, country } = native.getNativeLocale();
    const { guid } = native.getDeviceConfig();
    const facts = [MODEL, VERSION_RELEASE, `${language}/${country}`, 'pinglan', guid, 0, native.getNativePlatform()];
    return `${native.getNativeSystemProperty('http.agent')} PingLan/${DVersion.app_version_name} (${facts.join(';')})`;
  }

  /** Form-encodes in the given order. An undefined value is left out; no entries give no text at all. */
  prodeceParam(params?: Params): string | undefined {
    const form = new URLSearchParams();
    for (const [key, value] of params instanceof Map ? params : Object.entries(params ?? {})) {
      if (value !== undefined) form.append(key, String(value));
    }
    return form.toString() || undefined;
  }

  showSystemErr(text = '系统错误'): void {
    uicenter.showSystemTip({ tip: text, onlyConfirm: true });
  }

  private addressOf(path: string, { teach }: RequestOptions): string {
    return (teach ? this.teachHost : this.host) + path;
  }

  private async send(
    url: string,
    params: string | undefined,
    verb: Verb,
    options: RequestOptions,
    responseType?: ResponseType,
  ): Promise<HttpOutcome> {
    const headers = options.headers ?? this.getHeader(options.contentType);
    // Parameters and replies stay out of the log altogether: too many of them are personal.
    Logger.debug('FHttp', `http ${verb}:${url}`);
    const outcome = await (verb === 'post'
      ? http.post(url, headers, params, responseType)
      : http.get(params ? `${url}?${params}` : url, headers, responseType));
    const event = outcome.state === 200 ? 'onHttpResponse' : 'onHttpRequestError';
    Logger.debug('FHttp', `url:${url},${event}:`, isRecord(outcome.data) ? outcome.data.code : outcome.state);
    return outcome;
  }
}
