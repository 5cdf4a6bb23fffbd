import { requireOptionalNativeModule } from 'expo';

import type { DerivePassphraseKey, Olm } from './types';

const MODULE = 'KavelOlmAndroid';

/** The app's own module answers JSON text for JSON text; only the passphrase goes there as bytes. */
type PhoneModule = { deriveRecoveryPassphraseKey: DerivePassphraseKey } & {
  [Name in keyof Olm]: (request: string) => Promise<string>;
};

function findModule(): PhoneModule {
  const found = requireOptionalNativeModule<PhoneModule>(MODULE);
  if (!found) throw new Error(`This build of the app can't encrypt messages: it lacks the module ${MODULE}.`);
  return found;
}

const call = (name: keyof Olm) => async (request: object) =>
  JSON.parse((await findModule()[name](JSON.stringify(request))) || 'null') as never;

export const olm: Olm = {
  openAccount: call('openAccount'),
  hasAccount: call('hasAccount'),
  barrier: call('barrier'),
  removeAccount: call('removeAccount'),
  getUnpublishedOneTimeKeys: call('getUnpublishedOneTimeKeys'),
  generateOneTimeKeys: call('generateOneTimeKeys'),
  markOneTimeKeysPublished: call('markOneTimeKeysPublished'),
  resetSessionsAndOneTimeKeys: call('resetSessionsAndOneTimeKeys'),
  hasSessions: call('hasSessions'),
  encryptForDevices: call('encryptForDevices'),
  decryptEnvelope: call('decryptEnvelope'),
  forgetMessage: call('forgetMessage'),
  sign: call('sign'),
};

export const deriveRecoveryPassphraseKey: DerivePassphraseKey = async (password, salt) =>
  findModule().deriveRecoveryPassphraseKey(password, salt);
