// Everything that the coordinator loads on first use. An operation that the rest of the app needs is exported here and
// named in coordinator.ts.
// Runs by itself wherever the recovery vault is open.
import './vault/backfill/run';

export { logoutMessageE2eeUser, retireCurrentMessageDevice } from './device/leaving';
export {
  openMessageLocalBytes,
  openMessageLocalRecord,
  openMessageLocalSealer,
  sealMessageLocalBytes,
  sealMessageLocalRecord,
} from './device/localRecords';
export { findStoredDevice } from './device/storedDevice';
export { openNotificationRecord, sealNotificationRecord } from './device/notificationRecords';
export { listRegisteredMessageDevices, revokeRegisteredMessageDevice } from './devices/registeredDevices';
export { completeMessageDeviceLink, resumeMessageDeviceLink } from './links/complete';
export { approveMessageDeviceLink, rejectMessageDeviceLink } from './links/decide';
export { requestMessageDeviceLink } from './links/request';
export { getMessageDeviceLinkRequest, listMessageDeviceLinkRequests } from './links/serverLinks';
export { materializeMessageAttachment } from './messages/attachments';
export { decryptMessagePayload, encryptMessagePayload, getReadyToEncrypt } from './messages/payloads';
export { decryptNotificationPreviewForActiveUser } from './messages/preview';
export { resetMessageE2eeMemory } from './runtime/current';
export { ensureMessageE2ee, refillOneTimeKeys } from './runtime/prepare';
export { acknowledgeConversationDevices, getConversationEncryptionInfo } from './safety/safetyNumber';
export { changeMessageRecoveryPassphrase, resetMessageRecovery, resetRecoveryAndRetireDevice } from './vault/rotation';
export { confirmMessageRecoveryCodeSaved, setupMessageRecovery } from './vault/setup';
export { getMessageRecoveryStatus } from './vault/status';
export { confirmMessageRecoveryReanchor, unlockMessageRecovery } from './vault/unlock';
