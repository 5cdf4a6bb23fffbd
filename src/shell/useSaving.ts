import { useState } from 'react';

import { appAlert } from './dialog/appAlert';

type Message = string | ((error: unknown) => string);

/** Says while something is on its way to the server, and when it didn't get there. */
export function useSaving() {
  const [isSaving, setIsSaving] = useState(false);
  const save = async (work: () => Promise<unknown>, message: Message, title = 'Error') => {
    setIsSaving(true);
    try {
      await work();
    } catch (error) {
      appAlert(title, typeof message === 'string' ? message : message(error));
    }
    setIsSaving(false);
  };
  return { isSaving, save };
}
