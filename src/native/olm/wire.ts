// How the Olm format writes a message: a version byte, then fields of tag and value.
import { concatBytes } from '@noble/hashes/utils.js';

import { to64 } from './base64';

export const VERSION = 3;

/** The kind of a field is in the last bits of its tag. */
const NUMBER = 0;
const TEXT = 2;

function writeNumber(value: number): Uint8Array {
  const bytes = [];
  for (; value > 127; value = Math.floor(value / 128)) bytes.push((value % 128) | 128);
  return Uint8Array.of(...bytes, value);
}

export const field = (tag: number, value: Uint8Array): Uint8Array =>
  concatBytes(Uint8Array.of(tag), writeNumber(value.length), value);
export const numberField = (tag: number, value: number): Uint8Array =>
  concatBytes(Uint8Array.of(tag), writeNumber(value));

interface Fields {
  numbers: Record<number, number>;
  texts: Record<number, Uint8Array>;
}

export function readFields(bytes: Uint8Array): Fields {
  if (bytes[0] !== VERSION) throw new Error('Unknown message version');
  const fields: Fields = { numbers: {}, texts: {} };
  let at = 1;
  const readNumber = () => {
    let value = 0;
    for (let place = 1; ; place *= 128) {
      const byte = bytes[at++];
      if (byte === undefined || place > 2 ** 42) throw new Error('Message is cut off');
      value += (byte & 127) * place;
      if (byte < 128) return value;
    }
  };
  while (at < bytes.length) {
    const tag = readNumber();
    const value = readNumber();
    const kind = tag & 7;
    if (kind === NUMBER) fields.numbers[tag] = value;
    else if (kind === TEXT && at + value <= bytes.length) fields.texts[tag] = bytes.subarray(at, (at += value));
    else throw new Error('Message is cut off');
  }
  return fields;
}

export function keyIn(texts: Fields['texts'], tag: number): string {
  const key = texts[tag];
  if (key?.length !== 32) throw new Error('Message lacks a key');
  return to64(key);
}

/** Takes as long for any difference, so that nobody can feel their way to the right bytes. */
export function isSame(a: Uint8Array, b: Uint8Array): boolean {
  let difference = a.length ^ b.length;
  for (let at = 0; at < a.length; at++) difference |= a[at]! ^ (b[at] ?? 0);
  return difference === 0;
}
