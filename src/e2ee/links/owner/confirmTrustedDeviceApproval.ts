/*
 * Puts the approval of a new device to the owner of this one and turns the answer into a result
 * that carries a message on refusal. `deviceOwner.confirm` also receives a callback that places a
 * prompt in the `useOwnerPrompt` store, and that promise settles with the same kind of answer.
 */
import { deviceOwner } from '@/native/deviceOwner';
import type { OwnerAnswer } from '@/native/deviceOwner/types';

import { useOwnerPrompt } from './ownerPrompt';

type Confirmation = { confirmed: true } | { confirmed: false; cancelled: boolean; message: string };

/**
 * `Exclude` leaves out only 'confirmed', so a new `OwnerAnswer` without a text here does not
 * compile.
 */
const REFUSALS: Record<Exclude<OwnerAnswer, 'confirmed'>, string> = {
  cancelled: 'Approval was canceled.',
  failed: 'Device-owner confirmation failed. Try again or use your recovery password on the new device.',
  'no lock': 'Set a screen lock, fingerprint, or Face ID before approving another device.',
};

/** Whoever approves a device gives it the whole history, so it has to be the owner and not somebody who found the phone. */
export async function confirmTrustedDeviceApproval(device: {
  platform: string;
  comparisonCode: string;
}): Promise<Confirmation> {
  const answer = await deviceOwner.confirm(
    {
      title: 'Approve new Kavel device',
      subtitle: `${device.platform || 'New device'} · ${device.comparisonCode}`,
      description: 'Kavel will transfer only your encrypted-recovery key.',
      cancelLabel: 'Cancel',
      fallbackLabel: 'Use device passcode',
    },
    (prompt) => useOwnerPrompt.getState().ask(prompt),
  );
  if (answer === 'confirmed') return { confirmed: true };
  return { confirmed: false, cancelled: answer === 'cancelled', message: REFUSALS[answer] };
}
