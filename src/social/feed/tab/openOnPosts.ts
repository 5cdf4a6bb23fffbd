import { untilChecked } from '@/core/session/untilChecked';
import { loadsFirst } from '@/shell/firstScreen';

/** The code of the page with the posts. */
export const loadActivity = () => import('../list/activity');

async function loadPosts(): Promise<void> {
  try {
    const [{ useActivityFeedStore }, token] = await Promise.all([loadActivity(), untilChecked()]);
    if (token) await useActivityFeedStore.getState().refresh();
  } catch {
    // The page itself asks for its code again, and says what is missing.
  }
}

/** For who opens the app on the posts: nothing else is asked for before these are there. */
export const openOnPosts = () => loadsFirst(loadPosts());
