import type { ExerciseCamera } from './types';

const refuse = async (): Promise<never> => {
  throw new Error('IOSNativeCamera is only available on iOS');
};

/** Holds the place of the iPhone's camera module: the app is built for Android. */
export const IOSNativeCamera = {
  openTrenixCamera: refuse,
  processExerciseVideo: refuse,
  openVideoCamera: refuse,
} satisfies ExerciseCamera & Record<string, unknown>;

export const exerciseCamera: ExerciseCamera = IOSNativeCamera;
