import { useEffect } from 'react';

import { lifecycle } from '@/native/lifecycle';
import { companions, type CompanionProps } from '@/shell/registry';

import { syncIfEnabled } from './store';

/** Brings what the watch has recorded meanwhile, after a sign-in and at each return to the app. */
function HealthSync({ isLoggedIn, isAuthLoading, viewerUserId }: CompanionProps) {
  const isReady = isLoggedIn && !isAuthLoading && viewerUserId !== null;
  useEffect(() => {
    if (!isReady) return;
    void syncIfEnabled();
    return lifecycle.subscribe((state) => {
      if (state === 'active') void syncIfEnabled();
    });
  }, [isReady, viewerUserId]);
  return null;
}

companions.add(HealthSync);
