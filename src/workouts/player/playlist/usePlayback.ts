import { useEffect, useEffectEvent, useState } from 'react';

import { subscribeConnectivity } from '@/core/connectivity';
import { videoFit } from '@/exercises/film/videoFit';
import type { VideoLoadInfo } from '@/native/videoView/playlistView.types';
import type { VideoPlaybackStatus } from '@/native/videoView/types';

import type { PlaylistSlot } from './slots';
import { noFailures, type ResolvedPlaylistSource } from './useResolvedWorkoutPlaylistSource';

/** How far the current slot's film has come. */
interface Playback {
  slotKey: string | undefined;
  /** The film shows a picture of its own. */
  hasPicture: boolean;
  /** A spinner is due, unless that ends soon. */
  isWaiting: boolean;
  /** There is nothing left to play it from. */
  hasFailed: boolean;
  /** Another one begins the film anew. */
  attempt: number;
}

const beginning = (slotKey: string | undefined): Playback => ({
  slotKey,
  hasPicture: false,
  isWaiting: true,
  hasFailed: false,
  attempt: 0,
});

/** What the view tells about the current film decides on what lies over it, and on what it is played from. */
export function usePlayback(slot: PlaylistSlot | undefined) {
  const { slotKey, meta } = slot ?? {};
  const [playback, setPlayback] = useState(() => beginning(slotKey));
  const [fits, setFits] = useState<Record<string, 'cover' | 'contain'>>({});
  // The same exercise can come twice in a row: what failed for the first is not tried again for the second.
  const film = `${meta?.id} ${meta?.hlsUrl}`;
  const [failed, setFailed] = useState({ film, failures: noFailures });

  if (playback.slotKey !== slotKey) setPlayback(beginning(slotKey));
  if (failed.film !== film) setFailed({ film, failures: noFailures });

  const update = (change: Partial<Playback>) =>
    setPlayback((now) => {
      const isSame = Object.entries(change).every(([name, value]) => now[name as keyof Playback] === value);
      return isSame || now.slotKey !== slotKey ? now : { ...now, ...change };
    });

  const tryAgain = useEffectEvent((isOnline: boolean) => {
    if (!isOnline || !playback.hasFailed) return;
    setFailed({ film, failures: noFailures });
    setPlayback({ ...beginning(slotKey), attempt: playback.attempt + 1 });
  });
  useEffect(() => subscribeConnectivity((isOnline) => tryAgain(isOnline)), []);

  return {
    ...playback,
    fit: fits[slotKey ?? ''] ?? 'cover',
    failures: failed.failures,

    showPicture({ naturalSize }: VideoLoadInfo) {
      setFits((known) => ({ ...known, [slotKey ?? '']: videoFit(naturalSize) }));
      update({ hasPicture: true, isWaiting: false });
    },

    follow({ isLoaded, isPlaying, isBuffering, shouldPlay, positionMillis = 0 }: VideoPlaybackStatus) {
      if (!isLoaded) return;
      const hasBegun = isPlaying || positionMillis > 0;
      update({ isWaiting: !hasBegun && (shouldPlay || (isBuffering && !playback.hasPicture)) });
    },

    fail({ usingHls, sourceUri, rawHlsUrl, videoUrl }: ResolvedPlaylistSource, error: unknown) {
      // Without its signature, which opens the film to everybody.
      const address = sourceUri?.split('?')[0] ?? 'asset';
      console.warn('Workout player video failed to load', {
        index: slot?.index,
        id: meta?.id,
        usingHls,
        address,
        error,
      });
      if (!usingHls || !videoUrl) return update({ isWaiting: false, hasFailed: true });
      update({ hasPicture: false, isWaiting: true });
      const { localHlsFailed } = failed.failures;
      const isRemote = !rawHlsUrl || !sourceUri || sourceUri === rawHlsUrl;
      const failures =
        localHlsFailed || isRemote ? { localHlsFailed, hlsFailed: true } : { ...noFailures, localHlsFailed: true };
      setFailed({ film, failures });
    },
  };
}
