/*
 * Shows the sets, reps and weight proposed for the next session, with the reason below if there is
 * one. A deload changes the icon, the colour and adds a tag, but not how the figures are written.
 */
import { StyleSheet, View } from 'react-native';

import { countOf, kilograms } from '@/core/format';
import { color, liftingColor, radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';
import { inkValue } from '@/shell/widgets/look/ink';
import { Tag } from '@/shell/widgets/signs/Tag';

import type { ProgressSuggestion } from '../../progressRecords';
import { unitOf } from '../texts';

/** What to try next time. */
export function Suggestion({ suggested, deload, rationale }: ProgressSuggestion) {
  // Without a proposal the whole panel is missing, its rationale included.
  if (!suggested) return null;
  const { weightKg, reps, sets } = suggested;
  // One ink for border, icon and tag, so they change together. The border is a plain style and
  // needs inkValue to get its colour.
  const ink = deload ? liftingColor.deload : 'accent';
  // A weight of 0 is left out along with its "×", so the line then begins with the reps.
  return (
    <View style={[styles.panel, { borderColor: inkValue(ink) }]}>
      <View style={styles.head}>
        <Icon name={deload ? 'trending-down' : 'arm-flex'} size={size.iconMedium} color={ink} />
        <AppText type="over" color="muted" role="heading" aria-level={2} style={styles.title}>
          Suggested next session
        </AppText>
        {deload && <Tag label="DELOAD" color={ink} />}
      </View>
      <AppText type="figureS">{`${weightKg > 0 ? `${kilograms(weightKg)} × ` : ''}${reps} ${unitOf(suggested, reps)} × ${countOf(sets, 'set')}`}</AppText>
      {rationale !== '' && (
        <AppText type="small" color="soft">
          {rationale}
        </AppText>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { gap: space.s, padding: space.l, borderWidth: 1, borderRadius: radius.card, backgroundColor: color.ground },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  title: { flex: 1 },
});
