/*
 * Lets the viewer pick a video, opens the upload dialog for the entry and runs the upload, whose
 * reports become the progress, status and problem that the hook returns. `start` makes the upload
 * and `retry` runs the same one again.
 */
import { useRef, useState } from 'react';

import { reasonOf } from '@/core/api/apiError';
import { isEndedBySession } from '@/core/api/client';
import { pickVideo } from '@/native/mediaPicker';
import { appAlert } from '@/shell/dialog/appAlert';

import { openPlayers } from '../openPlayers';
import { usePlayerStore } from '../state';
import { createEntryUpload, type EntryUpload } from './entryUpload';

const FAILED = 'Failed to upload exercise video.';

interface ShownUpload {
  /** In per cent. */
  progress: number;
  status: string;
  /** Why it has ended; empty while it runs. */
  problem: string;
}

/** Uploads a video for an entry while its dialog shows how far it is. It goes on for who leaves the player meanwhile. */
export function useEntryUpload() {
  const player = usePlayerStore();
  const [shown, setShown] = useState<ShownUpload>({ progress: 0, status: '', problem: '' });
  // Kept between renders so that another try goes on with the upload that failed, without picking
  // again. Nothing drawn reads it.
  const upload = useRef<EntryUpload>(undefined);
  // Status and progress are reported separately, so each is merged: a progress of 40 leaves the
  // status text as it was.
  const show = (change: Partial<ShownUpload>) => setShown((before) => ({ ...before, ...change }));

  const run = async () => {
    setShown({ progress: 0, status: 'Preparing upload...', problem: '' });
    try {
      await upload.current?.({ onStatus: (status) => show({ status }), onProgress: (progress) => show({ progress }) });
      player.getState().closeDialog();
    } catch (error) {
      console.warn('Failed to upload exercise video', error);
      // The dialog can tell of a failure only while its player is open. After that an alert does,
      // except where the end of the session was the cause.
      if (openPlayers.has(player)) show({ problem: reasonOf(error, FAILED) });
      else if (!isEndedBySession(error)) appAlert(FAILED, reasonOf(error, FAILED));
    }
  };

  const start = async (key: string) => {
    try {
      const picked = await pickVideo({ editing: true });
      // Without a pick, the dialog that was open stays.
      if (!picked?.uri) return;
      upload.current = createEntryUpload(player, key, picked.uri);
      player.getState().openDialog({ name: 'upload', key });
      await run();
    } catch (error) {
      // `run` catches its own failures, so what arrives here happened before the upload began.
      console.warn('Failed to pick a video', error);
      appAlert(FAILED, reasonOf(error, FAILED));
    }
  };
  return { ...shown, start, retry: run };
}
