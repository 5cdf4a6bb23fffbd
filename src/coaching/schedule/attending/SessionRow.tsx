/*
 * Draws one appointment as a card striped by its status: kind and status on top, then date, time,
 * length and place, the notes, the planned exercises and perhaps a button to join. The parent
 * decides whether the session can be joined, which button is the main one and whether the
 * exercises are unfolded; the row passes these on.
 */
import { StyleSheet, View } from 'react-native';

import { size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';

import type { CoachingSession } from '../../sessionRecords';
import { findStatusMeta } from '../sessionStatuses';
import { findSessionType } from '../sessionTypes';
import { formatDateTime } from '../times';
import { StripedCard } from '../widgets/StripedCard';
import { ExerciseList } from './ExerciseList';
import { JoinLive } from './JoinLive';

/**
 * Since isOpen comes from outside, the parent can choose whether several rows may be open at once.
 */
export interface SessionRowProps {
  session: CoachingSession;
  canJoin: boolean;
  isMain: boolean;
  /** Whether its exercises show. */
  isOpen: boolean;
  onToggle(): void;
}

/** An appointment as the client sees it. */
export function SessionRow({ session, canJoin, isMain, isOpen, onToggle }: SessionRowProps) {
  // A kind that isn't found gets a calendar icon and no label. Its text element still renders and
  // fills the width, which keeps the status at the right edge.
  const type = findSessionType(session.sessionType);
  // A status without an entry shows no label, though the card still gets the raw status for its
  // stripe.
  const status = findStatusMeta(session.status);
  // The time is joined with length and place, and an empty place is filtered out so that no dot
  // trails: "6:30 PM · 60 min".
  const { date, time } = formatDateTime(session.scheduledAt);
  return (
    <StripedCard status={session.status}>
      <View style={styles.head}>
        <Icon name={type?.icon ?? 'calendar'} size={size.iconSmall} color="muted" />
        <AppText type="small" color="soft" style={styles.type}>
          {type?.label}
        </AppText>
        {status && (
          <AppText type="caption" color={status.color} style={styles.status}>
            {status.label}
          </AppText>
        )}
      </View>
      <AppText type="bodyStrong">{date}</AppText>
      <AppText type="small" color="soft">
        {[time, `${session.durationMinutes} min`, session.location].filter(Boolean).join(' · ')}
      </AppText>
      {!!session.notes && (
        <AppText type="small" color="muted" numberOfLines={1} style={styles.notes}>
          {session.notes}
        </AppText>
      )}
      <ExerciseList exercises={session.exercises} isOpen={isOpen} onToggle={onToggle} />
      {canJoin && (
        <View style={styles.join}>
          <JoinLive sessionId={session.id} isMain={isMain} />
        </View>
      )}
    </StripedCard>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: space.s, marginBottom: space.xs },
  type: { flex: 1 },
  status: { fontWeight: '700' },
  notes: { fontStyle: 'italic' },
  join: { marginTop: space.m },
});
