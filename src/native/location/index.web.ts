import type { LocationService } from './types';

const stateOfPermission = async () => navigator.permissions?.query({ name: 'geolocation' }).catch(() => undefined);

async function requestPermission(): Promise<boolean> {
  if (!navigator.geolocation) return false;
  const permission = await stateOfPermission();
  return new Promise((resolve) => {
    // Without a view of the sky the position itself may take long, or never come.
    permission?.addEventListener('change', () => resolve(permission.state === 'granted'), { once: true });
    if (permission?.state === 'granted') resolve(true);
    navigator.geolocation.getCurrentPosition(
      () => resolve(true),
      ({ code, PERMISSION_DENIED }) => resolve(code !== PERMISSION_DENIED),
    );
  });
}

export const location = {
  hasPermission: async () => (await stateOfPermission())?.state === 'granted',

  requestPermission,
  // No page can open the browser's settings.
  allow: requestPermission,

  find: () =>
    new Promise((resolve, reject) =>
      navigator.geolocation.getCurrentPosition(resolve, reject, { maximumAge: Infinity }),
    ),

  async watch(accuracy, onFix) {
    // It reports an error between any two fixes, and nothing at all while the phone lies still: neither ends the watch.
    const watch = navigator.geolocation.watchPosition(onFix, () => {}, { enableHighAccuracy: true });
    return () => navigator.geolocation.clearWatch(watch);
  },

  isBackgroundAvailable: async () => false,
  defineTask() {},
  startTask: async () => {
    throw new Error('A browser locates only pages that are in front.');
  },
  stopTask: async () => {},
} satisfies LocationService;
