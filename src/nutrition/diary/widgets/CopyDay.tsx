/*
 * Offers to copy meals into a day: a tap takes them from the day before, a long press opens a
 * calendar to choose another. Both ways end in `copyFrom`, which copies in the store and then
 * loads the day again, so that the diary shows what arrived.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { addDaysIso, type LocalDate } from '@/core/localDate';
import { CalendarModal } from '@/shell/calendar/CalendarModal';
import { appAlert } from '@/shell/dialog/appAlert';
import { color, disabledOpacity, radius, size, space } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';
import { Touchable } from '@/shell/widgets/Touchable';

import { useNutritionStore } from '../../store';
import { reloadDay } from '../load';

/** Fills an empty day with the meals of another. */
export function CopyDay({ day }: { day: LocalDate }) {
  // While a copy runs, the button is disabled, so a second tap can't copy the same meals twice.
  const { isBusy: isCopying, run } = useWork({ alert: 'Error' });
  const [isPicking, setIsPicking] = useState(false);
  // Counted from the shown day, not from today: for 2027-03-01 it is 2027-02-28. The calendar
  // opens with it selected.
  const dayBefore = addDaysIso(day, -1);

  // `nothing` is the message for a source without meals, which differs between the tap and the
  // calendar.
  const copyFrom = (from: LocalDate, nothing: string) =>
    run(
      async () => {
        const copied = await useNutritionStore.getState().copyDay(from, day);
        // A count of 0 is no failure: it gets its own message, and the day is loaded again all the
        // same. If copying throws, neither happens and the error text is shown.
        if (copied === 0) appAlert('Nothing to copy', nothing);
        await reloadDay(day);
      },
      () => 'Could not copy the day. Try again.',
    );

  return (
    <>
      <Touchable
        role="button"
        disabled={isCopying}
        onPress={() => void copyFrom(dayBefore, 'No meals logged yesterday.')}
        onLongPress={() => setIsPicking(true)}
        style={[styles.button, isCopying && styles.off]}
      >
        <Icon name="content-copy" size={size.iconSmall} color="soft" />
        <AppText type="actionSmall" color="soft">
          {isCopying ? 'Copying…' : "Copy yesterday's meals"}
        </AppText>
        <AppText type="caption" color="muted">
          hold for any day
        </AppText>
      </Touchable>
      <CalendarModal
        visible={isPicking}
        selected={dayBefore}
        onSelect={(from) => {
          // The day can't be its own source, so picking it does nothing.
          if (from !== day) void copyFrom(from, 'No meals logged that day.');
        }}
        onClose={() => setIsPicking(false)}
      />
    </>
  );
}

const styles = StyleSheet.create({
  button: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    alignContent: 'center',
    justifyContent: 'center',
    columnGap: space.s,
    minHeight: size.buttonMedium,
    paddingHorizontal: space.l,
    borderWidth: 1,
    borderColor: color.outline,
    borderRadius: radius.pill,
  },
  off: { opacity: disabledOpacity },
});
