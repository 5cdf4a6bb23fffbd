import { activateMessageE2eeUserForNotifications, forgetNotificationUser } from './device/secrets';
import { hasOpenMessageRecovery } from './device/openRecovery';
import { E2EE_VERSION } from './protocol/labels';

type Operations = typeof import('./operations');

let loading: Promise<Operations> | undefined;

/** All the cryptography comes with it, so it waits until somebody needs it. A failed load is tried again. */
function load(): Promise<Operations> {
  if (!loading) {
    const begun = import('./operations');
    begun.catch(() => (loading = undefined));
    loading = begun;
  }
  return loading;
}

/** Passed on as they are. */
const forwarded = [
  'getReadyToEncrypt',
  'encryptMessagePayload',
  'decryptMessagePayload',
  'materializeMessageAttachment',
  'decryptNotificationPreviewForActiveUser',
  'sealMessageLocalRecord',
  'openMessageLocalRecord',
  'openMessageLocalSealer',
  'sealMessageLocalBytes',
  'openMessageLocalBytes',
  'sealNotificationRecord',
  'openNotificationRecord',
  'retireCurrentMessageDevice',
  'getMessageRecoveryStatus',
  'setupMessageRecovery',
  'confirmMessageRecoveryCodeSaved',
  'unlockMessageRecovery',
  'confirmMessageRecoveryReanchor',
  'changeMessageRecoveryPassphrase',
  'resetMessageRecovery',
  'resetRecoveryAndRetireDevice',
  'listRegisteredMessageDevices',
  'revokeRegisteredMessageDevice',
  'requestMessageDeviceLink',
  'listMessageDeviceLinkRequests',
  'getMessageDeviceLinkRequest',
  'approveMessageDeviceLink',
  'rejectMessageDeviceLink',
  'completeMessageDeviceLink',
  'resumeMessageDeviceLink',
  'getConversationEncryptionInfo',
  'acknowledgeConversationDevices',
] as const;
type Forwarded = Pick<Operations, (typeof forwarded)[number]>;

const forward =
  (name: keyof Forwarded) =>
  async (...args: never[]) => {
    const operation = (await load())[name] as (...given: never[]) => Promise<unknown>;
    return operation(...args);
  };

type PreparationStatus = 'idle' | 'preparing' | 'ready' | 'failed';
interface Preparation {
  userId: number;
  device: Promise<{ deviceId: string }>;
}

let status: PreparationStatus = 'idle';
let preparation: Preparation | undefined;

function ensureMessageE2ee(userId: number): Promise<{ deviceId: string }> {
  if (preparation?.userId === userId) return preparation.device;
  const begun: Preparation = { userId, device: load().then((operations) => operations.ensureMessageE2ee(userId)) };
  preparation = begun;
  status = 'preparing';
  begun.device.then(
    () => {
      if (preparation === begun) status = 'ready';
    },
    () => {
      if (preparation !== begun) return;
      status = 'failed';
      preparation = undefined;
    },
  );
  return begun.device;
}

function forgetPreparation(): void {
  preparation = undefined;
  status = 'idle';
}

function resetMessageE2eeMemory(): void {
  forgetPreparation();
  // What was never loaded has nothing to forget.
  loading?.then((operations) => operations.resetMessageE2eeMemory()).catch(() => {});
}

const whenRefused = new Set<() => void>();

/** The server has refused this device: another one has removed it. What needs it next registers it as a new one. */
function noteDeviceRefused(): void {
  resetMessageE2eeMemory();
  for (const tell of whenRefused) tell();
}

/** Gives what ends it. */
function onDeviceRefused(tell: () => void): () => void {
  whenRefused.add(tell);
  return () => void whenRefused.delete(tell);
}

async function logoutMessageE2eeUser(
  userId: number,
  options: { revokeDevice: boolean; wipeLocal: boolean },
): Promise<void> {
  if (options.revokeDevice || options.wipeLocal) {
    await (await load()).logoutMessageE2eeUser(userId, options);
    await forgetNotificationUser();
    forgetPreparation();
  } else {
    await forgetNotificationUser();
    resetMessageE2eeMemory();
  }
}

const UNAVAILABLE = [
  'message_device_envelope_missing',
  'message_crypto_session_unavailable',
  'message_recovery_locked',
  'message_recovery_envelope_unavailable',
];

/** The one way from the rest of the app to message encryption. */
export const messageE2eeCoordinator = {
  ...(Object.fromEntries(forwarded.map((name) => [name, forward(name)])) as unknown as Forwarded),
  E2EE_VERSION,
  /** Prepares the user's messaging device, once until the session ends. */
  ensureMessageE2ee,
  getMessageE2eePreparationStatus: (): PreparationStatus => status,
  /** Does nothing unless the device of this installation is among those. */
  async refillOneTimeKeys(userId: number, deviceIds: readonly unknown[]): Promise<void> {
    const { findStoredDevice, refillOneTimeKeys } = await load();
    const device = await findStoredDevice(userId);
    if (device && deviceIds.includes(device.deviceId)) await refillOneTimeKeys(userId);
  },
  activateMessageE2eeUserForNotifications,
  hasOpenMessageRecovery,
  /** Whether a message can't be read on this device, yet or ever, although nothing is wrong with it. */
  isMessageUnavailableOnDeviceError: (error: unknown): boolean =>
    UNAVAILABLE.includes(String((Object(error) as { code?: unknown }).code)),
  resetMessageE2eeMemory,
  noteDeviceRefused,
  onDeviceRefused,
  logoutMessageE2eeUser,
};
