/*
 * Finds out whether the phone may hold back notifications, and leads the user to the screen where
 * that can be changed. The prompt and the opening of the settings each ask the phone through
 * `checkNotificationReliability`; a stored mark keeps the prompt from coming twice.
 */
import { backgroundLimits } from '@/native/backgroundLimits';
import { keyValue } from '@/native/keyValue';
import { appAlert } from '@/shell/dialog/appAlert';

/** Stays for good: nobody is asked twice on one phone. */
const ASKED = '@notifReliabilityPrompted';

const VENDOR_MESSAGE =
  'Your phone limits apps in the background, which can silence new-message notifications. In the next screen, find ' +
  'Kavel and allow it to run in the background (on some phones this is called "Autostart" or "No restrictions").';
const BATTERY_MESSAGE =
  'Battery optimization can delay or silence new-message notifications. In the next screen, allow Kavel to run ' +
  'without battery restrictions.';

export interface NotificationReliabilityInfo {
  /** The phone's maker has a power manager that can hold back notifications. */
  vendorManager: boolean;
  batteryOptimized: boolean;
}

/** Never rejects: a phone that doesn't tell counts as reliable. */
export async function checkNotificationReliability(): Promise<NotificationReliabilityInfo> {
  try {
    // One failed question discards the other's answer too: both flags are then false.
    const [vendorManager, batteryOptimized] = await Promise.all([
      backgroundLimits.hasVendorManager(),
      backgroundLimits.isBatteryOptimized(),
    ]);
    return { vendorManager, batteryOptimized };
  } catch {
    return { vendorManager: false, batteryOptimized: false };
  }
}

export async function openNotificationReliabilitySettings(): Promise<void> {
  // Asks the phone anew when the button is pressed. If that fails, the battery settings open.
  const { vendorManager } = await checkNotificationReliability();
  await (vendorManager ? backgroundLimits.openVendorManager() : backgroundLimits.openBatterySettings());
}

/** Once per installation, whatever the answer. */
export async function maybePromptForReliableNotifications(): Promise<void> {
  const { vendorManager, batteryOptimized } = await checkNotificationReliability();
  // Comes before the mark is read or written, so a phone without limits today can still be asked
  // once it has some.
  if (!vendorManager && !batteryOptimized) return;
  if ((await keyValue.getItem(ASKED)) !== null) return;
  // Written before the dialog shows, so an app that is closed with the dialog open doesn't ask
  // again. If the writing fails, this rejects and no dialog appears.
  await keyValue.setItem(ASKED, '1');
  // With both limits present the maker's manager wins, in the text as in the screen that opens.
  appAlert('Keep message alerts reliable', vendorManager ? VENDOR_MESSAGE : BATTERY_MESSAGE, [
    { text: 'Not now', style: 'cancel' },
    {
      text: 'Open settings',
      onPress: () =>
        void openNotificationReliabilitySettings().catch((error: unknown) =>
          console.warn('The settings could not be opened', error),
        ),
    },
  ]);
}
