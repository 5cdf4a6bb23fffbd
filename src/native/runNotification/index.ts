import { requireOptionalNativeModule } from 'expo';

import type { MaybeRunNotification, RunNotification } from './types';

/** The app's own module, which a build may lack. */
export const runNotification: MaybeRunNotification =
  requireOptionalNativeModule<RunNotification>('AndroidRunNotification');
