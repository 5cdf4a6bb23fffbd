// What travels to the service and to other devices. All byte values are standard base64.

/** A message's content key, wrapped for one device. */
export interface DeviceEnvelope {
  deviceId: string;
  scheme: string;
  /** 0 for the first message of a session, 1 for a later one, -1 for the sender's own device. */
  messageType: number;
  ciphertext: string;
  /** Only in the envelope of the sender's own device. */
  nonce?: string;
}

/** A message's content key, sealed to one member's recovery vault. */
export interface RecoveryEnvelope {
  userId: number;
  vaultEpoch: number;
  scheme: string;
  ephemeralPublicKey: string;
  nonce: string;
  ciphertext: string;
}

/** A message's preview, encrypted for one device of another member. */
export interface NotificationEnvelope {
  deviceId: string;
  ephemeralPublicKey: string;
  nonce: string;
  ciphertext: string;
}

/** Says inside the message how to open its attachment. */
export interface MessageAttachmentManifest {
  blobId: string;
  kind: string;
  name: string;
  mimeType: string;
  size: number;
  key: string;
  nonce: string;
  ciphertextSha256: string;
  durationMs: number;
  waveform: number[];
  codec: string;
}

/** The private part of a recovery vault: its current key pair first, those of earlier epochs after it. */
export interface RecoveryVaultBundle {
  version: 1;
  /** Missing in vaults that were made before approval keys existed. */
  approvalSigningSeed?: string;
  keys: { publicKey: string; privateKey: string; createdAt: string }[];
}
