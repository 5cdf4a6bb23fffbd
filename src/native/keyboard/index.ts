import { Keyboard } from 'react-native';

import type { Keyboard as KeyboardFacility } from './types';

export const keyboard = {
  height: () => Keyboard.metrics()?.height ?? 0,
  top: () => Keyboard.metrics()?.screenY ?? Infinity,
  push: () => 0,
  subscribe(listener) {
    const subscriptions = [
      Keyboard.addListener('keyboardDidShow', listener),
      Keyboard.addListener('keyboardDidHide', listener),
    ];
    return () => subscriptions.forEach((subscription) => subscription.remove());
  },
} satisfies KeyboardFacility;
