export { bytesToHex as toHex, concatBytes, utf8ToBytes as utf8 } from '@noble/hashes/utils.js';

/** A piece at a time, since a call takes only so many arguments. */
const PIECE = 4096;

/** Standard base64 with padding. */
export function toBase64(bytes: Uint8Array): string {
  let text = '';
  for (let at = 0; at < bytes.length; at += PIECE) text += String.fromCharCode(...bytes.subarray(at, at + PIECE));
  return btoa(text);
}

/** Reads the URL-safe alphabet too, and texts without padding. Throws for what is no base64. */
export function fromBase64(text: string): Uint8Array {
  const standard = text.replace(/-/g, '+').replace(/_/g, '/').replace(/=+$/, '');
  return Uint8Array.from(atob(standard), (char) => char.charCodeAt(0));
}

/** Throws "<name> is invalid." unless the text is base64 of so many bytes. */
export function bytesOf(text: string, length: number, name: string): Uint8Array {
  let bytes: Uint8Array | undefined;
  try {
    bytes = fromBase64(text);
  } catch {
    // Said below.
  }
  if (bytes?.length !== length) throw new Error(`${name} is invalid.`);
  return bytes;
}

export const textOf = (bytes: Uint8Array): string => new TextDecoder().decode(bytes);
