/*
 * Gives Mia a messaging device that runs inside the service and encrypts end to end. Opening it
 * loads or creates her account and device name, registers both, and returns two functions, one to
 * open a received message and one to send. Sending asks who the recipients are, seals the payload
 * once under a content key, encrypts that key for each device and vault, and posts the result. All
 * of it shares one Olm account, whose state lives in the storage opened from `data`, and
 * everything sent to the service goes through `ask`.
 */
import { randomBytes, randomUUID } from 'node:crypto';

import {
  bytesOf,
  contexts,
  E2EE_VERSION,
  exchangeWith,
  fromBase64,
  KEY_LENGTH,
  MESSAGE_DEVICE_CAPABILITIES,
  NONCE_LENGTH,
  open,
  publicKeyOf,
  sealNotificationEnvelope,
  sealRecoveryEnvelope,
  SESSION_ENVELOPE_SCHEME,
  textOf,
  toBase64,
  type DeviceEnvelope,
} from '../../../../src/e2ee/protocol';
import type { MessageInnerPayload } from '../../../../src/messaging/messages/records';
import { createOlm } from '../../../../src/native/olm/engine';
import { createMemoryStep } from '../../../../src/native/olm/memoryStep';
import type { OlmPeer } from '../../../../src/native/olm/types';
import type { Data } from '../../../data';
import { demoFile } from '../demo/files';
import { sealFile, sealPayload } from '../demo/sealing';
import type { PlainAttachment, SealedMessage } from '../records';
import { Refused, type Ask } from './client';
import { openStorage } from './storage';

/** With fewer left at the service, others might soon find none to write to her. */
const FEW_ONE_TIME_KEYS = 12;
const ONE_TIME_KEY_BATCH = 40;
const PREVIEW_NONCE_LENGTH = 12;

const ACCOUNT = { accountId: 'mia' };
const NAME = 'name';

/** A message as the service hands it out. */
export type ReceivedMessage = SealedMessage & {
  id: string;
  conversation: string;
  /**
   * Together with the conversation, this is what the text was sealed under, so `open` needs both.
   */
  clientMessageId: string;
  createdAt: string;
  sender: { id: number; username: string };
};

/**
 * What the service answers about a conversation. The result of `ask` is cast to this without a
 * check at run time.
 */
interface Recipients {
  devices: (OlmPeer & {
    userId: number;
    notificationPublicKey: string;
    oneTimeKey: { publicKey: string } | null;
    isCurrentDevice: boolean;
  })[];
  recoveryVaults: { userId: number; epoch: number; recoveryPublicKey: string }[];
}

