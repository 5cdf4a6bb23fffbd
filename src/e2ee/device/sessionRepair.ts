import { ApiRequestError } from '@/core/api/apiRequest';
import { client } from '@/core/api/client';
import { read } from '@/core/api/fields';
import { secureRandomUuid } from '@/core/installation';

import { sessionResetText } from '../protocol/deviceTexts';
import { alone } from '@/core/alone';
import { e2eeApiErrorCode, e2eeApiErrorDetail, MessageE2eeError } from '../runtime/errors';
import type { MessageE2eeState } from '../runtime/types';
import { ONE_TIME_KEY_BATCH } from './engine';
import { registrations, repairs } from './flights';
import { needsFreshIdentity, takeFreshIdentity } from './freshIdentity';
import { registerDevice } from './registration';
import {
  completedSessionRepair,
  completeRepair,
  isGeneration,
  pendingSessionRepair,
  removeMarker,
  writeMarker,
  type SessionRepairMarker,
} from './repairRecords';

const RATE_LIMITED = 'message_session_reset_rate_limited';
const COOLDOWN_SECONDS = 300;

/** Whether a message that the engine couldn't open says that something is wrong with this device's sessions. */
export function isAutomaticSessionRepairError(error: unknown, messageType: number): boolean {
  const { code, message } = Object(error) as { code?: unknown; message?: unknown };
  if (messageType === 1) {
    return ['E_OLM_SESSION_UNAVAILABLE', 'message_crypto_session_unavailable'].includes(String(code));
  }
  return code === 'E_OLM_DECRYPTION' || String(message ?? error).includes('BAD_MESSAGE_KEY_ID');
}

/** Null when the message gives no reason for one: the last repair came after it, or already for the present sessions. */
async function beginRepair(state: MessageE2eeState, createdAt: string): Promise<SessionRepairMarker | null> {
  const last = await completedSessionRepair(state.userId);
  const sourceCreatedAt = Date.parse(createdAt) || 0;
  if (last?.deviceId === state.deviceId && last.sessionGeneration >= state.sessionGeneration) return null;
  if (last && sourceCreatedAt <= last.repairedAt) return null;
  const marker: SessionRepairMarker = {
    version: 1,
    phase: 'server_pending',
    operationId: secureRandomUuid(),
    deviceId: state.deviceId,
    sessionGeneration: state.sessionGeneration,
    sourceCreatedAt,
    requestedAt: Date.now(),
    retryAfterAt: 0,
  };
  await writeMarker(state.userId, marker);
  return marker;
}

function waitAfter(refusal: unknown): number {
  const answer = refusal instanceof ApiRequestError ? refusal.response?.data : undefined;
  const seconds = read(answer).number('retryAfterSeconds') || COOLDOWN_SECONDS;
  return Math.max(1, seconds) * 1000;
}

async function requestReset(state: MessageE2eeState, marker: SessionRepairMarker): Promise<unknown> {
  const path = `/api/messages/e2ee/devices/${encodeURIComponent(marker.deviceId)}/session-reset/`;
  const { operationId } = marker;
  const deviceSignature = await state.olm.sign(sessionResetText(state, operationId));
  try {
    const { data } = await client.post(path, { operationId, installationId: state.installationId, deviceSignature });
    return data;
  } catch (error) {
    if (e2eeApiErrorCode(error) !== RATE_LIMITED) throw error;
    await writeMarker(state.userId, { ...marker, retryAfterAt: Date.now() + waitAfter(error) });
    throw new MessageE2eeError(
      e2eeApiErrorDetail(error, 'Encrypted-session repair is cooling down. Retry later.'),
      RATE_LIMITED,
    );
  }
}

/** Not after the clock was set back: what it said before may be far ahead. */
const isPutOff = ({ phase, requestedAt, retryAfterAt }: SessionRepairMarker): boolean =>
  phase === 'server_pending' && retryAfterAt > Date.now() && requestedAt <= Date.now();

