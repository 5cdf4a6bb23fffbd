import { useContext } from 'react';
import { SafeAreaInsetsContext, type EdgeInsets } from 'react-native-safe-area-context';

const none: EdgeInsets = { top: 0, right: 0, bottom: 0, left: 0 };

/** What the phone's own bars cover; nothing where nobody measured it. */
export const useInsets = (): EdgeInsets => useContext(SafeAreaInsetsContext) ?? none;
