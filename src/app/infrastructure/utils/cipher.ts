import AES from 'crypto-js/aes';
import Latin1 from 'crypto-js/enc-latin1';
import NoPadding from 'crypto-js/pad-nopadding';

/** AES-256 under a pass-phrase, as Base64 text in the salted format of OpenSSL. Every call draws a new salt. */
export function encrypt(text: string, passPhrase: string): string {
  return AES.encrypt(text, passPhrase).toString();
}

/** Throws when the text is not of this format or was made under another pass-phrase. */
export function decrypt(cipherText: string, passPhrase: string): string {
  const bytes = Uint8Array.from(
    AES.decrypt(cipherText, passPhrase, { padding: NoPadding }).toString(Latin1),
    character => character.charCodeAt(0),
  );
  // The library would cut off whatever length the last byte names, and so now and then let a wrong pass-phrase pass.
  const fill = bytes.at(-1) ?? 0;
  if (fill < 1 || fill > 16 || !bytes.slice(-fill).every(byte => byte === fill)) throw new Error('Wrong pass-phrase');
  return new TextDecoder('utf-8', { fatal: true }).decode(bytes.slice(0, -fill));
}
