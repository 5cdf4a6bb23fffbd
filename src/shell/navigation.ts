import { router } from 'expo-router';

export const SIGN_IN_PATH = '/auth/login';

/**
 * Goes to `path` and leaves nothing of what was open before. Every start and every end of a session goes through here:
 * a plain `replace` would keep the former viewer's screens mounted underneath.
 */
export function startOver(path: string, params: Record<string, string> = {}): void {
  router.dismissAll();
  // The tab bar's screens share one entry of the stack: it has to go before a path of theirs opens a new one.
  router.replace(SIGN_IN_PATH);
  if (path !== SIGN_IN_PATH) router.replace({ pathname: path, params });
}

/**
 * Brings a screen of the tab bar forward, wherever one is. From a screen that lies over the tab bar a plain `navigate`
 * would open all sections a second time.
 */
export function openSection(path: string, params: Record<string, string> = {}): void {
  const open = () => router.navigate({ pathname: path, params });
  if (!router.canDismiss()) return open();
  router.dismissAll();
  // In a step of its own, or a browser's back button would skip the section that was open before.
  setTimeout(open);
}
