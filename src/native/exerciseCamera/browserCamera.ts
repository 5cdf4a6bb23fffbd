/** What phones' cameras can do and TypeScript doesn't know yet. */
interface CameraAbilities extends MediaTrackCapabilities {
  torch?: boolean;
  zoom?: { min: number; max: number };
  focusMode?: string[];
}
interface CameraSettings extends MediaTrackConstraintSet {
  torch?: boolean;
  zoom?: number;
  focusMode?: 'single-shot';
  pointsOfInterest?: { x: number; y: number }[];
}

export type CameraChoice = Pick<MediaTrackConstraints, 'facingMode' | 'deviceId'>;

export interface BrowserCamera {
  stream: MediaStream;
  /** It looks at the person who holds the phone and expects a mirror. */
  isFront: boolean;
  /** The one to change to; missing where this is the only one. */
  other?: CameraChoice;
  /** What follows is missing where the camera can't do it. */
  setTorch?(isOn: boolean): void;
  zoom?: { min: number; max: number; set(zoom: number): void };
  /** The place is given in parts of the picture's width and height. */
  focusAt?(x: number, y: number): void;
  /** Another app may take the camera at any time. */
  onLost(listener: () => void): void;
  close(): void;
}

export const BACK_CAMERA: CameraChoice = { facingMode: 'environment' };

const PICTURE = { width: { ideal: 1280 }, height: { ideal: 720 }, frameRate: { ideal: 30 } };

export const CAMERA_TAKEN = 'Another app is using the camera. Close it, then try again.';
const reasons: Record<string, string> = {
  NotAllowedError: 'The camera is switched off for this page. Allow it in your browser, then try again.',
  NotFoundError: 'No camera was found on this device.',
  NotReadableError: CAMERA_TAKEN,
};

/** Rejects with words for the person. */
export async function openBrowserCamera(choice: CameraChoice): Promise<BrowserCamera> {
  const stream = await openStream({ ...PICTURE, ...choice });
  const track = stream.getVideoTracks()[0]!;
  const { torch, zoom, focusMode }: CameraAbilities = track.getCapabilities?.() ?? {};
  // What the camera refuses after all, it goes on without.
  const apply = (settings: CameraSettings) => void track.applyConstraints({ advanced: [settings] }).catch(() => {});
  const canFocus = focusMode?.includes('single-shot');
  return {
    stream,
    isFront: track.getSettings().facingMode === 'user',
    other: await otherThan(track),
    setTorch: torch ? (isOn) => apply({ torch: isOn }) : undefined,
    zoom: zoom && { ...zoom, set: (value) => apply({ zoom: value }) },
    focusAt: canFocus ? (x, y) => apply({ focusMode: 'single-shot', pointsOfInterest: [{ x, y }] }) : undefined,
    onLost: (listener) => track.addEventListener('ended', listener),
    close: () => stream.getTracks().forEach((open) => open.stop()),
  };
}

async function openStream(video: MediaTrackConstraints): Promise<MediaStream> {
  const { mediaDevices } = navigator;
  if (!mediaDevices) throw new Error('The camera only opens on a secure page (https).');
  try {
    // Without a microphone, or when only that is refused, the video has no sound.
    return await mediaDevices.getUserMedia({ video, audio: true }).catch(() => mediaDevices.getUserMedia({ video }));
  } catch (error) {
    throw new Error(reasons[(error as DOMException).name] ?? 'The camera could not be started.');
  }
}

async function otherThan(track: MediaStreamTrack): Promise<CameraChoice | undefined> {
  const { facingMode, deviceId } = track.getSettings();
  const devices = await navigator.mediaDevices.enumerateDevices().catch(() => []);
  const cameras = devices.filter(({ kind }) => kind === 'videoinput');
  if (cameras.length < 2) return undefined;
  // Phones have several on their back. Only those of a computer face nowhere.
  if (facingMode) return { facingMode: facingMode === 'user' ? 'environment' : 'user' };
  const place = cameras.findIndex((camera) => camera.deviceId === deviceId);
  return { deviceId: { exact: cameras[(place + 1) % cameras.length]!.deviceId } };
}
