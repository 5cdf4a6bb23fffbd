/*
 * Chooses the player for a video by its source and fills in what the caller left out. Event
 * handlers for the app's own view go through withPayload, so callers get the payload whether or
 * not it comes wrapped in nativeEvent.
 */
import { PlatformVideo, TrenixWorkoutVideoView } from '@/native/videoView';
import { withPayload } from '@/native/videoView/eventPayload';
import type { PlatformVideoProps, PlatformVideoSource } from '@/native/videoView/platformVideo.types';

function addressOf(source: PlatformVideoSource): string | null {
  // typeof null is 'object' too, hence the optional chaining; a source that is a number gives
  // null.
  const uri = typeof source === 'object' ? source?.uri : null;
  return typeof uri === 'string' && uri ? uri : null;
}

/** Plays one video. What has an address plays in the app's own view, a file of the app in the platform's player. */
export function WorkoutVideoPlayer(props: PlatformVideoProps) {
  const uri = addressOf(props.source);
  if (!uri) return <PlatformVideo {...props} />;
  // Props are named one by one, so one that isn't listed here doesn't reach the app's own view.
  return (
    <TrenixWorkoutVideoView
      sourceUri={uri}
      resizeMode={props.resizeMode}
      shouldPlay={props.shouldPlay ?? false}
      isLooping={props.isLooping ?? false}
      isMuted={props.isMuted ?? false}
      rate={props.rate ?? 1}
      pointerEvents={props.pointerEvents}
      style={props.style}
      onLoadStart={props.onLoadStart}
      onLoad={withPayload(props.onLoad)}
      onReadyForDisplay={withPayload(props.onReadyForDisplay)}
      onError={withPayload(props.onError)}
      onPlaybackStatusUpdate={withPayload(props.onPlaybackStatusUpdate)}
    />
  );
}
