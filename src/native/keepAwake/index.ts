import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';

import type { KeepAwake } from './types';

let lastNumber = 0;

export const keepAwake = (() => {
  // With a name of its own, none ends another's.
  const name = `kavel-${++lastNumber}`;
  const begun = activateKeepAwakeAsync(name).catch(() => {});
  return () => void begun.then(() => deactivateKeepAwake(name)).catch(() => {});
}) satisfies KeepAwake;
