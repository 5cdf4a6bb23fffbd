/*
 * Turns the advice on running and lifting into two rows of one card. Both take their colour from
 * the day's band, and each gets its action and note by spreading the advice into the row's props.
 * A row without a note is left out.
 */
import { StyleSheet, View } from 'react-native';

import { radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon, type IconName } from '@/shell/widgets/Icon';
import { inkValue, type Ink } from '@/shell/widgets/look/ink';

import { Card } from '@/shell/widgets/Card';
import { bandColor } from '../bands';
import type { ReadinessAdvice, ReadinessScore } from '../records';
import { spaced } from './texts';

/** What to make of the day, as a runner and in the gym. */
export function TodaysCall({ band, running, lifting }: ReadinessScore) {
  const ink = bandColor(band);
  return (
    <Card title="TODAY'S CALL">
      <AdviceRow icon="run" title="Running" color={ink} {...running} />
      <AdviceRow icon="dumbbell" title="Lifting" color={ink} {...lifting} />
    </Card>
  );
}

/**
 * Extends the advice, so that `action` and `note` can be spread in beside the fixed icon and
 * title.
 */
interface AdviceRowProps extends ReadinessAdvice {
  icon: IconName;
  title: string;
  color: Ink;
}

function AdviceRow({ icon, title, color, action, note }: AdviceRowProps) {
  // The note decides: an action alone shows nothing, whereas a note without an action is shown
  // without the tag. An action such as "go_easier" reads "GO EASIER" in it.
  if (!note) return null;
  return (
    <View style={styles.row}>
      <Icon name={icon} size={size.iconMedium} color="soft" />
      <View style={styles.texts}>
        <View style={styles.head}>
          <AppText type="bodyStrong">{title}</AppText>
          {!!action && (
            <View style={[styles.action, { borderColor: `${inkValue(color)}66` }]}>
              <AppText type="over" color={color}>
                {spaced(action).toUpperCase()}
              </AppText>
            </View>
          )}
        </View>
        <AppText color="soft">{note}</AppText>
      </View>
    </View>
  );
}

/**
 * The texts take the width left by the icon, and the head wraps, so a long action moves below the
 * title.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: space.m },
  texts: { flex: 1, gap: 2 },
  head: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.s },
  action: { paddingHorizontal: 6, borderWidth: 1, borderRadius: radius.tag },
});
