import { View } from 'react-native';

import { size } from '../../theme';
import { IconButton } from '../IconButton';
import { keepsFocus } from '../press/keepsFocus';

/** Stands beside a ComposerField, which keeps the focus and the keyboard for the next words. */
export const SendButton = ({ disabled, onPress }: { disabled?: boolean; onPress(): void }) => (
  <View {...keepsFocus}>
    <IconButton
      icon="arrow-up"
      label="Send"
      round
      size={size.touch}
      ground="accent"
      color="onAccent"
      disabled={disabled}
      onPress={onPress}
    />
  </View>
);
