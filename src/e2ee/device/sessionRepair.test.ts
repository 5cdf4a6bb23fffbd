/*
 * Runs session repairs against a played server and checks three things: what begins one, what is
 * sent, and what stays in storage afterwards. Most cases prepare a device with `stateFor`, let the
 * server answer the reset in a chosen way, and then read the repair records back. Those records
 * live under two keys per user, one for the repair under way and one for the last finished. Each
 * test starts with memory and storage reset, since a leftover record would decide whether a repair
 * begins.
 */
import { keyValue } from '@/native/keyValue';
import { json } from '@/testing/answers';
import { playServer, USER } from '@/testing/messageServer';
import { startOver } from '@/testing/startOver';

import { isSignedBy } from '../protocol/signatures';
import { deactivateMessageE2eeMemory } from '../runtime/current';
import { stateFor } from '../runtime/prepare';
import { completedSessionRepair, pendingSessionRepair } from './repairRecords';
import { isAutomaticSessionRepairError, repairCurrentDeviceSessions } from './sessionRepair';
import { COMPLETED_REPAIR, SESSION_REPAIR } from './storageKeys';

const PENDING = `${SESSION_REPAIR}${USER}`;
const MADE = '2027-01-01T10:00:00.000Z';

beforeEach(async () => {
  await deactivateMessageE2eeMemory();
  startOver(USER);
});

// For type 1 only a missing session counts; for type 0 a failed decryption does, or the key-id
// text anywhere in the message, whatever the code.
it.each([
  [1, { code: 'E_OLM_SESSION_UNAVAILABLE' }, true],
  [1, { code: 'E_OLM_DECRYPTION' }, false],
  [0, { code: 'E_OLM_DECRYPTION' }, true],
  [0, { code: 'E_OLM_SESSION_UNAVAILABLE' }, false],
  [0, { code: 'E_OLM_OPENED_BEFORE' }, false],
  [0, { code: 'other', message: 'OLM.BAD_MESSAGE_KEY_ID' }, true],
  [0, new Error('The disk is full'), false],
])('a message of type %i that fails with %j begins a repair: %s', (messageType, error, begins) => {
  expect(isAutomaticSessionRepairError(error, messageType)).toBe(begins);
});

it('signs its request, and registers new keys before it is done', async () => {
  const server = playServer();
  // The operation id has to be echoed: a different one would make the repair throw.
  server.before['/session-reset/'] = ({ operationId }) => json({ operation_id: operationId, session_generation: 5 });
  const state = await stateFor(USER);
  // Both calls share one flight for the user, hence the single request below.
  await Promise.all([repairCurrentDeviceSessions(state, MADE), repairCurrentDeviceSessions(state, MADE)]);

  const [request, ...others] = server.sent('/session-reset/');
  expect(others).toEqual([]);
  const { deviceId, installationId, signingKey } = state;
  const text = `kavel-message-session-reset-v1:1:${deviceId}:${installationId}:${request!.operationId}`;
  expect(isSignedBy(signingKey, text, request!.deviceSignature as string)).toBe(true);
  expect(await pendingSessionRepair(USER)).toBeNull();
  expect(await completedSessionRepair(USER)).toMatchObject({ deviceId, operationId: request!.operationId });
});

// The state's generation is 0. A finished repair at 0 already covers it, so even a message from
// 2099 begins nothing. At -1 the time decides: one equal to `repairedAt` is too old, one a
// millisecond later is not, and an empty date counts as 0.
it.each([
  ['for the same sessions', 0, '2099-01-01T00:00:00Z', 0],
  ['for a message from before it', -1, MADE, 0],
  ['for a message after it', -1, '2027-01-01T10:00:00.001Z', 1],
  ['for a message of unknown age', -1, '', 0],
])('repairs again %s or not', async (_, generation, createdAt, count) => {
  const server = playServer();
  server.before['/session-reset/'] = () => json({ sessionGeneration: 1 });
  const state = await stateFor(USER);
  const done = { version: 1, deviceId: state.deviceId, sessionGeneration: generation, repairedAt: Date.parse(MADE) };
  await keyValue.setItem(`${COMPLETED_REPAIR}${USER}`, JSON.stringify(done));
  await repairCurrentDeviceSessions(state, createdAt);
  expect(server.sent('/session-reset/')).toHaveLength(count);
});

// Zero and text that is no number fall back to 300 seconds, 0.2 is raised to the minimum of 1, and
// 45 is taken as it is.
it.each([
  [0, 300],
  ['soon', 300],
  [0.2, 1],
  [45, 45],
])('asks the server no sooner than it says: after %s', async (seconds, waited) => {
  const server = playServer();
  const code = 'message_session_reset_rate_limited';
  server.before['/session-reset/'] = () => json({ code, detail: 'Wait.', retry_after_seconds: seconds }, 429);
  const state = await stateFor(USER);
  const before = Date.now();
  await expect(repairCurrentDeviceSessions(state, MADE)).rejects.toMatchObject({ code, message: 'Wait.' });
  const { retryAfterAt } = (await pendingSessionRepair(USER))!;
  // The wait is counted from a slightly later clock reading than `before`, so 300004 ms, say, is
  // rounded down to 300.
  expect(Math.floor((retryAfterAt - before) / 1000)).toBe(waited);

  // Messages go on meanwhile, also after a start.
  await stateFor(USER);
  // The marker outlives the memory, so the new start finds the repair still put off and sends no
  // second reset.
  await deactivateMessageE2eeMemory();
  expect(await stateFor(USER)).toMatchObject({ deviceId: state.deviceId, sessionGeneration: 0 });
  expect(server.sent('/session-reset/')).toHaveLength(1);
  expect(server.sent('/e2ee/devices/').length).toBeGreaterThan(1);
});

it('reads what earlier versions have left, and keeps what it does not understand', async () => {
  // Has no phase, so it is no marker, but its `repairedAt` lets it pass as a finished repair. It
  // is moved to the other key with a blank device id.
  await keyValue.setItem(PENDING, JSON.stringify({ repairedAt: 5, sessionGeneration: 2 }));
  expect(await pendingSessionRepair(USER)).toBeNull();
  expect(await completedSessionRepair(USER)).toMatchObject({ deviceId: '', sessionGeneration: 2, repairedAt: 5 });
  // The first isn't JSON, the second has an unknown phase and no `repairedAt`; both end in the
  // same code.
  for (const text of ['{', '{"version":1,"phase":"other"}']) {
    await keyValue.setItem(PENDING, text);
    await expect(pendingSessionRepair(USER)).rejects.toMatchObject({
      code: 'message_crypto_session_repair_marker_invalid',
    });
    expect(await keyValue.getItem(PENDING)).toBe(text);
  }
});
