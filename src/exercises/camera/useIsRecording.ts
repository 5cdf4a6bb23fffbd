import { useSyncExternalStore } from 'react';

import { getOpenRecorder, subscribeOpenRecorder } from '@/native/exerciseCamera/openRecorder';

/** Whether a recorder lies over the app: what plays below it would be heard. */
export const useIsRecording = (): boolean => Boolean(useSyncExternalStore(subscribeOpenRecorder, getOpenRecorder));
