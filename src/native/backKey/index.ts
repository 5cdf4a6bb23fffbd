/*
 * Hands presses of Android's back key to the handler; true from it stops older handlers.
 */
import { BackHandler } from 'react-native';

import type { SubscribeBackKey } from './types';

export const subscribeBackKey = ((handler: () => boolean) => {
  const subscription = BackHandler.addEventListener('hardwareBackPress', handler);
  return () => subscription.remove();
}) satisfies SubscribeBackKey;
