import { cbc } from '@noble/ciphers/aes.js';
import { concatBytes, randomBytes, utf8ToBytes } from '@noble/ciphers/utils.js';
import { md5 } from '@noble/hashes/legacy.js';

const mark = utf8ToBytes('Salted__');
const saltLength = 8;

/** AES-256 under a pass-phrase, as Base64 text in the salted format of OpenSSL. Every call draws a new salt. */
export function encrypt(text: string, passPhrase: string): string {
  const salt = randomBytes(saltLength);
  const bytes = concatBytes(mark, salt, cipherFor(passPhrase, salt).encrypt(utf8ToBytes(text)));
  return btoa(String.fromCharCode(...bytes));
}

/** Throws when the text is not of this format or was made under another pass-phrase. */
export function decrypt(cipherText: string, passPhrase: string): string {
  const bytes = Uint8Array.from(atob(cipherText), character => character.charCodeAt(0));
  const salt = bytes.slice(mark.length, mark.length + saltLength);
  const text = cipherFor(passPhrase, salt).decrypt(bytes.slice(mark.length + saltLength));
  return new TextDecoder('utf-8', { fatal: true }).decode(text);
}

/** Key and first block as OpenSSL derives them from a pass-phrase: weak, but the tokens on all devices are stored so. */
function cipherFor(passPhrase: string, salt: Uint8Array) {
  const secret = concatBytes(utf8ToBytes(passPhrase), salt);
  const first = md5(secret);
  const second = md5(concatBytes(first, secret));
  const third = md5(concatBytes(second, secret));
  return cbc(concatBytes(first, second), third);
}
