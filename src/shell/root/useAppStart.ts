import { useEffect } from 'react';

import { pruneExpiredJsonCache } from '@/core/cache/jsonCache';
import { startConnectivityTracking } from '@/core/connectivity';
import { useSettingsStore } from '@/core/settings/store';
import { keepBuild } from '@/native/files';

import { noteFirstScreen, runAfterFirstScreen } from '../firstScreen';
import { startTasks } from '../registry';
import { ensureAndroidNavigationBarVisible } from './systemNavigationBar';
import { tidyUp } from './tidyUp';

const TIDY_AFTER_MS = 1_500;
const TRY_AGAIN_MS = 5_000;

const wait = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms));

/** Loads what every subsystem joins the shell and the core with. In the browser that can take a second attempt. */
async function loadSubsystems(): Promise<void> {
  try {
    await import('@/startup');
  } catch (error) {
    console.warn('The subsystems could not be loaded yet', error);
    await wait(TRY_AGAIN_MS);
    await loadSubsystems();
  }
}

/** Gives what ends the task. One that fails keeps no other from its start. */
function run(task: () => void | (() => void)): () => void {
  try {
    return task() ?? (() => {});
  } catch (error) {
    console.error('A part of the app could not start', error);
    return () => {};
  }
}

/** Starts, once for each run of the app, what the first drawing doesn't need. */
export function useAppStart(): void {
  useEffect(() => {
    ensureAndroidNavigationBarVisible();
    void useSettingsStore.getState().load();

    // The first screen may get no answer before the rest is here.
    const ends = [startConnectivityTracking()];
    let isOver = false;
    const startSubsystems = async () => {
      noteFirstScreen();
      await loadSubsystems();
      if (isOver) return;
      ends.push(...startTasks.all().map(run));
      const timer = setTimeout(() => tidyUp(pruneExpiredJsonCache), TIDY_AFTER_MS);
      ends.push(() => clearTimeout(timer));
      void keepBuild();
    };
    ends.push(runAfterFirstScreen(() => void startSubsystems()));
    return () => {
      isOver = true;
      for (const end of ends) end();
    };
  }, []);
}
