/** Another messaging device, as the server names it. */
export interface OlmPeer {
  deviceId: string;
  identityKey: string;
  /** Rises whenever the peer has thrown its sessions away. */
  sessionGeneration: number;
}

export interface OlmMessage extends OlmPeer {
  /** Null when the server had none to give. */
  oneTimeKey: string | null;
  plaintext: string;
}

export interface OlmEnvelope {
  deviceId: string;
  /** 0 for the first message of a session, 1 for a later one. */
  messageType: number;
  ciphertext: string;
}

/** Public keys by their ids. */
export type OneTimeKeys = Record<string, string>;

type OfAccount<Rest = object> = { accountId: string } & Rest;

/**
 * One-to-one encrypted sessions of the accounts on this device. Each operation is kept whole or not at all, so a closed
 * app costs no message and uses no key twice.
 */
export interface Olm {
  /** Makes the account when there is none, with so many one-time keys. */
  openAccount(request: OfAccount<{ oneTimeKeys?: number }>): Promise<{ identityKey: string; signingKey: string }>;
  hasAccount(request: OfAccount): Promise<{ available: boolean }>;
  /** Resolves once nothing is being done with the account. */
  barrier(request: OfAccount): Promise<void>;
  removeAccount(request: OfAccount): Promise<void>;

  getUnpublishedOneTimeKeys(request: OfAccount): Promise<OneTimeKeys>;
  generateOneTimeKeys(request: OfAccount<{ count: number }>): Promise<OneTimeKeys>;
  markOneTimeKeysPublished(request: OfAccount<{ oneTimeKeys: OneTimeKeys }>): Promise<void>;
  /** Throws all sessions and one-time keys away; what was sent with them can't be opened any more. */
  resetSessionsAndOneTimeKeys(request: OfAccount<{ count: number }>): Promise<{ oneTimeKeys: OneTimeKeys }>;

  /** By device id, whether a message could be sent without a one-time key. */
  hasSessions(request: OfAccount<{ devices: OlmPeer[] }>): Promise<Record<string, boolean>>;
  /** A device that can't be written to, for want of a key or a valid one, is skipped. */
  encryptForDevices(request: OfAccount<{ messages: OlmMessage[] }>): Promise<{
    envelopes: OlmEnvelope[];
    skippedDeviceIds: string[];
  }>;
  /**
   * The same envelope opens as often as it comes, until `forgetMessage`. Rejects with the code "E_OLM_SESSION_UNAVAILABLE"
   * when no session opens a later message, and with "E_OLM_DECRYPTION" for a first one; any other failure says nothing
   * about the sessions.
   */
  decryptEnvelope(
    request: OfAccount<OlmPeer & OlmEnvelope & { serverMessageId: string; serverCreatedAt: string }>,
  ): Promise<{ plaintext: string }>;
  /** The opened text is kept elsewhere now. */
  forgetMessage(request: OfAccount<{ serverMessageId: string }>): Promise<void>;

  /** Base64 of the signature under the account's signing key. */
  sign(request: OfAccount<{ text: string }>): Promise<{ signature: string }>;
}

/** Argon2id (version 0x13, 32 MiB, 3 passes, one lane, 32 bytes out). Works beside the screens. */
export type DerivePassphraseKey = (password: Uint8Array, salt: Uint8Array) => Promise<Uint8Array>;
