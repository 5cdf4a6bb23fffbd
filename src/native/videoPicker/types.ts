export interface PickedVideo {
  uri: string;
  fileName?: string;
  mimeType?: string;
  width?: number;
  height?: number;
  durationMs?: number;
}

/** Lets the user choose a video of the device. Null when the user changes their mind. */
export type PickVideo = (options?: { editing?: boolean }) => Promise<PickedVideo | null>;
