/** @jest-environment node */
import { ed25519 } from '@noble/curves/ed25519.js';

import { toBase64 } from '../../protocol/bytes';
import { isSignedBy, signText } from '../../protocol/signatures';
import {
  messageRecoveryAuthorization,
  type RecoveryAction,
  type RecoveryVaultPayload,
} from '../../protocol/vaultTexts';
import type { RecoveryVaultRecord, RecoveryVaultTransition } from '../records';
import { validateRecoveryAuthorization } from './authorization';
import { verifyMessageRecoveryTransitionChain } from './transitionChain';

const USER = 7;
/**
 * Seeds follow from the number alone, so a test can sign as any vault, or derive its key, without
 * keeping state.
 */
const seedOf = (epoch: number) => new Uint8Array(32).fill(epoch);
const approvalKeyOf = (epoch: number) => toBase64(ed25519.getPublicKey(seedOf(epoch)));
const payloadOf = (epoch: number): RecoveryVaultPayload => ({
  suite: 'suite',
  approvalSigningKey: approvalKeyOf(epoch),
  recoveryPublicKey: `recovery-${epoch}`,
  encryptedPrivateKey: 'bundle',
  privateKeyNonce: 'nonce',
  credentials: [],
});

/** The step from the vault of one epoch to the next. */
function step(epoch: number, action: RecoveryAction = 'reset', userId = USER): RecoveryVaultTransition {
  // `step(3)` leads from "vault-2" to "vault-3" and is signed with seed 2, the one of the vault
  // that is left.
  const previousVaultId = `vault-${epoch - 1}`;
  const canonicalPayload = payloadOf(epoch);
  // The revision can be any whole number from 0 up, as the chain check compares it with nothing.
  // "reset_retire" needs its two extra values, since its text is read as eight fields instead of
  // six.
  const transitionAuthorization = messageRecoveryAuthorization({
    action,
    userId,
    currentVaultId: previousVaultId,
    currentRevision: epoch,
    payload: canonicalPayload,
    ...(action === 'reset_retire' && { targetDeviceId: 'device', operationId: 'operation' }),
  });
  return {
    vaultId: `vault-${epoch}`,
    epoch,
    approvalSigningKey: approvalKeyOf(epoch),
    previousVaultId,
    previousApprovalSigningKey: approvalKeyOf(epoch - 1),
    transitionAuthorization,
    transitionSignature: signText(seedOf(epoch - 1), transitionAuthorization),
    canonicalPayload,
  };
}

/**
 * By default the way leads from "vault-1" to "vault-4". `about` is spread last, so it can override
 * any of these values.
 */
const verify = (transitionChain: RecoveryVaultTransition[], active = 4, about: object = {}) =>
  verifyMessageRecoveryTransitionChain({
    userId: USER,
    pinnedVaultId: 'vault-1',
    pinnedEpoch: 1,
    pinnedApprovalSigningKey: approvalKeyOf(1),
    activeVaultId: `vault-${active}`,
    activeEpoch: active,
    activeApprovalSigningKey: approvalKeyOf(active),
    transitionChain,
    ...about,
  });

/**
 * The retiring reset in the middle makes both forms of the text pass through the same walk.
 */
const whole = () => [step(2), step(3, 'reset_retire'), step(4)];
/**
 * Positions count from 0, so `changed(1, ...)` alters the step to epoch 3. The signed text and
 * signature stay as they were unless they are what is changed.
 */
const changed = (at: number, change: Partial<RecoveryVaultTransition>) =>
  whole().map((entry, index) => (index === at ? { ...entry, ...change } : entry));

it('follows a vault from the pinned one, whatever lies before and after', () => {
  verify(whole());
  // The first entry follows "vault-0", so the search for the start passes over it. `step(5)` has
  // an epoch above the active 4 and would be refused if the walk didn't end at "vault-4".
  verify([{ ...step(1), vaultId: 'vault-x' }, ...whole(), step(5)]);
});

const REANCHOR = 'message_recovery_reanchor_required';
const INVALID = 'message_recovery_transition_invalid';

