// A device that knows an earlier vault accepts a new one only when each vault in between has signed for the next.
import { isSignedBy } from '../../protocol/signatures';
import { messageRecoveryAuthorization } from '../../protocol/vaultTexts';
import type { RecoveryVaultTransition } from '../records';
import { authorizationParts } from './authorization';

/**
 * A longer chain isn't called invalid: it counts as unreadable, which leads to the code for
 * re-anchoring.
 */
const LONGEST = 32;

/**
 * Callers tell the two codes apart. `assertDescendant` turns "reanchor_required" into a request to
 * confirm the new vault, but "transition_invalid" into a rollback error, unless the record itself
 * asks for re-anchoring.
 */
export class MessageRecoveryTransitionVerificationError extends Error {
  constructor(
    message: string,
    readonly code: 'message_recovery_reanchor_required' | 'message_recovery_transition_invalid',
  ) {
    super(message);
    this.name = 'MessageRecoveryTransitionVerificationError';
  }
}

const invalid = (problem: string) =>
  new MessageRecoveryTransitionVerificationError(
    `Encrypted recovery transition ${problem}.`,
    'message_recovery_transition_invalid',
  );

/** Only rotations lead from one vault to another. Undefined for any other text. */
export function transitionAuthorizationParts(text: string) {
  const parts = authorizationParts(text);
  const isRotation = parts?.action === 'reset' || parts?.action === 'reset_retire';
  // `authorizationParts` converts with `Number`, so "x" arrives as NaN and "1.5" as a fraction.
  // Neither is a safe integer.
  if (!isRotation || !Number.isSafeInteger(parts.userId)) return undefined;
  return Number.isSafeInteger(parts.currentRevision) && parts.currentRevision >= 0 ? parts : undefined;
}

interface Vault {
  vaultId: string;
  epoch: number;
  approvalSigningKey: string;
}

interface Way {
  userId: number;
  pinnedVaultId: string;
  pinnedEpoch: number;
  pinnedApprovalSigningKey: string;
  activeVaultId: string;
  activeEpoch: number;
  activeApprovalSigningKey: string;
  transitionChain: readonly RecoveryVaultTransition[];
}

/**
 * The id alone isn't enough: the entry must also name the approval key that is already accepted
 * for that vault.
 */
const follows = (entry: RecoveryVaultTransition, vault: Vault) =>
  entry.previousVaultId === vault.vaultId && entry.previousApprovalSigningKey === vault.approvalSigningKey;

function assertStep(userId: number, from: Vault, entry: RecoveryVaultTransition, latestEpoch: number): void {
  const { transitionAuthorization, canonicalPayload, epoch } = entry;
  const parts = transitionAuthorizationParts(transitionAuthorization);
  // Epochs may leave gaps but must rise: from epoch 1 with 4 as the latest, 2 to 4 pass and 9
  // fails. The entry's approval key must equal the one in the payload, because only the payload
  // goes into the signed text, and the next step relies on that key.
  const isWellMade =
    parts?.userId === userId &&
    parts.currentVaultId === from.vaultId &&
    follows(entry, from) &&
    entry.approvalSigningKey === canonicalPayload.approvalSigningKey &&
    entry.vaultId !== '' &&
    Number.isSafeInteger(epoch) &&
    epoch > from.epoch &&
    epoch <= latestEpoch;
  if (!isWellMade) throw invalid('data is invalid');

  // The text is rebuilt from its parsed parts and the payload, so a change in either shows as a
  // difference. The signature is checked with the key of the vault before, as a new vault can't
  // vouch for itself.
  const isSigned =
    messageRecoveryAuthorization({ ...parts, payload: canonicalPayload }) === transitionAuthorization &&
    isSignedBy(from.approvalSigningKey, transitionAuthorization, entry.transitionSignature);
  if (!isSigned) throw invalid('signature is invalid');
}

/** Throws unless the chain leads from the pinned vault to the active one. */
export function verifyMessageRecoveryTransitionChain(way: Way): void {
  const { userId, transitionChain: chain, activeEpoch } = way;
  const pinned = {
    vaultId: way.pinnedVaultId,
    epoch: way.pinnedEpoch,
    approvalSigningKey: way.pinnedApprovalSigningKey,
  };
  const active = {
    vaultId: way.activeVaultId,
    epoch: activeEpoch,
    approvalSigningKey: way.activeApprovalSigningKey,
  };
  if ([pinned, active].some((vault) => !vault.vaultId || !vault.approvalSigningKey)) {
    throw invalid('data is incomplete');
  }

  const isReadable = Array.isArray(chain) && chain.length <= LONGEST;
  // A chain may begin before the pinned vault; those entries are skipped without being checked. -1
  // stands both for an unreadable chain and for one in which nothing follows the pin.
  const start = isReadable ? chain.findIndex((entry) => follows(entry, pinned) && entry.epoch > pinned.epoch) : -1;
  if (start < 0) {
    throw new MessageRecoveryTransitionVerificationError(
      'Encrypted recovery history is no longer available from the pinned identity.',
      'message_recovery_reanchor_required',
    );
  }

  let current: Vault = pinned;
  // The pinned vault counts as seen from the start, so a chain can't lead back to it either.
  const seen = new Set([pinned.vaultId]);
  for (const entry of chain.slice(start)) {
    if (seen.has(entry.vaultId)) throw invalid('data is invalid');
    assertStep(userId, current, entry, activeEpoch);
    seen.add(entry.vaultId);
    current = entry;
    // Later entries must stay out: their epochs lie beyond `activeEpoch`, and `assertStep` would
    // reject them.
    if (current.vaultId === active.vaultId) break;
  }
  // The loop stops on the id alone, or when the entries run out. Epoch and key are compared here,
  // so that the active record can't show another key than the one the chain has vouched for.
  const isThere =
    current.vaultId === active.vaultId &&
    current.epoch === active.epoch &&
    current.approvalSigningKey === active.approvalSigningKey;
  if (!isThere) throw invalid('chain does not reach the active identity');
}
