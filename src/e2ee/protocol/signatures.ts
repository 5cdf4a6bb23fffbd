import { ed25519 } from '@noble/curves/ed25519.js';

import { bytesOf, toBase64, utf8 } from './bytes';

/** Base64 of the signature of a text under a 32-byte seed. */
export const signText = (seed: Uint8Array, text: string): string => toBase64(ed25519.sign(utf8(text), seed));

/** False for anything that is wrong with the key or the signature, too. */
export function isSignedBy(signingKey: string, text: string, signature: string): boolean {
  try {
    const key = bytesOf(signingKey, 32, 'Signing key');
    // Strict, or somebody could make a key whose signature fits any text.
    return ed25519.verify(bytesOf(signature, 64, 'Signature'), utf8(text), key, { zip215: false });
  } catch {
    return false;
  }
}
