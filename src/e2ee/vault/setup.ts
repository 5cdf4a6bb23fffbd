import { sha256 } from '@noble/hashes/sha2.js';

import { fromBase64, toBase64, utf8 } from '../protocol/bytes';
import { labels, STRONG_PASSPHRASE_KIND } from '../protocol/labels';
import { MessageE2eeError } from '../runtime/errors';
import type { MessageE2eeState } from '../runtime/types';
import { inVault } from './inVault';
import { wrapRecoveryVaultKey } from './keys/credentials';
import { createMessageRecoveryVault } from './keys/vault';
import { fingerprintOf } from './localVault';
import { assertStrongRecoveryPassword, PRODUCT_WORDS } from './password/rules';
import {
  forgetSavedCode,
  isPreparedVault,
  preparedSetup,
  takeUpPreparedVault,
  type PreparedRecoverySetup,
} from './preparedVaults';
import type { RecoveryVaultRecord } from './records';
import { changeVault, fetchVaultAllowingReanchor } from './serverVault';
import { authorizedRecoveryRequest } from './trust/authorization';
import type { OnRecoveryStage, RecoverySetupOutcome } from './types';
import { passwordOf, withPassword } from './vaultPassword';

const digestOf = (...parts: (string | number)[]) => toBase64(sha256(utf8(parts.join(':'))));

const checkOf = (recoveryPublicKey: string, password: string) =>
  digestOf(labels.preparedSetup, recoveryPublicKey, password);

const otherPassword = (message: string) => new MessageE2eeError(message, 'message_recovery_setup_password_changed');

interface SetupOptions {
  /** Whoever no longer knows the password of a broken-off setup goes on with this one. */
  replacesPassword?: boolean;
}

/**
 * The server may have got the vault that was prepared, so there is never a second one. It would open with the password of
 * the first attempt, and not with the one that was just typed, until that is said to replace the first.
 */
async function withTypedPassword(
  state: MessageE2eeState,
  prepared: PreparedRecoverySetup,
  record: RecoveryVaultRecord | null,
  secret: string,
  { replacesPassword }: SetupOptions,
): Promise<PreparedRecoverySetup> {
  const { formerPasswords = [], request, unlocked } = prepared;
  const { recoveryPublicKey } = request;
  const passphraseCheck = checkOf(recoveryPublicKey, secret);
  if (prepared.passphraseCheck === passphraseCheck) return prepared;
  if (!replacesPassword) {
    throw otherPassword(
      'A recovery setup is already waiting to finish. Enter the same recovery password to retry it safely.',
    );
  }
  const { userId } = state;
  const vaultKey = fromBase64(unlocked.vaultKey);
  const password = await wrapRecoveryVaultKey({
    userId,
    recoveryPublicKey,
    kind: STRONG_PASSPHRASE_KIND,
    secret,
    vaultKey,
  });
  const givenUp = [request, record].flatMap((vault) => (vault && passwordOf(vault)?.wrappedVaultKey) ?? []);
  const changed: PreparedRecoverySetup = {
    ...prepared,
    request: withPassword(request, password),
    passphraseCheck,
    formerPasswords: [...formerPasswords, ...givenUp],
  };
  await preparedSetup.write(state, changed);
  return changed;
}

async function prepareSetup(state: MessageE2eeState, password: string): Promise<PreparedRecoverySetup> {
  const { request, ...secrets } = await createMessageRecoveryVault(state.userId, password);
  const prepared: PreparedRecoverySetup = {
    version: 1,
    request: await authorizedRecoveryRequest(state, 'setup', request),
    ...secrets,
    passphraseCheck: checkOf(request.recoveryPublicKey, password),
    createdAt: new Date().toISOString(),
  };
  await preparedSetup.write(state, prepared);
  return prepared;
}

/** Compares the user's vault with the one that this device made, if any. */
async function outcomeOf(
  state: MessageE2eeState,
  record: RecoveryVaultRecord,
  prepared: PreparedRecoverySetup | null,
): Promise<RecoverySetupOutcome> {
  const fingerprint = fingerprintOf(state.userId, record);
  if (prepared && isPreparedVault(prepared, record)) {
    await takeUpPreparedVault(state, prepared, record);
    return { outcome: 'recovery_code', recoveryCode: prepared.recoveryCode, fingerprint };
  }
  if (prepared) await preparedSetup.remove(state);
  return { outcome: 'existing_vault', fingerprint };
}

async function runSetup(
  userId: number,
  password: string,
  options: SetupOptions,
  onStage?: OnRecoveryStage,
): Promise<RecoverySetupOutcome> {
  onStage?.('checking');
  return inVault(userId, async (state) => {
    let prepared = await preparedSetup.read(state);
    const record = await fetchVaultAllowingReanchor(state);
    if (prepared && (!record || isPreparedVault(prepared, record))) {
      prepared = await withTypedPassword(state, prepared, record, password, options);
    }
    if (record) {
      if (prepared) onStage?.('saving');
      return outcomeOf(state, record, prepared);
    }
    if (!prepared) {
      onStage?.('deriving');
      prepared = await prepareSetup(state, password);
    }
    onStage?.('saving');
    // Signed anew, which gives the same signature unless the device has got new keys since.
    const request = await authorizedRecoveryRequest(state, 'setup', prepared.request);
    return outcomeOf(state, await changeVault(state, 'setup', request), prepared);
  });
}

/** Calls at the same time share one setup, if they mean the same password. */
export function createRecoverySetupSingleFlight<Result>() {
  const running = new Map<number, { tag: string; result: Promise<Result> }>();
  return (userId: number, tag: string, run: () => Promise<Result>): Promise<Result> => {
    const known = running.get(userId);
    if (known?.tag === tag) return known.result;
    if (known) {
      const message = 'Recovery setup is already running with another password. Wait for it to finish before retrying.';
      return Promise.reject(otherPassword(message));
    }
    const flight = { tag, result: run().finally(() => running.delete(userId)) };
    running.set(userId, flight);
    return flight.result;
  };
}

const shareSetup = createRecoverySetupSingleFlight<RecoverySetupOutcome>();

/** Makes the user's first vault. Repeated after a lost answer, it goes on with the same one. */
export async function setupMessageRecovery(
  userId: number,
  password: string,
  onStage?: OnRecoveryStage,
  options: SetupOptions = {},
): Promise<RecoverySetupOutcome> {
  const strong = await assertStrongRecoveryPassword(password, PRODUCT_WORDS);
  const tag = digestOf(labels.setupFlight, userId, strong);
  return shareSetup(userId, tag, () => runSetup(userId, strong, options, onStage));
}

/** From then on the code isn't shown again. */
export const confirmMessageRecoveryCodeSaved = (userId: number): Promise<void> => inVault(userId, forgetSavedCode);
