/*
 * Checks when a half-written message comes back and when it must not: after a restart, a change of
 * viewer, a sending or the end of a session. Text goes into the draft store, keepDraft seals it
 * into a fake device storage, and a later opening reads it from there. The helper open waits until
 * the sealer is ready, and what it resolves to writes the draft at once, as leaving the screen
 * does.
 */
import { rememberRefusedSession } from '@/core/session/authFailure';
import { resetInMemoryAccountState, setActiveViewerScope } from '@/core/session/viewer';
import { secureRandomKey } from '@/e2ee/device/secrets';
import { SELF_KEY } from '@/e2ee/device/storageKeys';
import { storedItems } from '@/native/keyValue/fake';
import { settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import type { MessageRecord } from '../messages/records';
import { draftOf, emptyDraft, useDraftStore } from './drafts';
import { forgetKeptDrafts, keepDraft } from './keptDraft';

/**
 * Calling these followers plays a change of the app's state. The name must begin with mock, as
 * jest lifts the factory below above the imports and lets it use only such outer names.
 */
const mockFollowers = new Set<(state: string) => void>();
jest.mock('@/native/lifecycle', () => ({
  lifecycle: {
    current: () => 'active',
    subscribe(follower: (state: string) => void) {
      mockFollowers.add(follower);
      return () => mockFollowers.delete(follower);
    },
  },
}));

const replyTo = { id: 'm', body: 'Coffee?' } as MessageRecord;
const write = (text: string) => useDraftStore.getState().changeDraft('a', { text, replyTo });

async function open(userId = 1) {
  const close = keepDraft('a', userId);
  await settle();
  return close;
}

/** The app ends without being able to do anything more, and starts again. */
async function restart(): Promise<void> {
  mockFollowers.clear();
  // Copied before the reset, so that whatever the reset might still write is dropped and only what
  // lay on the device at the end comes back.
  const left = [...storedItems];
  resetInMemoryAccountState();
  storedItems.clear();
  for (const [name, value] of left) storedItems.set(name, value);
  await open();
}

beforeEach(async () => {
  startOver();
  for (const userId of [1, 2]) await secureRandomKey(SELF_KEY, userId);
});

it('brings back what was being written, sealed, until it is sent', async () => {
  await open();
  write('At six');
  // Going to the background has to write without waiting for the pause of 500 ms.
  for (const tell of mockFollowers) tell('background');
  expect(JSON.stringify([...storedItems])).not.toMatch(/six|Coffee/);
  await restart();
  expect(draftOf('a')).toEqual({ text: 'At six', replyTo, attachment: null });

  useDraftStore.getState().changeDraft('a', emptyDraft);
  await restart();
  expect(draftOf('a')).toEqual(emptyDraft);
});

it('leaves alone what somebody has begun to write meanwhile', async () => {
  const close = await open();
  write('At six');
  close();
  resetInMemoryAccountState();
  // Not awaited yet, so that the next line writes while the stored draft is still being read; a
  // draft that is no longer blank must win over the stored one.
  const opening = open();
  write('At seven');
  await opening;
  expect(draftOf('a').text).toBe('At seven');
});

it('never brings back what went out a moment after its writer had left the screen', async () => {
  const close = await open();
  write('At six');
  close();
  // The keeper goes on listening after close, so this late emptying still overwrites the stored
  // text.
  useDraftStore.getState().changeDraft('a', emptyDraft);
  await open();
  expect(draftOf('a')).toEqual(emptyDraft);
});

it('shows it to nobody else, and forgets it at the end of the session', async () => {
  const close = await open();
  write('At six');
  close();
  resetInMemoryAccountState();
  await open(2);
  expect(draftOf('a')).toEqual(emptyDraft);
  setActiveViewerScope(null);
  await forgetKeptDrafts();
  await restart();
  expect(draftOf('a')).toEqual(emptyDraft);
});

it('brings it back after a session that the server refused, unless somebody else signs in first', async () => {
  const close = await open();
  write('At six');
  close();
  await rememberRefusedSession();
  setActiveViewerScope(null);
  await forgetKeptDrafts();
  await restart();
  expect(draftOf('a').text).toBe('At six');

  // The same draft that outlived the clearing above has to go now that another viewer is signed
  // in.
  setActiveViewerScope(2);
  await forgetKeptDrafts();
  await restart();
  expect(draftOf('a')).toEqual(emptyDraft);
});

it("keeps what the next person has begun to write when the former one's is cleared away late", async () => {
  for (const [userId, text] of [
    [1, 'At six'],
    [2, 'At seven'],
  ] as const) {
    resetInMemoryAccountState();
    setActiveViewerScope(userId);
    const close = await open(userId);
    write(text);
    close();
  }
  // Viewer 2 is signed in by now. Drafts are stored under the user's id as well as the
  // conversation's, so the two for conversation a are told apart and only viewer 1's goes.
  await forgetKeptDrafts();
  resetInMemoryAccountState();
  await open(2);
  expect(draftOf('a').text).toBe('At seven');
  resetInMemoryAccountState();
  await open(1);
  expect(draftOf('a')).toEqual(emptyDraft);
});
