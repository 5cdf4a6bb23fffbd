import { useState } from 'react';

import { appAlert } from '@/shell/dialog/appAlert';

import { detailOf } from '../detailOf';
import { useCoachingStore } from '../store';

/** Asks a trainer to take the viewer as a client. */
export function useConnecting() {
  const [connecting, setConnecting] = useState<string | null>(null);

  const handleConnect = async (username: string): Promise<boolean> => {
    const { linkByUsername, loadMyCoaches } = useCoachingStore.getState();
    setConnecting(username);
    try {
      await linkByUsername(username);
      await loadMyCoaches();
      appAlert('Request sent!', `@${username} will see your request and can accept it.`);
      return true;
    } catch (error) {
      appAlert('Error', detailOf(error, 'Could not send request. Please try again.'));
      return false;
    } finally {
      setConnecting(null);
    }
  };
  return { connecting, handleConnect };
}
