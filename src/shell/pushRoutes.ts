/** The route last opened from a notification. */
export interface HandledPushRoute {
  route: string;
  /** Epoch milliseconds. */
  handledAt: number;
}

export type PushRouteDecision = 'push' | 'noop' | 'replace' | 'navigate';

const SAME_ROUTE_MS = 4_000;
const SAME_EVENT_MS = 60_000;

/** Stands where a conversation's id would, and is a screen of its own. */
const SECURITY = 'security';

/** The conversation that a route of the form /messages/<id> shows; null for any other route. */
export function messageConversationIdFromRoute(route: string | null | undefined): string | null {
  const path = route?.trim().split(/[?#]/)[0]?.replace(/\/+$/, '');
  const id = /^\/messages\/([^/]+)$/.exec(path ?? '')?.[1];
  if (id === undefined || id === SECURITY) return null;
  try {
    return decodeURIComponent(id);
  } catch {
    return id;
  }
}

/** A conversation that is open already isn't opened again, and another one takes its place. */
export function decidePushRouteNavigation(situation: {
  activeConversationId: string | null;
  currentPath: string;
  targetRoute: string;
}): PushRouteDecision {
  const target = messageConversationIdFromRoute(situation.targetRoute);
  if (target === null) return 'push';
  const current = messageConversationIdFromRoute(situation.currentPath);
  if (target === situation.activeConversationId || target === current) return 'noop';
  return current === null ? 'navigate' : 'replace';
}

/** One tap can be reported twice, by the push service and by the notification itself. */
export function isRecentDuplicatePushRoute(
  last: HandledPushRoute | null,
  route: string,
  now: number,
  window = SAME_ROUTE_MS,
): boolean {
  return last?.route === route.trim() && now >= last.handledAt && now - last.handledAt <= window;
}

export interface PushRouteScreens {
  currentPath(): string;
  activeConversationId(): string | null;
  markRead(conversationId: string): void;
  go(how: Exclude<PushRouteDecision, 'noop'>, route: string): void;
}

/** Makes the function that opens the routes which notifications carry, each of them once. */
export function createPushRouteOpener(screens: PushRouteScreens): (targetRoute: string, key: string) => void {
  const handledKeys = new Map<string, number>();
  let last: HandledPushRoute | null = null;

  return (targetRoute, key) => {
    const now = Date.now();
    for (const [known, handledAt] of handledKeys) {
      if (now - handledAt > SAME_EVENT_MS) handledKeys.delete(known);
    }
    if (key !== '') {
      if (handledKeys.has(key)) return;
      handledKeys.set(key, now);
    }
    if (isRecentDuplicatePushRoute(last, targetRoute, now)) return;
    last = { route: targetRoute.trim(), handledAt: now };

    const decision = decidePushRouteNavigation({
      activeConversationId: screens.activeConversationId(),
      currentPath: screens.currentPath(),
      targetRoute,
    });
    if (decision !== 'noop') return screens.go(decision, last.route);
    const conversationId = messageConversationIdFromRoute(targetRoute);
    if (conversationId !== null) screens.markRead(conversationId);
  };
}
