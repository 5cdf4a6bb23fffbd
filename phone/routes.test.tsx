import { readdirSync } from 'node:fs';
import { join } from 'node:path';

import { ExpoRoot } from 'expo-router';
import makeContext from 'expo-router/build/testing-library/require-context-ponyfill';

import { client } from '@/core/client';
import { useAuthStore } from '@/core/session/store';
import { getActiveViewerScope } from '@/core/viewer';
import { messageE2eeCoordinator } from '@/e2ee/coordinator';
import { getOpenRecorder } from '@/native/exerciseCamera/openRecorder';
import '@/startup';

import { countTexts, drawScreen } from './drawScreen';
import { findRefusals } from './refusals';

const folder = join(__dirname, '../src/routes');
const context = makeContext(folder, true, /\.tsx$/);

/** Those in brackets. Everything else of the demo community has small numbers. */
const PARAMETERS: Record<string, string> = { '[username]': 'ben' };
/** Shows the first record of a list. */
const LISTS: Record<string, { list: string; addressOf(id: string): string }> = {
  '/messages/1': { list: '/api/messages/conversations/', addressOf: (id) => `/messages/${id}` },
  '/running/run-detail': { list: '/api/running/runs/', addressOf: (id) => `/running/run-detail?id=${id}` },
};
const FOR_NOBODY = ['/auth/login', '/auth/register'];

const addresses = (readdirSync(folder, { recursive: true }) as string[])
  .filter((file) => file.endsWith('.tsx') && !/_layout|\+not-found/.test(file))
  .map((file) => `/${file.replace(/(\/?index)?\.tsx$/, '').replace(/\[\w+\]/g, (name) => PARAMETERS[name] ?? '1')}`)
  .sort();

async function findAddress(address: string): Promise<string> {
  const known = LISTS[address];
  if (!known) return address;
  const { data } = await client.get<{ id: string }[] | { results: { id: string }[] }>(known.list);
  const [first] = Array.isArray(data) ? data : data.results;
  return known.addressOf(first!.id);
}

/** What libraries complain of themselves: the router, and rows to swipe, which phones take from another build of it. */
const OF_LIBRARIES = /^InteractionManager has been deprecated|^\[react-native-gesture-handler\] Some of the callbacks/;
const complaints = new Set<string>();
const write = (part: unknown) =>
  part instanceof Error ? part.stack : typeof part === 'string' ? part : JSON.stringify(part);

beforeAll(() => {
  for (const level of ['error', 'warn'] as const) {
    jest.spyOn(console, level).mockImplementation((...said) => {
      const complaint = said.map(write).join(' ');
      if (!OF_LIBRARIES.test(complaint)) complaints.add(complaint);
    });
  }
});
beforeEach(() => complaints.clear());

async function draw(address: string): Promise<void> {
  const drawn = await drawScreen(<ExpoRoot context={context} location={await findAddress(address)} />);
  getOpenRecorder()?.cancel();
  expect(countTexts(drawn)).toBeGreaterThan(1);
  expect([...findRefusals(drawn), ...complaints]).toEqual([]);
}

describe('for somebody new, a phone draws', () => {
  beforeAll(() => useAuthStore.getState().checkAuth());

  test.each(FOR_NOBODY)('%s', draw);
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

  test.each(addresses.filter((address) => !FOR_NOBODY.includes(address)))('%s', draw);
});
