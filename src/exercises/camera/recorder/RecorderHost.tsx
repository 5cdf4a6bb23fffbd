import { useSyncExternalStore } from 'react';

import { registerAccountReset } from '@/core/session/viewer';
import { getOpenRecorder, subscribeOpenRecorder } from '@/native/exerciseCamera/openRecorder';

import { Recorder } from './Recorder';

// The next viewer must not look through a camera that the former one opened.
registerAccountReset(() => getOpenRecorder()?.cancel());

/** Draws the recorder over every screen while it is open. */
export function RecorderHost() {
  const recorder = useSyncExternalStore(subscribeOpenRecorder, getOpenRecorder);
  return recorder && <Recorder recorder={recorder} />;
}
