/*
 * Presses the buttons of real bubbles against a mocked `audioPlayer`, whose `open` hands back a
 * playback made of mock functions. `Conversation` holds the active message id for all its bubbles,
 * so that one can push another aside. `tell` plays the device's part by calling the listener that
 * the bubble gave to `open`, so a file must have been opened by a press before `tell` or
 * `playbackOf` can be used for it.
 */
import { act, fireEvent, render, screen, within } from '@testing-library/react';
import { useState } from 'react';

import { audioPlayer } from '@/native/audioPlayer';
import type { PlaybackListener } from '@/native/audioPlayer/types';

import type { MessageAttachmentRecord } from '../messages/records';
import { VoiceMessageBubbleComponent } from './VoiceMessageBubbleComponent';

jest.mock('@/native/audioPlayer', () => ({ audioPlayer: { open: jest.fn() } }));

const open = jest.mocked(audioPlayer.open);
/** What was opened for a file, the latest last. */
const playbackOf = (uri: string) => {
  // Calls and results of a mock share their index, so the controls that `open` returned and the
  // listener it got as third argument become one object. For a file never opened the index is -1
  // and the next line throws.
  const place = open.mock.calls.findLastIndex(([opened]) => opened === uri);
  return { ...open.mock.results[place]!.value, ...open.mock.calls[place]![2] } as PlaybackListener &
    Record<'play' | 'pause' | 'seek' | 'setSpeed' | 'close', jest.Mock>;
};
const tell = (uri: string, positionMs: number, isPlaying: boolean, hasFinished = false) =>
  act(() => playbackOf(uri).onStatus({ positionMs, isPlaying, hasFinished }));

const note = (fileUrl: string | null) =>
  ({ durationMs: 10_000, waveform: [], fileUrl }) as Partial<MessageAttachmentRecord> as MessageAttachmentRecord;

const expired = jest.fn();
function Conversation({ files }: { files: (string | null)[] }) {
  const [active, setActive] = useState<string | null>(null);
  return files.map((fileUrl, index) => (
    <div key={index} data-testid={index}>
      <VoiceMessageBubbleComponent
        messageId={`message-${index}`}
        attachment={note(fileUrl)}
        activeMessageId={active}
        onActivate={setActive}
        onPlaybackExpired={expired}
      />
    </div>
  ));
}
const bubble = (index = 0) => within(screen.getByTestId(index));
const press = (name: string, index = 0) => fireEvent.click(bubble(index).getByRole('button', { name }));

beforeEach(() => {
  jest.clearAllMocks();
  // Each `open` makes new functions, so the calls counted for one playback don't mix with those of
  // another.
  open.mockImplementation(() => ({
    play: jest.fn(),
    pause: jest.fn(),
    seek: jest.fn(),
    setSpeed: jest.fn(),
    close: jest.fn(),
  }));
});

it('loads nothing before it is played, then plays at the chosen speed from the beginning', () => {
  render(<Conversation files={['a']} />);
  press('Speed 1×');
  fireEvent.keyDown(bubble().getByRole('slider'), { key: 'ArrowRight' });
  expect(bubble().getByText('0:01')).toBeTruthy();
  expect(open).not.toHaveBeenCalled();

  press('Play voice message');
  expect(open).toHaveBeenCalledWith('a', 1.5, expect.anything());
  tell('a', 0, true);
  expect(bubble().getByText('0:00')).toBeTruthy();

  // At position 0 and not playing, the bubble shows the whole length again, 0:10 instead of 0:00.
  tell('a', 0, false, true);
  expect(bubble().getByText('0:10')).toBeTruthy();
  press('Play voice message');
  // One call after two presses: the first press only opened the file, and the second uses the same
  // playback again.
  expect(playbackOf('a').play).toHaveBeenCalledTimes(1);
});

it('pauses a note when another one is played, also one that still loads', () => {
  render(<Conversation files={['a', 'b', 'c']} />);
  press('Play voice message', 0);
  tell('a', 3000, true);
  press('Play voice message', 1);
  expect(playbackOf('a').pause).toHaveBeenCalled();
  // No status has come for `b` yet, so it still loads when `c` takes over, and the pause must
  // reach it all the same.
  press('Play voice message', 2);
  expect(playbackOf('b').pause).toHaveBeenCalled();
  expect(playbackOf('c').pause).not.toHaveBeenCalled();
});

it('asks for the file anew at each failure, and can be tried again', () => {
  render(<Conversation files={['a']} />);
  for (const times of [1, 2]) {
    press('Play voice message');
    act(() => playbackOf('a').onFailure());
    expect(expired).toHaveBeenCalledTimes(times);
    expect(open).toHaveBeenCalledTimes(times);
  }
});

it('starts anew with another file, and waits for a missing one', () => {
  const { rerender } = render(<Conversation files={['a']} />);
  press('Play voice message');
  tell('a', 3000, true);
  // The message id stays `message-0`, so the bubble isn't mounted anew and has to notice the other
  // file itself.
  rerender(<Conversation files={['b']} />);
  expect(playbackOf('a').close).toHaveBeenCalled();
  expect(bubble().getByText('0:10')).toBeTruthy();

  rerender(<Conversation files={[null]} />);
  press('Play voice message');
  expect(open).toHaveBeenCalledTimes(1);
});
