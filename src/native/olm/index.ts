import { hasNativeHalf } from '../libraries';
import { randomBytes } from '../random';
import { secureStore } from '../secureStore';
import { createOlm } from './engine';
import { createPhoneStep } from './phoneStep';
import type { DerivePassphraseKey } from './types';

export const olm = createOlm({ step: createPhoneStep('olm.db'), secrets: secureStore, random: randomBytes });

const PROFILE = { version: 0x13, memory: 32 * 1024, passes: 3, parallelism: 1, tagLength: 32 };

/** In native code, beside the screens: the browser's script takes more than six seconds here, and holds them up. */
export const deriveRecoveryPassphraseKey: DerivePassphraseKey = async (message, nonce) => {
  if (!hasNativeHalf('NitroModules')) {
    throw new Error("This build of the app can't open what a password protects.");
  }
  const { argon2 } = await import('react-native-quick-crypto');
  return new Promise((resolve, reject) =>
    argon2('argon2id', { message, nonce, ...PROFILE }, (error, key) =>
      error ? reject(error) : resolve(new Uint8Array(key)),
    ),
  );
};
