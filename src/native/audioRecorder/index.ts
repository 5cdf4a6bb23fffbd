/*
 * Records AAC speech through expo-audio. The order counts: permission, an audio mode that allows
 * recording, preparing, and only then recording. A failed start of the recorder and `stop` both
 * end in `close`, which releases the recorder and brings back the mode for playing. In between, an
 * interval passes on length and level.
 */
import {
  AudioModule,
  AudioQuality,
  IOSOutputFormat,
  requestRecordingPermissionsAsync,
  setAudioModeAsync,
  type RecordingOptions,
} from 'expo-audio';

import { prepareToPlay } from '../audioPlayer/prepareToPlay';
import type { AudioRecorder } from './types';

/**
 * Android's limit of 5 MiB comes to about 655 seconds at 64,000 bits a second, counting the sound
 * alone.
 */
const OPTIONS: RecordingOptions = {
  isMeteringEnabled: true,
  extension: '.m4a',
  sampleRate: 44_100,
  numberOfChannels: 1,
  bitRate: 64_000,
  android: { outputFormat: 'mpeg4', audioEncoder: 'aac', maxFileSize: 5 * 1024 * 1024 },
  ios: {
    outputFormat: IOSOutputFormat.MPEG4AAC,
    audioQuality: AudioQuality.MEDIUM,
    linearPCMBitDepth: 16,
    linearPCMIsBigEndian: false,
    linearPCMIsFloat: false,
  },
  web: {},
};

export const audioRecorder = {
  async record(onStatus) {
    const { granted } = await requestRecordingPermissionsAsync();
    if (!granted) return null;
    await setAudioModeAsync({
      allowsRecording: true,
      playsInSilentMode: true,
      shouldPlayInBackground: false,
      interruptionMode: 'duckOthers',
    });
    const recorder = new AudioModule.AudioRecorder(OPTIONS);
    const close = async () => {
      recorder.release();
      await prepareToPlay();
    };
    try {
      await recorder.prepareToRecordAsync(OPTIONS);
      recorder.record();
    } catch (error) {
      await close();
      throw error;
    }
    const telling = setInterval(() => {
      const { canRecord, durationMillis, metering } = recorder.getStatus();
      if (canRecord) onStatus({ durationMs: durationMillis, level: metering });
    }, 100);
    return {
      async stop() {
        clearInterval(telling);
        try {
          // Read before stopping. When it is 0, the note recorder takes the last length it was
          // told instead.
          const { durationMillis: durationMs } = recorder.getStatus();
          // Android answers how it ended, which the types don't know, and names no file when there is nothing in it.
          const ended = (await recorder.stop()) as { url?: string } | undefined;
          // An answer without `url` gives null; only without any answer does the recorder's own
          // `uri` count.
          return { uri: (ended ? ended.url : recorder.uri) ?? null, durationMs, type: 'audio/mp4', codec: 'aac' };
        } finally {
          // Also after a failed stop, or the recorder would stay unreleased and the mode set for
          // recording.
          await close();
        }
      },
    };
  },
} satisfies AudioRecorder;
