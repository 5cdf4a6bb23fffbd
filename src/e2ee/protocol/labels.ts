/** How messages, message pushes and conversations say that they are encrypted as described here. */
export const E2EE_VERSION = 'e2ee_olm_v1';

/** Of a message's encrypted content. */
export const MOST_CONTENT_BYTES = 500_000;

/**
 * Each label gives a key, a signature or a digest one purpose, so that nothing made for one can be passed off as another.
 * They are part of what is stored and signed: a changed label makes everything made with it unreadable. What has to change
 * gets a new version beside the old one.
 */
export const labels = {
  // Signed by a device or a vault, and built again by the service.
  deviceRetirement: 'kavel-message-device-retirement-v1',
  sessionReset: 'kavel-message-session-reset-v1',
  deviceApproval: 'kavel-message-device-approval-v1',
  recoveryIdentity: 'kavel-message-recovery-identity-v1',
  deviceLink: 'kavel-message-device-link-v1',

  // The same on every device.
  content: 'kavel-message-content-v1',
  attachment: 'kavel-message-attachment-v1',
  notification: 'kavel-message-notification-v1',
  recoveryEnvelope: 'kavel-message-recovery-envelope-v1',
  vaultBundle: 'kavel-message-recovery-bundle-v1',
  vaultCredential: 'kavel-message-recovery-credential-v1',
  recoveryCode: 'kavel-message-recovery-code-v1',
  vaultFingerprint: 'kavel-message-recovery-fingerprint-v1',
  recoverySafety: 'kavel-message-recovery-safety-v1',
  conversationSafety: 'kavel-message-conversation-safety-v2',
  deviceLinkPackage: 'kavel-message-device-link-package-v1',

  // For what never leaves the device.
  localRecord: 'kavel-message-local-record-v1',
  localBytes: 'kavel-message-local-bytes-v1',
  contentKeyCache: 'kavel-message-content-key-cache-v1',
  recoveryLocal: 'kavel-message-recovery-local-v1',
  preparedSetup: 'kavel-message-prepared-setup-v1',
  setupFlight: 'kavel-message-setup-flight-v1',
} as const;

/** What a messaging device can do, in the order in which it registers. */
export const MESSAGE_DEVICE_CAPABILITIES = [
  'device_leases_v1',
  'recovery_envelope_v1',
  'kavel_olm_android_v1',
  'recovery_argon2id_android_v1',
] as const;

/** The suite of every recovery vault, and of the package that hands its key to a new device. */
export const MESSAGE_RECOVERY_SUITE = 'x25519_xchacha20poly1305_v1';
export const MESSAGE_RECOVERY_ENVELOPE_SCHEME = 'sealed_x25519_xchacha_v1';

/** How a device envelope holds the content key: for the sender's own device, and through a session with another one. */
export const LOCAL_ENVELOPE_SCHEME = 'local_xchacha_v1';
export const SESSION_ENVELOPE_SCHEME = 'olm_v1';

export const STRONG_PASSPHRASE_KIND = 'strong_passphrase_v1';
export const RECOVERY_CODE_KIND = 'recovery_code_v1';
