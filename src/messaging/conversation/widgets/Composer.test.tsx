/*
 * Drives the composer through its rendered field and buttons, with the photo choice and the
 * store's sending functions replaced by mocks. A test opens it on conversation "a", writes or
 * picks something, then compares what sendMessage was given with what the field still shows. The
 * draft lives in a store outside the component, which is why words can outlast an unmount here.
 */
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';

import { startOver } from '@/testing/startOver';

import { useMessageStore } from '../../store';
import { choosePhoto } from '../photo';
import { Composer, type ComposerProps } from './Composer';

// This factory has no toAttachment, which Composer imports too; a test that hands back a lost pick
// would have to add it.
jest.mock('../photo', () => ({ choosePhoto: jest.fn() }));
jest.mock('../../outbox/files', () => ({
  ...jest.requireActual('../../outbox/files'),
  // Hands the draft back unchanged, so the photo test can expect the very object it picked.
  keepAttachment: async (_: number, attachment: object) => attachment,
}));

const viewer = { id: 1, username: 'ana', avatarUrl: null };
const photo = { uri: 'file:///photo.jpg', name: 'photo.jpg', type: 'image/jpeg', kind: 'image' as const };
const sendMessage = jest.fn();
const keepsAtOnce = jest.fn();
const getReadyToKeep = jest.fn();
const onProblem = jest.fn();
const typing = { change: jest.fn(), stop: jest.fn() };

beforeEach(() => {
  startOver();
  // Drops implementations as well as calls, so the defaults below have to come after it.
  jest.resetAllMocks();
  keepsAtOnce.mockReturnValue(true);
  useMessageStore.setState({ sendMessage, keepsAtOnce, getReadyToKeep });
});

const open = (props: Partial<ComposerProps> = {}) =>
  render(
    <Composer
      conversationId="a"
      viewer={viewer}
      typing={typing}
      problem=""
      onProblem={onProblem}
      onSent={() => {}}
      {...props}
    />,
  );
/**
 * Looked up anew at each call, so it also finds the field of a second mount.
 */
const field = () => screen.getByRole<HTMLTextAreaElement>('textbox');
const write = (value: string) => fireEvent.change(field(), { target: { value } });

it('sends with Enter, breaks the line with Shift+Enter, and is free for the next words', () => {
  open();
  write('  River loop?  ');
  fireEvent.keyDown(field(), { key: 'Enter', shiftKey: true });
  expect(sendMessage).not.toHaveBeenCalled();
  fireEvent.keyDown(field(), { key: 'Enter' });
  // This Enter meets an emptied field; the single call expected below shows that a blank draft
  // sends nothing.
  fireEvent.keyDown(field(), { key: 'Enter' });
  expect(sendMessage.mock.calls).toEqual([
    ['a', { body: 'River loop?', attachment: null, replyTo: null, sender: viewer }],
  ]);
  expect(field().value).toBe('');
  expect(typing.stop).toHaveBeenCalled();
});

it('keeps the words in the field until the device can keep the message, then sends them', async () => {
  keepsAtOnce.mockReturnValue(false);
  let beReady = () => {};
  // The promise stays open until beReady is called, which holds the composer in its waiting state.
  getReadyToKeep.mockImplementation(() => new Promise<void>((resolve) => (beReady = resolve)));
  open();
  write('Coffee');
  fireEvent.click(screen.getByRole('button', { name: 'Send' }));
  // Asks a second time during the wait; still one message goes out.
  fireEvent.keyDown(field(), { key: 'Enter' });
  expect(screen.getByRole('progressbar', { name: 'Getting ready to send' })).toBeTruthy();
  expect(field().value).toBe('Coffee');
  expect(sendMessage).not.toHaveBeenCalled();
  await act(async () => beReady());
  expect(sendMessage).toHaveBeenCalledTimes(1);
  expect(field().value).toBe('');
});

it('keeps the words when they could not be taken, also while the screen is away', async () => {
  sendMessage.mockImplementation(() => {
    throw new Error('No room left.');
  });
  const { unmount } = open();
  write('Coffee');
  fireEvent.click(screen.getByRole('button', { name: 'Send' }));
  expect(onProblem).toHaveBeenLastCalledWith('No room left.');
  unmount();
  // The new mount has no viewer, yet reads the same draft from the store.
  open({ viewer: null });
  expect(field().value).toBe('Coffee');
  fireEvent.click(screen.getByRole('button', { name: 'Send' }));
  await waitFor(() => expect(onProblem).toHaveBeenLastCalledWith('Your profile is still loading. Try again.'));
  expect(field().value).toBe('Coffee');
});

it('sends a photo without words', async () => {
  jest.mocked(choosePhoto).mockResolvedValue(photo);
  open();
  fireEvent.click(screen.getByRole('button', { name: 'Choose a photo' }));
  expect(await screen.findByText('photo.jpg')).toBeTruthy();
  // A photo alone makes the draft sendable, so Send stands where the microphone was.
  expect(screen.queryByRole('button', { name: /^Hold to record/ })).toBeNull();
  fireEvent.click(screen.getByRole('button', { name: 'Send' }));
  expect(sendMessage).toHaveBeenCalledWith('a', { body: '', attachment: photo, replyTo: null, sender: viewer });
  expect(screen.queryByText('photo.jpg')).toBeNull();
});
