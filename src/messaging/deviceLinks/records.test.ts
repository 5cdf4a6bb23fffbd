/*
 * Feeds raw server answers through the normalizer with a fixed time and a fixed installation, and
 * compares the summaries that come out. The cases change one valid request a little at a time, so
 * that each shows a single rule: what is read, what is left out, and what is kept of duplicates.
 */
import {
  actionableDeviceLinks,
  isDeviceLinkRealtimeEvent,
  normalizePendingDeviceLinks,
  platformLabel,
} from './records';

const NOW = Date.parse('2027-01-01T12:00:00Z');
const ID = '6f1c1f7e-3f0a-4c55-9b4a-0d6a3f1f2b0a';
/**
 * Differs in its first digit alone, so it is still a valid UUID.
 */
const OTHER_ID = ID.replace(/^6/, '7');
const link = { id: ID, status: 'pending', expiresAt: '2027-01-01T12:10:00Z', installationId: 'phone' };

const read = (answer: unknown) => normalizePendingDeviceLinks(answer, { now: NOW, currentInstallationId: 'this one' });

test('reads both kinds of answers and of names', () => {
  const summary = {
    id: ID,
    status: 'pending',
    deviceId: '',
    installationId: 'phone',
    platform: 'x'.repeat(32),
    expiresAt: link.expiresAt,
    createdAt: '',
    updatedAt: '',
    route: `/settings/message-recovery/link/${ID}`,
  };
  // Snake case, stray spaces and capitals must give the very same summary as the plain form.
  const snake = {
    id: ` ${ID.toUpperCase()}`,
    status: 'Pending ',
    expires_at: link.expiresAt,
    installation_id: 'phone',
  };
  // The platform is cut from 40 to 32 characters, and a date that can't be read becomes "".
  expect(read([{ ...link, platform: 'x'.repeat(40), createdAt: 'soon' }])).toEqual([summary]);
  expect(read({ requests: [{ ...snake, platform: 'x'.repeat(40) }] })).toEqual([summary]);
  for (const nothing of [null, 'page', {}, { requests: 'none' }]) expect(read(nothing)).toEqual([]);
});

// A good request goes along each time, to show that one bad entry doesn't cost the others. The
// expired one ends exactly at NOW, which already counts as over.
test.each([
  ['an id that is no UUID', { id: '../../x' }],
  ['a decided one', { status: 'approved' }],
  ['one without an end', { expiresAt: undefined }],
  ['one with an unreadable end', { expiresAt: 'soon' }],
  ['an expired one', { expiresAt: '2027-01-01T12:00:00Z' }],
  ["this installation's own", { installationId: 'this one' }],
])('leaves out %s', (_name, change) => {
  expect(read([link, { ...link, id: OTHER_ID, ...change }]).map(({ id }) => id)).toEqual([ID]);
});

test('shows the newest first, and of one request what was changed last', () => {
  const at = (minute: string) => `2027-01-01T11:${minute}:00Z`;
  const older = { ...link, createdAt: at('10'), updatedAt: at('20'), platform: 'web' };
  const newer = { ...link, id: OTHER_ID, createdAt: at('30') };
  // The last entry repeats the first one's id but was updated at 11:15, before 11:20, so 'web'
  // stays although 'ios' comes later in the list.
  const shown = read([older, newer, { ...older, updatedAt: at('15'), platform: 'ios' }]);
  expect(shown.map(({ id, platform }) => [id, platform])).toEqual([
    [OTHER_ID, ''],
    [ID, 'web'],
  ]);
  // At the very moment of their end, none is left to decide on.
  expect(actionableDeviceLinks(shown, Date.parse(link.expiresAt))).toEqual([]);
});

test('knows its events and platforms', () => {
  expect(isDeviceLinkRealtimeEvent({ type: 'message.device_link_approved' })).toBe(true);
  for (const other of [{ type: 'message.created' }, null, 'pong']) expect(isDeviceLinkRealtimeEvent(other)).toBe(false);
  expect(['IOS ', 'android', 'web', 'fridge'].map(platformLabel)).toEqual([
    'iPhone or iPad',
    'Android device',
    'Web browser',
    'New device',
  ]);
});
