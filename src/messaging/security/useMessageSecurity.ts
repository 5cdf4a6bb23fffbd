import { useCallback, useState } from 'react';

import { reasonOf } from '@/core/api/apiError';
import { persist } from '@/core/api/persist';
import { messageE2eeCoordinator } from '@/e2ee/coordinator';
import { assertStrongRecoveryPassword } from '@/e2ee/vault/password/rules';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';
import { useWork } from '@/shell/useWork';

import { currentRecoveryPasswordPersonalInputs } from '../recovery/personalInputs';
import { isOtherSetupPassword } from '../recovery/setupPassword';
import { useMessageSecurityStore, type MessageDevice } from './store';

/** What a password or a code is asked for. */
export type RecoveryTask =
  | { kind: 'setup' | 'unlock' | 'change' | 'reset' }
  /** New keys, so that the device can't read what comes later. */
  | { kind: 'remove'; device: MessageDevice };

const before = (what: 'Set up' | 'Unlock') =>
  `${what} encrypted recovery before removing another device. This lets Kavel rotate the recovery identity safely.`;

/** All of it takes several answers. */
const TRIES = 5;

export const isAwaitingApproval = ({ active, retiredReason }: MessageDevice): boolean =>
  !active && retiredReason === 'recovery_approval_pending';

/** What the message security screen shows and does. */
export function useMessageSecurity(userId: number | null) {
  const { devices, status, newCode } = useMessageSecurityStore();
  const { isBusy: busy, problem, run: runOnce, clearProblem } = useWork();
  /** What has to be done before something else, or why nothing could be loaded. */
  const [notice, setNotice] = useState('');
  /** The problem is that a setup had begun with another password. */
  const [replacesPassword, setReplacesPassword] = useState(false);
  const [task, setTask] = useState<RecoveryTask | null>(null);
  /** Of a vault that was opened, but is not the one that this device knew. */
  const [reanchorFingerprint, setReanchorFingerprint] = useState('');

  const load = useCallback(async () => {
    if (userId === null) return;
    setNotice('');
    try {
      await useMessageSecurityStore.getState().load(userId);
    } catch (failure) {
      setNotice(reasonOf(failure, 'Could not load encrypted messaging security.'));
    }
  }, [userId]);
  useLoadWhenShown(load);

  const clearError = () => {
    setNotice('');
    clearProblem();
    setReplacesPassword(false);
  };

  const run = async (action: (id: number) => Promise<void>, otherwise: string): Promise<void> => {
    if (userId === null || busy) return;
    clearError();
    // Each try goes on with what the one before has made.
    await runOnce(() => persist(() => action(userId), TRIES), otherwise);
  };

  const begin = (next: RecoveryTask) => {
    clearError();
    setTask(next);
  };

  /** Unless the user has gone on to something else meanwhile. */
  const finishTask = () => setTask((shown) => (shown === task ? null : shown));

  /** An attempt may have succeeded although its answer was lost: then there is a new code to save. */
  const cancel = () => {
    setTask(null);
    if (problem && !busy) void load();
  };

  const noteOtherPassword = (failure: unknown) => {
    setReplacesPassword(isOtherSetupPassword(failure));
    throw failure;
  };

  const saveNewPassword = (password: string) =>
    run(async (id) => {
      if (!task) return;
      const strong = await assertStrongRecoveryPassword(password, currentRecoveryPasswordPersonalInputs());
      const { rotate, setUp } = useMessageSecurityStore.getState();
      if (task.kind === 'setup') await setUp(id, strong, replacesPassword).catch(noteOtherPassword);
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
    // Where there is no vault, no password would open it.
    const isMissing = status?.state === 'setup_required';
    begin({ kind: isMissing ? 'setup' : 'unlock' });
    setNotice(before(isMissing ? 'Set up' : 'Unlock'));
  };

  return {
    devices,
    status,
    recoveryCode: newCode?.code ?? '',
    keepsEarlierPassword: newCode?.keepsEarlierPassword ?? false,
    reanchorFingerprint,
    error: problem || notice,
    replacesPassword,
    clearError,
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
