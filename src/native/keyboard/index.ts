import { Keyboard } from 'react-native';

import type { SubscribeKeyboard } from './types';

export const subscribeKeyboard = ((listener: (shown: boolean) => void) => {
  const subscriptions = [
    Keyboard.addListener('keyboardDidShow', () => listener(true)),
    Keyboard.addListener('keyboardDidHide', () => listener(false)),
  ];
  return () => subscriptions.forEach((subscription) => subscription.remove());
}) satisfies SubscribeKeyboard;
