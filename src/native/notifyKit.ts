// What shows the phone's notifications, for the facilities that need it.
import notifee from 'react-native-notify-kit';

import { hasNativeHalf } from './libraries';

/** The app's picture in the status bar. The build makes it of assets/icon-monochrome.png. */
export const SMALL_ICON = 'notification_icon';

const MARKUP: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '\n': '<br>' };

/** The library reads titles and texts as HTML, all but the names of people: "I <3 this" would lose its end. */
export const asMarkup = (text: string): string => text.replace(/[&<>\n]/g, (sign) => MARKUP[sign]!);

/** Null in a build without the library's native half. */
export const findNotifyKit = () => (hasNativeHalf('NotifeeApiModule') ? notifee : null);
