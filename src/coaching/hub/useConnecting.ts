/*
 * Sends a connection request by user name, reloads the viewer's coaches and confirms it in an
 * alert. The user name is remembered meanwhile, so that a list can mark the row concerned.
 */
import { useState } from 'react';

import { appAlert } from '@/shell/dialog/appAlert';
import { useWork } from '@/shell/useWork';

import { useCoachingStore } from '../store';

/** Asks a trainer to take the viewer as a client. */
export function useConnecting() {
  const { isBusy, run } = useWork({ alert: 'Error' });
  const [chosen, setChosen] = useState<string | null>(null);

  const handleConnect = async (username: string): Promise<boolean> => {
    const { linkByUsername, loadMyCoaches } = useCoachingStore.getState();
    setChosen(username);
    const isSent = await run(async () => {
      await linkByUsername(username);
      await loadMyCoaches();
    }, 'Could not send request. Please try again.');
    if (isSent) appAlert('Request sent!', `@${username} will see your request and can accept it.`);
    return isSent;
  };
  // chosen is not cleared after the work; isBusy decides whether it still counts.
  return { connecting: isBusy ? chosen : null, handleConnect };
}
