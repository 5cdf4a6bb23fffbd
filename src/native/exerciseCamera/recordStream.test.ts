import { recordStream } from './recordStream';

/** The browser's own, as far as a recording goes. */
class SlowRecorder {
  static isTypeSupported = () => true;
  static latest: SlowRecorder;
  state = 'inactive';
  mimeType = 'video/mp4';
  ondataavailable!: (event: { data: Blob }) => void;
  onstop!: () => void;
  constructor() {
    SlowRecorder.latest = this;
  }
  start() {
    this.state = 'recording';
  }
  stop() {
    this.state = 'inactive';
    this.onstop();
  }
  give(text: string) {
    this.ondataavailable({ data: new Blob([text]) });
  }
}

it.each([
  ['stops with the first picture when it was stopped before', (recorder: SlowRecorder) => recorder.give('picture'), 7],
  ['waits no longer than ten seconds for a picture', () => jest.advanceTimersByTime(10_000), 0],
])('%s', async (_, goOn, size) => {
  jest.useFakeTimers();
  Object.assign(globalThis, { MediaRecorder: SlowRecorder });
  const { recorded, stop } = recordStream({ getVideoTracks: () => [new EventTarget()] } as unknown as MediaStream);
  const recorder = SlowRecorder.latest;
  stop();
  recorder.give('');
  await Promise.resolve();
  expect(recorder.state).toBe('recording');
  goOn(recorder);
  expect((await recorded).size).toBe(size);
  jest.useRealTimers();
});
