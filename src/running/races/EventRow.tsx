/*
 * Draws one race event as a pressable row, and placeholders for the time in which events load. The
 * row holds no state: whether it is picked comes from the parent and changes its border style, its
 * inks and what screen readers are told.
 */
import { StyleSheet, View } from 'react-native';

import { radius, space } from '@/shell/theme';
import { choice, choiceInk } from '@/shell/form/choice';
import { AppText } from '@/shell/widgets/AppText';
import { Icon, type IconName } from '@/shell/widgets/Icon';
import { SkeletonBlock } from '@/shell/widgets/waiting/SkeletonBlock';
import { SkeletonPulse } from '@/shell/widgets/waiting/SkeletonPulse';
import { Touchable } from '@/shell/widgets/Touchable';

import type { RaceEvent } from './records';

interface EventRowProps {
  event: RaceEvent;
  /**
   * Without one, the texts take the full width.
   */
  icon?: IconName;
  isPicked?: boolean;
  onPress(): void;
}

/**
 * Shared by the rows and their placeholders, so the list moves little when the events arrive. For
 * a row it is a minimum, and larger text can make it taller.
 */
const HEIGHT = 60;

export function EventRow({ event, icon, isPicked = false, onPress }: EventRowProps) {
  const ink = choiceInk(isPicked);
  return (
    <Touchable
      role="button"
      aria-pressed={isPicked}
      onPress={onPress}
      style={[choice.card, styles.row, isPicked && choice.selected]}
    >
      <View style={styles.texts}>
        <AppText type="bodyStrong" color={ink.label} numberOfLines={1}>
          {event.name}
        </AppText>
        <AppText type="small" color={ink.desc} numberOfLines={1}>
          {`${event.city} · ${event.date}`}
        </AppText>
      </View>
      {icon && <Icon name={icon} color={isPicked ? 'accent' : 'soft'} />}
    </Touchable>
  );
}

/**
 * The container carries the label for screen readers, as the blocks have no text of their own.
 */
export const EventSkeletons = () => (
  <View role="progressbar" aria-label="Loading races" style={styles.skeletons}>
    {[0, 1, 2].map((index) => (
      <SkeletonPulse key={index} index={index}>
        <SkeletonBlock width="100%" height={HEIGHT} radius={radius.inner} />
      </SkeletonPulse>
    ))}
  </View>
);

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    minHeight: HEIGHT,
    paddingVertical: space.s,
    paddingHorizontal: 14,
  },
  texts: { flex: 1 },
  skeletons: { gap: space.s },
});
