import { randomBytes } from '@/native/random';

import { toHex } from '../../protocol/bytes';

const DIGITS = 48;

/** 48 digits in groups of four, for people to write down. */
export const generateRecoveryCode = (): string =>
  toHex(randomBytes(DIGITS / 2))
    .toUpperCase()
    .match(/.{4}/g)!
    .join('-');

/** Only the digits: however the code was typed, it is the same. */
export const normalizeRecoveryCode = (code: string): string => code.toUpperCase().replace(/[^0-9A-F]/g, '');

export function validateRecoveryCode(code: string): string {
  const digits = normalizeRecoveryCode(code);
  if (digits.length !== DIGITS) {
    throw new Error(`Recovery code must contain exactly ${DIGITS} hexadecimal characters.`);
  }
  return digits;
}
