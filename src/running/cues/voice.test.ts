/*
 * Checks that the voice asks the settings at each utterance instead of remembering them, and that
 * a muted voice still reports progress. The speech engine is mocked, so the calls to it are the
 * evidence.
 */
import { speech } from '@/native/speech';

import { useAudioCuesStore } from './store';
import { createVoice } from './voice';

jest.mock('@/native/speech', () => ({ speech: { speak: jest.fn(), stop: jest.fn() } }));

const speak = jest.mocked(speech.speak);
/**
 * Leaves out the third argument, the begin callback, so that only text and loudness are compared.
 */
const said = () => speak.mock.calls.map(([text, volume]) => [text, volume]);

it('says as much and as loud as the runner wants to hear at that moment', () => {
  const voice = createVoice();
  voice.announce('Paused.');
  useAudioCuesStore.getState().set({ events: false, volume: 'quiet' });
  voice.announce('Resuming.');
  voice.speak('Recovery');
  expect(said()).toEqual([
    ['Paused.', 1],
    ['Recovery', 0.35],
  ]);
});

it('lets a countdown go on in silence', () => {
  speak.mockClear();
  const voice = createVoice();
  const onBegun = jest.fn();
  voice.turn(false);
  voice.speak('Go!', onBegun);
  expect(onBegun).toHaveBeenCalledTimes(1);
  expect(said()).toEqual([]);
});
