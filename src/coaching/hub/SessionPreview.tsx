/*
 * Shows at most one session, picked by currentSession, as either a running or a coming one. The
 * viewer's side decides the rest: whose name is shown, how the buttons read and which schedule
 * opens. Both cards take the same props, so the choice between them is a single variable. Without
 * a session nothing is drawn, and callers need no check of their own.
 */
import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useRouter } from 'expo-router';

import { clockTime } from '@/core/format';
import { sessionColor, size, space } from '@/shell/theme';
import { useToday } from '@/shell/useToday';
import { AppText } from '@/shell/widgets/AppText';
import { Card } from '@/shell/widgets/Card';
import { Icon } from '@/shell/widgets/Icon';
import { PillButton } from '@/shell/widgets/buttons/PillButton';
import { Tag } from '@/shell/widgets/signs/Tag';

import { countdown, daysUntil } from '../schedule/attending/countdown';
import type { CoachingSession } from '../sessionRecords';
import { currentSession } from './currentSession';

export interface SessionPreviewProps {
  sessions: readonly CoachingSession[];
  /** The viewer coaches them; otherwise they are the client. */
  isCoach?: boolean;
}

/** The session that takes place now, or else the next one. */
export function SessionPreview({ sessions, isCoach = false }: SessionPreviewProps) {
  // Picked anew only when the store hands over a different array, not with each render.
  const session = useMemo(() => currentSession(sessions), [sessions]);
  if (!session) return null;
  // Only the status 'live' leads to the running card; a session with any other status that was
  // picked is shown with its countdown.
  const Preview = session.status === 'live' ? LiveCard : NextCard;
  return <Preview session={session} isCoach={isCoach} />;
}

interface PreviewProps {
  session: CoachingSession;
  isCoach: boolean;
}

/**
 * Leads straight into the live screen of this session by its id, while the other card opens a
 * whole list.
 */
function LiveCard({ session: { id, clientUsername, coachUsername }, isCoach }: PreviewProps) {
  const router = useRouter();
  return (
    <Card isRaised>
      <AppText type="over" color={sessionColor.live}>
        SESSION IN PROGRESS
      </AppText>
      <AppText type="head" numberOfLines={1}>
        with @{isCoach ? clientUsername : coachUsername}
      </AppText>
      <PillButton
        label={isCoach ? 'Resume Session' : 'Join Live'}
        icon="play-circle-outline"
        look={liveLook}
        height={size.buttonLarge}
        type="actionLarge"
        side={space.xl}
        stretch
        onPress={() => router.push({ pathname: '/coaching/[id]/live', params: { id } })}
      />
    </Card>
  );
}

function NextCard({ session, isCoach }: PreviewProps) {
  const router = useRouter();
  // The day comes from a hook, so the countdown is worked out against the same notion of today
  // that the hook supplies, not a date read here.
  const today = useToday();
  const { scheduledAt, durationMinutes, sessionType, clientUsername, coachUsername } = session;
  // Splits the time at the space to set the half of the day smaller: "7:30 PM" gives "7:30" and
  // "PM". A time without a space leaves half undefined, which draws nothing.
  const [clock, half] = clockTime(scheduledAt).split(' ');
  return (
    <Card isRaised onPress={() => router.push(isCoach ? '/(tabs)/profile/sessions' : '/(tabs)/profile/my_sessions')}>
      <View style={styles.head}>
        <Tag label={countdown(daysUntil(scheduledAt, today))} color="accent" />
        <AppText color="soft" numberOfLines={1} style={styles.who}>
          {isCoach ? `@${clientUsername}` : `with @${coachUsername}`}
        </AppText>
      </View>
      <View>
        <AppText type="figureL">
          {clock}
          <AppText type="figureS"> {half}</AppText>
        </AppText>
        <AppText type="small" color="muted">
          {durationMinutes} min · {sessionType}
        </AppText>
      </View>
      <View style={styles.link}>
        <AppText type="actionSmall" color="accent">
          {isCoach ? 'View full schedule' : 'View all appointments'}
        </AppText>
        <Icon name="chevron-right" size={size.iconSmall} color="accent" />
      </View>
    </Card>
  );
}

/**
 * Stands outside the component so that each render passes the same object. It may follow the
 * components that use it, as they read it only when drawn.
 */
const liveLook = { ground: sessionColor.live, ink: 'onAccent' } as const;

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  who: { flexShrink: 1 },
  link: { flexDirection: 'row', alignItems: 'center', gap: space.xs },
});
