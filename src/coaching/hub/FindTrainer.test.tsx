/*
 * Renders the trainer search with a fake camera, fake store actions and fake timers, then drives
 * it as a person would: scanning, typing, retrying and requesting. Timers move only through pass,
 * so each test decides exactly when the typing pause is over. What counts is how often the store
 * was asked, with what, and what the screen then says.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';

import { ApiRequestError } from '@/core/api/client';
import { appAlert } from '@/shell/dialog/appAlert';

import { useCoachingStore } from '../store';
import { FindTrainer } from './FindTrainer';

jest.mock('expo-router', () => ({ useRouter: () => ({ push: jest.fn() }) }));
jest.mock('@/shell/dialog/appAlert', () => ({ appAlert: jest.fn() }));
/**
 * The name has to begin with "mock": Jest lifts jest.mock above the other statements and lets its
 * factory refer only to outside variables named so.
 */
let mockReport = (_code: string) => {};
jest.mock('@/native/barcodeScanner', () => ({
  barcodeScanner: {
    askForCamera: async () => true,
    CodeCamera: ({ onCode }: { onCode(code: string): void }) => {
      // Hands the component's own callback to the test, which can then report codes as the camera
      // would.
      mockReport = onCode;
      return null;
    },
  },
}));

const linkByUsername = jest.fn(async (_username: string) => {});
const findCoaches = jest.fn(async (_query: string) => [
  { id: 1, username: 'rosa', displayName: 'Rosa' },
  { id: 2, username: 'rob', displayName: 'Rob', connectionStatus: 'pending' },
]);

beforeEach(() => {
  jest.useFakeTimers();
  // Forgets the recorded calls but leaves the implementations given to jest.fn in place.
  jest.clearAllMocks();
  useCoachingStore.setState({ linkByUsername, findCoaches, loadMyCoaches: async () => {} });
  render(<FindTrainer onAnswer={() => {}} />);
});
afterEach(() => jest.useRealTimers());

/**
 * The async variant also lets promises settle between timers, so even pass(0) is enough to see the
 * result of a resolved request.
 */
const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
const type = (value: string) =>
  fireEvent.change(screen.getByLabelText('Search trainer by @username'), { target: { value } });

test.each([
  ['trenix-coach:rosa', ['rosa'], 'Request sent!'],
  ['trenix-coach:@rosa', ['@rosa'], 'Request sent!'],
  [' trenix-coach:rosa', [], 'Invalid QR code'],
  ['TRENIX-COACH:rosa', [], 'Invalid QR code'],
  ['rosa', [], 'Invalid QR code'],
])('the code “%s” asks %j, however often the camera reports it', async (code, asked, title) => {
  fireEvent.click(screen.getByRole('button', { name: "Scan trainer's QR code" }));
  await pass(0);
  await act(async () => {
    // Both reports come within one act, before the screen is drawn again, so the second must be
    // dropped without help from a new render.
    mockReport(code);
    mockReport(code);
  });
  expect(linkByUsername.mock.calls.flat()).toEqual(asked);
  expect(jest.mocked(appAlert).mock.calls).toEqual([[title, expect.any(String)]]);
});

test('says when a search got no answer, and asks again', async () => {
  findCoaches.mockRejectedValueOnce(new Error('no reception'));
  type('ros');
  await pass(350);
  fireEvent.click(screen.getByRole('button', { name: 'Search trainers again' }));
  await pass(350);
  screen.getByRole('button', { name: 'Request Rosa' });
});

test('searches for two letters and more, once somebody pauses', async () => {
  type('@r');
  await pass(1000);
  expect(findCoaches).not.toHaveBeenCalled();
  type('ro');
  // 200 ms is less than the pause of 350, so "ro" is never searched; typing "ros" starts the wait
  // again.
  await pass(200);
  type('ros');
  await pass(350);
  expect(findCoaches.mock.calls.map(([query]) => query)).toEqual(['ros']);
  screen.getByText('Pending');

  linkByUsername.mockRejectedValueOnce(new ApiRequestError('no', { status: 400, data: { detail: 'Full.' } }));
  fireEvent.click(screen.getByRole('button', { name: 'Request Rosa' }));
  await pass(0);
  expect(appAlert).toHaveBeenCalledWith('Error', 'Full.');
  // After the refusal the button is back for another try; after the success below it is gone.
  screen.getByRole('button', { name: 'Request Rosa' });
  fireEvent.click(screen.getByRole('button', { name: 'Request Rosa' }));
  await pass(0);
  expect(screen.queryByRole('button', { name: 'Request Rosa' })).toBeNull();
});
