import { createAccountStore } from '@/core/accountStore';
import { logFailure } from '@/core/logFailure';
import { getActiveViewerScope } from '@/core/session/viewer';
import { files } from '@/native/files';
import { keyValue } from '@/native/keyValue';

interface Clip {
  /** The recorded file; null while there is none. */
  originalVideoUri: string | null;
  originalThumbnailUri: string | null;
  /** In seconds, like the chosen range. */
  duration: number;
  startSec: number;
  endSec: number;
  title: string;
  caption: string;
}

interface ClipActions {
  setOriginalVideo(uri: string, duration: number, thumbnailUri?: string | null): void;
  setTrimPoints(startSec: number, endSec: number): void;
  setTexts(texts: Partial<Pick<Clip, 'title' | 'caption'>>): void;
  reset(): void;
  /** Brings back a recording that was left unfinished, unless there is one. Gives whether there is one then. */
  load(): Promise<boolean>;
}

const noClip: Clip = {
  originalVideoUri: null,
  originalThumbnailUri: null,
  duration: 0,
  startSec: 0,
  endSec: 0,
  title: '',
  caption: '',
};

const keyOf = () => `exercises.recording.${getActiveViewerScope()}`;

async function readKept(): Promise<Clip | null> {
  try {
    const kept = JSON.parse((await keyValue.getItem(keyOf())) ?? 'null') as Clip | null;
    return kept?.originalVideoUri && (await files.info(kept.originalVideoUri)).exists ? { ...noClip, ...kept } : null;
  } catch (error) {
    logFailure('The unfinished recording could not be read', error);
    return null;
  }
}

/**
 * The recording on its way from the recorder to the upload. The device keeps it, since a page can be closed and a phone
 * can run out of power; whoever signs in next doesn't find it.
 */
export const useCameraStore = createAccountStore<Clip, ClipActions>(noClip, ({ get, set, isCurrent }) => {
  const change = (changes: Partial<Clip>) => {
    const { originalVideoUri, originalThumbnailUri, duration, startSec, endSec, title, caption } = get();
    const clip = { originalVideoUri, originalThumbnailUri, duration, startSec, endSec, title, caption, ...changes };
    set(clip);
    if (!isCurrent()) return;
    const keeping = clip.originalVideoUri
      ? keyValue.setItem(keyOf(), JSON.stringify(clip))
      : keyValue.removeItem(keyOf());
    keeping.catch((error: unknown) => logFailure('The recording lasts only as long as the page', error));
  };
  return {
    setOriginalVideo(uri, duration, thumbnailUri = null) {
      change({ ...noClip, originalVideoUri: uri, originalThumbnailUri: thumbnailUri, duration, endSec: duration });
    },
    setTrimPoints: (startSec, endSec) => change({ startSec, endSec }),
    setTexts: change,
    reset: () => change(noClip),
    async load() {
      const kept = get().originalVideoUri ? null : await readKept();
      if (kept && !get().originalVideoUri) set(kept);
      return get().originalVideoUri !== null;
    },
  };
});

/** For who leaves the camera: a back key is soon pressed by mistake, so the device keeps the recording and offers it. */
export const putClipAside = (): void => useCameraStore.setState(noClip);

/** For a recording that nobody wants any more: its files go as well. */
export function discardClip(): void {
  const clip = useCameraStore.getState();
  clip.reset();
  deleteFilesOf(clip);
}

/** For a recording that another one has replaced. */
export function deleteFilesOf({ originalVideoUri, originalThumbnailUri }: Clip): void {
  for (const uri of [originalVideoUri, originalThumbnailUri]) {
    if (uri) files.delete(uri).catch((error: unknown) => console.warn('A recording stays on the device', error));
  }
}
