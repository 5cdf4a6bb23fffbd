import { useEffect } from 'react';
import { router } from 'expo-router';

import { EmptyState, type EmptyStateProps } from '@/shell/widgets/EmptyState';

import { useCoachingStore } from '../store';

/** Stands where something of a trainer's will be, and leads whoever has none to them. */
export function NoTrainerYet(texts: Pick<EmptyStateProps, 'icon' | 'title' | 'message'>) {
  const { loadMyCoaches } = useCoachingStore.getState();
  const hasNone = useCoachingStore(({ known, myCoaches }) => known.myCoaches && myCoaches.length === 0);
  useEffect(() => void loadMyCoaches(), [loadMyCoaches]);
  const find = () => router.push('/(tabs)/profile/coaching');
  return (
    <EmptyState
      {...texts}
      actions={hasNone ? [{ label: 'Find a trainer', icon: 'whistle-outline', onPress: find }] : []}
    />
  );
}
