/*
 * Turns what the server sends for a message into the one shape that decryption works with. It
 * reads fields and fills in defaults but proves nothing: whether the ids and envelopes are right
 * shows only when something is opened with them.
 */
import { read } from '@/core/api/fields';

import { MESSAGE_RECOVERY_ENVELOPE_SCHEME, SESSION_ENVELOPE_SCHEME } from '../protocol/labels';
import type { MessageName } from '../protocol/sealing';
import type { DeviceEnvelope, RecoveryEnvelope } from '../protocol/shapes';

/** What it takes to open a message of the server. */
export interface EncryptedMessage extends MessageName {
  id: string;
  ciphertext: string;
  cipherNonce: string;
  deviceEnvelopes: DeviceEnvelope[];
  recoveryEnvelopes: RecoveryEnvelope[];
  /**
   * What the server claims. `senderOf` compares it with the devices noted for the conversation
   * before it is used as a peer.
   */
  sender: { userId: number; deviceId: string; identityKey: string; sessionGeneration: number };
  createdAt: string;
}

function readDeviceEnvelope(envelope: object): DeviceEnvelope {
  const { text, number } = read(envelope);
  // Without a scheme an envelope counts as one from a session, not as one under the device's own
  // key.
  return {
    deviceId: text('deviceId'),
    scheme: text('scheme') || SESSION_ENVELOPE_SCHEME,
    messageType: number('messageType'),
    ciphertext: text('ciphertext'),
    nonce: text('nonce'),
  };
}

/** An envelope that names nobody is the reader's. */
const readRecoveryEnvelope =
  (readerId: number) =>
  (envelope: object): RecoveryEnvelope => {
    const { text, number } = read(envelope);
    // The user id is part of the context when the envelope is opened, so the default has to be the
    // right reader or no key will fit.
    return {
      userId: number('userId', readerId),
      vaultEpoch: number('vaultEpoch'),
      scheme: text('scheme') || MESSAGE_RECOVERY_ENVELOPE_SCHEME,
      ephemeralPublicKey: text('ephemeralPublicKey'),
      nonce: text('nonce'),
      ciphertext: text('ciphertext'),
    };
  };

/**
 * `readerId` serves only as the default owner of recovery envelopes. Of the two names for the
 * conversation, `conversation` wins; the result goes into the contexts, so it must equal the id
 * that the sender used.
 */
export function readServerMessage(message: unknown, readerId: number): EncryptedMessage {
  const { text, number, list, value } = read(message);
  return {
    id: text('id'),
    conversationId: text('conversation') || text('conversationId'),
    clientMessageId: text('clientMessageId'),
    ciphertext: text('ciphertext'),
    cipherNonce: text('cipherNonce'),
    deviceEnvelopes: list('deviceEnvelopes', readDeviceEnvelope),
    recoveryEnvelopes: list('recoveryEnvelopes', readRecoveryEnvelope(readerId)),
    sender: {
      userId: read(value('sender')).number('id'),
      deviceId: text('senderDeviceId'),
      identityKey: text('senderIdentityKey'),
      sessionGeneration: number('senderSessionGeneration'),
    },
    createdAt: text('createdAt'),
  };
}
