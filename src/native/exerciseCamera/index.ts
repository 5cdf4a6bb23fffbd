import { openRecorder } from './openRecorder';
import { cutPhoneVideo } from './phoneVideos';
import type { ExerciseCamera } from './types';

export const exerciseCamera = {
  openTrenixCamera: openRecorder,
  processExerciseVideo: cutPhoneVideo,
} satisfies ExerciseCamera;
