export { ClipPlayer } from './ClipPlayer';
export { PlatformVideo } from './PlatformVideo';
export { prepareVideoView } from './prepareVideoView';
export { TrenixWorkoutVideoView } from './TrenixWorkoutVideoView';
export { TrenixWorkoutPlaylistVideoView } from './TrenixWorkoutPlaylistVideoView';
