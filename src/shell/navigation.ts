import { router, type Href } from 'expo-router';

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
  if (router.canDismiss()) dismissAllAnd(open);
  else open();
}

/** What `goBack` has to know of the navigation; `useBrowserHistory` follows it. */
export const navigationSoFar = {
  /** One of the sections of the tab bar has been on screen. */
  hasShownSection: false,
  /** How many screens lie over each other, the sections counting as one. */
  depth: () => 0,
  /** The screen of the tab bar that showed before the present one, by its path. */
  formerSection: (): string | undefined => undefined,
};

/**
 * Leads from a screen of the tab bar to the one that it belongs to. Who came from there steps back: with a further visit
 * in between, the back key would bring them here again.
 */
export function goUp(path: string): void {
  if (navigationSoFar.formerSection() === path) router.back();
  else openSection(path);
}

function dismissAllAnd(open: () => void): void {
  router.dismissAll();
  // In a step of its own, or a browser's back button would skip the section that was open before.
  setTimeout(() => {
    // Otherwise a screen has held them back, and asks.
    if (navigationSoFar.depth() <= 1) open();
  });
}

/**
 * Goes back from a screen that belongs to `section`. One that was opened by its address, or reloaded, has only the start
 * section beneath, which nobody came from: it leads to its own section.
 */
export function goBack(section: Href): void {
  if (!router.canGoBack()) return router.replace(section);
  const { hasShownSection, depth } = navigationSoFar;
  if (hasShownSection || depth() !== 2) return router.back();
  dismissAllAnd(() => router.navigate(section));
}
