/*
 * Shows a month in a card and reports the day that is picked. The outer component decides whether
 * the calendar exists at all; the inner one holds the month being looked at as its only state.
 * That state starts from the chosen day, and it is thrown away when the calendar is hidden or
 * another day is chosen. Days are compared as text, which works because year, month and day are
 * written in that order with leading zeros.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { localToday, type LocalDate } from '@/core/localDate';

import { space } from '../theme';
import { AppText } from '../widgets/AppText';
import { Button } from '../widgets/Button';
import { CenterCard } from '../widgets/layers/CenterCard';
import { IconButton } from '../widgets/IconButton';
import { CalendarDay } from './CalendarDay';
import { firstOfMonth, monthGrid, monthTitle } from './monthGrid';

export interface CalendarModalProps {
  visible: boolean;
  /**
   * Decides the month shown at first, and which day is marked.
   */
  selected: LocalDate;
  /** Called before `onClose`. */
  onSelect(day: LocalDate): void;
  /** The calendar doesn't hide itself: end `visible` here. */
  onClose(): void;
  /** Earlier days can't be picked. */
  minDate?: LocalDate;
  showTodayButton?: boolean;
}

/** Lets somebody pick one day. */
export function CalendarModal({ visible, onClose, ...calendar }: CalendarModalProps) {
  // Returning nothing unmounts the inner calendar, so the next opening starts at the chosen day's
  // month again.
  if (!visible) return null;
  return (
    <CenterCard label="Calendar" scrim="calendarScrim" closesOutside onClose={onClose}>
      {/* Another chosen day shows its own month. */}
      <Calendar key={calendar.selected} onClose={onClose} {...calendar} />
    </CenterCard>
  );
}

/**
 * Starts on Monday, as the weeks of `monthGrid` do. Letters repeat, so they can't serve as keys.
 */
const WEEKDAYS = ['M', 'T', 'W', 'T', 'F', 'S', 'S'];

function Calendar({
  selected,
  onSelect,
  onClose,
  minDate,
  showTodayButton = true,
}: Omit<CalendarModalProps, 'visible'>) {
  // Read once per mount. A later change of `selected` gets here just because the key above changes
  // with it.
  const [month, setMonth] = useState(() => firstOfMonth(selected));
  // For marking today in the grid. The button below asks for the date again when it is pressed, so
  // a calendar left open past midnight picks the new day.
  const today = localToday();
  // Also the end of each day's label: '2025-06-01' has "01" from its ninth character on, which
  // becomes 1 and gives "1 June 2025".
  const title = monthTitle(month);
  const pick = (day: LocalDate) => {
    onSelect(day);
    onClose();
  };
  // Days are keyed by their date, and the blanks around them by their position, since a blank has
  // nothing else to tell it apart.
  return (
    <>
      <View style={styles.header}>
        <IconButton icon="chevron-left" label="Previous month" onPress={() => setMonth(firstOfMonth(month, -1))} />
        <AppText type="head" role="heading" align="center" accessibilityLiveRegion="polite" style={styles.title}>
          {title}
        </AppText>
        <IconButton icon="chevron-right" label="Next month" onPress={() => setMonth(firstOfMonth(month, 1))} />
      </View>
      <View aria-hidden style={styles.week}>
        {WEEKDAYS.map((weekday, index) => (
          <AppText key={index} type="caption" color="muted" align="center" style={styles.weekday}>
            {weekday}
          </AppText>
        ))}
      </View>
      <View style={styles.month}>
        {monthGrid(month).map((day, index) => (
          <View key={day ?? index} style={styles.cell}>
            {day && (
              <CalendarDay
                number={Number(day.slice(8))}
                label={`${Number(day.slice(8))} ${title}`}
                isChosen={day === selected}
                isToday={day === today}
                disabled={minDate !== undefined && day < minDate}
                onPress={() => pick(day)}
              />
            )}
          </View>
        ))}
      </View>
      {showTodayButton && <Button label="Go to today" kind="quiet" stretch onPress={() => pick(localToday())} />}
    </>
  );
}

/**
 * Seven square cells fill a row, so a month 350 wide has cells of 50 and is 300 high, whether it
 * needs four weeks or six.
 */
const styles = StyleSheet.create({
  header: { flexDirection: 'row', alignItems: 'center', marginBottom: space.s },
  title: { flex: 1 },
  week: { flexDirection: 'row' },
  weekday: { flex: 1 },
  // Room for six weeks, so that the buttons stay where they are when the month changes.
  month: { flexDirection: 'row', flexWrap: 'wrap', alignContent: 'flex-start', aspectRatio: 7 / 6, marginVertical: 4 },
  cell: { width: `${100 / 7}%`, aspectRatio: 1 },
});
