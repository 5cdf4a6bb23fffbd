import { secureRandomUuid } from '@/core/installation';

import { assertCurrentMessageState, createFlights, createSessionMap } from '../runtime/current';
import { isSilence } from '../runtime/errors';
import type { MessageE2eeState } from '../runtime/types';
import { assertOwnVault } from '../vault/trust/namedVault';
import { fetchRecipients, type Recipients } from './recipients';

interface Heard extends Recipients {
  at: number;
  /** With the one-time keys that were missing. */
  hasKeys: boolean;
  /** By it the server knows a repeated request for them. */
  keysAskedAs: string;
}

/** By conversation: what the server has answered for a message that could not be encrypted yet. */
const heard = createSessionMap<string, Heard>();

/** Devices may come and go meanwhile. The server refuses what was encrypted for others than those that are there. */
const GOOD_FOR_MS = 2 * 60_000;

async function ask(state: MessageE2eeState, conversationId: string, missing?: string[], askedAs?: string) {
  const recipients = await fetchRecipients(state, conversationId, missing, askedAs);
  for (const vault of recipients.recoveryVaults) if (vault.userId === state.userId) await assertOwnVault(state, vault);
  assertCurrentMessageState(state);
  return recipients;
}

async function withoutSession({ olm }: MessageE2eeState, { devices }: Recipients): Promise<string[]> {
  const others = devices.filter((device) => !device.isCurrentDevice);
  const hasSession = await olm.hasSessions(
    others.map(({ deviceId, identityKey, sessionGeneration }) => ({ deviceId, identityKey, sessionGeneration })),
  );
  return others.filter(({ deviceId }) => !hasSession[deviceId]).map(({ deviceId }) => deviceId);
}

async function askForDevices(state: MessageE2eeState, conversationId: string): Promise<Heard> {
  const recipients = await ask(state, conversationId);
  const known = { ...recipients, at: Date.now(), hasKeys: false, keysAskedAs: secureRandomUuid() };
  heard.set(conversationId, known);
  return known;
}

const asking = createFlights<Heard, string>();

/** Asked while somebody still writes, their message needs one answer less. */
export async function hearDevices(state: MessageE2eeState, conversationId: string): Promise<Heard> {
  const known = heard.get(conversationId);
  if (known && Date.now() - known.at < GOOD_FOR_MS) return known;
  return asking.share(conversationId, () => askForDevices(state, conversationId));
}

/**
 * Whom a message goes to, with a one-time key for each device that there is no session with. On a poor line this takes
 * several tries, and each answer that has come counts for the next one, until `forgetRecipients`.
 */
export async function recipientDevices(state: MessageE2eeState, conversationId: string): Promise<Recipients> {
  const known = await hearDevices(state, conversationId);
  const missing = known.hasKeys ? [] : await withoutSession(state, known);
  if (missing.length === 0) return known;
  const answer = await ask(state, conversationId, missing, known.keysAskedAs).catch((error: unknown) => {
    // The server repeats an answer that got lost, and may name a vault in it that was replaced since.
    if (!isSilence(error)) forgetRecipients(conversationId);
    throw error;
  });
  const withKeys = { ...known, ...answer, at: Date.now(), hasKeys: true };
  heard.set(conversationId, withKeys);
  return withKeys;
}

/** Before its one-time keys are used: each is good for one session. */
export const forgetRecipients = (conversationId: string): void => void heard.delete(conversationId);
