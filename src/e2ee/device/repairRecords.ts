// What the device remembers of a session repair, so that a crash at any point only delays it.
import { read } from '@/core/api/fields';
import { keyValue } from '@/native/keyValue';

import { MessageE2eeError } from '../runtime/errors';
import { COMPLETED_REPAIR, keyFor, SESSION_REPAIR } from './storageKeys';

const PHASES = ['server_pending', 'native_pending', 'registration_pending'] as const;

export interface SessionRepairMarker {
  version: 1;
  phase: (typeof PHASES)[number];
  /** The same for the whole repair, so that the server resets the sessions once. */
  operationId: string;
  deviceId: string;
  /** The device's when the repair began; the new one once the server has answered. */
  sessionGeneration: number;
  /** When the message was made that brought the repair about; 0 when nobody knows. */
  sourceCreatedAt: number;
  requestedAt: number;
  /** The server isn't asked again before. */
  retryAfterAt: number;
}

export interface CompletedSessionRepair {
  version: 1;
  deviceId: string;
  operationId: string;
  sessionGeneration: number;
  repairedAt: number;
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

export const isGeneration = (value: number): boolean => Number.isSafeInteger(value) && value >= 0;

/** Null for what is no marker. */
export function parseSessionRepairMarker(text: string): SessionRepairMarker | null {
  const fields = read(parse(text));
  const marker = {
    version: 1 as const,
    phase: PHASES.find((phase) => phase === fields.value('phase')),
    operationId: fields.text('operationId'),
    deviceId: fields.text('deviceId'),
    sessionGeneration: fields.number('sessionGeneration'),
    sourceCreatedAt: fields.number('sourceCreatedAt'),
    requestedAt: fields.number('requestedAt'),
    retryAfterAt: fields.number('retryAfterAt'),
  };
  const { phase, operationId, deviceId, sessionGeneration } = marker;
  const isValid = fields.value('version') === 1 && operationId && deviceId && isGeneration(sessionGeneration);
  return phase && isValid ? { ...marker, phase } : null;
}

function parseCompleted(record: unknown): CompletedSessionRepair | null {
  const { text, number } = read(record);
  const repairedAt = number('repairedAt');
  if (!repairedAt) return null;
  return {
    version: 1,
    deviceId: text('deviceId'),
    operationId: text('operationId'),
    sessionGeneration: number('sessionGeneration'),
    repairedAt,
  };
}

export async function completedSessionRepair(userId: number): Promise<CompletedSessionRepair | null> {
  return parseCompleted(parse((await keyValue.getItem(keyFor(COMPLETED_REPAIR, userId))) ?? ''));
}

const writeCompleted = (userId: number, record: CompletedSessionRepair) =>
  keyValue.setItem(keyFor(COMPLETED_REPAIR, userId), JSON.stringify(record));

export const writeMarker = (userId: number, marker: SessionRepairMarker): Promise<void> =>
  keyValue.setItem(keyFor(SESSION_REPAIR, userId), JSON.stringify(marker));

export const removeMarker = (userId: number): Promise<void> => keyValue.removeItem(keyFor(SESSION_REPAIR, userId));

export async function completeRepair(userId: number, record: CompletedSessionRepair): Promise<void> {
  await writeCompleted(userId, record);
  await removeMarker(userId);
}

/** The repair under way, or null. */
export async function pendingSessionRepair(userId: number): Promise<SessionRepairMarker | null> {
  const text = await keyValue.getItem(keyFor(SESSION_REPAIR, userId));
  if (!text) return null;
  const marker = parseSessionRepairMarker(text);
  if (marker) return marker;
  const record = parse(text);
  // Earlier versions kept the last finished repair under this name.
  const completed = parseCompleted(record);
  if (completed) {
    await completeRepair(userId, { ...completed, deviceId: '', operationId: '' });
    return null;
  }
  throw new MessageE2eeError(
    record === undefined
      ? 'The durable encrypted-session repair marker is unreadable.'
      : 'The durable encrypted-session repair marker is invalid.',
    'message_crypto_session_repair_marker_invalid',
  );
}
