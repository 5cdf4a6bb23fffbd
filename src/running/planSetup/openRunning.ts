import { router } from 'expo-router';

import { openSection } from '@/shell/navigation';

const RUNNING = '/(tabs)/running';

/** Leads to Running in the tab bar, and leaves nothing of the set-up to come back to. */
export function openRunning(): void {
  if (router.canDismiss()) openSection(RUNNING);
  else router.replace(RUNNING);
}
