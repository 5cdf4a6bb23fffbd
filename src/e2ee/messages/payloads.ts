/*
 * Encrypts outgoing messages and opens incoming ones. A message is sealed once under a new content
 * key, and that key is then wrapped separately for the devices and the recovery vaults that may
 * read it. Opening runs the other way: the content key is found first, then the payload is opened
 * and kept by server message id. Both directions begin with the user's state and check that it is
 * still the current one before they hand anything out, because much can change during their
 * awaits.
 */
import { read } from '@/core/api/fields';
import { randomBytes } from '@/native/random';

import { registerDevice } from '../device/registration';
import { sealLocal } from '../device/sealing';
import { fromBase64, textOf, toBase64, utf8 } from '../protocol/bytes';
import { E2EE_VERSION, LOCAL_ENVELOPE_SCHEME, SESSION_ENVELOPE_SCHEME } from '../protocol/labels';
import { contexts, KEY_LENGTH, NONCE_LENGTH, open, seal, type MessageName } from '../protocol/sealing';
import type { DeviceEnvelope, NotificationEnvelope, RecoveryEnvelope } from '../protocol/shapes';
import { assertCurrentMessageState, createSessionMap } from '../runtime/current';
import { MessageE2eeError } from '../runtime/errors';
import { stateFor } from '../runtime/prepare';
import type { MessageE2eeState } from '../runtime/types';
import { encryptMessageAttachment, type AttachmentToEncrypt, type EncryptedAttachment } from './attachments';
import { contentKeyForMessage } from './contentKeys';
import { isMessageNotificationTarget, notificationEnvelope, notificationPreview } from './preview';
import { forgetRecipients, hearDevices, recipientDevices } from './recipientDevices';
import type { MessageDeviceRecord } from './recipients';
import { sealMessageRecoveryEnvelope } from './recoveryEnvelopes';
import { readServerMessage } from './serverMessage';

interface MessageToEncrypt extends MessageName {
  userId: number;
  payload: { eventType: string; attachment?: unknown };
  /**
   * When present, it is encrypted and its manifest takes the place of `payload.attachment`.
   */
  attachment?: AttachmentToEncrypt | null;
}

/** One message as it goes to the server, which can read nothing of it. */
export interface EncryptedMessageEnvelope {
  encryptionVersion: typeof E2EE_VERSION;
  senderDeviceId: string;
  eventType: string;
  ciphertext: string;
  cipherNonce: string;
  deviceEnvelopes: DeviceEnvelope[];
  notificationEnvelopes: NotificationEnvelope[];
  recoveryEnvelopes: RecoveryEnvelope[];
  /** Devices that can't read it, for want of a valid key. */
  skippedDeviceIds: string[];
  encryptedAttachment?: EncryptedAttachment;
}

/** The content key for each device: for this one under its own key, for the others through their sessions. */
async function wrapForDevices(
  state: MessageE2eeState,
  devices: readonly MessageDeviceRecord[],
  message: MessageName,
  contentKey: Uint8Array,
) {
  const own = devices
    .filter((device) => device.isCurrentDevice)
    .map(({ deviceId }): DeviceEnvelope => {
      // The context holds the message and the device id, so this envelope is bound to both. Its
      // nonce has to travel along, whereas an envelope from a session carries none.
      const { nonce, ciphertext } = sealLocal(state.selfKey, contentKey, contexts.ownDevice(message, deviceId));
      return { deviceId, scheme: LOCAL_ENVELOPE_SCHEME, messageType: -1, ciphertext, nonce };
    });
  // Sessions encrypt text, so the key goes in as Base64 and has to be decoded again on the other
  // side.
  const plaintext = toBase64(contentKey);
  const others = devices.filter((device) => !device.isCurrentDevice);
  const { envelopes, skippedDeviceIds } = await state.olm.encryptForDevices(
    others.map(({ deviceId, identityKey, sessionGeneration, oneTimeKey }) => {
      return { deviceId, identityKey, sessionGeneration, oneTimeKey: oneTimeKey?.publicKey ?? null, plaintext };
    }),
  );
  const inSessions = envelopes.map(({ deviceId, messageType, ciphertext }): DeviceEnvelope => {
    return { deviceId, scheme: SESSION_ENVELOPE_SCHEME, messageType, ciphertext };
  });
  return { deviceEnvelopes: [...own, ...inSessions], skippedDeviceIds };
}

/** For whoever begins to write: what it needs of the server may be here by the time they send. */
export async function getReadyToEncrypt(userId: number, conversationId: string): Promise<void> {
  // The answer is kept by conversation for two minutes, where `recipientDevices` finds it.
  // One-time keys are not asked for here, only when a message is really sent.
  await hearDevices(await stateFor(userId), conversationId);
}

/**
 * Rejects when this device still waits for approval, when nobody else could read the message, or
 * when the state is no longer current. Until the recipients are forgotten further down, a failed
 * try leaves them for the next one, for example when the attachment can't be encrypted.
 */
