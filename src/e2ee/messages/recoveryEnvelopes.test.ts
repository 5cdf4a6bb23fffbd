/** @jest-environment node */
import { toBase64 } from '../protocol/bytes';
import { MESSAGE_RECOVERY_SUITE } from '../protocol/labels';
import { publicKeyOf } from '../protocol/sealing';
import {
  openMessageRecoveryEnvelope,
  openMessageRecoveryEnvelopeSet,
  sealMessageRecoveryEnvelope,
} from './recoveryEnvelopes';

/**
 * The secret is one byte repeated, so each run has the same keys. The stored envelope below
 * depends on that.
 */
const keyPair = (byte: number) => {
  const secret = new Uint8Array(32).fill(byte);
  return { publicKey: toBase64(publicKeyOf(secret)), privateKey: toBase64(secret), createdAt: '' };
};
const [present, former] = [keyPair(1), keyPair(2)];
const contentKey = new Uint8Array(32).fill(7);
const message = { conversationId: 'conversation-a', clientMessageId: 'message-a' };
const vault = { userId: 7, epoch: 3, suite: MESSAGE_RECOVERY_SUITE, recoveryPublicKey: former.publicKey };
/**
 * The vault uses the second key, so each successful opening has first got past a key that fails.
 */
const bundle = { keys: [present, former] };

const envelope = sealMessageRecoveryEnvelope({ contentKey, recipient: vault, ...message });
const refusal = 'No recovery key can open this message.';

it('opens with a key of an earlier vault, also what was stored long ago', () => {
  expect(openMessageRecoveryEnvelope({ envelope, bundle, ...message })).toEqual(contentKey);
  // Fixed values, sealed to the key made of twos. A change to the key derivation or the context
  // would still let a fresh envelope open, but not this one.
  const stored = {
    userId: 7,
    vaultEpoch: 3,
    scheme: 'sealed_x25519_xchacha_v1',
    ephemeralPublicKey: '2f85U9+4ycBpo3k7Uqf65/dJsocWqgKHNCVLnX6mWn8=',
    nonce: 'J1P32JJ89UsgLA4Pm3vEpR+BSXQCYmZj',
    ciphertext: 'tJYKVJkhjwiBz1bcRwcGdsvUH1Zg/oA1xjrMG6i6qAERAlDlu+Mrhe54P4J3fePe',
  };
  expect(openMessageRecoveryEnvelope({ envelope: stored, bundle, ...message })).toEqual(contentKey);
});

// `place` changes the message that is asked for, `change` the envelope itself. All four values go
// into the context, so one wrong value is enough to keep both keys from opening it.
it.each([
  ['message', { clientMessageId: 'message-b' }, {}],
  ['conversation', { conversationId: 'conversation-b' }, {}],
  ['user', {}, { userId: 12 }],
  ['epoch', {}, { vaultEpoch: 4 }],
])('opens for no other %s', (_name, place, change) => {
  const moved = { envelope: { ...envelope, ...change }, bundle, ...message, ...place };
  expect(() => openMessageRecoveryEnvelope(moved)).toThrow(refusal);
});

it('takes the first of several that opens', () => {
  // A nonce in place of the ciphertext is still proper Base64, so it fails only when it is opened.
  const damaged = { ...envelope, ciphertext: envelope.nonce };
  expect(openMessageRecoveryEnvelopeSet({ envelopes: [damaged, envelope], bundle, ...message })).toEqual(contentKey);
  // The error is that of the whole set; the one about a single envelope is swallowed on the way.
  expect(() => openMessageRecoveryEnvelopeSet({ envelopes: [damaged], bundle, ...message })).toThrow(
    'No recovery envelope can be opened by this keyring.',
  );
});

// The first key fails the length check. The second has the right length and gets past it, to be
// refused afterwards.
it.each([
  ['too short', toBase64(new Uint8Array(31)), 'Recovery public key is invalid.'],
  ['one that everybody could share', toBase64(new Uint8Array(32)), 'Invalid X25519 public key.'],
])('seals to no key that is %s', (_name, recoveryPublicKey, error) => {
  const recipient = { ...vault, recoveryPublicKey };
  expect(() => sealMessageRecoveryEnvelope({ contentKey, recipient, ...message })).toThrow(error);
});
