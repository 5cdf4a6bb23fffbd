import { sha256 } from '@noble/hashes/sha2.js';

import { toHex, utf8 } from './bytes';

/** The one way to write a value down: keys in order at every level, no white space. */
export function canonicalJson(value: unknown): string {
  if (Array.isArray(value)) return `[${value.map(canonicalJson).join(',')}]`;
  if (typeof value !== 'object' || value === null) return JSON.stringify(value) ?? 'null';
  const members = Object.entries(value).filter(([, member]) => member !== undefined);
  members.sort(([a], [b]) => (a < b ? -1 : 1));
  return `{${members.map(([key, member]) => `${JSON.stringify(key)}:${canonicalJson(member)}`).join(',')}}`;
}

/** SHA-256 of a text in lower-case hexadecimal digits. */
export const digestOf = (text: string): string => toHex(sha256(utf8(text)));