/** Mia's phone: registered, and with sessions of its own, like everybody's. */
export async function openDevice(data: Data, ask: Ask) {
  const { records, secrets } = openStorage(data);
  const olm = createOlm({
    step: createMemoryStep(records),
    secrets,
    random: (length) => new Uint8Array(randomBytes(length)),
  });

  // The private half of the notification key isn't kept, so nothing here can open a preview that
  // is sealed for her.
  const newName = () => ({
    deviceId: randomUUID(),
    installationId: randomUUID(),
    notificationPublicKey: toBase64(publicKeyOf(randomBytes(KEY_LENGTH))),
  });
  // The stored name makes a restart register the same device again, which others already have
  // sessions with. A new one is made when none is stored.
  const name = JSON.parse((await secrets.get(NAME)) ?? JSON.stringify(newName())) as ReturnType<typeof newName>;
  await secrets.set(NAME, JSON.stringify(name));
  const { identityKey, signingKey } = await olm.openAccount(ACCOUNT);
  const { deviceId } = name;

  // Publishes the keys that the service doesn't have yet, and repeats until it reports enough. If
  // it reports 11, a batch of 40 is made and a second round publishes it; at 12 or more it stops.
  async function register(): Promise<void> {
    const oneTimeKeys = await olm.getUnpublishedOneTimeKeys(ACCOUNT);
    const about = { platform: 'android', capabilities: MESSAGE_DEVICE_CAPABILITIES, identityKey, signingKey };
    const { oneTimeKeyCount } = await ask('POST /api/messages/e2ee/devices/', { ...name, ...about, oneTimeKeys });
    // Marked after the service has accepted them: if the request fails, they stay unpublished and
    // go out with the next registration.
    await olm.markOneTimeKeysPublished({ ...ACCOUNT, oneTimeKeys });
    if (Number(oneTimeKeyCount) >= FEW_ONE_TIME_KEYS) return;
    await olm.generateOneTimeKeys({ ...ACCOUNT, count: ONE_TIME_KEY_BATCH });
    await register();
  }
  await register();

  /** With a one-time key for each device that there is no session with. */
  async function recipientsOf(conversationId: string): Promise<Recipients> {
    const fetchAll = (missingDeviceIds: string[]) => {
      const path = `/api/messages/conversations/${conversationId}/e2ee/recipients/` as const;
      return ask(`POST ${path}`, { currentDeviceId: deviceId, missingDeviceIds }) as unknown as Promise<Recipients>;
    };
    // The first request names no device and shows who is there. If some have no session, a second
    // one asks for their keys, and its answer replaces the first, so that devices and vaults come
    // from the same moment.
    const known = await fetchAll([]);
    const others = known.devices.filter(({ isCurrentDevice }) => !isCurrentDevice);
    const hasSession = await olm.hasSessions({ ...ACCOUNT, devices: others });
    const missing = others.filter((one) => !hasSession[one.deviceId]);
    return missing.length > 0 ? fetchAll(missing.map((one) => one.deviceId)) : known;
  }

  // Each call makes a new `clientMessageId` and seals everything anew, so to the service two calls
  // are two different messages. Gives a plain object, or a form when there is a file.
  async function encrypt(conversationId: string, payload: Partial<MessageInnerPayload>, file?: PlainAttachment) {
    const { devices, recoveryVaults } = await recipientsOf(conversationId);
    const message = { conversationId, clientMessageId: randomUUID() };
    const sealedFile = file && sealFile(message, file, demoFile.read(file));
    // The content key is split off here so that spreading `content` into the fields below can't
    // send it along in the clear.
    const { contentKey, ...content } = sealPayload(message, { ...payload, attachment: sealedFile?.manifest ?? null });

    const others = devices.filter(({ isCurrentDevice }) => !isCurrentDevice);
    const { envelopes, skippedDeviceIds } = await olm.encryptForDevices({
      ...ACCOUNT,
      messages: others.map(({ oneTimeKey, ...peer }) => {
        // What goes through the sessions is the content key, not the text. The text is encrypted
        // once, however many devices there are.
        return { ...peer, oneTimeKey: oneTimeKey?.publicKey ?? null, plaintext: toBase64(contentKey) };
      }),
    });
    // Fresh random bytes for every recipient, so no two envelopes share an exchange.
    const exchangeFor = (publicKey: string) =>
      exchangeWith(bytesOf(publicKey, KEY_LENGTH, 'Public key'), randomBytes(KEY_LENGTH));
    // An empty body counts as none: a voice note without words gives the voice text, and a
    // reaction the general one.
    const preview = payload.body || (file?.type === 'voice' ? '🎤 Sent a voice message' : 'Sent a message');
    const fields = {
      clientMessageId: message.clientMessageId,
      encryptionVersion: E2EE_VERSION,
      senderDeviceId: deviceId,
      eventType: payload.eventType ?? 'message',
      ...content,
      deviceEnvelopes: JSON.stringify(
        envelopes.map((envelope): DeviceEnvelope => ({ ...envelope, scheme: SESSION_ENVELOPE_SCHEME })),
      ),
      notificationEnvelopes: JSON.stringify(
        others.map((one) => {
          const exchange = exchangeFor(one.notificationPublicKey);
          const nonce = randomBytes(PREVIEW_NONCE_LENGTH);
          return sealNotificationEnvelope(one.deviceId, conversationId, preview, exchange, nonce);
        }),
      ),
      recoveryEnvelopes: JSON.stringify(
        recoveryVaults.map((vault) => {
          const exchange = exchangeFor(vault.recoveryPublicKey);
          return sealRecoveryEnvelope(message, contentKey, vault, exchange, randomBytes(NONCE_LENGTH));
        }),
      ),
      // She reads none of her own messages again.
      skippedDeviceIds: JSON.stringify([...skippedDeviceIds, deviceId]),
    };
    // The lists above are already JSON text, as form fields can hold nothing else but text and
    // files. So the service gets the same fields either way.
    if (!sealedFile) return fields;
    const form = new FormData();
    const texts = Object.entries({ ...fields, ...sealedFile.attachment });
    for (const [field, text] of texts) form.append(field, text);
    form.append('attachment', new Blob([new Uint8Array(sealedFile.ciphertext)]), `${sealedFile.manifest.blobId}.bin`);
    return form;
  }

  return {
    /** What somebody wrote. Rejects when none of her sessions opens it. */
    async open(message: ReceivedMessage): Promise<MessageInnerPayload> {
      // The envelope holds the content key for this one device. The session opens that first, and
      // the key then opens the text.
      const envelope = message.deviceEnvelopes.find((one) => one.deviceId === deviceId);
      if (!envelope) throw new Error('This message was not encrypted for Mia');
      const { plaintext } = await olm.decryptEnvelope({
        ...ACCOUNT,
        deviceId: message.senderDeviceId,
        identityKey: message.senderIdentityKey,
        sessionGeneration: message.senderSessionGeneration,
        messageType: envelope.messageType,
        ciphertext: envelope.ciphertext,
        serverMessageId: message.id,
        serverCreatedAt: message.createdAt,
      });
      await olm.forgetMessage({ ...ACCOUNT, serverMessageId: message.id });
      // A session's first message has used up one of the keys that the service gives out.
      if (envelope.messageType === 0) await register();
      const context = contexts.content({
        conversationId: message.conversation,
        clientMessageId: message.clientMessageId,
      });
      const [nonce, ciphertext] = [fromBase64(message.cipherNonce), fromBase64(message.ciphertext)];
      return JSON.parse(textOf(open(fromBase64(plaintext), nonce, context, ciphertext))) as MessageInnerPayload;
    },

    async send(conversationId: string, payload: Partial<MessageInnerPayload>, file?: PlainAttachment): Promise<void> {
      // A function, so that the second try runs `encrypt` again with the recipients as they are by
      // then. Posting the old envelopes again would meet the same refusal.
      const post = async () =>
        ask(
          `POST /api/messages/conversations/${conversationId}/messages/`,
          await encrypt(conversationId, payload, file),
        );
      try {
        await post();
      } catch (error) {
        // Covers a device that came or went between asking and posting. Other errors reach the
        // caller at once, and so does a second refusal.
        if (!(error instanceof Refused) || error.code !== 'message_delivery_directory_changed') throw error;
        await post();
      }
    },
  };
}

export type MiasDevice = Awaited<ReturnType<typeof openDevice>>;
