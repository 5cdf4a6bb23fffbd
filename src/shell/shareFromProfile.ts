import { WEB_SITE } from '@/core/api/address';
import { share } from '@/native/share';

import { appAlert } from './dialog/appAlert';

interface SharedPage {
  username: string | null | undefined;
  text: string;
}

interface SharedThing extends SharedPage {
  /** What the page then opens, such as `sharedWorkoutId`. */
  parameter: string;
  id: string;
}

/** Offers a link to a person's page, or to something on it. Resolves with true when it was only copied. */
export async function shareFromProfile({ username, text, ...thing }: SharedPage | SharedThing): Promise<boolean> {
  if (!username) {
    appAlert('Cannot share: Username not found');
    return false;
  }
  const query = 'id' in thing ? `?${thing.parameter}=${encodeURIComponent(thing.id)}` : '';
  const url = `${WEB_SITE}/users/${encodeURIComponent(username)}${query}`;
  try {
    return (await share({ message: `${text} ${url}`, url })) === 'copied';
  } catch (error) {
    console.warn('Sharing failed', error);
    appAlert('Could not share this link', url);
    return false;
  }
}
