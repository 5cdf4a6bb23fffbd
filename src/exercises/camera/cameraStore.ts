import { createAccountStore } from '@/core/accountStore';
import { files } from '@/native/files';

interface Clip {
  /** The recorded file; null while there is none. */
  originalVideoUri: string | null;
  originalThumbnailUri: string | null;
  /** In seconds, like the chosen range. */
  duration: number;
  startSec: number;
  endSec: number;
}

interface ClipActions {
  setOriginalVideo(uri: string, duration: number, thumbnailUri?: string | null): void;
  setTrimPoints(startSec: number, endSec: number): void;
  reset(): void;
}

const noClip: Clip = { originalVideoUri: null, originalThumbnailUri: null, duration: 0, startSec: 0, endSec: 0 };

/** The recording on its way from the recorder to the upload. Whoever signs in next must not find it. */
export const useCameraStore = createAccountStore<Clip, ClipActions>(noClip, ({ set }) => ({
  setOriginalVideo(uri, duration, thumbnailUri = null) {
    set({ originalVideoUri: uri, originalThumbnailUri: thumbnailUri, duration, startSec: 0, endSec: duration });
  },
  setTrimPoints: (startSec, endSec) => set({ startSec, endSec }),
  reset: () => set(noClip),
}));

/** For a recording that nobody wants any more: its files go as well. */
export function discardClip(): void {
  const { originalVideoUri, originalThumbnailUri, reset } = useCameraStore.getState();
  reset();
  for (const uri of [originalVideoUri, originalThumbnailUri]) {
    if (uri) files.delete(uri).catch((error: unknown) => console.warn('A recording stays on the device', error));
  }
}
