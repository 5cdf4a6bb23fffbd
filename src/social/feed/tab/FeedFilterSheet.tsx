/*
 * Shows one checkbox row for each kind of post, and hides or shows that kind as soon as its row is
 * pressed. The sheet keeps no state of its own: it reads the hidden kinds from the settings store
 * and hands a complete new list to `hideKinds`. There is nothing to confirm or undo at the end, so
 * "Done" does no more than close.
 */
import { StyleSheet, View } from 'react-native';

import { useSettingsStore, type FeedHiddenKind } from '@/core/settings/store';
import { size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Icon, type IconName } from '@/shell/widgets/Icon';
import { Sheet } from '@/shell/widgets/layers/Sheet';
import { Touchable } from '@/shell/widgets/Touchable';

import { hideKinds } from '../hideKinds';

/**
 * The rows stand in this order. The length also counts in `isLastShown`, so every kind that can be
 * hidden needs exactly one entry.
 */
const kinds: { kind: FeedHiddenKind; label: string; about: string; icon: IconName }[] = [
  { kind: 'run', label: 'Runs & workouts', about: 'Shared activities from people you follow', icon: 'run' },
  { kind: 'text', label: 'Text posts', about: 'Captions, photos and updates', icon: 'text' },
  {
    kind: 'achievement',
    label: 'Achievements',
    about: 'Level-ups and league promotions',
    icon: 'shield-star-outline',
  },
];

/** Which kinds of posts the feed shows, one of them at least. Mount it only while it is open. */
export function FeedFilterSheet({ onClose }: { onClose(): void }) {
  const hidden = useSettingsStore((store) => store.feedHiddenKinds);
  // Holds only while `hidden` has no duplicates: with 3 kinds and 2 hidden, 3 - 2 = 1 is left.
  const isLastShown = kinds.length - hidden.length === 1;

  const toggle = (kind: FeedHiddenKind) => {
    // Taking the kind out gives the new list when it was hidden. Otherwise it is appended to the
    // old one, in a new array, so the store's own array is never changed in place.
    const others = hidden.filter((other) => other !== kind);
    void hideKinds(hidden.includes(kind) ? others : [...hidden, kind]);
  };

  return (
    <Sheet
      title="Show in your feed"
      onClose={onClose}
      footer={<Button label="Done" size="large" stretch onPress={onClose} />}
    >
      {kinds.map(({ kind, label, about, icon }) => {
        const isShown = !hidden.includes(kind);
        // Only the row still checked is locked. The hidden ones can be pressed, and showing a
        // second kind unlocks the first.
        const isLocked = isShown && isLastShown;
        return (
          <Touchable
            key={kind}
            role="checkbox"
            aria-label={label}
            aria-checked={isShown}
            disabled={isLocked}
            onPress={() => toggle(kind)}
            style={[styles.row, isLocked && styles.locked]}
          >
            <Icon name={icon} color={isShown ? 'accent' : 'muted'} />
            <View style={styles.texts}>
              <AppText type="bodyStrong">{label}</AppText>
              <AppText type="small" color="muted">
                {about}
              </AppText>
            </View>
            <Icon name={isShown ? 'checkbox-marked' : 'checkbox-blank-outline'} color={isShown ? 'accent' : 'muted'} />
          </Touchable>
        );
      })}
    </Sheet>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.l, minHeight: size.buttonHuge },
  locked: { opacity: 0.45 },
  texts: { flex: 1 },
});
