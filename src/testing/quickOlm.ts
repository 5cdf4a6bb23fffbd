import { sha256 } from '@noble/hashes/sha2.js';

import type { DerivePassphraseKey } from '@/native/olm/types';

// For tests that make many recovery vaults, since each password takes seconds there:
// `jest.mock('@/native/olm', () => jest.requireActual('@/testing/quickOlm'));`
export const { olm } = jest.requireActual<typeof import('@/native/olm/fake')>('@/native/olm/fake');

export const deriveRecoveryPassphraseKey: DerivePassphraseKey = async (password, salt) =>
  sha256(Uint8Array.from([...salt, ...password]));
