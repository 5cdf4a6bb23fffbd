// A request to another device to let this one in, as far as it concerns the vault.
import { ApiRequestError, isEndedBySession, isRefusedWith } from '@/core/api/apiRequest';
import { keyValue } from '@/native/keyValue';

import { readSealedRecoveryLocal } from '../device/sealing';
import { keyFor, RECOVERY_DEVICE_LINK } from '../device/storageKeys';
import { MessageE2eeError } from '../runtime/errors';
import type { MessageE2eeState } from '../runtime/types';

export const hasPendingDeviceLink = async (state: MessageE2eeState): Promise<boolean> =>
  (await readSealedRecoveryLocal(state, RECOVERY_DEVICE_LINK, 'unlocked')) !== null;

/** An open vault lets the device in by itself. */
export const forgetPendingDeviceLink = ({ userId }: MessageE2eeState): Promise<void> =>
  keyValue.removeItem(keyFor(RECOVERY_DEVICE_LINK, userId));

/** The request belongs to a vault, a device or a record that is no more: it can only be made anew. */
const OVER = [
  'message_device_link_vault_changed',
  'message_device_link_identity_changed',
  'message_device_link_replay_mismatch',
];

/** The server has judged the request, and would judge the very same one alike. */
export const isLinkRefused = (error: unknown): boolean =>
  !isEndedBySession(error) && isRefusedWith(error, 400, 403, 404, 409, 410);

function isOver(error: unknown): boolean {
  if (error instanceof MessageE2eeError) return OVER.includes(error.code);
  if (error instanceof ApiRequestError || isEndedBySession(error)) return isLinkRefused(error);
  // What came back isn't what was asked for, or doesn't open.
  return true;
}

type Resume = (userId: number) => Promise<unknown>;
let resume: Resume | undefined;

/** For the device links, which know how such a request goes on. */
export function resumeDeviceLinksWith(resumeMessageDeviceLink: Resume): void {
  resume = resumeMessageDeviceLink;
}

export async function resumePendingDeviceLink(state: MessageE2eeState): Promise<void> {
  if (!(await hasPendingDeviceLink(state))) return;
  try {
    await resume?.(state.userId);
  } catch (error) {
    if (!isOver(error)) throw error;
    await forgetPendingDeviceLink(state);
  }
}
