/** Silence is no number in decibels. */
const SILENCE = 1e-8;

/** How loud a stream is at its loudest in the last tenth of a second, in decibels: 0 and below. */
export function measureLevel(stream: MediaStream) {
  const context = new AudioContext();
  const analyser = new AnalyserNode(context, { fftSize: 4096 });
  const samples = new Float32Array(analyser.fftSize);
  context.createMediaStreamSource(stream).connect(analyser);
  return {
    level() {
      analyser.getFloatTimeDomainData(samples);
      const loudest = samples.reduce((peak, sample) => Math.max(peak, Math.abs(sample)), SILENCE);
      return 20 * Math.log10(loudest);
    },
    close: () => void context.close(),
  };
}
