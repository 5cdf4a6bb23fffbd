import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { findServer, subscribeConnectivity } from '@/core/connectivity';
import { Button } from '@/shell/widgets/Button';

import { hlsSegmentCacheKeyForExercise } from '../hls/cacheKey';
import { useCachedHlsUri } from '../hls/useCachedHlsUri';
import type { Exercise } from '../records';
import { WorkoutVideoPlayer } from '../widgets/WorkoutVideoPlayer';
import { STORED_BEGINNING } from './storedBeginning';
import { videoFit } from './videoFit';
import { LateSpinner } from './LateSpinner';

export interface FilmProps {
  exercise: Exercise;
  isPlaying: boolean;
  isMuted: boolean;
  /** Whether the film shows a picture of its own, or what lies over it is still needed. */
  onPicture(hasPicture: boolean): void;
}

/** Plays an exercise in a loop: its stream, or the progressive film where that fails or is missing. */
export function Film({ exercise, isPlaying, isMuted, onPicture }: FilmProps) {
  const [hasStreamFailed, setHasStreamFailed] = useState(false);
  const [hasFailed, setHasFailed] = useState(false);
  const [isWaiting, setIsWaiting] = useState(true);
  const [fit, setFit] = useState(videoFit());
  /** A copy that is stored while the film plays is for the next time: changing over would interrupt it. */
  const [startedUri, setStartedUri] = useState<string>();

  const streamUri = useCachedHlsUri(exercise.hlsUrl, {
    ...STORED_BEGINNING,
    download: true,
    cacheKey: hlsSegmentCacheKeyForExercise(exercise),
  });
  const isStream = exercise.hlsUrl !== null && !hasStreamFailed;
  const uri = isStream ? (startedUri ?? streamUri) : exercise.videoUrl;

  const leave = useEffectEvent(() => onPicture(false));
  useEffect(() => () => leave(), []);

  const handleError = (error: unknown) => {
    // Without its signature, which opens the film to everybody.
    const address = uri?.split('?')[0];
    console.warn('Single player video failed to load', { exercise: exercise.id, isStream, address, error });
    onPicture(false);
    setIsWaiting(true);
    if (isStream && exercise.videoUrl) setHasStreamFailed(true);
    else setHasFailed(true);
  };
  const tryAgain = () => {
    setHasFailed(false);
    setHasStreamFailed(false);
    setStartedUri(undefined);
  };

  if (hasFailed) return <FailedFilm onTryAgain={tryAgain} />;
  return (
    <>
      {uri && (
        <WorkoutVideoPlayer
          key={isStream ? 'stream' : 'film'}
          source={{ uri }}
          shouldPlay={isPlaying}
          isLooping
          isMuted={isMuted}
          resizeMode={fit}
          pointerEvents="none"
          style={styles.filling}
          onReadyForDisplay={({ naturalSize }) => {
            setFit(videoFit(naturalSize));
            if (isStream) setStartedUri(uri);
            setIsWaiting(false);
            onPicture(true);
          }}
          onError={handleError}
          onPlaybackStatusUpdate={(status) => {
            if (status.isLoaded) setIsWaiting(status.isBuffering || (status.shouldPlay && !status.isPlaying));
          }}
        />
      )}
      {isWaiting && (
        <View style={[styles.filling, styles.over]}>
          <LateSpinner />
        </View>
      )}
    </>
  );
}

/** Tries again by itself when there is reception. */
function FailedFilm({ onTryAgain }: { onTryAgain(): void }) {
  const tryAgain = useEffectEvent(onTryAgain);
  useEffect(() => {
    // Where only the server was away, the device had its network all along, and would tell of nothing.
    void findServer();
    return subscribeConnectivity((isOnline) => {
      if (isOnline) tryAgain();
    });
  }, []);
  return (
    <View style={[styles.filling, styles.over]}>
      <Button label="Try again" kind="quiet" icon="refresh" onPress={onTryAgain} />
    </View>
  );
}

const styles = StyleSheet.create({
  filling: { position: 'absolute', inset: 0 },
  /** Over the picture that lies over the film. */
  over: { zIndex: 1, alignItems: 'center', justifyContent: 'center' },
});
