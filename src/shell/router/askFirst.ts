import { askAhead } from '@/core/api/client';
import { untilChecked } from '@/core/session/untilChecked';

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
export async function askFirst(address: string): Promise<void> {
  const question = questionFor(address);
  const token = question && (await untilChecked());
  if (token) askAhead(question, token);
}
