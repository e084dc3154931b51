/** The values that a deployment shares between the client and its servers. */
export interface DeploymentSecrets {
  /** 16 letters and digits: the fixed AES key (`PSW_AES_KEY`), also mixed into the refresh request's signature. */
  aesKey: string;
  /** 16 letters and digits: the initialisation vector of every AES operation (`AES_IV_PARAMETER`). */
  aesIv: string;
  /** 16 letters and digits: the AES key that seals the token request's payload. */
  aesSec: string;
  /** 32 letters and digits, appended to the token request's signature text. */
  initSec: string;
  /** The token service's RSA-1024 public key: Base64 of its DER form, without marker lines. */
  rsaPubKey: string;
  /** 11 digits: the app's id at the token service. */
  KORVEN_APP_ID: string;
  /** 32 upper-case hexadecimal digits, carried inside the sealed token request. */
  AppSignature: string;
  /** Opens sudoku answers and nothing else: an RSA-1024 private key, Base64 of its PKCS#8 DER form. */
  privateKey: string;
}

/** What the local server generates at its first start and hands to the page as `window.PINGLAN_LOCAL`. */
export interface LocalSettings extends DeploymentSecrets {
  /** The SMS code that the test login (address key `id`) is accepted with. */
  testLoginCode: string;
}

/** The script that sets `window.PINGLAN_LOCAL`. A local build loads it before the app. */
export const LOCAL_SETTINGS_PATH = '/local/settings.js';

declare global {
  var PINGLAN_LOCAL: LocalSettings | undefined;
}
