import { join } from 'node:path';

import { ExpoRoot } from 'expo-router';
import makeContext from 'expo-router/build/testing-library/require-context-ponyfill';

import { client } from '@/core/api/client';
import { useAuthStore } from '@/core/session/store';
import { getActiveViewerScope } from '@/core/session/viewer';
import { messageE2eeCoordinator } from '@/e2ee/coordinator';
import { getOpenRecorder } from '@/native/exerciseCamera/openRecorder';
import '@/startup';

import { addresses, FOR_NOBODY, findAddress } from '../journeys/support/addresses';
import { countTexts, drawScreen } from './drawScreen';
import { findRefusals } from './refusals';

const context = makeContext(join(__dirname, '../src/routes'), true, /\.tsx$/);
const read = async (path: string): Promise<unknown> => (await client.get(path)).data;

/** What libraries complain of themselves: the router, and rows to swipe, which phones take from another build of it. */
const OF_LIBRARIES = /^InteractionManager has been deprecated|^\[react-native-gesture-handler\] Some of the callbacks/;
const complaints = new Set<string>();
const write = (part: unknown) =>
  part instanceof Error ? part.stack : typeof part === 'string' ? part : JSON.stringify(part);

/** They ask once, and then lead on to the sign-in. */
const LEAD_ON = /^\/(messages\/1|player\/single|strava-connected)$/;

beforeAll(() => {
  for (const level of ['error', 'warn'] as const) {
    jest.spyOn(console, level).mockImplementation((...said) => {
      const complaint = said.map(write).join(' ');
      if (!OF_LIBRARIES.test(complaint)) complaints.add(complaint);
    });
  }
});
beforeEach(() => {
  complaints.clear();
  refused.length = 0;
});

async function draw(address: string): Promise<void> {
  const drawn = await drawScreen(<ExpoRoot context={context} location={address} />);
  getOpenRecorder()?.cancel();
  expect(countTexts(drawn)).toBeGreaterThan(1);
  expect([...findRefusals(drawn), ...complaints]).toEqual([]);
}

describe('for somebody new, a phone draws', () => {
  beforeAll(() => useAuthStore.getState().checkAuth());

  test.each(FOR_NOBODY)('%s', draw);

  // A screen that asks for what only an account has belongs to PERSONAL in src/shell/root/WithAccount.tsx.
  test.each(addresses.filter((address) => !LEAD_ON.test(address)))('%s, or a sign-in', async (address) => {
    await draw(address);
    expect(refused).toEqual([]);
  });
});

describe('for somebody who is signed in, a phone draws', () => {
  beforeAll(async () => {
    await useAuthStore.getState().login('ana', 'kavel-demo');
    await useAuthStore.getState().checkAuth();
    // Conversations open only after that.
    const viewer = Number(getActiveViewerScope().replace('user:', ''));
    await messageE2eeCoordinator.setupMessageRecovery(viewer, 'Ledger-Quarry-Violin-73');
    await messageE2eeCoordinator.confirmMessageRecoveryCodeSaved(viewer);
  });

  test.each(addresses)('%s', async (address) => draw(await findAddress(address, read)));
});
