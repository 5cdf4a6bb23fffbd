/*
 * Puts up one banner for each kind of run that the store lists as unsaved, and a press leads to
 * the screen for that kind.
 */
import { useRouter } from 'expo-router';

import { useLoadWhenShown } from '@/shell/useLoadWhenShown';

import type { KeptKind } from '../../tracking/keptRun';
import { useUnsavedRunsStore } from '../../tracking/unsavedRuns';
import { PlanBanner } from '../PlanBanner';

/**
 * Keyed by `KeptKind`, so a new kind does not compile until it has a title and a path here.
 */
const leads: Record<KeptKind, { title: string; path: '/running/live' | '/running/treadmill' }> = {
  live: { title: "A run isn't saved yet", path: '/running/live' },
  treadmill: { title: "A treadmill run isn't saved yet", path: '/running/treadmill' },
};

/** Reminds the runner of what was interrupted or put aside. */
export function UnsavedRuns() {
  const router = useRouter();
  const kinds = useUnsavedRunsStore((store) => store.kinds);
  useLoadWhenShown(useUnsavedRunsStore((store) => store.look));
  // An empty list draws nothing. The kind is also the React key, so `kinds` must not hold one
  // twice.
  return kinds.map((kind) => (
    <PlanBanner
      key={kind}
      icon="timer-outline"
      title={leads[kind].title}
      description="It waits on this phone. Open it to save it, or to go on."
      onPress={() => router.push(leads[kind].path)}
    />
  ));
}
