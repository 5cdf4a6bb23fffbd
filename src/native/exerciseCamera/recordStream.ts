const BITS_PER_SECOND = 5_000_000;
/** The best first. Left to itself, the browser may take VP8, which changes the colours of large pictures. */
const FORMATS = [
  'video/mp4;codecs=avc1.640028,mp4a.40.2',
  'video/mp4;codecs=avc1.640028,opus',
  'video/webm;codecs=vp9,opus',
];
/** A clip has a minute at most. A camera that somebody forgot must not fill the device. */
const MAX_SECONDS = 5 * 60;

/** A busy device takes a moment until its first picture, without which there is no video. */
const LONGEST_START_MS = 10_000;

export interface StreamRecording {
  /** Comes after `stop`, and also when the camera is lost or the time is up. */
  recorded: Promise<Blob>;
  stop(): void;
}

export function recordStream(stream: MediaStream): StreamRecording {
  const recorder = new MediaRecorder(stream, {
    mimeType: FORMATS.find((format) => MediaRecorder.isTypeSupported(format)),
    videoBitsPerSecond: BITS_PER_SECOND,
  });
  const parts: Blob[] = [];
  const stop = () => {
    if (recorder.state !== 'inactive') recorder.stop();
  };
  const timer = setTimeout(stop, MAX_SECONDS * 1000);
  // Another app may take the camera at any time; the microphone alone would go on.
  stream.getVideoTracks()[0]!.addEventListener('ended', stop);
  const begun = new Promise<void>((resolve) => {
    recorder.ondataavailable = ({ data }) => {
      parts.push(data);
      if (data.size > 0) resolve();
    };
    setTimeout(resolve, LONGEST_START_MS);
  });
  const recorded = new Promise<Blob>((resolve) => {
    recorder.onstop = () => {
      clearTimeout(timer);
      resolve(new Blob(parts, { type: recorder.mimeType }));
    };
  });
  // In parts, the browser can move what is there out of its memory.
  recorder.start(1000);
  return { recorded, stop: () => void begun.then(stop) };
}
