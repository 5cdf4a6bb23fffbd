/*
 * Runs the push coordinator while somebody is signed in and authentication has finished loading; a
 * new viewer or `openRoute` ends that run and begins another.
 */
import { useEffect } from 'react';

import type { CompanionProps } from '@/shell/registry';

import { runPushCoordinator } from './coordinator';

/** Pushes and notifications for whoever is signed in. */
export function usePushNotifications({ isAuthLoading, isLoggedIn, openRoute, viewerUserId }: CompanionProps): void {
  const isReady = isLoggedIn && !isAuthLoading;
  useEffect(
    () => (isReady ? runPushCoordinator({ openRoute, viewerUserId }) : undefined),
    [isReady, openRoute, viewerUserId],
  );
}
