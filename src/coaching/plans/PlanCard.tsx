/*
 * Shows a plan's title, description and length in one of two forms. Without onAssign the whole
 * card is a button that calls onOpen; with it the card is a plain view, and only its "Assign"
 * button reacts.
 */
import { StyleSheet, View } from 'react-native';

import { countOf } from '@/core/format';
import { space, surface } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Icon } from '@/shell/widgets/Icon';
import { Touchable } from '@/shell/widgets/Touchable';

import type { CoachingPlan } from '../planRecords';

export interface PlanCardProps {
  plan: CoachingPlan;
  onOpen(): void;
  /** Given while the coach chooses a plan for a client; the card then opens nothing. */
  onAssign?(): void;
}

export function PlanCard({ plan: { title, description, durationWeeks }, onOpen, onAssign }: PlanCardProps) {
  // Built once, because both forms of the card show the same texts. An empty description is left
  // out.
  const texts = (
    <View style={styles.texts}>
      <AppText type="head" numberOfLines={1}>
        {title}
      </AppText>
      {description !== '' && (
        <AppText type="small" color="soft" numberOfLines={2}>
          {description}
        </AppText>
      )}
      <AppText type="caption" color="muted">
        {countOf(durationWeeks, 'week')}
      </AppText>
    </View>
  );
  // The mere presence of onAssign picks the form, so a parent must leave it undefined when plans
  // are to be opened.
  if (onAssign) {
    return (
      <View style={styles.card}>
        {texts}
        <Button kind="tonal" size="small" label="Assign" name={`Assign ${title}`} onPress={onAssign} />
      </View>
    );
  }
  return (
    <Touchable role="button" aria-label={`Edit ${title}`} onPress={onOpen} style={styles.card}>
      {texts}
      <Icon name="pencil-outline" color="soft" />
    </Touchable>
  );
}

/**
 * The texts take the width that the button or the pencil leaves, which makes long titles end in an
 * ellipsis.
 */
const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    padding: space.l,
    ...surface.card,
  },
  texts: { flex: 1, gap: space.xs },
});
