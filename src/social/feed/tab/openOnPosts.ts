import { useAuthStore } from '@/core/session/store';
import { loadsFirst } from '@/shell/firstScreen';

/** The code of the page with the posts. */
export const loadActivity = () => import('../list/activity');

/** Whose posts they are is known then. */
const untilChecked = () =>
  new Promise<void>((resolve) => {
    if (useAuthStore.getState().hasChecked) return resolve();
    const stop = useAuthStore.subscribe(({ hasChecked }) => {
      if (!hasChecked) return;
      stop();
      resolve();
    });
  });

async function loadPosts(): Promise<void> {
  try {
    const [{ useActivityFeedStore }] = await Promise.all([loadActivity(), untilChecked()]);
    if (useAuthStore.getState().isLoggedIn) await useActivityFeedStore.getState().refresh();
  } catch {
    // The page itself asks for its code again, and says what is missing.
  }
}

/** For who opens the app on the posts: nothing else is asked for before these are there. */
export const openOnPosts = () => loadsFirst(loadPosts());
