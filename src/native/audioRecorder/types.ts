export interface RecordingStatus {
  durationMs: number;
  /** In decibels below the loudest, which is 0; missing where the device doesn't tell. */
  level?: number;
}

export interface RecordedAudio {
  /** A local file; null when there is nothing in it. */
  uri: string | null;
  durationMs: number;
  type: 'audio/mp4' | 'audio/webm';
  codec: 'aac' | 'opus';
}

export interface AudioRecording {
  /** Closes the microphone, also when it rejects. Nothing is told from then on. */
  stop(): Promise<RecordedAudio>;
}

export interface AudioRecorder {
  /**
   * Records speech, small enough to send, and tells every 100 ms how it goes. Asks the person for the microphone unless
   * that is settled, and gives null when it isn't allowed.
   *
   * When another app takes the microphone, the recording ends there, and `stop` gives what it has.
   */
  record(onStatus: (status: RecordingStatus) => void): Promise<AudioRecording | null>;
}