// Each row has a name, the call, the expected code and a part of the message. "Too many steps" has
// 3 + 30 = 33 entries, one above the limit, and so fails although its first three are sound. In "a
// gap later on" the walk stands at "vault-2" when the next entry names "vault-3" as its
// predecessor. The vault that comes back is stopped by the set of seen ids, before its step is
// examined.
it.each<[string, () => void, string, string]>([
  ['nothing', () => verify([]), REANCHOR, 'no longer available'],
  ['a gap at the start', () => verify(whole().slice(1)), REANCHOR, 'no longer available'],
  ['too many steps', () => verify([...whole(), ...Array(30).fill(step(9))]), REANCHOR, 'no longer available'],
  ['no active vault', () => verify(whole(), 4, { activeVaultId: '' }), INVALID, 'data is incomplete'],
  ['a gap later on', () => verify([step(2), step(4)]), INVALID, 'data is invalid'],
  ['another user', () => verify([step(2, 'reset', 8)], 2), INVALID, 'data is invalid'],
  ['a change that is no rotation', () => verify([step(2, 'update')], 2), INVALID, 'data is invalid'],
  ['a vault that comes back', () => verify(changed(1, { vaultId: 'vault-1' })), INVALID, 'data is invalid'],
  ['an epoch beyond the active one', () => verify(changed(0, { epoch: 9 })), INVALID, 'data is invalid'],
  [
    'a slipped-in approval key',
    () => verify(changed(0, { approvalSigningKey: approvalKeyOf(8) })),
    INVALID,
    'is invalid',
  ],
  [
    'another payload',
    () => verify(changed(1, { canonicalPayload: { ...payloadOf(3), suite: 'x' } })),
    INVALID,
    'signature',
  ],
  [
    'a signature of the new vault',
    () => {
      // The text is the right one and only the signer is wrong: seed 2 belongs to the new vault,
      // where seed 1 is needed. The entry thus passes the checks of its data and fails at the
      // signature.
      const { transitionAuthorization } = step(2);
      verify(changed(0, { transitionSignature: signText(seedOf(2), transitionAuthorization) }));
    },
    INVALID,
    'signature is invalid',
  ],
  ['a way that ends too early', () => verify([step(2)], 4), INVALID, 'does not reach the active identity'],
  [
    'an active vault with another key',
    () => verify(whole(), 4, { activeApprovalSigningKey: 'x' }),
    INVALID,
    'does not reach',
  ],
])('refuses %s', (_name, run, code, message) => {
  // Code and message are both compared, so a row can't pass because of a refusal for some other
  // reason.
  expect(run).toThrow(expect.objectContaining({ code, message: expect.stringContaining(message) }));
});

describe('what the making device signed', () => {
  const state = {
    userId: USER,
    olm: {
      // It has to throw, because `validateRecoveryAuthorization` looks only at whether the promise
      // rejects and ignores what it returns.
      async verify(key: string, text: string, signature: string) {
        if (!isSignedBy(key, text, signature)) throw new Error();
      },
    },
  } as Parameters<typeof validateRecoveryAuthorization>[0];

  // `edit` works on the text before it is signed, so the signature fits even an edited text and
  // the refusal must come from an earlier check. `change` is applied after signing and stands for
  // a record that was altered later.
  function signed(change: Partial<RecoveryVaultRecord> = {}, edit = (text: string) => text, userId = USER) {
    const payload = payloadOf(1);
    const creatorAuthorization = edit(messageRecoveryAuthorization({ action: 'setup', userId, payload }));
    return {
      ...payload,
      creatorDeviceId: 'device',
      creatorSigningKey: approvalKeyOf(5),
      creatorSignature: signText(seedOf(5), creatorAuthorization),
      creatorAuthorization,
      ...change,
    } as RecoveryVaultRecord;
  }
  // The device id is left out on purpose. `signed(unsigned)` keeps "device", one part of four, and
  // counts as incomplete; with that emptied as well, the record passes as one without signatures.
  const unsigned = { creatorSigningKey: '', creatorSignature: '', creatorAuthorization: '' };

  it('is believed, and so is a vault from before these signatures', async () => {
    await validateRecoveryAuthorization(state, signed());
    await validateRecoveryAuthorization(state, signed({ ...unsigned, creatorDeviceId: '' }));
  });

  // ":more" makes seven fields where a setup has six. "grant" can be parsed but is no known
  // action, and that shares its message with a wrong account. ":00:" is read as the number 0 and
  // written back as ":0:", so the rebuilt text differs from the signed one. The last row changes
  // only the key, which leaves the text intact and makes the signature fail.
  it.each([
    ['only a part of it', signed(unsigned), 'attestation is incomplete'],
    ['another text', signed({}, (text) => `${text}:more`), 'attestation is invalid'],
    ['another account', signed({}, undefined, 8), 'attestation is for another account'],
    ['an unknown action', signed({}, (text) => text.replace('setup', 'grant')), 'attestation is for another account'],
    ['changed keys', signed({ recoveryPublicKey: 'other' }), 'data was modified'],
    ['a number written otherwise', signed({}, (text) => text.replace(':0:', ':00:')), 'data was modified'],
    ['another signature', signed({ creatorSigningKey: approvalKeyOf(6) }), 'signature is invalid'],
  ])('is refused with %s', async (_name, record, problem) => {
    await expect(validateRecoveryAuthorization(state, record)).rejects.toMatchObject({
      message: `Encrypted recovery ${problem}.`,
      code: 'message_recovery_attestation_invalid',
    });
  });
});
