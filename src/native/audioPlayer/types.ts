export interface PlaybackStatus {
  positionMs: number;
  isPlaying: boolean;
  /** It has just come to its end, and stands at its beginning again. */
  hasFinished: boolean;
}

/** Nothing is told any more once it is closed. */
export interface PlaybackListener {
  /** Every 100 ms while it plays, and whenever it begins or pauses; not before the file is there. */
  onStatus(status: PlaybackStatus): void;
  /** The file can't be loaded or played. */
  onFailure(): void;
}

export interface AudioPlayback {
  play(): void;
  pause(): void;
  seek(positionMs: number): void;
  /** 2 is twice as fast. Voices keep their pitch. */
  setSpeed(speed: number): void;
  close(): void;
}

export interface AudioPlayer {
  /** Loads the file and plays it as soon as it can; pauses with the app. Whoever opens it closes it. */
  open(uri: string, speed: number, listener: PlaybackListener): AudioPlayback;
}
