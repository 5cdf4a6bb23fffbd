import { useCallback } from 'react';
import { useFocusEffect } from 'expo-router';

import { onActionDone } from '@/core/queue/state';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';

import { onSynced, useHealthStore } from '@/health/sync/store';
import { useCheckInStore } from './checkInStore';
import { useHomePrefsStore } from './preferences/store';
import { useHomeStore } from './store';

const loadSummary = () => useHomeStore.getState().loadSummary();

async function loadSteps(): Promise<void> {
  await useHealthStore.getState().load();
  await useHealthStore.getState().refreshSteps();
}

function loadHome(): void {
  void useHomePrefsStore.getState().load();
  void loadSummary();
  void useCheckInStore.getState().load();
  void loadSteps();
}

/** Keeps Home up to date while it shows: a new day, what the watch has brought of last night, a meal that was sent. */
export function useHomeUpkeep(): void {
  useLoadWhenShown(loadHome);
  useFocusEffect(
    useCallback(() => {
      const stops = [onActionDone(() => void loadSummary()), onSynced(() => void loadSummary())];
      return () => stops.forEach((stop) => stop());
    }, []),
  );
}
