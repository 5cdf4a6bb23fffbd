/*
 * Lists weights with the latest on top, a batch at a time, and lets their owner correct one. Two
 * states drive it: how many entries are listed, and which one is being corrected. Pressing a row
 * sets the second, which opens CorrectWeight with all entries, until closing it sets null again.
 */
import { useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { bodyWeight, shortDay } from '@/core/format';
import { size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Card } from '@/shell/widgets/Card';
import { Icon } from '@/shell/widgets/Icon';
import { Touchable } from '@/shell/widgets/Touchable';

import type { WeightProgress } from '../../progressRecords';
import { CorrectWeight } from './CorrectWeight';

type WeighIn = WeightProgress['entries'][number];

/**
 * How many show at first. Each press on the button adds four times as many: 14, then 70, then 126.
 */
const LISTED = 14;

interface WeighInListProps extends Pick<WeightProgress, 'entries'> {
  /** Only who stood on the scale corrects what it showed. */
  isOwn: boolean;
}

/** The newest first. */
export function WeighInList({ entries, isOwn }: WeighInListProps) {
  // Entries come oldest first, so slice(-listed) takes the latest ones and reverse puts the newest
  // on top. The slice is also a copy, without which reverse would reorder the caller's array. With
  // 20 entries the first 14 show, and one press shows all and removes the button.
  const [listed, setListed] = useState(LISTED);
  // Stays null for a coach, whose rows cannot be pressed.
  const [corrected, setCorrected] = useState<WeighIn | null>(null);
  return (
    <Card hasRows>
      {entries
        .slice(-listed)
        .reverse()
        .map((weighIn) =>
          isOwn ? (
            <Touchable
              key={weighIn.date}
              role="button"
              accessibilityHint="Corrects it"
              onPress={() => setCorrected(weighIn)}
            >
              <Row {...weighIn} end={<Icon name="pencil-outline" size={size.iconSmall} color="muted" />} />
            </Touchable>
          ) : (
            <Row key={weighIn.date} {...weighIn} />
          ),
        )}
      {entries.length > listed && (
        <Button kind="text" label="Show earlier weights" stretch onPress={() => setListed(listed + 4 * LISTED)} />
      )}
      {corrected && <CorrectWeight weighIn={corrected} entries={entries} onClose={() => setCorrected(null)} />}
    </Card>
  );
}

/**
 * A pending weight is dimmed and carries a clock.
 */
const Row = ({ date, weightKg, isPending, end }: WeighIn & { end?: ReactNode }) => (
  <View style={[styles.row, isPending && styles.pending]}>
    <AppText color="soft" style={styles.day}>
      {shortDay(date)}
    </AppText>
    {isPending && <Icon name="clock-outline" size={13} color="soft" />}
    <AppText type="bodyStrong">{bodyWeight(weightKg)}</AppText>
    {end}
  </View>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.s, minHeight: size.touch },
  pending: { opacity: 0.6 },
  day: { flex: 1 },
});
