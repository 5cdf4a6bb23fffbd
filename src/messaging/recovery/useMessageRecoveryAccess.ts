import { useCallback, useEffect, useState } from 'react';

import { createAccountStore } from '@/core/accountStore';
import { reasonOf } from '@/core/api/apiError';
import { persist } from '@/core/api/persist';
import { getIsOnline } from '@/core/connectivity';
import { messageE2eeCoordinator } from '@/e2ee/coordinator';
import { isSilence } from '@/e2ee/runtime/errors';
import type { OnRecoveryStage, RecoverySecretKind, RecoveryStage } from '@/e2ee/vault/types';
import { useHandler } from '@/shell/useHandler';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';

import { forgetPassage, keepPassage, readPassage } from './passage';
import { isOtherSetupPassword } from './setupPassword';

type Phase = 'checking' | 'setup' | 'locked' | 'recovery_code' | 'reanchor_confirm' | 'error' | 'ready';

interface Standing {
  phase: Phase;
  /** What the server said last, whatever the person made of it. */
  found: Phase;
  /** Why the last action failed, else "". */
  error: string;
  /** It failed because a setup had begun with another password: the next one takes the typed one instead. */
  replacesPassword: boolean;
  /** The new code that the person has yet to keep, else "". */
  recoveryCode: string;
  /** What the person has to confirm in "reanchor_confirm". */
  reanchorFingerprint: string;
  operationStage: RecoveryStage | 'idle';
  /** While true, there is no way to messages without the vault or another device. */
  pendingDeviceApproval: boolean;
}

type DeviceLink = Awaited<ReturnType<typeof messageE2eeCoordinator.requestMessageDeviceLink>>;

export interface MessageRecoveryAccessState extends Omit<Standing, 'found'> {
  refresh(): Promise<void>;
  setup(password: string): Promise<void>;
  unlock(kind: RecoverySecretKind, secret: string): Promise<void>;
  /** The only action that also rejects when it fails. */
  requestTrustedDeviceApproval(): Promise<DeviceLink>;
  confirmReanchor(): Promise<void>;
  continueWithoutRecovery(): void;
  confirmRecoveryCodeSaved(): Promise<void>;
}

const unchecked: Standing = {
  phase: 'checking',
  found: 'checking',
  error: '',
  replacesPassword: false,
  recoveryCode: '',
  reanchorFingerprint: '',
  operationStage: 'idle',
  pendingDeviceApproval: true,
};
const open = { phase: 'ready', found: 'ready', pendingDeviceApproval: false } as const;

/**
 * Who has come past the gate in this session, and what the server had said then. The next screen opens at once and asks
 * the server meanwhile: only news closes it again.
 */
const usePassage = createAccountStore<{ passed: { userId: number; found: Phase } | null }, object>(
  { passed: null },
  () => ({}),
);

/** One person's time before the gate. An answer that comes after it belongs to nobody any more. */
interface Visit {
  userId: number | null;
}

function begin(userId: number | null): Standing & { visit: Visit } {
  const { passed } = usePassage.getState();
  const isOpen = userId === null || passed?.userId === userId;
  return { ...unchecked, ...(isOpen && { ...open, found: passed?.found ?? 'ready' }), visit: { userId } };
}

const phaseOf = { setup_required: 'setup', locked: 'locked', unlocked: 'ready' } as const;

interface Finding {
  standing: Partial<Standing>;
  /** False when nobody could be asked, which says nothing against messages that are open. Any other failure does. */
  isAnswered: boolean;
}

/** All of it takes several answers. Each try goes on from those that came. */
const TRIES = 5;

async function check(userId: number): Promise<Finding> {
  try {
    const status = await persist(() => messageE2eeCoordinator.getMessageRecoveryStatus(userId), TRIES);
    const { pendingDeviceApproval, pendingRecoveryCode: recoveryCode } = status;
    const phase = recoveryCode ? 'recovery_code' : phaseOf[status.state];
    if (pendingDeviceApproval) void forgetPassage(userId);
    return { standing: { phase, found: phase, recoveryCode, pendingDeviceApproval, error: '' }, isAnswered: true };
  } catch (error) {
    const reason = reasonOf(error, 'Could not check encrypted message recovery.');
    const isAnswered = !isSilence(error);
    if (isAnswered) void forgetPassage(userId);
    return { standing: { phase: 'error', found: 'error', error: reason }, isAnswered };
  }
}

/** Whoever had their messages open here before finds them open after a start too, while the server is asked. */
const wasOpenHere = (userId: number): Promise<boolean> =>
  messageE2eeCoordinator.hasOpenMessageRecovery(userId).catch(() => false);

/** After this time the server counts as silent for who was let past before. */
const PATIENCE_MS = 1500;

/** For who came past the gate before a restart, perhaps without a vault; null for anybody else. */
async function passedBefore(userId: number): Promise<Partial<Standing> | null> {
  const found = (await readPassage(userId)) as Phase | null;
  return found && { ...open, found };
}

const untilImpatient = () => new Promise((resolve) => setTimeout(resolve, getIsOnline() ? PATIENCE_MS : 0));

