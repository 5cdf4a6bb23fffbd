/*
 * Draws the seven days from firstDay as a row of buttons, each with its weekday, its number and a
 * dot when it has sessions. The chosen day and the counts belong to the parent: a press only
 * reports the day, and the highlight moves when a new `chosen` comes back.
 */
import { StyleSheet, View } from 'react-native';

import { countOf, writeDay } from '@/core/format';
import type { LocalDate } from '@/core/localDate';
import { color, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import type { Ink } from '@/shell/widgets/look/ink';
import { Touchable } from '@/shell/widgets/Touchable';

import { getWeekDays } from '../times';

export interface DayStripProps {
  firstDay: LocalDate;
  today: LocalDate;
  chosen: LocalDate;
  onChoose(day: LocalDate): void;
  countOf(day: LocalDate): number;
}

export const DayStrip = ({ firstDay, today, chosen, onChoose, countOf }: DayStripProps) => (
  <View style={styles.strip}>
    {getWeekDays(firstDay).map((day) => (
      <Day
        key={day}
        day={day}
        isToday={day === today}
        isChosen={day === chosen}
        count={countOf(day)}
        onPress={() => onChoose(day)}
      />
    ))}
  </View>
);

interface DayProps {
  day: LocalDate;
  isToday: boolean;
  isChosen: boolean;
  count: number;
  onPress(): void;
}

/**
 * Here countOf is the imported formatter; inside DayStrip the prop of the same name hides it and
 * returns a number.
 */
const counted = (count: number) => (count > 0 ? countOf(count, 'session') : 'no sessions');

/**
 * The date's last two characters give the number, and Number drops a leading zero: "2031-03-05"
 * shows 5. The dot's view is drawn even without sessions, only without a colour, so that every day
 * keeps the same height.
 */
function Day({ day, isToday, isChosen, count, onPress }: DayProps) {
  // On the accent ground of the chosen day each text takes the same ink, so today's accent colour
  // shows only while another day is chosen.
  const ink = (resting: Ink): Ink => (isChosen ? 'onAccent' : resting);
  return (
    <Touchable
      role="button"
      aria-pressed={isChosen}
      aria-label={`${writeDay(day, { weekday: 'long', month: 'short', day: 'numeric' })}, ${counted(count)}`}
      onPress={onPress}
      style={[styles.day, isChosen && styles.chosen]}
    >
      <AppText type="caption" color={ink('muted')}>
        {writeDay(day, { weekday: 'short' })}
      </AppText>
      <AppText type="figureS" color={ink(isToday ? 'accent' : 'text')}>
        {Number(day.slice(-2))}
      </AppText>
      <View style={[styles.dot, count > 0 && (isChosen ? styles.darkDot : styles.litDot)]} />
    </Touchable>
  );
}

const DOT = 5;

const styles = StyleSheet.create({
  strip: { flexDirection: 'row' },
  day: { flex: 1, alignItems: 'center', paddingVertical: space.s, borderRadius: radius.inner },
  chosen: { backgroundColor: color.accent },
  dot: { width: DOT, height: DOT, marginTop: 3, borderRadius: DOT / 2 },
  litDot: { backgroundColor: color.accent },
  darkDot: { backgroundColor: color.onAccent },
});
