import { useCallback, useEffect, useState } from 'react';

import { reasonOf } from '@/core/api/apiError';
import { useIsOnline } from '@/core/connectivity';
import { messageE2eeCoordinator } from '@/e2ee/coordinator';
import type { ConversationEncryptionInfo } from '@/e2ee/safety/safetyNumber';

const NOT_LOADED = 'Could not load encryption details.';

export interface EncryptionInfo {
  info: ConversationEncryptionInfo | null;
  isLoading: boolean;
  load(): Promise<void>;
  /** The viewer has compared the safety code with the other person. */
  verify(): Promise<void>;
}

/** By which code two people know that nobody reads along. It is loaded by itself once a conversation is encrypted. */
export function useEncryptionInfo(
  conversationId: string,
  isEncrypted: boolean,
  viewerId: number | undefined,
  onProblem: (text: string) => void,
): EncryptionInfo {
  const isOnline = useIsOnline();
  const [info, setInfo] = useState<ConversationEncryptionInfo | null>(null);
  const [isLoading, setIsLoading] = useState(false);

  const fetchInfo = useCallback(async () => {
    if (!viewerId) return;
    await messageE2eeCoordinator
      .getConversationEncryptionInfo(viewerId, conversationId)
      .then(setInfo, (error: unknown) => onProblem(reasonOf(error, NOT_LOADED)));
  }, [conversationId, onProblem, viewerId]);

  // Without reception nobody has asked for it yet: it waits until it can be had.
  const isWanted = isEncrypted && isOnline;
  useEffect(() => {
    if (isWanted) void fetchInfo();
  }, [isWanted, fetchInfo]);

  const load = async () => {
    setIsLoading(true);
    await fetchInfo();
    setIsLoading(false);
  };

  const verify = async () => {
    if (!info || !viewerId) return;
    try {
      await messageE2eeCoordinator.acknowledgeConversationDevices(viewerId, conversationId, info.fingerprint, true);
      setInfo({ ...info, devicesChanged: false, verified: true });
    } catch (error) {
      console.warn('[messages] A compared safety code could not be kept.', error);
    }
  };

  return { info, isLoading, load, verify };
}
