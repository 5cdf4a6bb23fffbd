import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { subscribeConnectivity } from '@/core/connectivity';
import { LateSpinner } from '@/exercises/film/LateSpinner';
import { videoFit } from '@/exercises/film/videoFit';
import { hlsSegmentCacheKeyForExercise } from '@/exercises/hls/cacheKey';
import { useCachedHlsUri } from '@/exercises/hls/useCachedHlsUri';
import { STORED_BEGINNING } from '@/exercises/film/storedBeginning';
import { WorkoutVideoPlayer } from '@/exercises/widgets/WorkoutVideoPlayer';

import type { ExerciseClip } from '../records';

/** For `videoFit`: clips fill the screen more readily than the players, whose films are looked at closely. */
export const WIDEST_FILLING_CLIP = 0.85;
/** A picture stands there already. */
const SPINNER_DELAY_MS = 500;

export interface ClipFilmProps {
  clip: ExerciseClip;
  /** The others lie ready. */
  isActive: boolean;
  isPaused: boolean;
  isMuted: boolean;
  speed: number;
  /** Whether the film shows a picture of its own. */
  onPicture(hasPicture: boolean): void;
}

/** Where the film comes from, the best first: each stands in when the one before it fails. */
type Source = 'stored stream' | 'stream' | 'film' | 'none';

/** Plays a clip in a loop. */
export function ClipFilm({ clip, isActive, isPaused, isMuted, speed, onPicture }: ClipFilmProps) {
  const first = clip.hlsUrl ? 'stored stream' : 'film';
  const [source, setSource] = useState<Source>(first);
  /** What plays goes on: a copy that is stored meanwhile, or a new address after a refresh, is for the next time. */
  const [startedUri, setStartedUri] = useState<string | null>(null);
  const [isWaiting, setIsWaiting] = useState(true);
  const [fit, setFit] = useState(videoFit());
  const storedUri = useCachedHlsUri(clip.hlsUrl, {
    ...STORED_BEGINNING,
    download: true,
    cacheKey: hlsSegmentCacheKeyForExercise(clip),
  });
  const addresses = { 'stored stream': storedUri, stream: clip.hlsUrl, film: clip.videoUrl, none: null };
  const uri = startedUri ?? addresses[source];

  const goTo = (next: Source) => {
    setStartedUri(null);
    setIsWaiting(true);
    setSource(next);
  };
  // An address holds for some hours only. For a screen that was left open a refresh brings the next one.
  const given = clip.hlsUrl ?? clip.videoUrl;
  const [known, setKnown] = useState(given);
  if (known !== given) {
    setKnown(given);
    if (source === 'none') goTo(first);
  }
  const tryAgain = useEffectEvent(() => {
    if (source === 'none') goTo(first);
  });
  useEffect(() => subscribeConnectivity((isOnline) => isOnline && tryAgain()), []);
  const leave = useEffectEvent(() => onPicture(false));
  useEffect(() => () => leave(), []);

  const handleError = (error: unknown) => {
    // Without its signature, which opens the film to everybody.
    console.warn('Feed video failed to load', { postId: clip.id, source, address: uri?.split('?')[0], error });
    onPicture(false);
    if (source === 'stored stream' && uri !== clip.hlsUrl) goTo('stream');
    else goTo(source === 'film' || !clip.videoUrl ? 'none' : 'film');
  };

  return (
    <>
      {uri && (
        <WorkoutVideoPlayer
          key={source}
          source={{ uri }}
          shouldPlay={isActive && !isPaused}
          isLooping
          isMuted={isMuted}
          rate={speed}
          resizeMode={fit}
          pointerEvents="none"
          style={styles.filling}
          onReadyForDisplay={({ naturalSize }) => {
            setFit(videoFit(naturalSize, WIDEST_FILLING_CLIP));
            setStartedUri(uri);
            setIsWaiting(false);
            onPicture(true);
          }}
          onError={handleError}
          onPlaybackStatusUpdate={(status) => {
            if (status.isLoaded) setIsWaiting(status.isBuffering || (status.shouldPlay && !status.isPlaying));
          }}
        />
      )}
      {isActive && isWaiting && source !== 'none' && (
        <View style={[styles.filling, styles.over]}>
          <LateSpinner color="accent" delayMs={clip.thumbnailUrl ? SPINNER_DELAY_MS : 0} />
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  filling: { position: 'absolute', inset: 0 },
  /** Over the picture that lies over the film. */
  over: { zIndex: 1, alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
});