/** Whoever came past the gate stays there while the server says the same as then. */
const saysSame = (now: Partial<Standing>, { found, pendingDeviceApproval }: Standing) =>
  now.found === found && now.pendingDeviceApproval === pendingDeviceApproval;

/** How this device stands towards the person's recovery vault, and what leads from there to their messages. */
export function useMessageRecoveryAccess(viewerUserId: number | null, isEnabled: boolean): MessageRecoveryAccessState {
  const userId = isEnabled ? viewerUserId : null;
  const [{ visit, found: lastFound, ...standing }, setStanding] = useState(() => begin(userId));
  if (visit.userId !== userId) setStanding(begin(userId));

  const update = useCallback(
    (change: Partial<Standing>, only?: Phase) =>
      setStanding((now) => (now.visit === visit && (!only || now.phase === only) ? { ...now, ...change } : now)),
    [visit],
  );

  const isUnchecked = lastFound === 'checking';
  useEffect(() => {
    const { userId: visitor } = visit;
    if (visitor === null || !isUnchecked) return;
    void wasOpenHere(visitor).then((wasOpen) => wasOpen && update(open, 'checking'));
    const goOn = async () => update((await passedBefore(visitor)) ?? {}, 'checking');
    void untilImpatient().then(goOn);
    void check(visitor).then(async ({ standing: now, isAnswered }) => {
      if (!isAnswered) await goOn();
      setStanding((known) => {
        const isOver = known.visit !== visit || (known.phase !== 'checking' && (!isAnswered || saysSame(now, known)));
        return isOver ? known : { ...known, ...now };
      });
    });
  }, [visit, isUnchecked, update]);

  const { phase, pendingDeviceApproval } = standing;
  useEffect(() => {
    const { userId: visitor } = visit;
    if (visitor === null) return;
    usePassage.setState({ passed: phase === 'ready' ? { userId: visitor, found: lastFound } : null });
    if (phase === 'ready') void keepPassage(visitor, lastFound);
  }, [visit, phase, lastFound]);

  // Another device may have let this one in meanwhile, or have shut it out. What is being typed stays, unless it isn't
  // asked for any more.
  const lookAgain = useHandler(async () => {
    if (userId === null || !['setup', 'locked', 'error', 'ready'].includes(phase)) return;
    const { standing: now, isAnswered } = await check(userId);
    const isSame = now.phase === lastFound && now.pendingDeviceApproval === pendingDeviceApproval;
    if (!isSame && isAnswered) update(now, phase);
  });
  useLoadWhenShown(lookAgain);
  useEffect(() => messageE2eeCoordinator.onDeviceRefused(() => void lookAgain()), [lookAgain]);

  const refresh = async () => {
    if (userId === null) return;
    update({ phase: 'checking', error: '', pendingDeviceApproval: true });
    update((await check(userId)).standing);
  };

  const attempt = async (failure: string, work: (user: number) => Promise<void>) => {
    if (userId === null) return;
    update({ error: '', replacesPassword: false });
    try {
      await persist(() => work(userId), TRIES);
    } catch (error) {
      update({ error: reasonOf(error, failure), replacesPassword: isOtherSetupPassword(error) });
    }
    update({ operationStage: 'idle' });
  };
  const onStage: OnRecoveryStage = (operationStage) => update({ operationStage });

  return {
    ...standing,
    refresh,
    setup: (password) =>
      attempt('Could not set up encrypted message recovery.', async (user) => {
        const { replacesPassword } = standing;
        const result = await messageE2eeCoordinator.setupMessageRecovery(user, password, onStage, { replacesPassword });
        if (result.outcome === 'recovery_code') update({ phase: 'recovery_code', recoveryCode: result.recoveryCode });
        else await refresh();
      }),
    unlock: (kind, secret) =>
      attempt('Could not restore encrypted messages.', async (user) => {
        const result = await messageE2eeCoordinator.unlockMessageRecovery(user, kind, secret, onStage);
        if (result.reanchorRequired) {
          return update({ phase: 'reanchor_confirm', reanchorFingerprint: result.fingerprint });
        }
        update(open);
      }),
    confirmRecoveryCodeSaved: () =>
      attempt('Could not finish encrypted recovery setup.', async (user) => {
        await messageE2eeCoordinator.confirmMessageRecoveryCodeSaved(user);
        update({ phase: 'ready', recoveryCode: '' });
      }),
    confirmReanchor: () =>
      attempt('Could not confirm encrypted recovery identity.', async (user) => {
        await messageE2eeCoordinator.confirmMessageRecoveryReanchor(user);
        update(open);
      }),
    async requestTrustedDeviceApproval() {
      if (userId === null) throw new Error('Sign in before linking a device.');
      update({ error: '' });
      try {
        return await messageE2eeCoordinator.requestMessageDeviceLink(userId);
      } catch (error) {
        update({ error: reasonOf(error, 'Could not ask a trusted device for approval.') });
        throw error;
      }
    },
    continueWithoutRecovery() {
      if (!standing.pendingDeviceApproval) update({ phase: 'ready' });
    },
  };
}
