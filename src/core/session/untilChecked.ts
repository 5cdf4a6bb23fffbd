import { useAuthStore } from './store';

/** Ends with the start's session check: whose account the screens show is known then. Gives their access token. */
export const untilChecked = (): Promise<string | null> =>
  new Promise((resolve) => {
    const look = ({ hasChecked, accessToken } = useAuthStore.getState()) => {
      if (!hasChecked) return;
      stop();
      resolve(accessToken);
    };
    const stop = useAuthStore.subscribe((state) => look(state));
    look();
  });
