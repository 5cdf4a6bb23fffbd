// A message's content key, sealed to its readers' recovery vaults: whatever device opens the vault can read the message.
import { randomBytes } from '@/native/random';

import { bytesOf, fromBase64 } from '../protocol/bytes';
import { exchangeWith, sealRecoveryEnvelope } from '../protocol/envelopes';
import {
  contexts,
  deriveKey,
  KEY_LENGTH,
  NONCE_LENGTH,
  open,
  sharedSecret,
  type MessageName,
} from '../protocol/sealing';
import type { RecoveryEnvelope, RecoveryVaultBundle } from '../protocol/shapes';
import type { RecipientRecoveryVault } from './recipients';

interface ToSeal extends MessageName {
  contentKey: Uint8Array;
  recipient: RecipientRecoveryVault;
}

/**
 * Uses a new key pair for each envelope. Throws when the vault's public key has the wrong length
 * or can't be used for an exchange, which also ends the encryption of the whole message.
 */
export function sealMessageRecoveryEnvelope({ contentKey, recipient, ...message }: ToSeal): RecoveryEnvelope {
  const recipientKey = bytesOf(recipient.recoveryPublicKey, KEY_LENGTH, 'Recovery public key');
  const ephemeral = randomBytes(KEY_LENGTH);
  const exchange = exchangeWith(recipientKey, ephemeral);
  // Only after the exchange, which is worked out from these bytes. The vault's owner needs just
  // the public half, which travels in the envelope.
  ephemeral.fill(0);
  return sealRecoveryEnvelope(message, contentKey, recipient, exchange, randomBytes(NONCE_LENGTH));
}

/**
 * One try with one key. It throws on malformed keys as well as on an envelope that doesn't open,
 * and `firstThatWorks` takes either as a reason to go on.
 */
function openWith(privateKey: string, envelope: RecoveryEnvelope, context: string): Uint8Array {
  const secret = bytesOf(privateKey, KEY_LENGTH, 'Recovery private key');
  const theirs = bytesOf(envelope.ephemeralPublicKey, KEY_LENGTH, 'Recovery ephemeral public key');
  const key = deriveKey.recoveryEnvelope(sharedSecret(secret, theirs), context);
  try {
    const contentKey = open(key, fromBase64(envelope.nonce), context, fromBase64(envelope.ciphertext));
    // Something can open properly and still be no content key. Thrown here, it counts as a failed
    // try.
    if (contentKey.length !== KEY_LENGTH) throw new Error('Recovered message key is invalid.');
    return contentKey;
  } finally {
    // Also runs when opening fails, so the derived key of each try is wiped.
    key.fill(0);
  }
}

/** What the first of them gives that doesn't throw. */
function firstThatWorks<Item, Result>(items: readonly Item[], work: (item: Item) => Result, otherwise: string): Result {
  // Order decides, and the errors of single items are lost. An empty list goes straight to
  // `otherwise`.
  for (const item of items) {
    try {
      return work(item);
    } catch {
      // The next one may.
    }
  }
  throw new Error(otherwise);
}

type Keyring = Pick<RecoveryVaultBundle, 'keys'>;

interface ToOpen extends MessageName {
  envelope: RecoveryEnvelope;
  bundle: Keyring;
}

/** Keys of former epochs open what was sealed to them. */
export function openMessageRecoveryEnvelope({ envelope, bundle, ...message }: ToOpen): Uint8Array {
  // User and epoch come from the envelope, not from the keyring. One sealed for epoch 3 but marked
  // 4 gets another context, and no key opens it.
  const context = contexts.recoveryEnvelope(message, envelope.userId, envelope.vaultEpoch);
  return firstThatWorks(
    bundle.keys,
    ({ privateKey }) => openWith(privateKey, envelope, context),
    'No recovery key can open this message.',
  );
}

interface SetToOpen extends MessageName {
  envelopes: readonly RecoveryEnvelope[];
  bundle: Keyring;
}

/**
 * Tries each envelope with each key until one fits: two envelopes and two keys make four tries at
 * most.
 */
export const openMessageRecoveryEnvelopeSet = ({ envelopes, ...rest }: SetToOpen): Uint8Array =>
  firstThatWorks(
    envelopes,
    (envelope) => openMessageRecoveryEnvelope({ envelope, ...rest }),
    'No recovery envelope can be opened by this keyring.',
  );