export async function encryptMessagePayload(toEncrypt: MessageToEncrypt): Promise<EncryptedMessageEnvelope> {
  const { userId, conversationId, clientMessageId } = toEncrypt;
  const message = { conversationId, clientMessageId };
  const state = await stateFor(userId);
  // The device may have been let in since, through another tab.
  if (state.pendingRecoveryApproval) await registerDevice(state).catch(() => {});
  // Errors of the registration are swallowed above, so the flag is read again and alone decides.
  if (state.pendingRecoveryApproval) {
    throw new MessageE2eeError(
      'Unlock encrypted message recovery before sending from this device.',
      'message_device_recovery_approval_pending',
    );
  }
  const { devices, recoveryVaults } = await recipientDevices(state, conversationId);
  // Comes before the payload is sealed, since the manifest becomes part of what is sealed.
  const encryptedAttachment = toEncrypt.attachment
    ? await encryptMessageAttachment(toEncrypt.attachment, conversationId, clientMessageId)
    : undefined;
  // Ends in null, not undefined, so that the field stays in the JSON.
  const attachment = encryptedAttachment?.manifest ?? toEncrypt.payload.attachment ?? null;
  const payload = { ...toEncrypt.payload, attachment };

  // New for each call: a second try of the same message has another key and another ciphertext.
  const contentKey = randomBytes(KEY_LENGTH);
  const nonce = randomBytes(NONCE_LENGTH);
  // The reader builds the same context from the conversation id and client message id that the
  // server returns. If either differs, the message doesn't open.
  const ciphertext = seal(contentKey, nonce, contexts.content(message), utf8(JSON.stringify(payload)));
  // From here on the next message has to ask the server again, even if a later step of this one
  // throws. Otherwise it could start a session with a one-time key that this message has used.
  forgetRecipients(conversationId);
  const { deviceEnvelopes, skippedDeviceIds } = await wrapForDevices(state, devices, message, contentKey);
  const opens = new Set(deviceEnvelopes.map(({ deviceId }) => deviceId));
  // If user 7 writes and the only device of user 12 was skipped, `opens` holds just devices of
  // user 7 and the first test fails. A vault of user 12 is still enough, as the message can be
  // read through it later.
  const isReadByOthers =
    devices.some((device) => device.userId !== userId && opens.has(device.deviceId)) ||
    recoveryVaults.some((vault) => vault.userId !== userId);
  if (!isReadByOthers) {
    throw new MessageE2eeError('Nobody else can read encrypted messages here yet.', 'message_recipient_not_ready');
  }
  const preview = notificationPreview(payload);
  // Goes through all devices, not just those in `opens`: the preview is sealed to a device's
  // notification key and needs no session. Devices that yield no envelope drop out through the
  // empty array.
  const notificationEnvelopes = devices
    .filter((device) => isMessageNotificationTarget(device, userId))
    .flatMap((device) => notificationEnvelope(device, conversationId, preview) ?? []);
  // The sender's own vault is among these if the server names it, although it didn't count as
  // another reader above.
  const recoveryEnvelopes = recoveryVaults.map((recipient) =>
    sealMessageRecoveryEnvelope({ contentKey, recipient, ...message }),
  );
  assertCurrentMessageState(state);
  return {
    encryptionVersion: E2EE_VERSION,
    senderDeviceId: state.deviceId,
    eventType: payload.eventType,
    ciphertext: toBase64(ciphertext),
    cipherNonce: toBase64(nonce),
    deviceEnvelopes,
    notificationEnvelopes,
    recoveryEnvelopes,
    skippedDeviceIds,
    encryptedAttachment,
  };
}

/** By server message id. */
const decrypted = createSessionMap<string, Record<string, unknown>>();

/** What the sender has encrypted. Rejects when this device can't open it yet; a later call tries again. */
export async function decryptMessagePayload(userId: number, serverMessage: unknown): Promise<Record<string, unknown>> {
  const known = decrypted.get(read(serverMessage).text('id'));
  if (known) return known;
  const state = await stateFor(userId);
  const message = readServerMessage(serverMessage, userId);
  const key = await contentKeyForMessage(state, message);
  const bytes = open(key, fromBase64(message.cipherNonce), contexts.content(message), fromBase64(message.ciphertext));
  // `Object` turns a JSON null into an empty object, so it is refused by the version check and not
  // by a failing property access.
  const payload = Object(JSON.parse(textOf(bytes))) as Record<string, unknown>;
  // The version comes from whoever called `encryptMessagePayload`, which adds none itself. A
  // payload without it can be sealed but is refused here.
  if (payload.version !== 1) throw new Error('Unsupported encrypted message version.');
  // Stands before the write, so that nothing opened for an earlier state lands in the map. A call
  // that throws stores nothing.
  assertCurrentMessageState(state);
  decrypted.set(message.id, payload);
  return payload;
}
