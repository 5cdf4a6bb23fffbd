export interface PickedFile {
  uri: string;
  fileName?: string;
  mimeType?: string;
  width?: number;
  height?: number;
  /** Of a video; missing when this device can't read it. */
  durationMs?: number;
}

export interface PickedMedia extends PickedFile {
  type: 'image' | 'video';
}

export interface MediaLimits {
  /** How many the system's dialog offers to choose. Some know no such number, and give more. */
  count: number;
  videoSeconds: number;
}

export interface MediaPick {
  /** In the order in which they were chosen; none when the user changes their mind. */
  media: PickedMedia[];
  /** How many videos are left out because of their length. */
  tooLong: number;
  /** Videos that are left out because this device can't read them. A photo shows it only when it is prepared. */
  unreadable: PickedMedia[];
}

/** Lets the user choose a video of the device. Null when the user changes their mind. */
export type PickVideo = (options?: { editing?: boolean }) => Promise<PickedFile | null>;

/**
 * Lets the user choose a photo of the device and, unless it is wanted `whole`, cut it where the system can. `quality`
 * goes from 0 to 1. Null when the user changes their mind. Rejects for what is no photo, unless it is wanted `whole` or
 * `square`: then `preparePhoto` does.
 */
export type PickPhoto = (options: { quality: number; square?: boolean; whole?: boolean }) => Promise<PickedFile | null>;

/** Asks whether photos and videos may be read, where that needs a permission. */
export type RequestLibraryAccess = () => Promise<boolean>;

/** Lets the user choose photos and videos, and leaves out videos that are too long. */
export type PickMedia = (limits: MediaLimits) => Promise<MediaPick>;

/** Opens a picker for a place of the app, which can take what gets lost on its way there. */
export type PickFor = <Picked>(place: string, pick: () => Promise<Picked>) => Promise<Picked>;

/** What was picked for the place while the system had ended the app's window; otherwise nothing. */
export type TakeLostPick = (place: string) => Promise<PickedMedia[]>;
