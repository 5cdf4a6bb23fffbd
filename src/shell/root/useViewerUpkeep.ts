import { useCallback, useEffect } from 'react';

import { useNavPrefsStore } from '@/core/navPrefs/store';
import { useProfileStore } from '@/core/profile/store';
import { useAuthStore } from '@/core/session/store';

import { tabBadges } from '../registry';
import { loadWhenBack } from '../useLoadWhenShown';

const REFRESH_MS = 60_000;

/** Runs `refresh` for each session, then every minute, and when the connection is back or somebody was away for a while. */
function useRefreshed(refresh: () => void): void {
  const session = useAuthStore((store) => store.refreshToken);
  useEffect(() => {
    if (!session) return;
    refresh();
    const timer = setInterval(refresh, REFRESH_MS);
    const stopListening = loadWhenBack(refresh);
    return () => {
      clearInterval(timer);
      stopListening();
    };
  }, [session, refresh]);
}

/** The first attempt may have met bad reception. */
function loadWhatIsMissing(): void {
  const navPrefs = useNavPrefsStore.getState();
  if (navPrefs.accountId === null) void navPrefs.load();
  const profile = useProfileStore.getState();
  if (!profile.username) void profile.loadMe();
}

/** Loads what the frame shows of the signed-in user, and keeps it fresh. */
export function useViewerUpkeep(): void {
  useRefreshed(loadWhatIsMissing);

  const badges = tabBadges.useAll();
  const refreshBadges = useCallback(() => badges.forEach((badge) => void badge.refresh()), [badges]);
  useRefreshed(refreshBadges);
}
