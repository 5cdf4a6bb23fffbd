import type { KeyboardEvent } from 'react';
import { StyleSheet, View, type GestureResponderEvent } from 'react-native';

import { color, radius, size } from '@/shell/theme';
import { Icon } from '@/shell/widgets/Icon';

import type { useVoicePress } from '../useVoicePress';

const placeOf = ({ nativeEvent }: GestureResponderEvent): number => nativeEvent.pageX ?? 0;

/** A long press would open the browser's menu, and end the recording with it. */
const keepsPress = { onContextMenu: (event: { preventDefault(): void }) => event.preventDefault() };

type VoicePress = ReturnType<typeof useVoicePress>;

/** A keyboard can hold it as well. */
const keysFor = ({ press, release }: VoicePress) => ({
  onKeyDown(event: KeyboardEvent) {
    if (event.key !== ' ' || event.repeat) return;
    event.preventDefault();
    press(0);
  },
  onKeyUp: release,
});

/** Records while it is held. */
export function MicrophoneButton({ voice }: { voice: VoicePress }) {
  return (
    <View
      {...keepsPress}
      {...keysFor(voice)}
      role="button"
      aria-label="Hold to record a voice message"
      onStartShouldSetResponder={() => true}
      onResponderTerminationRequest={() => false}
      onResponderGrant={(event) => voice.press(placeOf(event))}
      onResponderMove={(event) => voice.move(placeOf(event))}
      onResponderRelease={voice.release}
      onResponderTerminate={voice.lose}
      style={[styles.disc, voice.isRecording && styles.live]}
    >
      <Icon
        name={voice.isCancelArmed ? 'trash-can-outline' : 'microphone'}
        color={voice.isRecording ? 'onAccent' : 'text'}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  disc: {
    width: size.touch,
    height: size.touch,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.pill,
    backgroundColor: color.control,
    userSelect: 'none',
    // The finger moves to the left to cancel; nothing scrolls by it.
    touchAction: 'none',
  } as object,
  live: { backgroundColor: color.bad },
});
