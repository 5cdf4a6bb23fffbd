/*
 * Draws a plan's week as a row of seven days with a legend below. `weekDays` turns the plan into
 * one entry per day, `Day` makes that a button or a plain picture, and `Dot` picks its colour and
 * sign. Dot and spoken label both ask `dayMarkOf`, so what is seen and what is read aloud agree.
 * The legend gets the same week and explains the colours that have no sign.
 */
import { StyleSheet, View } from 'react-native';
import { useRouter } from 'expo-router';

import { writeDay } from '@/core/format';
import { color, planDayColor, radius, space, surface } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Touchable } from '@/shell/widgets/Touchable';

import { RUN_TYPE_COLOR, RUN_TYPE_LABEL } from '../../format';
import { dayMarkOf, type RunPlanWeek } from '../../plan';
import { weekDays, type WeekDay } from './weekDays';
import { WeekStripLegend } from './WeekStripLegend';

/**
 * "planned" is missing on purpose of the lookup: `Dot` returns before it gets here with that mark.
 * `as const` keeps the inks as literal colour names instead of plain strings, which `AppText`
 * needs for its `color`.
 */
const marks = {
  done: { sign: '✓', ink: 'onAccent', ground: color.accent },
  partial: { sign: '~', ink: 'onAccent', ground: color.warn },
  missed: { sign: '✗', ink: 'bad', ground: color.badGround },
} as const;

/** The week at a glance. A day with a run opens its session. */
export const WeekStrip = ({ week }: { week: RunPlanWeek }) => (
  <View style={styles.card}>
    <View style={styles.days}>
      {weekDays(week).map((day) => (
        <Day key={day.day} {...day} />
      ))}
    </View>
    <WeekStripLegend week={week} />
  </View>
);

function Day({ day, isToday, session, hasStrength }: WeekDay) {
  const router = useRouter();
  // The strip shows a single letter, which in English is T for both Tuesday and Thursday, so the
  // spoken label takes the whole name.
  const weekday = writeDay(day, { weekday: 'long' });
  const face = (
    <>
      <AppText type="caption" color={isToday ? 'accent' : 'muted'} style={isToday && styles.strong}>
        {writeDay(day, { weekday: 'narrow' })}
      </AppText>
      <Dot session={session} hasStrength={hasStrength} />
    </>
  );
  const style = [styles.day, isToday && styles.today];
  // Without a session there is nothing to open, so the day is a labelled picture and not a button.
  // Strength is named here alone: on a day with both, the run decides label and dot.
  if (!session) {
    return (
      <View role="img" aria-label={`${weekday}, ${hasStrength ? 'Strength' : 'Rest'}`} style={style}>
        {face}
      </View>
    );
  }
  return (
    <Touchable
      role="button"
      aria-label={`${weekday}, ${RUN_TYPE_LABEL[session.runType] ?? 'Run'}, ${dayMarkOf(session)}`}
      onPress={() => router.push({ pathname: '/running/session', params: { day } })}
      style={style}
    >
      {face}
    </Touchable>
  );
}

function Dot({ session, hasStrength }: Pick<WeekDay, 'session' | 'hasStrength'>) {
  if (!session) {
    return <View style={[styles.dot, hasStrength ? styles.strength : styles.rest]} />;
  }
  const mark = dayMarkOf(session);
  // A day still ahead has no sign and takes the colour of its run type, the same one that the
  // legend lists.
  if (mark === 'planned') return <View style={[styles.dot, { backgroundColor: RUN_TYPE_COLOR[session.runType] }]} />;
  const { sign, ink, ground } = marks[mark];
  return (
    <View style={[styles.dot, { backgroundColor: ground }]}>
      <AppText type="actionSmall" color={ink}>
        {sign}
      </AppText>
    </View>
  );
}

const SIDE = 6;

const styles = StyleSheet.create({
  card: { gap: 10, padding: SIDE, paddingBottom: space.m, ...surface.card },
  days: { flexDirection: 'row' },
  day: {
    flex: 1,
    alignItems: 'center',
    gap: space.s,
    paddingTop: space.s,
    paddingBottom: 9,
    borderRadius: radius.inner,
  },
  today: { backgroundColor: color.control },
  strong: { fontWeight: '700' },
  dot: { width: 26, height: 26, alignItems: 'center', justifyContent: 'center', borderRadius: radius.pill },
  strength: { backgroundColor: planDayColor.strength },
  rest: { borderWidth: 1, borderColor: color.outline, backgroundColor: planDayColor.rest },
});
