// Finds the key under which a message is encrypted: kept from before, in this device's envelope, or in the recovery vault's.
import type { OlmPeer } from '@/native/olm/types';

import { registerDevice } from '../device/registration';
import { openLocal } from '../device/sealing';
import { isAutomaticSessionRepairError, repairCurrentDeviceSessions } from '../device/sessionRepair';
import { fromBase64 } from '../protocol/bytes';
import { LOCAL_ENVELOPE_SCHEME } from '../protocol/labels';
import { contexts } from '../protocol/sealing';
import type { DeviceEnvelope } from '../protocol/shapes';
import { assertCurrentMessageState } from '../runtime/current';
import { MessageE2eeError } from '../runtime/errors';
import type { MessageE2eeState } from '../runtime/types';
import { unlockedRecoveryVault } from '../runtime/unlockedVault';
import { cacheContentKey, cachedContentKey } from './contentKeyCache';
import { openMessageRecoveryEnvelopeSet } from './recoveryEnvelopes';
import { senderOf } from './sender';
import type { EncryptedMessage } from './serverMessage';

type KeyListener = (state: MessageE2eeState, message: EncryptedMessage, key: Uint8Array) => void;
const listeners = new Set<KeyListener>();

/** For what wants to keep the keys that this device's own envelopes have given. */
export function onContentKeyFound(listener: KeyListener): void {
  listeners.add(listener);
}

/** Null when the message has no envelope for the user's vault. Rejects when it has, and none opens here. */
async function contentKeyFromRecoveryEnvelope(
  state: MessageE2eeState,
  message: EncryptedMessage,
): Promise<Uint8Array | null> {
  const envelopes = message.recoveryEnvelopes.filter(({ userId }) => userId === state.userId);
  if (envelopes.length === 0) return null;
  const vault = await unlockedRecoveryVault(state);
  if (!vault) {
    throw new MessageE2eeError('Unlock encrypted message recovery to restore this history.', 'message_recovery_locked');
  }
  const { conversationId, clientMessageId } = message;
  try {
    return openMessageRecoveryEnvelopeSet({ envelopes, bundle: vault.bundle, conversationId, clientMessageId });
  } catch {
    throw new MessageE2eeError(
      'This encrypted message is not present in the recoverable history.',
      'message_recovery_envelope_unavailable',
    );
  }
}

async function recover(state: MessageE2eeState, message: EncryptedMessage): Promise<Uint8Array | null> {
  const key = await contentKeyFromRecoveryEnvelope(state, message);
  if (key) await cacheContentKey(state, message.id, key);
  return key;
}

/** The sender's own device keeps the key under a key of its own. */
async function openOwnEnvelope(
  state: MessageE2eeState,
  message: EncryptedMessage,
  { nonce = '', ciphertext }: DeviceEnvelope,
): Promise<Uint8Array> {
  try {
    return openLocal(state.selfKey, { nonce, ciphertext }, contexts.ownDevice(message, state.deviceId));
  } catch (error) {
    const key = await contentKeyFromRecoveryEnvelope(state, message);
    if (key) return key;
    throw error;
  }
}

async function openInSession(
  state: MessageE2eeState,
  message: EncryptedMessage,
  { messageType, ciphertext }: DeviceEnvelope,
  sender: OlmPeer,
): Promise<Uint8Array> {
  const { plaintext } = await state.olm.decryptEnvelope({
    ...sender,
    messageType,
    ciphertext,
    serverCreatedAt: message.createdAt,
    serverMessageId: message.id,
  });
  assertCurrentMessageState(state);
  // A session's first message has used up one of the keys that the server gives out.
  if (messageType === 0) registerDevice(state).catch(() => {});
  return fromBase64(plaintext);
}

/** Whether the engine says so about the message; a full disk, for one, is none of its doing. */
const isAboutMessage = (error: unknown): boolean => {
  const { code, message } = Object(error) as { code?: unknown; message?: unknown };
  return String(code).startsWith('E_OLM_') || String(message).includes('BAD_MESSAGE_KEY_ID');
};

/** For a message that opened in no session. Where new sessions will help the next ones, it begins them. */
async function openOtherwise(
  state: MessageE2eeState,
  message: EncryptedMessage,
  { messageType }: DeviceEnvelope,
  failure: unknown,
): Promise<Uint8Array> {
  // Another call or tab may have opened it meanwhile, which uses its session key up.
  const known = await cachedContentKey(state, message.id);
  if (known) return known;
  let unrecoverable: unknown;
  try {
    const recovered = await recover(state, message);
    if (recovered) return recovered;
  } catch (error) {
    unrecoverable = error;
  }
  if (!isAboutMessage(failure)) throw failure;
  assertCurrentMessageState(state);
  if (isAutomaticSessionRepairError(failure, messageType)) {
    await repairCurrentDeviceSessions(state, message.createdAt);
  }
  if (unrecoverable) throw unrecoverable;
  throw new MessageE2eeError(
    messageType === 0
      ? 'The encrypted session for this message is no longer available on this device.'
      : 'The matching encrypted session is not available on this device.',
    'message_crypto_session_unavailable',
  );
}

/** 32 bytes. */
export async function contentKeyForMessage(state: MessageE2eeState, message: EncryptedMessage): Promise<Uint8Array> {
  const known = await cachedContentKey(state, message.id);
  if (known) return known;

  const envelope = message.deviceEnvelopes.find(({ deviceId }) => deviceId === state.deviceId);
  if (!envelope) {
    const recovered = await recover(state, message);
    if (recovered) return recovered;
    throw new MessageE2eeError(
      'This device was not included in the encrypted message.',
      'message_device_envelope_missing',
    );
  }

  let key: Uint8Array;
  if (envelope.scheme === LOCAL_ENVELOPE_SCHEME) {
    key = await openOwnEnvelope(state, message, envelope);
  } else {
    const sender = await senderOf(state, message);
    if (!sender) {
      const recovered = await recover(state, message);
      if (recovered) return recovered;
      throw new MessageE2eeError('The sender device is no longer registered.', 'message_crypto_session_unavailable');
    }
    try {
      key = await openInSession(state, message, envelope, sender);
    } catch (failure) {
      return openOtherwise(state, message, envelope, failure);
    }
  }
  // Until then its session is the only way to it.
  if (await cacheContentKey(state, message.id, key)) state.olm.forgetMessage(message.id).catch(() => {});
  for (const listener of listeners) listener(state, message, key);
  return key;
}
