import { askAhead } from '@/core/client';
import { useAuthStore } from '@/core/session/store';

/** What the screens that people open from a link or a notification ask for first. */
const questions: [address: RegExp, question: (part: string) => string][] = [
  [/^\/workouts\/live_feed(?:_tab)?\?.*segment=activity/, () => '/api/running/feed/'],
  [/^\/activity\/([^/?]+)/, (id) => `/api/running/posts/${id}/`],
  [/^\/users\/([^/?]+)(?:\?|$)/, (name) => `/api/users/${name}/`],
  [/^\/notifications(?:\?|$)/, () => '/api/notifications/?page_size=20'],
];

export function questionFor(address: string): string | undefined {
  for (const [pattern, question] of questions) {
    const found = pattern.exec(address);
    if (found) return question(found[1] ?? '');
  }
  return undefined;
}

/** Asks beside the screen's code, as soon as it is known in whose name. */
export function askFirst(address: string): void {
  const question = questionFor(address);
  if (!question) return;
  const stop = useAuthStore.subscribe(({ hasChecked, isLoggedIn }) => {
    if (!hasChecked) return;
    stop();
    if (isLoggedIn) askAhead(question);
  });
}
