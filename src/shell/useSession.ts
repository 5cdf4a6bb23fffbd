import { numericViewerId } from '@/core/session/accessToken';
import { useAuthStore } from '@/core/session/store';

import type { SessionProps } from './registry';

export function useSession(): SessionProps {
  const isLoggedIn = useAuthStore((store) => store.isLoggedIn);
  const isAuthLoading = useAuthStore((store) => store.isLoading);
  const viewerUserId = useAuthStore((store) => numericViewerId(store.accessToken));
  return { isLoggedIn, isAuthLoading, viewerUserId };
}
