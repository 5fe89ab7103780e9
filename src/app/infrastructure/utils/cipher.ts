import { cbc } from '@noble/ciphers/aes.js';
import { concatBytes, randomBytes, utf8ToBytes } from '@noble/ciphers/utils.js';
import { md5 } from '@noble/hashes/legacy.js';

const mark = utf8ToBytes('Salted__');
const saltLength = 8;

/** Encrypts with AES-256 into OpenSSL's salted format, as Base64. Each call uses a new salt. */
export function encrypt(text: string, passPhrase: string): string {
  const salt = randomBytes(saltLength);
  const bytes = concatBytes(mark, salt, cipherFor(passPhrase, salt).encrypt(utf8ToBytes(text)));
  return btoa(String.fromCharCode(...bytes));
}

/** Throws if the format or the pass-phrase is wrong. */
export function decrypt(cipherText: string, passPhrase: string): string {
  const bytes = Uint8Array.from(atob(cipherText), character => character.charCodeAt(0));
  const salt = bytes.slice(mark.length, mark.length + saltLength);
  const text = cipherFor(passPhrase, salt).decrypt(bytes.slice(mark.length + saltLength));
  return new TextDecoder('utf-8', { fatal: true }).decode(text);
}

/** Derives key and IV as OpenSSL does, with MD5. That is weak, but the tokens on existing devices depend on it. */
function cipherFor(passPhrase: string, salt: Uint8Array) {
  const secret = concatBytes(utf8ToBytes(passPhrase), salt);
  const first = md5(secret);
  const second = md5(concatBytes(first, secret));
  const third = md5(concatBytes(second, secret));
  return cbc(concatBytes(first, second), third);
}
