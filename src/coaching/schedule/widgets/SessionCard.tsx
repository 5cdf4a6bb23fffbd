/*
 * Lays out one session as a card: the client and the status on top, then the facts, the actions
 * and the exercises. It holds no state; the handlers are collected in `on` and spread into both
 * the actions and the exercises, which take from them what they need.
 */
import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { CachedAvatar } from '@/shell/widgets/pictures/CachedAvatar';

import type { CoachingSession } from '../../sessionRecords';
import { SessionActions, type SessionActionsProps } from './SessionActions';
import { SessionExercises, type SessionExercisesProps } from './SessionExercises';
import { SessionFacts } from './SessionFacts';
import { StatusBadge } from './StatusBadge';
import { StripedCard } from './StripedCard';

/**
 * Status and exercises are left out because the card reads them from the session, so a caller
 * can't pass ones that disagree with it.
 */
export interface SessionCardProps
  extends Omit<SessionActionsProps, 'status'>, Omit<SessionExercisesProps, 'exercises'> {
  session: CoachingSession;
}

/** An appointment as its coach sees it. */
export function SessionCard({ session, isNext, ...on }: SessionCardProps) {
  // The username stands in for a missing first name, and filter drops a missing last name so that
  // no stray space remains: "Ana" alone stays "Ana", while "ana_k" with only the last name "Diaz"
  // becomes "ana_k Diaz".
  const { clientUsername, clientFirstName, clientLastName, clientAvatarUrl, status, exercises } = session;
  return (
    <StripedCard status={status} isRaised={isNext}>
      <View style={styles.parts}>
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
    </StripedCard>
  );
}

const styles = StyleSheet.create({
  parts: { gap: space.m },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  names: { flex: 1, minWidth: 0 },
});
