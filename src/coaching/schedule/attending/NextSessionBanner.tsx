/*
 * Shows the client's next session on a raised card: a countdown, the kind of session, a large time
 * with its date, the facts, the coach and the button to join. All of it derives from the session
 * and today's date, and nothing is stored here. Facts that are missing are left out.
 */
import { StyleSheet, View } from 'react-native';

import { countOf } from '@/core/format';
import { space } from '@/shell/theme';
import { useToday } from '@/shell/useToday';
import { AppText } from '@/shell/widgets/AppText';
import { Card } from '@/shell/widgets/Card';
import { Tag } from '@/shell/widgets/signs/Tag';

import type { CoachingSession } from '../../sessionRecords';
import { findSessionType } from '../sessionTypes';
import { formatDateTime } from '../times';
import { Fact } from '../widgets/Fact';
import { countdown, daysUntil } from './countdown';
import { JoinLive } from './JoinLive';

/**
 * The caller decides isMain, since the banner knows only its own session.
 */
export interface NextSessionBannerProps {
  session: CoachingSession;
  /** Nothing is live already. */
  isMain: boolean;
}

/** When, where and with whom the client trains next. */
export function NextSessionBanner({ session, isMain }: NextSessionBannerProps) {
  const { id, scheduledAt, sessionType, durationMinutes, location, coachUsername, exercises } = session;
  // Passed into daysUntil, so the countdown moves on when the hook yields a new day.
  const today = useToday();
  const { date, time } = formatDateTime(scheduledAt);
  // Splits the time at its blank to set the second part smaller: "6:30 PM" gives "6:30" and "PM".
  // For a time without a blank, half is undefined and nothing follows the clock.
  const [clock, half] = time.split(' ');
  return (
    <Card isRaised>
      <View style={styles.head}>
        <Tag label={countdown(daysUntil(scheduledAt, today))} color="accent" />
        <AppText type="small" color="soft">
          {findSessionType(sessionType)?.label ?? 'Session'}
        </AppText>
      </View>
      <View>
        <AppText type="figureXL">
          {clock}
          <AppText type="figureM"> {half}</AppText>
        </AppText>
        <AppText color="soft">{date}</AppText>
      </View>
      <View style={styles.facts}>
        <Fact icon="clock-outline" text={`${durationMinutes} min`} />
        {!!location && <Fact icon="map-marker-outline" text={location} />}
        {exercises.length > 0 && <Fact icon="dumbbell" text={`${countOf(exercises.length, 'exercise')} planned`} />}
      </View>
      <AppText type="small" color="muted">
        with @{coachUsername}
      </AppText>
      <JoinLive sessionId={id} isMain={isMain} />
    </Card>
  );
}

/**
 * Long facts, such as a location, wrap onto another line, with a smaller gap between lines than
 * between neighbours.
 */
const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  facts: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space.l, rowGap: space.xs },
});
