/*
 * Checks that a voice note silenced by leaving the app, or by a call during which the app is left,
 * stays silent until somebody plays it again. A fake phone takes the place of expo-audio and, like
 * Android, resumes what it has interrupted itself. The test drives the real `audioPlayer` against
 * it, and the mocked AppState listener lets the fake announce leaving and returning.
 */
import { AppState } from 'react-native';

import { audioPlayer } from '.';

/**
 * Jest lifts `jest.mock` above the imports and lets its factory use outer variables only if their
 * names begin with `mock`. Each Phone puts its own functions in here.
 */
const mockPhone = { open: () => ({}), setMode(_: { shouldPlayInBackground: boolean }) {} };
jest.mock('expo-audio', () => ({
  createAudioPlayer: () => mockPhone.open(),
  setAudioModeAsync: async (mode: never) => mockPhone.setMode(mode),
}));

/** As Android has it: what the system has paused, it plays on by itself. */
class Phone {
  isPlaying = false;
  private isInterrupted = false;
  private playsInBackground = false;
  private tell = (_: object) => {};

  readonly player = {
    addListener: (_: string, listener: (status: object) => void) => {
      this.tell = listener;
      return { remove() {} };
    },
    setPlaybackRate() {},
    play: () => this.set(true),
    pause: () => this.set(false),
  };

  constructor() {
    mockPhone.open = () => this.player;
    mockPhone.setMode = ({ shouldPlayInBackground }) => (this.playsInBackground = shouldPlayInBackground);
  }
  private set(isPlaying: boolean) {
    if (this.isPlaying === isPlaying) return;
    this.isPlaying = isPlaying;
    this.tell({ isLoaded: true, playing: isPlaying, currentTime: 1 });
  }
  interrupt() {
    this.isInterrupted = this.isPlaying;
    this.set(false);
  }
  goOn() {
    if (this.isInterrupted) this.set(true);
    this.isInterrupted = false;
  }
  leaveApp() {
    if (!this.playsInBackground) this.interrupt();
    tellApp('background');
  }
  openApp() {
    if (!this.playsInBackground) this.goOn();
    // Read before the app hears of its return, so it shows what the system alone has started.
    const wasPlaying = this.isPlaying;
    tellApp('active');
    return wasPlaying;
  }
}

let tellApp = (_: string) => {};

test('a voice note plays again only when somebody wants it, after a return to the app and after a call', async () => {
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_, listener) => {
    tellApp = listener as typeof tellApp;
    return { remove() {} } as never;
  });
  const phone = new Phone();
  const states: boolean[] = [];
  const note = audioPlayer.open('file:///note.m4a', 1, {
    onStatus: ({ isPlaying }) => states.push(isPlaying),
    onFailure() {},
  });
  // The player begins only after the promise of the audio mode has settled.
  await new Promise(setImmediate);
  expect(phone.isPlaying).toBe(true);

  phone.leaveApp();
  expect(phone.isPlaying).toBe(false);
  expect(phone.openApp()).toBe(false);

  note.play();
  phone.interrupt();
  phone.leaveApp();
  // The phone plays on, the listener finds that unwanted and pauses at once, so the last state
  // told is false.
  phone.goOn();
  expect(phone.isPlaying).toBe(false);
  expect(states.at(-1)).toBe(false);

  note.play();
  phone.interrupt();
  // Here the app was not left during the call, so the note is still wanted and may go on.
  phone.goOn();
  expect(phone.isPlaying).toBe(true);
});
