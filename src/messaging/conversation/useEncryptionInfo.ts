import { useCallback, useEffect, useState } from 'react';

import { reasonOf } from '@/core/api/apiError';
import { useIsOnline } from '@/core/connectivity';
import { messageE2eeCoordinator } from '@/e2ee/coordinator';
import { isSilence } from '@/e2ee/runtime/errors';
import type { ConversationEncryptionInfo } from '@/e2ee/safety/safetyNumber';

const NOT_LOADED = 'Could not load encryption details.';
const RETRY_AFTER_MS = 10_000;

export interface EncryptionInfo {
  info: ConversationEncryptionInfo | null;
  isLoading: boolean;
  /** Why `load` has failed last, else "". */
  failure: string;
  /** For somebody who wants to see it. */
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
  const [failure, setFailure] = useState('');

  const fetchInfo = useCallback(async () => {
    if (viewerId) setInfo(await messageE2eeCoordinator.getConversationEncryptionInfo(viewerId, conversationId));
  }, [conversationId, viewerId]);

  // Without reception nobody has asked for it yet: it waits until it can be had.
  const isWanted = isEncrypted && isOnline;
  useEffect(() => {
    if (!isWanted) return;
    let isEnded = false;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const attempt = () =>
      fetchInfo().catch((error: unknown) => {
        if (isEnded) return;
        // Nor does a lost answer concern anybody who only writes.
        if (isSilence(error)) timer = setTimeout(() => void attempt(), RETRY_AFTER_MS);
        else onProblem(reasonOf(error, NOT_LOADED));
      });
    void attempt();
    return () => {
      isEnded = true;
      clearTimeout(timer);
    };
  }, [isWanted, fetchInfo, onProblem]);

  const load = async () => {
    setIsLoading(true);
    setFailure('');
    await fetchInfo().catch((error: unknown) => setFailure(reasonOf(error, NOT_LOADED)));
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

  return { info, isLoading, failure, load, verify };
}
