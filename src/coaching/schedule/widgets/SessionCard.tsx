import { StyleSheet, View } from 'react-native';

import { color, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { CachedAvatar } from '@/shell/widgets/CachedAvatar';
import { inkValue } from '@/shell/widgets/ink';

import type { CoachingSession } from '../../sessionRecords';
import { findStatusMeta } from '../sessionStatuses';
import { SessionActions, type SessionActionsProps } from './SessionActions';
import { SessionExercises, type SessionExercisesProps } from './SessionExercises';
import { SessionFacts } from './SessionFacts';
import { StatusBadge } from './StatusBadge';

export interface SessionCardProps
  extends Omit<SessionActionsProps, 'status'>, Omit<SessionExercisesProps, 'exercises'> {
  session: CoachingSession;
}

/** An appointment as its coach sees it. */
export function SessionCard({ session, isNext, ...on }: SessionCardProps) {
  const { clientUsername, clientFirstName, clientLastName, clientAvatarUrl, status, exercises } = session;
  const edge = inkValue(findStatusMeta(status)?.color ?? 'muted');
  return (
    <View style={[styles.card, isNext && styles.next, { borderLeftColor: edge }]}>
      <View style={styles.head}>
        <CachedAvatar uri={clientAvatarUrl} size={30} label={clientUsername} />
        <View style={styles.names}>
          <AppText type="bodyStrong" role="heading" aria-level={3} numberOfLines={1}>
            {[clientFirstName || clientUsername, clientLastName].filter(Boolean).join(' ')}
          </AppText>
          <AppText type="caption" color="muted" numberOfLines={1}>
            @{clientUsername}
          </AppText>
        </View>
        <StatusBadge status={status} />
      </View>
      <SessionFacts session={session} />
      <SessionActions {...on} status={status} isNext={isNext} />
      <SessionExercises {...on} exercises={exercises} />
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    gap: space.m,
    padding: space.l,
    borderLeftWidth: 4,
    borderRadius: radius.card,
    backgroundColor: color.card,
  },
  next: { backgroundColor: color.raised },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  names: { flex: 1, minWidth: 0 },
});
