import type { CloseOnStepBack, GuardHistory, HistoryGuard } from './historyGuard.types';

let guard: HistoryGuard | null = null;
/** Closes what lies over the screen, the topmost last. */
const layers: (() => void)[] = [];

/** How far the last step went: back is below 0. */
let steps = -1;
/** Somebody pressed the browser's own button; otherwise the router went there. */
let isByHand = false;
/** What follows once the page is back at where it was. */
let answer: (() => void) | undefined;

/** What a step back asks for instead of leaving; nothing when it may leave. */
function findAnswer(): (() => void) | undefined {
  // Forward leaves nothing.
  if (steps >= 0) return undefined;
  // The router's own step may well pass below a layer: a message can stay while the screen changes.
  const layer = layers.at(-1);
  if (layer && isByHand) return layer;
  // The router itself comes back to this path from a screen above.
  const isLeaving = guard && window.location.pathname !== guard.path;
  return isLeaving && guard?.holdsBack() ? guard.ask : undefined;
}

function onPopState(event: PopStateEvent): void {
  const returned = answer;
  answer = returned ? undefined : findAnswer();
  if (!returned && !answer) return;
  event.stopImmediatePropagation();
  if (answer) window.history.go(-steps);
  // Not earlier: whoever is asked may lead elsewhere at once, which would change the wrong entry of the history.
  returned?.();
}

const askFirst = (event: BeforeUnloadEvent) => event.preventDefault();

// The browser's back has already happened when the router hears of it, and listeners hear of it in the order in which
// they came. So the root layout imports this file, and this one comes first.
window.navigation?.addEventListener('navigate', ({ userInitiated }) => {
  isByHand = userInitiated;
});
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

export const closeOnStepBack: CloseOnStepBack = (close) => {
  // Its own function for each call, so that the same one may be given twice.
  const layer = () => close();
  layers.push(layer);
  return () => void layers.splice(layers.indexOf(layer), 1);
};
