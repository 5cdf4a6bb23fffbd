import { useSyncExternalStore, type ComponentType } from 'react';

import type { FixedNavKey } from '@/core/navPrefs/layout';

/**
 * What subsystems join the shell with. They load after the first paint, so the shell draws again for each newcomer.
 */
function createRegistry<Entry>() {
  let entries: readonly Entry[] = [];
  const listeners = new Set<() => void>();
  const all = () => entries;
  const subscribe = (listener: () => void) => {
    listeners.add(listener);
    return () => void listeners.delete(listener);
  };
  return {
    add(entry: Entry): void {
      entries = [...entries, entry];
      for (const listener of listeners) listener();
    },
    all,
    /** For components. */
    useAll: () => useSyncExternalStore(subscribe, all, all),
  };
}

export interface SessionProps {
  isLoggedIn: boolean;
  /** True until the start's session check has ended. */
  isAuthLoading: boolean;
  viewerUserId: number | null;
}

export interface CompanionProps extends SessionProps {
  /** Opens the route that a notification carries, once for each `key`. */
  openRoute(route: string, key: string): void;
}

/** Components that draw nothing and work beside every screen: push messages, the messaging socket, health sync. */
export const companions = createRegistry<ComponentType<CompanionProps>>();

export interface BannerProps {
  /** Somebody is signed in. */
  enabled: boolean;
  viewerUserId: number | null;
}

/** A banner `above` the screens takes its room from them; one `over` them covers what lies below. */
export const banners = createRegistry<{ place: 'above' | 'over'; Banner: ComponentType<BannerProps> }>();

/** Run once for each run of the app, in the order in which they joined; may give a function that ends them. */
export const startTasks = createRegistry<() => void | (() => void)>();

/** Run once soon after the start, and whenever the app leaves the foreground: they trim what the device keeps. */
export const tidyTasks = createRegistry<() => Promise<unknown>>();

export interface TabBadge {
  tab: FixedNavKey;
  useCount(): number;
  /** Asks the server; never rejects. Called once signed in and every minute. */
  refresh(): Promise<void>;
}
export const tabBadges = createRegistry<TabBadge>();

/**
 * Choices of the Create sheet that run something instead of opening a path; without it such a choice is not shown.
 * They get the path of the screen behind the sheet.
 */
export const createActions = createRegistry<{ key: string; run(currentPath: string): void }>();

/** Conversations that can be on screen when a notification leads to one. */
export const conversations = createRegistry<{ activeId(): string | null; markRead(id: string): void }>();
