/*
 * Checks that a voice note goes out though no viewer is given: the sender then has the id from the
 * session, an empty name and no picture.
 */
import { renderHook } from '@testing-library/react';

import { useAuthStore } from '@/core/session/store';
import { startOver } from '@/testing/startOver';

import { useMessageStore } from '../store';
import { useSending } from './useSending';

const note = { uri: 'file:///note.m4a', name: 'voice-message.m4a', type: 'audio/mp4', kind: 'voice' as const };
// The attachment comes back as it was given, so the test can expect it in the message; the rest of
// the module stays real.
jest.mock('../outbox/files', () => ({
  ...jest.requireActual('../outbox/files'),
  keepAttachment: async (_: number, attachment: object) => attachment,
}));

it('takes a voice note also while nobody could tell the name of who speaks', async () => {
  startOver();
  jest.spyOn(console, 'error').mockImplementation(() => {});
  const sendMessage = jest.fn();
  useMessageStore.setState({ sendMessage, getReadyToKeep: async () => {} });
  // Only the middle part of the token is filled: it carries the payload with the user's id.
  useAuthStore.setState({ accessToken: `.${btoa(JSON.stringify({ user_id: 1 }))}.` });
  const typing = { change: jest.fn(), stop: jest.fn() };
  const { result } = renderHook(() =>
    useSending({ conversationId: 'a', viewer: null, typing, onProblem: jest.fn(), onSent: jest.fn() }),
  );
  await result.current.sendRecording(note);
  expect(sendMessage).toHaveBeenCalledWith('a', {
    attachment: note,
    replyTo: null,
    sender: { id: 1, username: '', avatarUrl: null },
  });
});
