import { WEB_SITE } from '@/core/address';
import { share } from '@/native/share';

import { appAlert } from './dialog/appAlert';

interface SharedThing {
  /** On whose page it stands. */
  username: string | null | undefined;
  /** What the page then opens, such as `sharedWorkoutId`. */
  parameter: string;
  id: string;
  text: string;
}

/** Offers a link to something on a person's page. Resolves with true when it was only copied. */
export async function shareFromProfile({ username, parameter, id, text }: SharedThing): Promise<boolean> {
  if (!username) {
    appAlert('Cannot share: Username not found');
    return false;
  }
  const url = `${WEB_SITE}/users/${encodeURIComponent(username)}?${parameter}=${encodeURIComponent(id)}`;
  try {
    return (await share({ message: `${text} ${url}`, url })) === 'copied';
  } catch (error) {
    console.warn('Sharing failed', error);
    return false;
  }
}
