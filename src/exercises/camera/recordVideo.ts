import { router } from 'expo-router';

import { exerciseCamera } from '@/native/exerciseCamera';
import type { CameraError } from '@/native/exerciseCamera/types';
import { appAlert } from '@/shell/dialog/appAlert';

import { deleteFilesOf, discardClip, putClipAside, useCameraStore } from './cameraStore';
import {
  beginCameraFlow,
  endCameraFlow,
  getActiveCameraFlow,
  isCameraFlowActive,
  setCameraFlowPhase,
  type CameraFlowSession,
} from './flow';

/** Opens the recorder for a flow. False when the flow was closed meanwhile: what was recorded is dropped then. */
export async function recordVideo({ id }: CameraFlowSession): Promise<boolean> {
  const former = useCameraStore.getState();
  putClipAside();
  const { uri, durationMs = 0, thumbnailUri } = await exerciseCamera.openTrenixCamera();
  if (!isCameraFlowActive(id)) return false;
  useCameraStore.getState().setOriginalVideo(uri, Math.max(0, durationMs / 1000), thumbnailUri);
  // Until now the person could still have changed their mind.
  deleteFilesOf(former);
  setCameraFlowPhase(id, 'editing');
  return true;
}

/** "Record Video" of the Create sheet, chosen on the screen at this path. */
export async function openRecorderFromCreateSheet(path: string): Promise<void> {
  if (getActiveCameraFlow() || !(await useCameraStore.getState().load())) return openNewRecording(path);
  appAlert('Unfinished recording', 'Your last recording has not been shared yet.', [
    { text: 'Continue', onPress: () => beginCameraFlow(path) && router.push('/camera/trim') },
    { text: 'Discard it and record', style: 'destructive', onPress: () => void recordAnew(path) },
    { text: 'Cancel', style: 'cancel' },
  ]);
}

function recordAnew(path: string): Promise<void> {
  discardClip();
  return openNewRecording(path);
}

async function openNewRecording(path: string): Promise<void> {
  const session = beginCameraFlow(path);
  if (!session) return;
  try {
    if (await recordVideo(session)) router.push('/camera/trim');
  } catch (error) {
    endCameraFlow(session.id);
    const { code, message } = error as CameraError;
    if (code === 'E_CANCELLED' || code === 'E_CAMERA_ALREADY_OPEN') return;
    appAlert('Camera Error', message || 'Failed to open camera');
  }
}
