import { randomBytes } from '@/native/random';

import { getStoredToken, readStoredToken, setStoredToken } from './session/tokens';

const APP_INSTALLATION = 'kavelInstallationId:v1';
export const PUSH_INSTALLATION = 'pushInstallationId';

/** A random UUID (version 4) in lower case. */
export function secureRandomUuid(): string {
  const bytes = randomBytes(16);
  bytes[6] = (bytes[6]! & 0x0f) | 0x40;
  bytes[8] = (bytes[8]! & 0x3f) | 0x80;
  const digits = Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
  return digits.replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-');
}

// Reads that fail reject here: taken for a missing id, they would give this installation a second identity.

async function findOrCreate(name: string, makeId: () => Promise<string>): Promise<string> {
  const stored = await readStoredToken(name);
  if (stored) return stored;
  const id = await makeId();
  await setStoredToken(name, id);
  return id;
}

let appInstallation: Promise<string> | undefined;

/** Names this installation of the app to message encryption. It never changes, so it is read once. */
export function getOrCreateInstallationId(): Promise<string> {
  appInstallation ??= findOrCreate(
    APP_INSTALLATION,
    // An installation that has only ever registered for push messages keeps that identity.
    async () => (await readStoredToken(PUSH_INSTALLATION)) ?? secureRandomUuid(),
  ).catch((error: unknown) => {
    appInstallation = undefined;
    throw error;
  });
  return appInstallation;
}

let pushInstallation: Promise<string> | undefined;

/** Names this installation's push registration on the server. Calls at the same time share one creation. */
export function getPushInstallationId(): Promise<string> {
  pushInstallation ??= findOrCreate(PUSH_INSTALLATION, async () => secureRandomUuid()).finally(() => {
    pushInstallation = undefined;
  });
  return pushInstallation;
}

export const getExistingInstallationId = (): Promise<string | null> => getStoredToken(APP_INSTALLATION);
export const getExistingPushInstallationId = (): Promise<string | null> => getStoredToken(PUSH_INSTALLATION);

/** Where the key store keeps the id under which this installation takes part in a user's encrypted messages. */
export const scopedMessageE2eeDeviceIdKey = (userId: number, installationId: string): string =>
  `messageE2eeDeviceId:v2:${userId}:${installationId}`;

/** Where earlier versions kept it. */
export const messageE2eeDeviceIdKey = (userId: number): string => `messageE2eeDeviceId:${userId}`;
