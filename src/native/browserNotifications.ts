// What the browser's facilities share to show notifications. They go through public/sw.js, which also tells what happens
// to them: it still runs when the tab that has shown one is closed.

/** What shows notifications, each in its own way: the app itself, and the push service while the app is hidden. */
type Shower = 'app' | 'pushService';

/** What a notification carries, so that whichever tab hears of it knows it. */
export interface CarriedData {
  shownBy: Shower;
  id: string;
  data: Readonly<Record<string, unknown>>;
  group?: string;
}

interface Touch {
  type: 'pressed' | 'dismissed';
  notification: CarriedData;
}
type Listener = (touch: Touch) => void;

const listeners = new Set<{ shownBy: Shower; listener: Listener }>();
/** A press that came before anybody listened: it has opened the app. */
let missedPress: CarriedData | null = null;

const workers = globalThis.navigator?.serviceWorker as ServiceWorkerContainer | undefined;
workers?.addEventListener('message', ({ data }: MessageEvent<{ notificationTouch?: Touch }>) => {
  const touch = data?.notificationTouch;
  if (!touch) return;
  const hearing = [...listeners].filter(({ shownBy }) => shownBy === touch.notification.shownBy);
  for (const { listener } of hearing) listener(touch);
  if (hearing.length === 0 && touch.type === 'pressed') missedPress = touch.notification;
});

export function listenToTouches(shownBy: Shower, listener: Listener): () => void {
  const entry = { shownBy, listener };
  listeners.add(entry);
  return () => void listeners.delete(entry);
}

export function takeMissedPress(shownBy: Shower): CarriedData | null {
  if (missedPress?.shownBy !== shownBy) return null;
  const pressed = missedPress;
  missedPress = null;
  return pressed;
}

/** Rejects where the browser shows none, or may not. */
export async function showNotification(
  title: string,
  options: Omit<NotificationOptions, 'data'> & { data: CarriedData },
): Promise<void> {
  const registration = await workers?.getRegistration();
  if (!registration) throw new Error('This browser shows no notifications here');
  await registration.showNotification(title, options);
}

/** Those that show now; with `tag` only the one of that name. */
export async function shownNotifications(tag?: string): Promise<Notification[]> {
  return (await (await workers?.getRegistration())?.getNotifications(tag === undefined ? {} : { tag })) ?? [];
}
