import type { KeyboardEvent } from 'react';
import { View } from 'react-native';

import type { BubbleTapProps } from './BubbleTap.types';

/** A press of the shell's would listen to its element by itself, in each of thousands of rows. */
export function BubbleTap({ onTap, label, ...view }: BubbleTapProps) {
  const handlers = {
    onClick() {
      // A mouse that has marked some text ends with a click as well.
      if (!document.getSelection()?.toString()) onTap();
    },
    onKeyDown(event: KeyboardEvent) {
      if (event.target !== event.currentTarget || (event.key !== 'Enter' && event.key !== ' ')) return;
      event.preventDefault();
      onTap();
    },
  };
  return <View tabIndex={0} role={label ? 'group' : undefined} aria-label={label} {...handlers} {...view} />;
}
