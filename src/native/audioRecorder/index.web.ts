/*
 * Records speech in the browser with MediaRecorder. `openMicrophone` gives a stream, null when it
 * is refused, or an error in words for the person; `recordStream` then runs the recorder, a level
 * meter and an interval on that stream. `onstop` ends them, whether `stop` was called or the
 * recording ended by itself, and the promise it resolves keeps the result until `stop` asks for
 * it.
 */
import { measureLevel } from './measureLevel';
import type { AudioRecorder, AudioRecording, RecordingStatus } from './types';

/** The best first: every phone plays AAC, and nearly every one the others. */
const FORMATS = ['audio/mp4;codecs=mp4a.40.2', 'audio/mp4;codecs=opus', 'audio/mp4', 'audio/webm;codecs=opus'];
const BITS_PER_SECOND = 64_000;

const reasons: Record<string, string> = {
  NotFoundError: 'No microphone was found on this device.',
  NotReadableError: 'Another app is using the microphone. Close it, then try again.',
};

async function openMicrophone(): Promise<MediaStream | null> {
  const { mediaDevices } = navigator;
  if (!mediaDevices) throw new Error('The microphone only opens on a secure page (https).');
  try {
    return await mediaDevices.getUserMedia({ audio: { channelCount: 1 } });
  } catch (error) {
    const { name } = error as DOMException;
    if (name === 'NotAllowedError') return null;
    throw new Error(reasons[name] ?? 'The microphone could not be started.', { cause: error });
  }
}

const close = (stream: MediaStream) => stream.getTracks().forEach((track) => track.stop());

function recordStream(stream: MediaStream, onStatus: (status: RecordingStatus) => void): AudioRecording {
  // When none is supported this is undefined, which leaves the choice to the browser.
  const mimeType = FORMATS.find((format) => MediaRecorder.isTypeSupported(format));
  const recorder = new MediaRecorder(stream, { mimeType, audioBitsPerSecond: BITS_PER_SECOND });
  const meter = measureLevel(stream);
  const begunAt = performance.now();
  const durationMs = () => Math.round(performance.now() - begunAt);
  const telling = setInterval(() => onStatus({ durationMs: durationMs(), level: meter.level() }), 100);

  // Comes after `stop`, and by itself when the microphone is taken away.
  const ended = new Promise<{ file: Blob; durationMs: number }>((resolve) => {
    let file = new Blob();
    // `start` gets no time slice, so the whole recording comes as one piece, before `onstop`.
    recorder.ondataavailable = ({ data }) => (file = data);
    recorder.onstop = () => {
      clearInterval(telling);
      meter.close();
      close(stream);
      resolve({ file, durationMs: durationMs() });
    };
  });
  recorder.start();
  return {
    async stop() {
      clearInterval(telling);
      // It is already inactive when the microphone was taken away; the result then waits in
      // `ended`.
      if (recorder.state !== 'inactive') recorder.stop();
      const { file, durationMs } = await ended;
      // The type is the one the recorder really used. Plain `audio/mp4` counts as AAC, while
      // `audio/mp4;codecs=opus` matches neither half of the pattern and counts as Opus.
      return {
        uri: file.size > 0 ? URL.createObjectURL(file) : null,
        durationMs,
        type: recorder.mimeType.startsWith('audio/mp4') ? 'audio/mp4' : 'audio/webm',
        codec: /mp4a|^audio\/mp4$/.test(recorder.mimeType) ? 'aac' : 'opus',
      };
    },
  };
}

export const audioRecorder = {
  async record(onStatus) {
    const stream = await openMicrophone();
    if (!stream) return null;
    try {
      return recordStream(stream, onStatus);
    } catch (error) {
      // The caller gets no recording to stop in this case, so the tracks have to be ended here.
      close(stream);
      throw error;
    }
  },
} satisfies AudioRecorder;
