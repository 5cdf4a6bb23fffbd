import { phoneSettings } from '@/native/phoneSettings';

import { appAlert } from './appAlert';

/** For what the person has refused and needs now: says so, and leads to where it can be allowed. */
export const tellOfRefusal = (title: string, reason: string): void =>
  appAlert(
    title,
    reason,
    phoneSettings
      ? [
          { text: 'Not now', style: 'cancel' },
          { text: 'Open settings', onPress: () => void phoneSettings?.openForApp() },
        ]
      : undefined,
  );
