/*
 * Drives a note recorder against a mocked device, above all where start, stop, cancel and abandon
 * overlap. `newMicrophone` plays the device: a test decides when permission comes, sends levels
 * through `tell` and can hold back the closing. Every test gets a new microphone and recorder, and
 * `shown` holds the state reported last.
 */
import { audioRecorder } from '@/native/audioRecorder';
import type { AudioRecorder, RecordedAudio, RecordingStatus } from '@/native/audioRecorder/types';

import { createNoteRecorder, IDLE, peakFromMetering, type RecorderState } from './noteRecorder';

jest.mock('@/native/audioRecorder', () => ({ audioRecorder: { record: jest.fn() } }));

/** Something that happens when the test says so. */
function later<Value>() {
  let resolve!: (value: Value) => void;
  // A promise runs its function at once, so `resolve` is set before it is returned.
  const promise = new Promise<Value>((done) => (resolve = done));
  return { promise, resolve };
}

/** A microphone whose person and device take their time. */
function newMicrophone() {
  const recorded: RecordedAudio = { uri: 'blob:note', durationMs: 2000, type: 'audio/webm', codec: 'opus' };
  const stop = jest.fn(async () => recorded);
  let tell = (_: RecordingStatus) => {};
  const allow = later<boolean>();
  jest.mocked<AudioRecorder>(audioRecorder).record.mockImplementation(async (onStatus) => {
    tell = onStatus;
    // A refusal is null instead of a recording.
    return (await allow.promise) ? { stop } : null;
  });
  // Wrapped, because `tell` is replaced once `record` is called; handed out directly, it would
  // stay the empty function.
  return { recorded, stop, allow, tell: (status: RecordingStatus) => tell(status) };
}

let shown: RecorderState;
let microphone: ReturnType<typeof newMicrophone>;
let recorder: ReturnType<typeof createNoteRecorder>;
beforeEach(() => {
  jest.clearAllMocks();
  shown = IDLE;
  microphone = newMicrophone();
  recorder = createNoteRecorder((state) => (shown = state));
});

async function record() {
  const started = recorder.start();
  // Must come before the wait below, which would otherwise never end.
  microphone.allow.resolve(true);
  await started;
}

// What is no finite number gets 18. Very quiet levels still give 4, and those above 0 dB stop at
// 100.
it.each([
  [undefined, 18],
  [NaN, 18],
  [-Infinity, 18],
  [-70, 4],
  [-30, 50],
  [3, 100],
])('draws a level of %s dB as %s', (level, peak) => expect(peakFromMetering(level)).toBe(peak));

it('gives the note with its last 48 levels', async () => {
  await record();
  // Only the last of 100 levels is 0 dB, so the kept 48 must be 47 times 50 and then 100. The
  // draft's length is the 2000 ms the device gives at the end, not the 10,000 told on the way.
  for (let tenth = 1; tenth <= 100; tenth++)
    microphone.tell({ durationMs: tenth * 100, level: tenth === 100 ? 0 : -30 });
  expect(shown).toMatchObject({ recording: true, starting: false, durationMs: 10_000 });

  const draft = await recorder.stop();
  expect(draft).toEqual({
    uri: 'blob:note',
    name: 'voice-message.webm',
    type: 'audio/webm',
    kind: 'voice',
    codec: 'opus',
    durationMs: 2000,
    waveform: [...Array(47).fill(50), 100],
  });
  expect(shown).toEqual(IDLE);
});

// The first case lacks its file too, so it shows that the length is judged before the file. The
// second keeps its 2000 ms.
it.each<[string, Partial<RecordedAudio>, string]>([
  ['too short', { durationMs: 349, uri: null }, 'Hold the microphone a little longer.'],
  ['empty', { uri: null }, 'The voice recording could not be saved.'],
])('says so when the recording is %s', async (_, ended, reason) => {
  await record();
  // `stop` gives out this same object, so the change reaches the recorder.
  Object.assign(microphone.recorded, ended);
  await expect(recorder.stop()).rejects.toThrow(reason);
  expect(shown).toEqual(IDLE);
});

it('closes a microphone that opens after the finger has gone', async () => {
  const started = recorder.start();
  // Called while permission is still awaited: there is nothing to close yet, but the microphone
  // that opens later must be closed.
  const stopped = recorder.stop(true);
  microphone.allow.resolve(true);
  await started;
  expect(await stopped).toBeUndefined();
  expect(microphone.stop).toHaveBeenCalledTimes(1);
  expect(shown).toEqual(IDLE);
});

it('tells who presses that the microphone is not allowed, and who lets go that there is no note', async () => {
  const started = recorder.start();
  const [stopped, cancelled] = [recorder.stop(), recorder.stop(true)];
  microphone.allow.resolve(false);
  await expect(started).rejects.toThrow('Microphone permission is required for voice messages.');
  await expect(stopped).rejects.toThrow('Could not start voice recording.');
  expect(await cancelled).toBeUndefined();
  expect(shown).toEqual(IDLE);
});

it('drops a note that is cancelled while it is being finished', async () => {
  await record();
  // Not awaited, so that the cancel arrives while this stop is still at work.
  const stopped = recorder.stop();
  await recorder.stop(true);
  expect(await stopped).toBeUndefined();
});

it('opens the microphone again only when it has been closed', async () => {
  await record();
  const closed = later<RecordedAudio>();
  microphone.stop.mockReturnValueOnce(closed.promise);
  const first = recorder.stop();
  const second = recorder.start();
  // Gives the second start a turn, in which opening too early would raise the count.
  await Promise.resolve();
  expect(audioRecorder.record).toHaveBeenCalledTimes(1);

  closed.resolve(microphone.recorded);
  await second;
  expect(await first).toMatchObject({ uri: 'blob:note' });
  // The end of the first note must not set the second one's state back to idle.
  expect(shown.recording).toBe(true);
});

describe('when its screen goes away', () => {
  it('closes the microphone', async () => {
    await record();
    await recorder.abandon();
    expect(microphone.stop).toHaveBeenCalledTimes(1);
  });

  it('still finishes a note that was let go', async () => {
    await record();
    const stopped = recorder.stop();
    // Unlike a cancel at this point, this leaves the note to whoever awaits the stop.
    await recorder.abandon();
    expect(await stopped).toMatchObject({ uri: 'blob:note' });
  });
});
