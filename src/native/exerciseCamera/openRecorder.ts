import type { CameraError, CameraRecording } from './types';

/** The recorder while it is open. Who draws it tells here what the person does. */
export interface OpenRecorder {
  /** Closes the recorder as soon as `keep` has stored what was recorded. `signal` says that nobody wants it any more. */
  finish(keep: (signal: AbortSignal) => Promise<CameraRecording>): Promise<void>;
  cancel(): void;
  /** Closes the recorder; the message is for the person. */
  fail(error: Error): void;
}

let open: OpenRecorder | null = null;
const listeners = new Set<() => void>();

function setOpen(recorder: OpenRecorder | null): void {
  open = recorder;
  for (const listener of listeners) listener();
}

export const getOpenRecorder = (): OpenRecorder | null => open;

export function subscribeOpenRecorder(listener: () => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

const cameraError = (code: CameraError['code'], message: string): CameraError =>
  Object.assign(new Error(message), { code });

export async function openRecorder(): Promise<CameraRecording> {
  if (open) throw cameraError('E_CAMERA_ALREADY_OPEN', 'The camera is open already.');
  const closing = new AbortController();
  try {
    return await new Promise<CameraRecording>((resolve, reject) =>
      setOpen({
        finish: (keep) => keep(closing.signal).then(resolve, reject),
        cancel: () => reject(cameraError('E_CANCELLED', 'The camera was closed.')),
        fail: reject,
      }),
    );
  } finally {
    // Closed while it records, the camera still hands over what it has.
    closing.abort();
    setOpen(null);
  }
}
