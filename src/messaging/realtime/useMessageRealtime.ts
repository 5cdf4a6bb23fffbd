/*
 * Starts the realtime connection once auth loading has ended, and runs its cleanup when readiness
 * or the viewer changes.
 */
import { useEffect } from 'react';

import type { SessionProps } from '@/shell/registry';

import { keepRealtimeConnection } from './connection';

/** The socket of whoever is signed in. */
export function useMessageRealtime({ isAuthLoading, isLoggedIn, viewerUserId }: SessionProps): void {
  const isReady = isLoggedIn && !isAuthLoading;
  useEffect(() => (isReady ? keepRealtimeConnection(viewerUserId) : undefined), [isReady, viewerUserId]);
}
