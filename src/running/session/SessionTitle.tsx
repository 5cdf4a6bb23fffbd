/*
 * Heads a planned session with its type, distance and day, and a status line below. The status
 * gets its text, colour and icon together from sessionStatus, so a new state is added there and
 * not in this layout.
 */
import { StyleSheet, View } from 'react-native';

import { writeDay } from '@/core/format';
import { size, space, surface } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';

import { formatKm } from '../format';
import type { RunPlanDay } from '../plan';
import { RunTypeDot } from '../widgets/RunTypeDot';
import { SESSION_LABEL, sessionStatus } from './sessionRules';

export function SessionTitle({ session }: { session: RunPlanDay }) {
  const { day, runType, distanceKm } = session;
  // Worked out on each render, since it depends on the local date: a title drawn at 22:00 the
  // evening before says "Upcoming" until something renders it again after midnight.
  const status = sessionStatus(session);
  return (
    <View style={styles.card}>
      <View style={styles.row}>
        <RunTypeDot type={runType} />
        <AppText type="title" role="heading" aria-level={2} style={styles.title}>
          {SESSION_LABEL[runType]} · {formatKm(distanceKm)}
        </AppText>
      </View>
      <AppText color="soft">{writeDay(day, { weekday: 'long', month: 'short', day: 'numeric' })}</AppText>
      <View style={styles.status}>
        <Icon name={status.icon} size={size.iconMedium} color={status.color} />
        <AppText type="bodyStrong" color={status.color}>
          {status.text}
        </AppText>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: space.xs, padding: space.l, ...surface.raised },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  title: { flex: 1 },
  status: { flexDirection: 'row', alignItems: 'center', gap: space.s, marginTop: space.s },
});
