import { argon2id as derive } from '@noble/hashes/argon2.js';

const PROFILE = { version: 0x13, m: 32 * 1024, t: 3, p: 1, dkLen: 32 };

/** Takes a third of a second and more: screens leave it to a worker. */
export const argon2id = (password: Uint8Array, salt: Uint8Array): Uint8Array => derive(password, salt, PROFILE);
