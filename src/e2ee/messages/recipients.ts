import { client } from '@/core/api/client';
import { read } from '@/core/api/fields';

import { MESSAGE_RECOVERY_SUITE } from '../protocol/labels';
import type { PublishedVault } from '../protocol/vaultTexts';
import type { MessageE2eeState } from '../runtime/types';
import { noteNamedDevices } from './namedDevices';

/** One of the devices that read a conversation. */
export interface MessageDeviceRecord {
  deviceId: string;
  userId: number;
  identityKey: string;
  signingKey: string;
  notificationPublicKey: string;
  sessionGeneration: number;
  oneTimeKey: { keyId: string; publicKey: string } | null;
  isCurrentDevice: boolean;
  deliveryRequired: boolean;
}

/** A member's recovery vault, to which each message's key is sealed too. */
export interface RecipientRecoveryVault extends PublishedVault {
  suite: string;
}

export interface Recipients {
  /** Whether everybody can read encrypted messages by now. */
  ready: boolean;
  devices: MessageDeviceRecord[];
  recoveryVaults: RecipientRecoveryVault[];
}

function normalizeDevice(device: object): MessageDeviceRecord {
  const { text, number, flag, value } = read(device);
  const oneTimeKey = value('oneTimeKey');
  const ofKey = read(oneTimeKey);
  return {
    deviceId: text('deviceId'),
    userId: number('userId'),
    identityKey: text('identityKey'),
    signingKey: text('signingKey'),
    notificationPublicKey: text('notificationPublicKey'),
    sessionGeneration: number('sessionGeneration'),
    oneTimeKey: oneTimeKey ? { keyId: ofKey.text('keyId'), publicKey: ofKey.text('publicKey') } : null,
    isCurrentDevice: flag('isCurrentDevice'),
    deliveryRequired: flag('deliveryRequired', true),
  };
}

function normalizeRecoveryVault(vault: object): RecipientRecoveryVault | null {
  const { text, number } = read(vault);
  const found = {
    userId: number('userId'),
    epoch: number('epoch'),
    suite: text('suite') || MESSAGE_RECOVERY_SUITE,
    recoveryPublicKey: text('recoveryPublicKey'),
  };
  return found.userId > 0 && found.epoch > 0 && found.recoveryPublicKey ? found : null;
}

const TIME_LIMIT = 15_000;

/**
 * Everybody's devices and vaults. The devices named as missing a session come with a one-time key to start one. Asked again
 * with the same `idempotencyKey`, the server gives the same ones, as far as it knows such keys.
 */
export async function fetchRecipients(
  state: MessageE2eeState,
  conversationId: string,
  missingDeviceIds: string[] = [],
  idempotencyKey?: string,
): Promise<Recipients> {
  const path = `/api/messages/conversations/${conversationId}/e2ee/recipients/`;
  const body = { currentDeviceId: state.deviceId, missingDeviceIds };
  // A message that waits for a dead connection would hold back all later ones.
  const { data } = await client.post(path, body, { timeout: TIME_LIMIT, idempotencyKey });
  const { flag, list } = read(data);
  const devices = list('devices', normalizeDevice);
  await noteNamedDevices(state, conversationId, devices);
  return {
    ready: flag('ready'),
    devices,
    recoveryVaults: list('recoveryVaults', normalizeRecoveryVault),
  };
}
