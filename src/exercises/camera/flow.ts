import type { ImperativeRouter } from 'expo-router';

import { registerAccountReset } from '@/core/session/viewer';

/** One way through the camera's screens, from the recorder to the upload. */
export interface CameraFlowSession {
  id: string;
  phase: 'opening' | 'editing' | 'uploading';
  /** Where the person came from. */
  returnTo: string;
}

const HOME = '/home';

/** The flow that somebody is in. There is at most one, so that no second recorder opens. */
let active: CameraFlowSession | null = null;
let lastNumber = 0;

// The next viewer begins without what the former one left open.
registerAccountReset(() => {
  active = null;
});

const copyOf = (session: CameraFlowSession | null) => session && { ...session };

/** Camera screens are no place to return to: they go when the flow ends. */
function safeReturnPath(path: string): string {
  const trimmed = path.trim();
  return trimmed === '' || trimmed.startsWith('/camera') ? HOME : trimmed;
}

/** Null while another one is active, which then stays as it is. */
export function beginCameraFlow(returnTo: string, time = Date.now()): CameraFlowSession | null {
  if (active) return null;
  lastNumber += 1;
  active = { id: `camera-${time}-${lastNumber}`, phase: 'opening', returnTo: safeReturnPath(returnTo) };
  return copyOf(active);
}

export const getActiveCameraFlow = (): CameraFlowSession | null => copyOf(active);

export const ensureCameraFlow = (returnTo: string): CameraFlowSession | null =>
  getActiveCameraFlow() ?? beginCameraFlow(returnTo);

export const isCameraFlowActive = (id: string): boolean => active?.id === id;

/** False when that flow isn't the active one any more. */
export function setCameraFlowPhase(id: string, phase: CameraFlowSession['phase']): boolean {
  if (active?.id !== id) return false;
  active.phase = phase;
  return true;
}

/** Ends the active flow, or only the one with this id, and gives what it was. */
export function endCameraFlow(id?: string): CameraFlowSession | null {
  if (!active || (id !== undefined && active.id !== id)) return null;
  const ended = active;
  active = null;
  return ended;
}

/** Leaves the camera's screens for the place where the flow began. */
export function closeCameraFlow(
  router: Pick<ImperativeRouter, 'dismissTo' | 'canGoBack' | 'back' | 'replace'>,
  reset: () => void,
): void {
  const ended = endCameraFlow();
  reset();
  if (ended) router.dismissTo(ended.returnTo);
  else if (router.canGoBack()) router.back();
  else router.replace(HOME);
}
