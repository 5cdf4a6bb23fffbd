import { useCallback, useRef, useState } from 'react';

import { reasonOf } from '@/core/apiError';
import { messageE2eeCoordinator } from '@/e2ee/coordinator';
import { assertStrongRecoveryPassword } from '@/e2ee/vault/password/rules';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';

import { currentRecoveryPasswordPersonalInputs } from '../recovery/personalInputs';
import { isOtherSetupPassword } from '../recovery/setupPassword';
import { useMessageSecurityStore, type MessageDevice } from './store';

/** What a password or a code is asked for. */
export type RecoveryTask =
  | { kind: 'setup' | 'unlock' | 'change' | 'reset' }
  /** New keys, so that the device can't read what comes later. */
  | { kind: 'remove'; device: MessageDevice };

const UNLOCK_FIRST =
  'Unlock encrypted recovery before removing another device. This lets Kavel rotate the recovery identity safely.';

export const isAwaitingApproval = ({ active, retiredReason }: MessageDevice): boolean =>
  !active && retiredReason === 'recovery_approval_pending';

/** What the message security screen shows and does. */
export function useMessageSecurity(userId: number | null) {
  const { devices, status, newCode } = useMessageSecurityStore();
  const [error, setErrorText] = useState('');
  /** The error is that a setup had begun with another password. */
  const [replacesPassword, setReplacesPassword] = useState(false);
  const [busy, setBusy] = useState(false);
  const [task, setTask] = useState<RecoveryTask | null>(null);
  /** Of a vault that was opened, but is not the one that this device knew. */
  const [reanchorFingerprint, setReanchorFingerprint] = useState('');
  /** Known before the buttons are drawn off. */
  const isUnderWay = useRef(false);

  const setError = useCallback((text: string, failure?: unknown) => {
    setErrorText(text);
    setReplacesPassword(isOtherSetupPassword(failure));
  }, []);

  const load = useCallback(async () => {
    if (userId === null) return;
    setError('');
    try {
      await useMessageSecurityStore.getState().load(userId);
    } catch (failure) {
      setError(reasonOf(failure, 'Could not load encrypted messaging security.'));
    }
  }, [userId, setError]);
  useLoadWhenShown(load);

  const run = async (action: (id: number) => Promise<void>, otherwise: string) => {
    if (userId === null || isUnderWay.current) return;
    isUnderWay.current = true;
    setBusy(true);
    setError('');
    try {
      await action(userId);
    } catch (failure) {
      setError(reasonOf(failure, otherwise), failure);
    }
    isUnderWay.current = false;
    setBusy(false);
  };

  const begin = (next: RecoveryTask) => {
    setError('');
    setTask(next);
  };

  /** Unless the user has gone on to something else meanwhile. */
  const finishTask = () => setTask((shown) => (shown === task ? null : shown));

  /** An attempt may have succeeded although its answer was lost: then there is a new code to save. */
  const cancel = () => {
    setTask(null);
    if (error && !busy) void load();
  };

  const saveNewPassword = (password: string) =>
    run(async (id) => {
      if (!task) return;
      const strong = await assertStrongRecoveryPassword(password, currentRecoveryPasswordPersonalInputs());
      const { rotate, setUp } = useMessageSecurityStore.getState();
      if (task.kind === 'setup') await setUp(id, strong, replacesPassword);
      else if (task.kind === 'change') await messageE2eeCoordinator.changeMessageRecoveryPassphrase(id, strong);
      else await rotate(id, strong, task.kind === 'remove' ? task.device : undefined);
      finishTask();
      await load();
    }, 'Could not update encrypted messaging security.');

  const unlock = (secret: string, isCode: boolean) =>
    run(async (id) => {
      const kind = isCode ? 'recovery_code_v1' : 'strong_passphrase_v1';
      const { fingerprint, reanchorRequired } = await messageE2eeCoordinator.unlockMessageRecovery(id, kind, secret);
      finishTask();
      // Until the user trusts it, the status is that of the vault that was known before.
      if (reanchorRequired) setReanchorFingerprint(fingerprint);
      else await load();
    }, 'Could not update encrypted messaging security.');

  const confirmReanchor = () =>
    run(async (id) => {
      await messageE2eeCoordinator.confirmMessageRecoveryReanchor(id);
      setReanchorFingerprint('');
      await load();
    }, 'Could not confirm encrypted recovery identity.');

  const confirmCodeSaved = () =>
    run((id) => useMessageSecurityStore.getState().confirmCodeSaved(id), 'Could not finish encrypted recovery setup.');

  const cancelPendingDevice = ({ deviceId }: MessageDevice) =>
    run(async (id) => {
      await messageE2eeCoordinator.revokeRegisteredMessageDevice(id, deviceId);
      await load();
    }, 'Could not cancel this pending messaging device.');

  /** For a device that has been let in. */
  const beginRemoval = (device: MessageDevice) => {
    if (status?.state === 'unlocked') return begin({ kind: 'remove', device });
    begin({ kind: 'unlock' });
    setError(UNLOCK_FIRST);
  };

  return {
    devices,
    status,
    recoveryCode: newCode?.code ?? '',
    keepsEarlierPassword: newCode?.keepsEarlierPassword ?? false,
    reanchorFingerprint,
    error,
    replacesPassword,
    clearError: () => setError(''),
    busy,
    task,
    load,
    begin,
    cancel,
    saveNewPassword,
    unlock,
    confirmReanchor,
    confirmCodeSaved,
    cancelPendingDevice,
    beginRemoval,
  };
}
