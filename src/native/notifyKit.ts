// What shows the phone's notifications, for the facilities that need it.
import notifee from 'react-native-notify-kit';

import { hasNativeHalf } from './libraries';

/** The app's picture in the status bar. The build makes it of assets/icon-monochrome.png. */
export const SMALL_ICON = 'notification_icon';

/** Null in a build without the library's native half. */
export const findNotifyKit = () => (hasNativeHalf('NotifeeApiModule') ? notifee : null);
