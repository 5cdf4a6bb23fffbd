import { useCallback, useEffect, useRef, useState } from 'react';

import { reasonOf } from '@/core/api/apiError';
import { messageE2eeCoordinator } from '@/e2ee/coordinator';
import { useWork } from '@/shell/useWork';

import { useDeviceLinkStore } from './store';

type ReviewedRecord = Awaited<ReturnType<typeof messageE2eeCoordinator.getMessageDeviceLinkRequest>>;
type Decision = 'approve' | 'reject';

const POLL_MS = 2000;
const KEY_IS_GONE =
  'This completed request no longer has its one-time key. Restore with your recovery password or start a new device link.';

const isSettled = ({ status }: ReviewedRecord) => ['completed', 'rejected', 'expired'].includes(status);

/** On the new device an approved request is finished at once: nobody has to press anything there. */
async function loadRequest(userId: number, requestId: string, onCompletion: () => void): Promise<ReviewedRecord> {
  const record = await messageE2eeCoordinator.getMessageDeviceLinkRequest(userId, requestId);
  if (!record.isCurrentDevice) return record;
  if (record.status === 'approved') {
    onCompletion();
    const completed = await messageE2eeCoordinator.completeMessageDeviceLink(userId, record.id);
    return { ...completed, isCurrentDevice: true, canApprove: false };
  }
  if (record.status === 'completed') {
    const { pendingDeviceApproval } = await messageE2eeCoordinator.getMessageRecoveryStatus(userId);
    if (pendingDeviceApproval) throw new Error(KEY_IS_GONE);
  }
  return record;
}

/** One device link as its screen shows it, followed until it has ended. */
export function useDeviceLinkReview(userId: number | null, requestId: string) {
  const [record, setRecord] = useState<ReviewedRecord>();
  /** Why it could not be loaded or completed. */
  const [failure, setFailure] = useState('');
  const [isCompleting, setIsCompleting] = useState(false);
  const deciding = useWork();
  const { clearProblem } = deciding;
  const [decision, setDecision] = useState<Decision>();
  const loading = useRef<Promise<void>>(undefined);
  /** Goes up when another request takes the screen, or nobody looks any more: what still runs then shows nothing. */
  const serial = useRef(0);
  /** A load that began before a decision still shows the request as undecided. */
  const decisions = useRef(0);

  /** Leaves an error where it is, until somebody tries again or the device is let in. */
  const load = useCallback((): Promise<void> => {
    if (userId === null || !requestId) return Promise.resolve();
    if (loading.current) return loading.current;
    const shown = serial.current;
    const decided = decisions.current;
    const isShown = () => shown === serial.current;
    const run = async () => {
      try {
        const found = await loadRequest(userId, requestId, () => isShown() && setIsCompleting(true));
        if (isShown() && decided === decisions.current) setRecord(found);
        // Whatever went wrong on the way there.
        if (isShown() && found.status === 'completed') {
          setFailure('');
          clearProblem();
        }
        void useDeviceLinkStore.getState().refresh(userId);
      } catch (reason) {
        if (isShown()) setFailure(reasonOf(reason, 'Could not load this device-link request.'));
      }
      if (!isShown()) return;
      loading.current = undefined;
      setIsCompleting(false);
    };
    loading.current = run();
    return loading.current;
  }, [userId, requestId, clearProblem]);

  useEffect(() => {
    void load();
    return () => {
      serial.current += 1;
      loading.current = undefined;
    };
  }, [load]);

  const isFollowed = record !== undefined && !isSettled(record);
  useEffect(() => {
    if (!isFollowed) return;
    const timer = setInterval(() => void load(), POLL_MS);
    return () => clearInterval(timer);
  }, [isFollowed, load]);

  const decide = async (next: Decision) => {
    if (userId === null || !record || isCompleting || deciding.isBusy) return;
    setFailure('');
    setDecision(next);
    await deciding.run(async () => {
      const { approveMessageDeviceLink, rejectMessageDeviceLink } = messageE2eeCoordinator;
      const send = next === 'approve' ? approveMessageDeviceLink : rejectMessageDeviceLink;
      try {
        const decided = await send(userId, record.id);
        decisions.current += 1;
        setRecord({ ...decided, isCurrentDevice: false, canApprove: false });
        await useDeviceLinkStore.getState().refresh(userId);
      } catch (reason) {
        await load();
        throw reason;
      }
    }, `Could not ${next} this device.`);
  };

  const retry = () => {
    setFailure('');
    clearProblem();
    void load();
  };

  return {
    record,
    error: deciding.problem || failure,
    busy: deciding.isBusy ? decision : isCompleting ? 'complete' : undefined,
    retry,
    decide,
  };
}
