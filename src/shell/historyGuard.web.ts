import type { GuardHistory, HistoryGuard } from './historyGuard.types';

let guard: HistoryGuard | null = null;
/** How far the last step went: back is below 0. */
let steps = -1;
let isReturning = false;

function onPopState(event: PopStateEvent): void {
  if (!isReturning) {
    // Forward leaves nothing, and the router itself comes back to this path from a screen above.
    const isLeaving = guard && steps < 0 && window.location.pathname !== guard.path;
    if (!isLeaving || !guard?.holdsBack()) return;
    window.history.go(-steps);
  }
  isReturning = !isReturning;
  event.stopImmediatePropagation();
  // Not earlier: whoever is asked may lead elsewhere at once, which would change the wrong entry of the history.
  if (!isReturning) guard?.ask();
}

const askFirst = (event: BeforeUnloadEvent) => event.preventDefault();

// The browser's back has already happened when the router hears of it, and listeners hear of it in the order in which
// they came. So the root layout imports this file, and this one comes first.
window.navigation?.addEventListener('currententrychange', ({ from }) => {
  steps = (window.navigation.currentEntry?.index ?? 0) - from.index;
});
window.addEventListener('popstate', onPopState);

export const guardHistory: GuardHistory = (newGuard) => {
  guard = newGuard;
  // Closing the page leaves the screen as well.
  window.addEventListener('beforeunload', askFirst);
  return () => {
    if (guard !== newGuard) return;
    guard = null;
    window.removeEventListener('beforeunload', askFirst);
  };
};
