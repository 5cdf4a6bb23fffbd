import type { KeyboardEvent } from 'react';

import { keyboard } from '@/native/keyboard';

import type { EnterSends } from './enterSends.types';

/** Enter sends and Shift+Enter breaks the line, unless the keyboard is one on the screen. */
export const enterSends: EnterSends = (send) => (event) => {
  const { key, nativeEvent, preventDefault, shiftKey } = event as unknown as KeyboardEvent;
  // While somebody composes a sign, Enter only ends it.
  if (key !== 'Enter' || shiftKey || nativeEvent.isComposing || keyboard.height() > 0) return;
  preventDefault.call(event);
  send();
};
