import { useEffect } from 'react';

import { useNavPrefsStore } from '@/core/navPrefs/store';
import { useProfileStore } from '@/core/profile/store';
import { useAuthStore } from '@/core/session/store';

import { tabBadges } from './registry';

const BADGE_REFRESH_MS = 60_000;

/** Loads what the frame shows of the signed-in user, and keeps it fresh. */
export function useViewerUpkeep(): void {
  const isLoggedIn = useAuthStore((store) => store.isLoggedIn);
  const username = useProfileStore((store) => store.username);
  const badges = tabBadges.useAll();

  useEffect(() => {
    if (isLoggedIn) void useNavPrefsStore.getState().load();
  }, [isLoggedIn]);

  useEffect(() => {
    if (isLoggedIn && !username) void useProfileStore.getState().loadMe();
  }, [isLoggedIn, username]);

  useEffect(() => {
    if (!isLoggedIn) return;
    const refresh = () => badges.forEach((badge) => void badge.refresh());
    refresh();
    const timer = setInterval(refresh, BADGE_REFRESH_MS);
    return () => clearInterval(timer);
  }, [isLoggedIn, badges]);
}
