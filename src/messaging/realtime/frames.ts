import { read } from '@/core/api/fields';
import { logFailure } from '@/core/logFailure';
import { messageE2eeCoordinator } from '@/e2ee/coordinator';

import { useDeviceLinkStore } from '../deviceLinks/store';
import { useMessageStore } from '../store';

const ABOUT_CONNECTION = ['realtime.ready', 'message.keys_low', 'pong'];

/** Without one-time keys at the server, nobody new can write to this device. */
function refillKeys(frame: object, viewerUserId: number | null): void {
  const low = read(frame).value('devicesLowOnKeys');
  if (viewerUserId === null || !Array.isArray(low) || low.length === 0) return;
  messageE2eeCoordinator
    .refillOneTimeKeys(viewerUserId, low)
    .catch((error: unknown) => logFailure('[messages] One-time keys could not be refilled.', error));
}

/** Gives a frame of the socket to whom it concerns. Device links come first: they take what is theirs. */
export function handOver(frame: { type?: unknown }, viewerUserId: number | null): void {
  refillKeys(frame, viewerUserId);
  if (ABOUT_CONNECTION.includes(String(frame.type))) return;
  const isTaken = viewerUserId !== null && useDeviceLinkStore.getState().applyRealtimeEvent(frame, viewerUserId);
  if (!isTaken) useMessageStore.getState().applyRealtimeEvent(frame);
}
