/*
 * Lays out one session as a time line, a row of facts and up to two lines of notes. It keeps no
 * state: the texts come from the session, and the icon and label from the table of session types.
 * An empty location or empty notes leave out their element, so no blank row remains.
 */
import { StyleSheet, View } from 'react-native';

import { clockTime } from '@/core/format';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

import type { CoachingSession } from '../../sessionRecords';
import { findSessionType, SESSION_TYPES } from '../sessionTypes';
import { Fact } from './Fact';

/** When the two meet, for what and where. */
export function SessionFacts({ session }: { session: CoachingSession }) {
  // The text is cut at its space, so that the second part can be set smaller. Without a space half
  // is undefined, which React renders as nothing.
  const [clock, half] = clockTime(session.scheduledAt).split(' ');
  // The server may send a type that the table lacks; the first entry then lends its icon and
  // label.
  const type = findSessionType(session.sessionType) ?? SESSION_TYPES[0]!;
  return (
    <View>
      <View style={styles.time}>
        <AppText type="figureM">
          {clock}
          <AppText type="figureS"> {half}</AppText>
        </AppText>
        <AppText type="small" color="muted">
          {session.durationMinutes} min
        </AppText>
      </View>
      <View style={styles.facts}>
        <Fact icon={type.icon} text={type.label} />
        {!!session.location && <Fact icon="map-marker-outline" text={session.location} />}
      </View>
      {!!session.notes && (
        <AppText type="small" color="soft" numberOfLines={2} style={styles.notes}>
          {session.notes}
        </AppText>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  time: { flexDirection: 'row', alignItems: 'baseline', gap: space.m },
  // A long place goes below the type.
  facts: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space.l, rowGap: space.xs, marginTop: space.xs },
  notes: { marginTop: space.xs },
});
