/*
 * Pads a screen by two keyboard readings and draws it again when either changes.
 */
import { useSyncExternalStore } from 'react';
import { View } from 'react-native';

import { keyboard } from '@/native/keyboard';

import type { AboveKeyboardProps } from './AboveKeyboard.types';

export function AboveKeyboard({ style, children }: AboveKeyboardProps) {
  const covered = useSyncExternalStore(keyboard.subscribe, keyboard.height);
  const push = useSyncExternalStore(keyboard.subscribe, keyboard.push);
  // Covered 300 and push 100 give 100 above and 200 below; a larger push leaves 0 below.
  return <View style={[style, { paddingTop: push, paddingBottom: Math.max(0, covered - push) }]}>{children}</View>;
}
