import { useState } from 'react';

import { appAlert } from '@/shell/dialog/appAlert';

/** Says while a setting is on its way to the server, and when it didn't get there. */
export function useSaving() {
  const [isSaving, setIsSaving] = useState(false);
  const save = async (work: () => Promise<unknown>, message: string, title = 'Error') => {
    setIsSaving(true);
    try {
      await work();
    } catch {
      appAlert(title, message);
    }
    setIsSaving(false);
  };
  return { isSaving, save };
}