/** The marker of the next phase, with the generation that the server now tells everybody. */
async function resetAtServer(state: MessageE2eeState, marker: SessionRepairMarker): Promise<SessionRepairMarker> {
  if (isPutOff(marker)) {
    throw new MessageE2eeError(
      'Encrypted-session repair was already attempted recently. Retry after the cooldown.',
      RATE_LIMITED,
    );
  }
  const { text, number } = read(await requestReset(state, marker));
  if (text('operationId', marker.operationId) !== marker.operationId) {
    throw new MessageE2eeError(
      'The encrypted-session reset response did not match its durable operation.',
      'message_crypto_session_repair_operation_mismatch',
    );
  }
  const sessionGeneration = number('sessionGeneration', state.sessionGeneration + 1);
  if (!isGeneration(sessionGeneration)) {
    throw new MessageE2eeError(
      'The encrypted-session reset returned an invalid generation.',
      'message_crypto_session_repair_generation_invalid',
    );
  }
  const next: SessionRepairMarker = { ...marker, phase: 'native_pending', sessionGeneration };
  await writeMarker(state.userId, next);
  return next;
}

async function resetEngine(state: MessageE2eeState, marker: SessionRepairMarker): Promise<void> {
  const { oneTimeKeys } = await state.olm.resetSessionsAndOneTimeKeys(ONE_TIME_KEY_BATCH);
  if (Object.keys(oneTimeKeys ?? {}).length === 0) {
    throw new MessageE2eeError(
      'Android did not persist fresh one-time keys for the repaired session.',
      'message_crypto_session_repair_prekeys_missing',
    );
  }
  await writeMarker(state.userId, { ...marker, phase: 'registration_pending' });
}

async function resetSessions(state: MessageE2eeState, unopenedSince?: string): Promise<void> {
  // One that began before brings none of the new keys, and may give the device another id.
  await registrations.get(state.userId);
  let marker = await pendingSessionRepair(state.userId);
  if (marker && marker.deviceId !== state.deviceId) {
    // It was for an identity that this device no longer has.
    await removeMarker(state.userId);
    marker = null;
  }
  if (!marker && unopenedSince !== undefined) marker = await beginRepair(state, unopenedSince);
  if (!marker) return;

  if (marker.phase === 'server_pending') marker = await resetAtServer(state, marker);
  state.sessionGeneration = marker.sessionGeneration;
  if (marker.phase === 'native_pending') await resetEngine(state, marker);
  await registerDevice(state, true);
  await completeRepair(state.userId, {
    version: 1,
    deviceId: state.deviceId,
    operationId: marker.operationId,
    sessionGeneration: state.sessionGeneration,
    repairedAt: Date.now(),
  });
}

async function repair(state: MessageE2eeState, unopenedSince?: string): Promise<void> {
  try {
    await resetSessions(state, unopenedSince);
  } catch (error) {
    if (!needsFreshIdentity(error, state)) throw error;
    // The server has retired the device meanwhile. A new identity has no sessions to repair.
    await takeFreshIdentity(state);
    await registerDevice(state, true);
  }
}

/**
 * Has the server tell everybody to begin new sessions with this device, and gives it new one-time keys. Finishes the repair
 * under way; begins one only for a message that couldn't be opened, of which it takes the time when it was made.
 */
export const repairCurrentDeviceSessions = (state: MessageE2eeState, unopenedSince?: string): Promise<void> =>
  repairs.share(state.userId, () => alone(`repair:${state.userId}`, () => repair(state, unopenedSince)));

/**
 * False when the server puts it off, which can take minutes. Until it has begun, the sessions are as they were: nobody's
 * messages have to wait for it.
 */
export async function finishSessionRepair(state: MessageE2eeState): Promise<boolean> {
  try {
    await repairCurrentDeviceSessions(state);
    return true;
  } catch (error) {
    if (e2eeApiErrorCode(error) === RATE_LIMITED) return false;
    throw error;
  }
}

export async function ensureSessionRepairComplete(state: MessageE2eeState): Promise<void> {
  const marker = await pendingSessionRepair(state.userId);
  if (marker && !isPutOff(marker)) await finishSessionRepair(state);
}
