import { PlatformVideo, TrenixWorkoutVideoView } from '@/native/videoView';
import type { PlatformVideoProps, PlatformVideoSource } from '@/native/videoView/platformVideo.types';
import type { VideoEvent } from '@/native/videoView/types';

/** The app's own view wraps what it tells, the platform's player doesn't. */
const unwrap = <Payload extends object>(handler: ((payload: Payload) => void) | undefined) =>
  handler && ((event?: VideoEvent<Payload>) => handler(payloadOf(event)));

function payloadOf<Payload extends object>(event: VideoEvent<Payload> | undefined): Payload {
  if (event && 'nativeEvent' in event && event.nativeEvent) return event.nativeEvent;
  return (event ?? {}) as Payload;
}

function addressOf(source: PlatformVideoSource): string | null {
  const uri = typeof source === 'object' ? source?.uri : null;
  return typeof uri === 'string' && uri ? uri : null;
}

/** Plays one video. What has an address plays in the app's own view, a file of the app in the platform's player. */
export function WorkoutVideoPlayer(props: PlatformVideoProps) {
  const uri = addressOf(props.source);
  if (!uri) return <PlatformVideo {...props} />;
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
      onLoad={unwrap(props.onLoad)}
      onReadyForDisplay={unwrap(props.onReadyForDisplay)}
      onError={unwrap(props.onError)}
      onPlaybackStatusUpdate={unwrap(props.onPlaybackStatusUpdate)}
    />
  );
}
