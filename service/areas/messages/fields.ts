import { fromBase64 } from '../../../src/e2ee/protocol';
import type { Reader } from '../../input';
import { Refusal } from '../../refusal';

const BASE64 = /^[\w+/-]+={0,2}$/;

/** Base64 of so many bytes. The text is kept as it came, since it may be part of what was signed. */
export function base64({ min = 1, max = Infinity }: { min?: number; max?: number } = {}): Reader<string> {
  return (value, name) => {
    // Looked at first: reading it is lenient with white space, and signed texts aren't.
    if (typeof value === 'string' && BASE64.test(value)) {
      try {
        const { length } = fromBase64(value);
        if (length >= min && length <= max) return value;
      } catch {
        // Said below.
      }
    }
    throw new Refusal(400, `"${name}" must be ${min === max ? `${min} bytes` : 'bytes'} in base64.`);
  };
}

export const publicKey = base64({ min: 32, max: 32 });
export const signature = base64({ min: 64, max: 64 });
export const nonce = base64({ min: 24, max: 24 });

/** Refuses what isn't signed by whoever has to sign it. */
export function requireSigned(isSigned: boolean, by: 'device' | 'recovery vault'): void {
  if (!isSigned) {
    throw new Refusal(403, `This was not signed by the right ${by}.`, { code: 'message_signature_invalid' });
  }
}
