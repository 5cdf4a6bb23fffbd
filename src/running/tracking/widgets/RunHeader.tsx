import { StyleSheet, View } from 'react-native';

import { color, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { gradient } from '@/shell/widgets/look/gradient';
import { IconButton } from '@/shell/widgets/IconButton';
import { useInsets } from '@/shell/widgets/look/useInsets';

export interface RunHeaderProps {
  title: string;
  /** Before the start. */
  onBack?(): void;
  /** While the run is on: takes the place of the way back. */
  onStop?(): void;
  isVoiceOn: boolean;
  onVoice(): void;
  onSettings(): void;
}

/** A longer title would be cut on a narrow phone. */
const LONGEST_TITLE = 14;

export function RunHeader({ title, onBack, onStop, isVoiceOn, onVoice, onSettings }: RunHeaderProps) {
  const insets = useInsets();
  const isLong = title.length > LONGEST_TITLE;
  return (
    // Two lines have to stay clear of the shell's `SyncingTag`.
    <View style={[styles.header, { paddingTop: insets.top + (isLong ? space.l : space.s) }]}>
      {onStop ? (
        <IconButton icon="stop-circle-outline" label="Finish" color="text" size={28} onPress={onStop} />
      ) : (
        onBack && <IconButton icon="arrow-left" label="Back" color="text" onPress={onBack} />
      )}
      <AppText type={isLong ? 'head' : 'title'} role="heading" numberOfLines={2} style={styles.title}>
        {title}
      </AppText>
      <IconButton round icon="tune-variant" label="Audio cues & tracking" onPress={onSettings} />
      <IconButton
        round
        icon={isVoiceOn ? 'volume-high' : 'volume-off'}
        label={isVoiceOn ? 'Turn voice off' : 'Turn voice on'}
        color={isVoiceOn ? 'accent' : 'muted'}
        onPress={onVoice}
      />
      <View style={styles.fade} />
    </View>
  );
}

const styles = StyleSheet.create({
  // Above what follows it, which scrolls under its lower edge.
  header: {
    zIndex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    paddingLeft: space.s,
    paddingRight: space.l,
    backgroundColor: color.ground,
  },
  fade: {
    position: 'absolute',
    top: '100%',
    left: 0,
    right: 0,
    height: space.s,
    pointerEvents: 'none',
    ...gradient(`to bottom, ${color.ground}, ${color.transparent}`),
  },
  title: { flex: 1, paddingVertical: (size.touch - 32) / 2 },
});
