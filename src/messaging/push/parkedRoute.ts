import { keyValue } from '@/native/keyValue';

// The press on a notification reaches the app before its screens are there to open anything.
const KEY = '@messageNotifPendingRoute';

const listeners = new Set<() => void>();

export async function parkRoute(route: string): Promise<void> {
  await keyValue.setItem(KEY, route);
  for (const listener of listeners) listener();
}

/** `listener` is called when a route has been parked: the app may have come to the front before that. */
export function onRouteParked(listener: () => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

/** The route of the notification pressed last, once. */
export async function consumePendingMessageRoute(): Promise<string | null> {
  try {
    const route = await keyValue.getItem(KEY);
    if (route !== null) await keyValue.removeItem(KEY);
    return route;
  } catch {
    return null;
  }
}

export const forgetParkedRoute = (): Promise<void> => keyValue.removeItem(KEY);
