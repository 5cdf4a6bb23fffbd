import { location } from '@/native/location';
import type { LocationNotice, TakeFix } from '@/native/location/types';
import { requestNotificationPermission } from '@/native/notificationPermission';

const TASK = 'trenix-live-run-location';

/** The run that takes what the phone measures in the background. */
let locationSink: TakeFix | null = null;
let isStarting = false;

/** At the start of the app, which the phone may have started for the sake of a fix alone. */
export function defineLocationTask(): void {
  try {
    location.defineTask(TASK, (fix) => {
      if (locationSink) locationSink(fix);
      // Left over from an app that was killed: nobody wants to be located any more.
      else if (!isStarting) void location.stopTask(TASK).catch(() => {});
    });
  } catch (error) {
    console.warn('Runs are only tracked while the app is in front', error);
  }
}

export type LocatingMode = 'background' | 'foreground';

/** May ask whether notifications are allowed; the answer doesn't matter. */
export async function chooseMode(): Promise<LocatingMode> {
  const isAvailable = await location.isBackgroundAvailable().catch(() => false);
  if (isAvailable) await requestNotificationPermission();
  return isAvailable ? 'background' : 'foreground';
}

/** Follows the runner: in the background where the phone can, otherwise while the app is in front. */
export function createLocating(onFix: TakeFix) {
  let endWatch: (() => void) | undefined;
  let isInBackground = false;
  /** Goes up with every stop, so that a start that takes longer ends itself. */
  let stops = 0;

  const startTask = async (notice: LocationNotice): Promise<boolean> => {
    isStarting = true;
    try {
      await location.startTask(TASK, notice);
      locationSink = onFix;
      return true;
    } catch (error) {
      console.warn('The run is only tracked while the app is in front', error);
      return false;
    } finally {
      isStarting = false;
    }
  };
  const stop = () => {
    stops += 1;
    endWatch?.();
    endWatch = undefined;
    if (!isInBackground) return;
    isInBackground = false;
    locationSink = null;
    location.stopTask(TASK).catch(() => {});
  };

  return {
    isActive: () => isInBackground || endWatch !== undefined,
    isInBackground: () => isInBackground,
    stop,
    /** Rejects when the phone can't be located at all. */
    async start(mode: LocatingMode, notice: LocationNotice): Promise<void> {
      const begun = stops;
      isInBackground = mode === 'background' && (await startTask(notice));
      if (!isInBackground) endWatch = await location.watch('best', onFix);
      if (begun !== stops) stop();
    },
  };
}
