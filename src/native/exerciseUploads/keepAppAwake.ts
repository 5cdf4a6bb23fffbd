import notifee, { AndroidForegroundServiceType, AndroidImportance } from 'react-native-notify-kit';

import { network } from '../network';
import { findNotifyKit, SMALL_ICON } from '../notifyKit';
import { waitsForOwner } from './requests';
import { isUnfinished, readJobs } from './workerJobs';

const CHANNEL = { id: 'uploads', name: 'Uploads', importance: AndroidImportance.LOW };
const LOOK_EVERY_MS = 5000;
/** Without reception the rest goes on when the app is opened again: the phone allows six hours a day for all uploads. */
const WAIT_OFFLINE_MS = 10 * 60_000;

const isAnythingLeft = async () => (await readJobs()).some((job) => isUnfinished(job) && !waitsForOwner(job));

async function untilDone(): Promise<void> {
  let isOnline = true;
  let lastOnline = Date.now();
  const unsubscribe = network.subscribe(({ isConnected }) => (isOnline = isConnected !== false));
  while ((await isAnythingLeft()) && Date.now() - lastOnline < WAIT_OFFLINE_MS) {
    await new Promise((resolve) => setTimeout(resolve, LOOK_EVERY_MS));
    if (isOnline) lastOnline = Date.now();
  }
  unsubscribe();
}

notifee.registerForegroundService(async () => {
  await untilDone().catch((error: unknown) => console.warn('Uploads go on only while the app is open', error));
  await notifee.stopForegroundService();
});

/**
 * Android soon stops the scripts of an app that leaves the screen, except while such a service stands, which shows itself
 * to the person. Never rejects: without it uploads rest in the background.
 */
export async function keepAppAwake(): Promise<void> {
  const kit = findNotifyKit();
  try {
    if (!kit || !(await isAnythingLeft())) return;
    const channelId = await kit.createChannel(CHANNEL);
    await kit.displayNotification({
      id: 'uploads',
      title: 'Sending your exercise videos',
      // As the app's other notifications carry it: a press leads there.
      data: { json: JSON.stringify({ route: '/uploads' }) },
      android: {
        channelId,
        smallIcon: SMALL_ICON,
        asForegroundService: true,
        foregroundServiceTypes: [AndroidForegroundServiceType.FOREGROUND_SERVICE_TYPE_DATA_SYNC],
        onlyAlertOnce: true,
        progress: { indeterminate: true },
      },
    });
  } catch (error) {
    console.warn('Uploads go on only while the app is open', error);
  }
}
