import { useState } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import type { ImageSource } from 'expo-image';

import { useCachedMediaUri } from '@/shell/widgets/pictures/useCachedMediaUri';

import { ExercisePlaceholder } from './ExercisePlaceholder';
import { Picture } from '@/shell/widgets/pictures/Picture';
import type { PictureSize } from '@/shell/widgets/pictures/Picture.types';
import { WorkoutVideoPlayer } from './WorkoutVideoPlayer';

type MediaSource = string | ImageSource | null | undefined;

export interface AdaptiveExerciseMediaProps {
  imageSource?: MediaSource;
  /** A picture that is there sooner. It shows until the other one has loaded, and where that can't be. */
  standIn?: string | null;
  /** Plays over the picture. */
  videoSource?: MediaSource;
  style?: StyleProp<ViewStyle>;
  /** Up to this width for a height of 1 a picture is cut to fill the tile; a wider one is shown whole. */
  coverAspectThreshold?: number;
  shouldPlay?: boolean;
  isLooping?: boolean;
  isMuted?: boolean;
}

/** The pictures' shapes by their addresses: one that comes into sight again shows as soon as it is there. */
const shapes = new Map<string | null, PictureSize>();

const addressOf = (source: MediaSource): string | null => (typeof source === 'string' ? source : source?.uri) || null;

function fitOf(size: PictureSize | undefined, threshold: number): 'cover' | 'contain' {
  const isKnown = size !== undefined && size.width > 0 && size.height > 0;
  return isKnown && size.width / size.height > threshold ? 'contain' : 'cover';
}

/** An exercise's picture or film in a tile of any shape; what can't be loaded gives way to the next best. */
export function AdaptiveExerciseMedia(props: AdaptiveExerciseMediaProps) {
  // What is known of one exercise's media says nothing about the next one's in the same tile.
  return <Media key={`${addressOf(props.imageSource)} ${addressOf(props.videoSource)}`} {...props} />;
}

function Media({
  imageSource,
  standIn,
  videoSource,
  style,
  coverAspectThreshold = 1,
  shouldPlay = true,
  isLooping = true,
  isMuted = true,
}: AdaptiveExerciseMediaProps) {
  const imageAddress = addressOf(imageSource);
  const imageUri = useCachedMediaUri(imageAddress, { download: true });
  const videoUri = addressOf(videoSource);
  const [shape, setShape] = useState(() => shapes.get(imageAddress));
  const [isLoaded, setIsLoaded] = useState(false);
  // By address: without reception the remote picture fails, and the device's copy of it still shows.
  const [failedImage, setFailedImage] = useState<string | null>(null);
  const [video, setVideo] = useState<'loading' | 'loaded' | 'failed'>('loading');
  const fit = fitOf(shape, coverAspectThreshold);

  const handlePictureLoad = (loaded: PictureSize) => {
    shapes.set(imageAddress, loaded);
    // What shows in the right shape already needn't be drawn again.
    if (loaded.width !== shape?.width || loaded.height !== shape.height) setShape(loaded);
    if (standIn) setIsLoaded(true);
  };

  const hasVideo = videoUri !== null && video !== 'failed';
  const hasImage = imageUri !== null && imageUri !== failedImage;
  const hasMedia = hasVideo || hasImage;
  if (!hasMedia && !standIn) return <ExercisePlaceholder style={style} />;
  return (
    <View aria-hidden style={[styles.frame, style]}>
      {standIn && !(hasMedia && isLoaded) && (
        <AdaptiveExerciseMedia
          imageSource={standIn}
          coverAspectThreshold={coverAspectThreshold}
          style={styles.filling}
        />
      )}
      {hasVideo && (
        <WorkoutVideoPlayer
          source={{ uri: videoUri }}
          resizeMode={fit}
          shouldPlay={shouldPlay}
          isLooping={isLooping}
          isMuted={isMuted}
          pointerEvents="none"
          style={styles.filling}
          onLoad={() => setVideo('loaded')}
          onReadyForDisplay={({ naturalSize }) => {
            setShape(naturalSize);
            setIsLoaded(true);
            setVideo('loaded');
          }}
          onError={() => setVideo('failed')}
        />
      )}
      {hasImage && !(hasVideo && video === 'loaded') && (
        <Picture
          source={typeof imageSource === 'object' ? { ...imageSource, uri: imageUri } : { uri: imageUri }}
          fit={fit}
          // Until its shape is known it would show in the wrong size for a moment.
          isHidden={!shape}
          onLoad={handlePictureLoad}
          onError={() => setFailedImage(imageUri)}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { overflow: 'hidden' },
  filling: { position: 'absolute', inset: 0 },
});
