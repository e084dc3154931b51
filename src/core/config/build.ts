import { observable } from '#engine/observable.ts';
import { GameKind } from '#protocol/kinds.ts';
import { Logger } from '../log/log.ts';
import { FNative } from '../native/native.ts';
import { isRecord } from '../util/objects.ts';

/** A local build talks to the local server at the page's own origin; only `npm run build` makes the other kind. */
export const IS_LOCAL_BUILD = import.meta.env.MODE !== 'release';

export const RELEASE_VERSION_PATH = 'cfg/releaseVersion.json';

export enum Build {
  RELEASE = 0,
  DEBUG = 1,
  DEBUGTEST = 2,
  LOCAL = 3,
  UNKNOW = 4,
}

const BUILD_OF_WORD = new Map<unknown, Build>([
  ['local', Build.LOCAL],
  ['debug', Build.DEBUG],
  ['debugtest', Build.DEBUGTEST],
  ['proc', Build.RELEASE],
]);

class D_Env {
  @observable build = Build.UNKNOW;

  /** Takes the content of the release-version file. The shipped file describes a release, so other builds overrule it. */
  applyReleaseVersion(file: unknown): void {
    const { env, version } = isRecord(file) ? file : {};
    const word: unknown = import.meta.env.VITE_BUILD_ENV || (IS_LOCAL_BUILD ? 'local' : env);
    this.build = BUILD_OF_WORD.get(word) ?? Build.UNKNOW;
    DVersion.app_res_version = typeof version === 'string' ? version : '';
  }
}

export const DEnv = new D_Env();

/** Only the parts of `a` are visited, so 3.0 equals 3.0.1. */
export function compareVersion(a: string, b: string): 1 | -1 | 0 {
  const others = b.split('.');
  for (const [index, part] of a.split('.').entries()) {
    const difference = Number.parseInt(part, 10) - Number.parseInt(others[index] ?? '', 10);
    if (difference > 0) return 1;
    if (difference < 0) return -1;
  }
  return 0;
}

/** 3.0.2 gives 30002. */
export function versionCodeOf(name: string): number {
  const parts = name.split('.').map((part, index) => (index > 0 && part.length === 1 ? `0${part}` : part));
  return Number.parseInt(parts.join(''), 10);
}

export class D_Version {
  @observable app_version_name = '3.0.0';
  app_version_code = 30000;
  @observable app_res_version = '';
  @observable um_channel = 'pinglan';

  readonly apple_login_app = '3.0.4';
  readonly mall_app = '3.0.1';
  readonly support_teach = '3.0.6';
  readonly wallet_app = '3.0.1';
  readonly wechat_login = '3.0.1';
  readonly support_apple_coredata = '3.0.8';
  readonly apple_share_code = '3.0.8';
  readonly support_apple_review = '3.0.12';
  readonly support_huawei_review = '3.0.10';
  readonly support_xiaomi_review = '3.0.10';
  readonly support_oppo_review = '3.0.10';
  readonly support_yingyongbao_review = '3.0.10';

  readonly compareVersion = compareVersion;

  /** Whether the app is at least at a gate's version: `DVersion.reaches(DVersion.mall_app)`. */
  reaches(gate: string): boolean {
    return compareVersion(this.app_version_name, gate) >= 0;
  }

  /** An empty answer keeps the initial version, and start-up goes on all the same. */
  initAppVersion(done: () => void): void {
    FNative.getAppVersion((version) => {
      if (version) {
        this.app_version_code = versionCodeOf(version);
        this.app_version_name = version;
      }
      done();
    });
  }

  getUmChannel(): void {
    FNative.getUmChannel((channel) => {
      Logger.info(this, `umchannel:${channel}`);
      this.um_channel = channel;
    });
  }

  getReleaseVersion(): string {
    return this.app_res_version;
  }

  /** Whether this is a build that an Android store is reviewing. */
  checkAndoridReview(): boolean {
    const gate = new Map([
      ['huawei', this.support_huawei_review],
      ['xiaomi', this.support_xiaomi_review],
      ['oppo', this.support_oppo_review],
      ['yingyongbao', this.support_yingyongbao_review],
      ['veku', this.support_huawei_review],
    ]).get(this.um_channel);
    return gate !== undefined && this.reaches(gate);
  }

  /** Any edition of the partner platform. */
  checkIsVeku(): boolean {
    return ['veku-cnchess', 'veku-checkers', 'veku'].includes(this.um_channel) || this.checkIsVekuTV();
  }

  checkIsVekuTV(): boolean {
    return ['veku-cchess-tv', 'veku-checkers-tv'].includes(this.um_channel);
  }

  /** The partner's multi-game edition. */
  checkIsVekuSpecail(): boolean {
    return this.um_channel === 'veku';
  }
}

export const DVersion = new D_Version();

/** Values of the address key `channel`. @public */
export enum EUrlChannel {
  UNKNOW = 0,
  CHESS_COURT = 1,
}

/** The kiosk edition for chess courts, switched on by the address. */
export const DPcContrl: { isChessCourt: boolean; chessCourtType: GameKind } = {
  isChessCourt: false,
  chessCourtType: GameKind.go,
};

/** The legal pages. */
export const DApp: Readonly<Record<'urlAgreement' | 'urlPrivacypolicy' | 'urlPayRule', string>> = {
  urlAgreement: import.meta.env.VITE_URL_AGREEMENT || shippedPage('agreement'),
  urlPrivacypolicy: import.meta.env.VITE_URL_PRIVACY || shippedPage('privacy'),
  urlPayRule: import.meta.env.VITE_URL_PAY_RULE || shippedPage('pay-rule'),
};

function shippedPage(name: string): string {
  const path = `legal/${name}.html`;
  return globalThis.location?.origin.startsWith('http') ? new URL(path, location.href).href : path;
}
