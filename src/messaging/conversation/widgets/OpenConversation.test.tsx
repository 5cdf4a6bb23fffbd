/*
 * Opens a whole conversation on a prepared store and checks what it tells the viewer: the header
 * line, the title, the newest message, failures and the safety code. The store's network functions
 * are replaced by stubs and the encryption coordinator is spied on, so each test decides what the
 * server would have answered. `open` has to come after any change to those answers that the first
 * load should see.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';

import { ApiRequestError } from '@/core/api/client';
import { useProfileStore } from '@/core/profile/store';
import { messageE2eeCoordinator } from '@/e2ee/coordinator';
import { startOver } from '@/testing/startOver';

import type { ConversationRecord, MessageRecord } from '../../messages/records';
import type { MessageState } from '../../messages/state';
import { useMessageStore } from '../../store';
import { OpenConversation } from './OpenConversation';

/**
 * The factory below is moved above the imports by Jest, which lets it refer to outer variables
 * only if their names begin with `mock`. It reads this one when the hook is called, and by then it
 * is set.
 */
const { useEffect: mockUseEffect } = jest.requireActual<typeof import('react')>('react');
jest.mock('expo-router', () => ({
  router: {},
  // Treats the screen as focused from mount to unmount, without a navigator. The effect is its own
  // dependency, so a new callback cleans up the old one and runs again.
  useFocusEffect: (effect: () => void) => mockUseEffect(effect, [effect]),
}));

const viewer = { id: 1, username: 'ana', avatarUrl: null };
const mia = { id: 2, username: 'mia', avatarUrl: null };
const message = { id: 'm', body: 'Coffee?', sender: mia, attachments: [], reactions: [], createdAt: '2027-01-01' };
const lastMessage = message as unknown as MessageRecord;
const conversation = {
  id: 'a',
  participants: [viewer, mia],
  otherParticipant: mia,
  cryptoMode: 'legacy_v1',
} as unknown as ConversationRecord;
/**
 * Begins with changed devices and no verification, the state in which the warning has to appear.
 */
const info = {
  ready: true,
  safetyNumber: '11111 22222',
  deviceCount: 2,
  devicesChanged: true,
  verified: false,
  fingerprint: 'f',
};

const done = jest.fn(async () => {});
const readNewest = jest.fn(async () => {});
const getInfo = jest.spyOn(messageE2eeCoordinator, 'getConversationEncryptionInfo');
const acknowledge = jest.spyOn(messageE2eeCoordinator, 'acknowledgeConversationDevices');

beforeEach(() => {
  startOver();
  readNewest.mockClear();
  // A reset also removes an answer set by an earlier test, such as the rejected one at the end,
  // before the usual one is put back.
  getInfo.mockReset().mockResolvedValue(info);
  acknowledge.mockReset().mockResolvedValue(undefined);
  useProfileStore.setState(viewer);
});

/**
 * `about` changes the one conversation, while `state` is spread last and can replace anything,
 * even the list of conversations.
 */
const open = (about: Partial<ConversationRecord> = {}, state: Partial<MessageState> = {}) => {
  useMessageStore.setState({
    conversations: [{ ...conversation, ...about }],
    realtimeConnected: true,
    hydrateOutbox: done,
    loadConversations: async () => true,
    flushOutbox: done,
    readNewest,
    ...state,
  });
  render(<OpenConversation conversationId="a" onBack={() => {}} />);
};

// The rows also fix the precedence: encryption outranks being online, and typing outranks
// encryption. In the last row the one typing is user 1, the viewer, so it doesn't count.
it.each([
  ['Private chat', {}, {}],
  ['Active now', { otherOnline: true }, {}],
  ['🔒 End-to-end encrypted', { otherOnline: true, cryptoMode: 'e2ee_olm_v1' }, {}],
  ['typing…', { cryptoMode: 'e2ee_olm_v1' }, { typingByConversation: { a: { userId: 2, username: 'mia' } } }],
  ['Private chat', {}, { typingByConversation: { a: { userId: 1, username: 'ana' } } }],
])('says "%s"', async (text, about, state) => {
  open(about, state);
  expect(await screen.findByText(text)).toBeTruthy();
});

// Without a conversation record the name comes from the messages. The viewer's own message in the
// list must not be taken for the other person's.
it.each([
  ['@mia', { messagesByConversation: { a: [lastMessage, { ...lastMessage, id: 'n', sender: viewer }] } }],
  ['Messages', {}],
])('is headed "%s" while nobody tells whose conversation it is', (title, state) => {
  open({}, { ...state, conversations: [] });
  expect(screen.getByRole('heading', { name: title })).toBeTruthy();
});

it('shows the newest message before the others are there, also above what is written meanwhile', () => {
  open({ lastMessage });
  expect(screen.getByText('Coffee?')).toBeTruthy();
  expect(screen.getByRole('progressbar')).toBeTruthy();
  // Once the store holds a message of its own, `lastMessage` must still be shown, and above it,
  // being a day older.
  const written = { ...lastMessage, id: 'local:n', body: 'Yes!', sender: viewer, createdAt: '2027-01-02' };
  act(() => useMessageStore.setState({ messagesByConversation: { a: [written] } }));
  expect(screen.getAllByText(/Coffee\?|Yes!/).map(({ textContent }) => textContent)).toEqual(['Coffee?', 'Yes!']);
});

it('says what could not be loaded, and never that there is nothing', () => {
  open({}, { messagesFailed: { a: 'lost' } });
  expect(screen.queryByText('No messages yet')).toBeNull();
  // Opening may already have read once; only the call made by the button should count.
  readNewest.mockClear();
  fireEvent.click(screen.getByRole('button', { name: 'Try again' }));
  expect(readNewest).toHaveBeenCalledWith('a');
});

it('warns of new devices until the viewer has compared the code', async () => {
  open({ cryptoMode: 'e2ee_olm_v1' });
  fireEvent.click(screen.getByRole('button', { name: 'View end-to-end encryption details' }));
  expect(await screen.findByText(/^A messaging device changed/)).toBeTruthy();
  fireEvent.click(screen.getByRole('button', { name: 'I compared this code' }));
  // `getInfo` would still answer `devicesChanged: true`, so the warning goes because of the
  // acknowledgement and not because of a newer answer.
  expect(await screen.findByRole('button', { name: 'Verified ✓' })).toBeTruthy();
  expect(screen.queryByText(/^A messaging device changed/)).toBeNull();
  expect(acknowledge).toHaveBeenCalledWith(1, 'a', 'f', true);
});

it('says that the code could not be loaded only to whoever wants to see it', async () => {
  getInfo.mockRejectedValue(new ApiRequestError('Network Error'));
  open({ cryptoMode: 'e2ee_olm_v1' });
  // Lets the rejected request settle first; otherwise the missing alert would prove nothing.
  await act(async () => {});
  expect(screen.queryByRole('alert')).toBeNull();
  fireEvent.click(screen.getByRole('button', { name: 'View end-to-end encryption details' }));
  expect(await screen.findByRole('alert')).toBeTruthy();
  // A failed request says nothing about the other person's app, so the card must not blame it.
  expect(screen.queryByText(/needs to open an updated/)).toBeNull();
  getInfo.mockResolvedValue(info);
  fireEvent.click(screen.getByRole('button', { name: 'Try again' }));
  expect(await screen.findByText('11111 22222')).toBeTruthy();
});
