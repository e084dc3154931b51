import forge from 'node-forge';

declare module 'node-forge' {
  namespace util {
    function setImmediate(act: () => void): void;
  }
  namespace pki.rsa {
    function createKeyPairGenerationState(bits: number): { keys: KeyPair };
    /** Whether the keys are there. */
    function stepKeyPairGenerationState(state: object, ms: number): boolean;
  }
}

/**
 * RSA with PKCS#1 v1.5 padding, as client and servers agree on it. A key is the one-line Base64 of its DER form. A long
 * text is cut into as many bytes as a block takes (117 for 1024 bits); the sealed blocks are joined, then Base64.
 *
 * The library is large: the client reaches this file only through `loadRsa`.
 */
export interface KeyPair {
  publicKey: string;
  privateKey: string;
}

const KEY_BITS = 1024;
const MAX_KEY_BITS = 4096;
const MAX_EXPONENT_BITS = 32;
const PADDING_BYTES = 11;
/** Half a frame. */
const STEP_MS = 8;

const { asn1, pki, util } = forge;

const toText = (key: forge.asn1.Asn1) => util.encode64(asn1.toDer(key).getBytes());
const fromText = (key: string) => asn1.fromDer(util.decode64(key));
const blockSize = (key: { n: forge.jsbn.BigInteger }) => Math.ceil(key.n.bitLength() / 8);

function mapBlocks(bytes: string, size: number, convert: (block: string) => string): string {
  let result = '';
  for (let start = 0; start < bytes.length; start += size) result += convert(bytes.slice(start, start + size));
  return result;
}

/** The platform makes them, but not for a plain HTTP page from another machine. That page goes on between the steps. */
export async function generateKeyPair(): Promise<KeyPair> {
  const { crypto } = globalThis as { crypto?: { subtle?: object } };
  const pair = await new Promise<forge.pki.rsa.KeyPair>((resolve, reject) => {
    if (crypto?.subtle)
      return pki.rsa.generateKeyPair({ bits: KEY_BITS }, (error, made) => (error ? reject(error) : resolve(made)));
    const state = pki.rsa.createKeyPairGenerationState(KEY_BITS);
    const work = () =>
      pki.rsa.stepKeyPairGenerationState(state, STEP_MS) ? resolve(state.keys) : util.setImmediate(work);
    work();
  });
  return {
    publicKey: toText(pki.publicKeyToAsn1(pair.publicKey)),
    privateKey: toText(pki.wrapRsaPrivateKey(pki.privateKeyToAsn1(pair.privateKey))),
  };
}

/** Throws on a key of unusual size: anyone may send a server one, and a tiny or huge one would keep it busy for ever. */
export function rsaSeal(text: string, publicKey: string): string {
  const key = pki.publicKeyFromAsn1(fromText(publicKey));
  const bits = key.n.bitLength();
  if (bits < KEY_BITS || bits > MAX_KEY_BITS || key.e.bitLength() > MAX_EXPONENT_BITS) throw new Error('Unusable key');
  return util.encode64(mapBlocks(util.encodeUtf8(text), blockSize(key) - PADDING_BYTES, (block) => key.encrypt(block)));
}

/** Throws when the text was not sealed for this key. */
export function rsaOpen(sealed: string, privateKey: string): string {
  const key = pki.privateKeyFromAsn1(fromText(privateKey));
  return util.decodeUtf8(mapBlocks(util.decode64(sealed), blockSize(key), (block) => key.decrypt(block)));
}
