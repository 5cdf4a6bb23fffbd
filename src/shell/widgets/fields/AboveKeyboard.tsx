import { View } from 'react-native';

import type { AboveKeyboardProps } from './AboveKeyboard.types';
import { useCoveredByKeyboard } from './useCoveredByKeyboard';

/** A whole screen that is as much lower as the on-screen keyboard is high. Where the system sees to it, it adds nothing. */
export function AboveKeyboard({ style, children }: AboveKeyboardProps) {
  const { measured, covered } = useCoveredByKeyboard();
  return (
    <View {...measured} style={[style, { paddingBottom: covered }]}>
      {children}
    </View>
  );
}
