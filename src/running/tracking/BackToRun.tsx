import { useEffect } from 'react';
import { useRouter } from 'expo-router';

import type { CompanionProps } from '@/shell/registry';

import { findOngoingRun } from './ongoingRun';

/** Who opens the app again finds the run that has gone on without a window. */
export function BackToRun({ isLoggedIn }: CompanionProps) {
  const router = useRouter();
  useEffect(() => {
    if (!isLoggedIn || !findOngoingRun()) return undefined;
    // The screens are drawn after what works beside them.
    const timer = setTimeout(() => router.push('/running/live'));
    return () => clearTimeout(timer);
  }, [isLoggedIn, router]);
  return null;
}
